/// <summary>
/// The map of all lands. Selecting a land moves the camera closer and shows the places in it. A click on a place, or on a land that is
/// selected, takes the player there.
/// </summary>
public class UI_WorldMapStage : UI_Stage
{
    /// <summary>In narrower windows, the camera sees more above and below, so that no land is cut off at the sides.</summary>
    internal const float NarrowestAspect = 4f / 3;

    private const float MoveSeconds = 0.25f;

    /// <summary>The second press of a double click comes within this time.</summary>
    private const double DoubleClickSeconds = 0.5;

    [Authored] private StageCameraSetting _cameraSetting_Default = new();

    /// <summary>The object that carries the camera. It moves to the selected land.</summary>
    [Authored] private Transform _cameraParent;

    /// <summary>A frame around the selected land.</summary>
    [Authored] private AlphaGroup? _vignette;
    [Authored] private Canvas _canvas;

    /// <summary>The button that stands for the whole world. All lands belong to it.</summary>
    public UI_WorldMapButton RootButton;

    /// <summary>The button of a place within a land. Each place gets a copy.</summary>
    public UI_WorldMapLevelButton subLevelButton;
    public TamselAudioInfo? subButtonPopUp;

    /// <summary>The selected land is on top. Below it are the button of the whole world, and null.</summary>
    private readonly Stack<UI_WorldMapButton?> _buttons = new([null]);
    private double _selectedAt = double.NegativeInfinity;
    private float _usualView;

    /// <summary>The button of the window in front of the map. Arrow keys go there from the map.</summary>
    private Widget? _windowButton;

    public static UI_WorldMapStage? instance { get; private set; }

    /// <summary>False at first, while the map is nothing but sea.</summary>
    public bool ShowsLands { get; private set; }

    public override Transform? SpinTarget => null;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    /// <summary>Called with the button that was selected, or with null.</summary>
    public event Action<UI_WorldMapButton?>? OnLevelButtonSelected;

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = instance.OrNull() ?? this;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _usualView = ActiveCameraSetting.VirtualCamera.FieldOfView;
        // The player clicks on this map, and not on the window in front of it.
        _canvas.Camera = PlayerCamera.instance.OrNull()?.CachedCamera;
        CoreMessageManager.SendMessage(new UIWorldMapStageLoadedMessage(this));
        _buttons.Push(RootButton);
        SelectLevelButton(RootButton);
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        StartRoutine(ShowLands());
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera)
            ActiveCameraSetting.VirtualCamera.FieldOfView = camera.FitWidth(_usualView, NarrowestAspect);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (ReferenceEquals(instance, this))
            instance = null;
        // A stage that nobody needs any more can be removed before it starts.
        if (_buttons.Contains(RootButton))
            CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
    }

    /// <summary>Shows all lands together, once all their pictures have loaded.</summary>
    private IEnumerator ShowLands()
    {
        var lands = SceneObject.GetAllInChildren<UI_WorldMapLevelButton>();
        while (!lands.TrueForAll(static land => !land.Exists() || land.FinishedLoading))
            yield return null;
        foreach (var land in lands)
            land.OrNull()?.FadeIn();
        ShowsLands = true;
    }

    /// <summary>
    /// Lets arrow keys go from land to land, and to a button of the window in front of the map. They can't find their way between a window
    /// and a stage themselves.
    /// </summary>
    /// <returns>The player's own land, where the keys begin.</returns>
    public SceneObject? ConnectKeysWith(Widget windowButton)
    {
        _windowButton = windowButton;
        ConnectKeys(_buttons.Peek());
        var lands = RootButton.SubButtons.OfType<UI_WorldMapLevelButton>().ToList();
        string? here = RoomManager.instance.OrNull()?.CurrentLevelDefID;
        return (lands.Find(land => land.levelDefId == here).OrNull() ?? lands.FirstOrDefault()).OrNull()?.SceneObject;
    }

    /// <summary>
    /// Lets arrow keys reach what the camera shows now: all lands, or the places in one of them. They lead from each place to the land in
    /// the middle, and from there to the other places.
    /// </summary>
    private void ConnectKeys(UI_WorldMapButton? shown)
    {
        if (!_windowButton.Exists() || !shown.Exists())
            return;
        var spots = shown.SubButtons.OfType<UI_WorldMapLevelButton>()
            .Select(static button => (Widget: button.Get<Widget>()!, Place: button.Transform.LocalPosition)).ToList();
        if (!ReferenceEquals(shown, RootButton))
            spots.Add((shown.Get<Widget>()!, Vector3.Zero));
        foreach (var (widget, place) in spots)
        {
            widget.Navigation = new Navigation
            {
                Mode = NavigationMode.Explicit,
                Left = Nearest(place, -Vector3.UnitX),
                Right = Nearest(place, Vector3.UnitX).OrNull() ?? _windowButton,
                Up = Nearest(place, Vector3.UnitY),
                Down = Nearest(place, -Vector3.UnitY).OrNull() ?? _windowButton,
            };
        }
        var above = spots.MaxBy(static spot => spot.Place.X).Widget.OrNull();
        _windowButton.Navigation = _windowButton.Navigation with { Up = above, Left = above };

        Widget? Nearest(Vector3 from, Vector3 way) => spots
            .Select(spot => (spot.Widget, Way: spot.Place - from))
            .Where(to => Vector3.Dot(to.Way, way) > to.Way.Length() / 2)
            .OrderBy(static to => to.Way.LengthSquared()).FirstOrDefault().Widget.OrNull();
    }

    public void SelectLevelButton(UI_WorldMapButton? button)
    {
        button.OrNull()?.SetSelected(true);
        ConnectKeys(button);
        var place = button.OrNull()?.CameraPosition ?? Vector3.Zero;
        Tweens.Kill(_cameraParent);
        _cameraParent.TweenLocalPosition(place, MoveSeconds).Eased(Ease.OutQuad);
        if (_vignette.Exists())
            MoveVignette(_vignette, button as UI_WorldMapLevelButton);
        OnLevelButtonSelected?.Invoke(button);
    }

    private static void MoveVignette(AlphaGroup vignette, UI_WorldMapLevelButton? land)
    {
        vignette.SceneObject.SetActive(false);
        Tweens.Kill(vignette);
        if (!land.Exists())
            return;
        vignette.Alpha = 0;
        vignette.Transform.LocalPosition = land.Transform.LocalPosition + land.vignetteOffset;
        Tweens.Call(MoveSeconds, () =>
        {
            vignette.SceneObject.SetActive(true);
            vignette.TweenAlpha(1, MoveSeconds);
        }, vignette);
    }

    /// <summary>Whether a click on the button takes the player there. The first click on a land only selects it.</summary>
    internal bool IsWayTo(UI_WorldMapButton button) =>
        ReferenceEquals(button, _buttons.Peek()) || button.SubButtons.Count == 0 && !button.ForceSelectionBeforeNavigation;

    /// <summary>
    /// Ignores a hasty second press after one that has shown a land large. The land has moved away below the pointer, so a click would lead back to
    /// the whole world. A key would take the player to the land.
    /// </summary>
    internal void Press(UI_WorldMapButton button)
    {
        if (Clock.RealTime - _selectedAt > DoubleClickSeconds || _buttons.Peek().OrNull()?.SubButtons.Contains(button) == true)
            BtnClicked_WorldMapLevelButton(button);
    }

    public void BtnClicked_WorldMapLevelButton(UI_WorldMapButton button)
    {
        var top = _buttons.Peek().OrNull();
        if (IsWayTo(button))
        {
            button.GoToLevel();
            return;
        }
        if (top.Exists() && top.SubButtons.Contains(button))
        {
            _buttons.Push(button);
            SelectLevelButton(button);
            _selectedAt = Clock.RealTime;
            return;
        }
        if (top.Exists())
        {
            _buttons.Pop();
            top.SetSelected(false);
            // The places disappear. Their land takes the keys back.
            if (top.SubButtons.Exists(static place => ReferenceEquals(place.SceneObject, Focus.Selected)))
                Focus.Select(top.SceneObject);
        }
        SelectLevelButton(_buttons.Peek());
    }

    /// <summary>Shows the places of a land, and draws attention to one of them.</summary>
    /// <returns>The place, or the land if it has no such place. Null if there is no such land on the map.</returns>
    internal SceneObject? ShowLand(string levelDefId, string placeId)
    {
        var land = RootButton.SubButtons.OfType<UI_WorldMapLevelButton>().FirstOrDefault(land => land.levelDefId == levelDefId);
        if (!land.Exists())
            return null;
        var place = land.SubButtons.Find(place => place.Name == placeId);
        place.OrNull()?.IsLookedFor = true;
        BtnClicked_WorldMapLevelButton(land);
        return (place.OrNull() ?? land).SceneObject;
    }

    /// <returns>False if the whole world is shown already.</returns>
    internal bool ShowWorld()
    {
        if (ReferenceEquals(_buttons.Peek(), RootButton))
            return false;
        BtnClicked_WorldMapLevelButton(RootButton);
        return true;
    }

    /// <summary>Shows the whole world again. If it is shown already, closes the map.</summary>
    public void BtnClicked_Back()
    {
        if (!ShowWorld())
            UI_Window_QuickTravel.CloseWindow();
    }
}
