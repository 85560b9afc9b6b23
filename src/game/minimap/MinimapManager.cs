/// <summary>Manages the maps of the level: their pictures, and a mark for each <see cref="MinimapBlip"/>.</summary>
public partial class MinimapManager : SingletonManagerBase<MinimapManager>
{
    public enum ERotationType
    {
        /// <summary>The direction of the player is always at the top.</summary>
        RotateMap = 0,

        /// <summary>North is always at the top, and the mark of the player turns.</summary>
        RotatePlayer = 1,
    }

    private const float DelayWithoutMap = 0.1f;

    public ERotationType rotationType = ERotationType.RotatePlayer;

    /// <summary>Marks show their names on the large map, and players can click them.</summary>
    public bool tooltipsOnBlips;

    /// <summary>An angle to add to marks that show the direction of an object outside the map.</summary>
    public float displayOffscreenRotationNudge = 90;
    [Authored] private MinimapDetails _minimap = new();
    [Authored] private MinimapDetails _minimapExpanded = new();

    /// <summary>The name of the current level in the language of the player.</summary>
    [Runtime] public string sceneName = "";

    private bool _showMap = true;

    /// <summary>The number of the last request for a map. A map that loads too late has an older number and is ignored.</summary>
    private int _request;

    public MinimapMap? minimapMap { get; private set; }

    /// <summary>The index of the floor on which the player stands.</summary>
    public int PlayerMinimapLevel { get; private set; }

    /// <summary>Set while the large map is open.</summary>
    public bool IsExpanded { get; private set; }

    public MinimapDetails Details => IsExpanded && UI_Window_ExpandedMinimap.instance.Exists() ? _minimapExpanded : _minimap;

    /// <summary>The time of day in the format of the player's language.</summary>
    public string currentTime => CoreDateUtils.Now.ToLocalTime().ToShortTimeString();

    public override void Init()
    {
        base.Init();
        this.Listen<HideHUDCommand>(OnHideHUD);
        this.Listen<Message>(CoreEventID.LevelLoaded, OnLevelLoaded);
        this.Listen<Message>(CoreEventID.OnLoadingStart, OnLoadingStart);
        this.Listen<WindowOpenedMessage>(OnMinimapOpened, nameof(UI_Window_Minimap));
        this.Listen<WindowOpenedMessage>(OnExpandedOpened, nameof(UI_Window_ExpandedMinimap));
        this.Listen<WindowClosedMessage>(OnExpandedClosed, nameof(UI_Window_ExpandedMinimap));
        this.Listen<NetworkedAvatarSpawnedMessage>(OnPlayerSpawned);
        this.ListenForFollows(OnFollowChanged);
    }

    private void OnHideHUD(HideHUDCommand command) => _showMap = !HideHUDCommand.Hidden;

    private void OnLoadingStart(Message message)
    {
        CoreWindowManager.CloseWindow<UI_Window_ExpandedMinimap>(false);
        CoreWindowManager.CloseWindow<UI_Window_QuickTravel>(false);
    }

    private void OnMinimapOpened(WindowOpenedMessage message) => SpawnWidgets();

    private void OnExpandedOpened(WindowOpenedMessage message)
    {
        IsExpanded = true;
        foreach (var blip in _minimapBlips)
            blip.uiMinimapBlip.OrNull()?.ReadText();
        PlaceWidgets();
    }

    private void OnExpandedClosed(WindowClosedMessage message)
    {
        IsExpanded = false;
        _expandedGroups.Clear();
        PlaceWidgets();
    }

    private static void OnPlayerSpawned(NetworkedAvatarSpawnedMessage message)
    {
        if (message.Avatar.OrNull() is { } avatar && !avatar.Get<MinimapBlip>().Exists())
            MinimapBlip.AddBlip(avatar.SceneObject, TypeOf(avatar.User?.UUID ?? ""));
    }

    private static EBlipType TypeOf(string player) =>
        RelationshipManager.UserIsFollowed(player) ? EBlipType.Friend : EBlipType.NetworkPlayer;

    /// <summary>Changes the mark of a player who is in the same room to that of a friend, or back.</summary>
    private static void OnFollowChanged(string player) =>
        WorldObjectManager.GetByUserUUID(player).OrNull()?.Get<MinimapBlip>().OrNull()?.ChangeType(TypeOf(player));

    private void OnLevelLoaded(Message message)
    {
        if (RoomManager.instance.OrNull()?.CurrentLevelDef is not { } level)
            return;
        // Each player has their own hidden marks.
        LoadBlipDisplay();
        LoadMinimapViaBundlePath(level.minimapBundleIdRef, true);
        string name = BaseDef.isValidDefID(level.localizedNameID) ? LocalizationChartData.Get(level.localizedNameID, "") : "";
        sceneName = name is "" or "-1" ? level.LevelSceneName : name;
    }

    /// <summary>Loads and shows the map of a level. Without a map, the small map says so.</summary>
    public void LoadMinimapViaBundlePath(string bundleDefId, bool closeWindow)
    {
        if (closeWindow)
            CoreWindowManager.CloseWindow<UI_Window_Minimap>(false);
        DropMap();
        int request = ++_request;
        if (BaseDef.isValidDefID(bundleDefId))
        {
            if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(bundleDefId) is { BundleID.Length: > 0 } bundle)
            {
                CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
                    bundle.BundleID, SceneObject, Transform, true, made => TakeMap(made, request));
            }
        }
        else if (RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType is ELevelType.WORLD or ELevelType.DEN)
            StartRoutine(OpenWithoutMap(request));
    }

    private void TakeMap(SceneObject made, int request)
    {
        if (request != _request)
        {
            made.Destroy();
            return;
        }
        minimapMap = made.Get<MinimapMap>();
        // If an earlier map has already asked for the window, it may still be loading. Once it opens, it shows the newest map.
        if (!Core.IsResetting && !CoreWindowManager.IsLoading(nameof(UI_Window_Minimap)))
            UI_Window_Minimap.OpenWindow(true);
    }

    private void DropMap()
    {
        minimapMap.OrNull()?.SceneObject.Destroy();
        minimapMap = null;
    }

    private IEnumerator OpenWithoutMap(int request)
    {
        yield return Wait.Seconds(DelayWithoutMap);
        if (request == _request)
            UI_Window_Minimap.OpenWindow(false);
    }

    public void ExpandMinimap()
    {
        if (CoreWindowManager.GetWindow<UI_Window_ExpandedMinimap>().OrNull() is { IsOpenOrOpening: true })
            UI_Window_ExpandedMinimap.CloseWindow();
        else
            UI_Window_ExpandedMinimap.OpenWindow();
    }

    public void ZoomIn() => Details.Zoom(Details.zoomAmount);

    public void ZoomOut() => Details.Zoom(-Details.zoomAmount);

    [NotYetUsed("Zooming stays within its limits by itself.")]
    public void ClampZoom() => Details.Zoom(0);
}
