/// <summary>A small map of the player's surroundings in a corner of the screen.</summary>
public class UI_Window_Minimap : UI_Window
{
    [Authored] private SceneObject _mapOn;
    [Authored] private SceneObject _mapOff;
    [Authored] private Rect _mapPanel;

    /// <summary>The parent of the pictures. It moves, turns and zooms.</summary>
    [Authored] private Rect _mapContainer;
    [Authored] private Rect? _mapNorth;
    [Authored] private Rect _elementContainerMasked;

    /// <summary>The parent of areas. The edge of the map cuts them off.</summary>
    [Authored] private Rect _areaContainer;

    /// <summary>The parent of the arrows. It stays in the middle of the screen, wherever the map is.</summary>
    [Authored] private Rect _indicatorContainer;

    /// <summary>What the arrows are copies of.</summary>
    [Authored] private UI_MinimapIndicator _indicatorReference;

    [Authored] private KxImage? _harvestIcon;

    private readonly MapPictures _pictures = new();
    private static readonly Color _shown = Color.FromPacked(0xA8E6A1FF), _hidden = Color.FromPacked(0x8087B8FF);
    private bool _isMapOn;

    /// <summary>Holds back the name of the level. A cutscene sets it while it plays.</summary>
    [field: CoreResetTarget] public static bool DelayShowLocation { get; set; }

    /// <summary>Whether the player is in a land with a map.</summary>
    public static bool IsShowingMap => CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpenOrOpening: true, _isMapOn: true };

    public Rect MapPanel => _mapPanel;
    public Rect MapContainer => _mapContainer;
    public Rect? MapNorth => _mapNorth;
    public Rect ElementContainerMasked => _elementContainerMasked;
    public Rect AreaContainer => _areaContainer;
    public Rect IndicatorContainer => _indicatorContainer;
    public UI_MinimapIndicator indicatorReference => _indicatorReference;

    public static void OpenWindow(bool mapOn) => CoreWindowManager.OpenWindow<UI_Window_Minimap>(map => map.SetMapOn(mapOn));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Minimap>();

    public void SetMapOn(bool on)
    {
        _isMapOn = on;
        _mapOn.SetActive(on);
        _mapOff.SetActive(!on);
        ColorHarvestToggle();
        if (on)
            _pictures.Spawn(_mapContainer);
    }

    protected override void OnLateUpdate()
    {
        if (!_isMapOn)
            return;
        _pictures.ShowFloor();
        if (canvas.OrNull() is { } shown)
            _indicatorContainer.Position = shown.Outermost.Rect.ToWorld(new Vector3(shown.Outermost.Rect.Area.Center, 0));
        if (canvas.OrNull() is { Enabled: true } && TamselInputManager.InputPlayer.WasPressed(InputMapConsts.ExpandMap))
            ToggleExpandedMinimap();
    }

    /// <summary>Opens or closes the large map. Does nothing while the player writes in the chat, where M is only a letter.</summary>
    [Callable]
    public void ToggleExpandedMinimap()
    {
        if (!(UI_Window_Chat.isChatting && CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true }))
            MinimapManager.instance.OrFail().ExpandMinimap();
    }

    [Callable]
    public void BtnClicked_ExpandMinimap() => MinimapManager.instance.OrFail().ExpandMinimap();

    [Callable]
    public void BtnClicked_ZoomIn() => MinimapManager.instance.OrFail().ZoomIn();

    [Callable]
    public void BtnClicked_ZoomOut() => MinimapManager.instance.OrFail().ZoomOut();

    [Callable]
    public void BtnClicked_ToggleHarvestBlip()
    {
        var maps = MinimapManager.instance.OrFail();
        maps.SetBlipDisplay(EBlipType.HarvestPoint, !maps.GetBlipDisplay(EBlipType.HarvestPoint));
        ColorHarvestToggle();
    }

    private void ColorHarvestToggle()
    {
        if (_harvestIcon.Exists())
            _harvestIcon.Color = MinimapManager.instance.OrFail().ShouldBlipDisplay(EBlipType.HarvestPoint) ? _shown : _hidden;
    }
}
