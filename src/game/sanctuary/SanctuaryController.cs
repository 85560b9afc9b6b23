/// <summary>
/// Builds the home that the player has entered, and lets its owner change it. Each home's scene has one. The other files of this class
/// have its parts: rooms, lights, decorating and so on.
/// </summary>
[ManagedBehaviourManager("SanctuaryManager")]
public partial class SanctuaryController : ManagedBehaviour
{
    /// <summary>What the owner is changing.</summary>
    public enum EState { None = 0, Edit = 1, GreenhouseEdit = 2 }

    public enum ETime { Day = 0, Night = 1 }

    /// <summary>What the mouse is doing while the owner decorates.</summary>
    public enum ECursorMode { NONE = 0, CAMERAMOVE = 1, CAMERAROTATE = 2, OBJECTMOVE = 3, OBJECTROTATE = 4 }

    /// <summary>What the controller has found in the scene.</summary>
    public class Data
    {
        /// <summary>All surfaces on which objects can stand.</summary>
        public List<SanctuarySurface> sanctuarySurfaces = [];

        private List<Light>? _mainLights;

        public List<Light> mainLights => _mainLights ??= Objects.All<Light>(inactive: true);
    }

    /// <summary>The controller of the home in which the player is.</summary>
    public static SanctuaryController? instance { get; private set; }

    // Creatures that belong to the owner and are hidden from visitors.
    [Authored] private SceneObject? _shopVazozor, _workerVazozor;

    private SanctuaryCamera? _sanctuaryCamera;
    private SanctuaryLayoutData? _layoutData;
    private readonly List<SanctuaryAudio> _exteriorMusicObjects = [], _interiorMusicObjects = [];

    /// <summary>The rooms, coverings, lights and sounds of this kind of house. Null until the house is known.</summary>
    public SanctuaryLayoutData? layoutData => _layoutData;
    public Data data { get; } = new();

    /// <summary>The last room that the house has. Rooms with higher numbers are locked.</summary>
    public int expansionIdx { get; private set; }

    /// <summary>The last room that the owner has bought.</summary>
    public int purchasedRoomIdx { get; private set; }

    /// <summary>1 for each room that is enlarged, else 0.</summary>
    public List<int> enlargedAreas { get; private set; } = [];
    public List<int> purchasedEnlargedAreas { get; private set; } = [];
    public List<SanctuaryHouseDefComponent.VazozorBuildLocation> vazozorBuildLocations { get; private set; } = [];

    public EState currentState { get; private set; }
    public ETime currentTime { get; private set; }

    /// <summary>The room in which the player is. Null outside.</summary>
    public SanctuaryIndoorRoom? currentRoom { get; private set; }
    public bool isInterior => currentRoom.Exists();

    /// <summary>The house with its parts. Null until its model is complete.</summary>
    public SanctuaryObjectBase? activeSanctuaryObjectBaseHouse { get; private set; }

    /// <summary>The land on which the house stands. Null until its model is complete.</summary>
    public SanctuaryObjectBase? activeSanctuaryObjectBaseIsland { get; private set; }

    /// <summary>Whether the home is complete. Creatures can't walk before that.</summary>
    public bool hasInitialized { get; private set; }
    public bool hasInitializedInterior { get; private set; }
    public bool defaultMaterialsInitialized { get; private set; }

    /// <summary>Whether something is missing that the home can't do without. The player is taken elsewhere then.</summary>
    public bool hasFailed { get; private set; }

    /// <summary>The camera for decorating. Null if the scene has none.</summary>
    public SanctuaryCamera? sanctuaryCamera =>
        _sanctuaryCamera.Exists() ? _sanctuaryCamera : _sanctuaryCamera = Objects.First<SanctuaryCamera>(inactive: true);

    protected override void MStart()
    {
        base.MStart();
        instance = this;
        PlayerSteering.WaitsForGround = UI_InteractionPrompt.NeedsNewPress = true;
        Saving.IsMine = SanctuaryManager.mySanctuary;
        this.Listen<SanctuaryIndoorRoomMessage>(OnSanctuaryIndoorRoomMessage);
        this.Listen<SanctuaryTeleportMessage>(OnSanctuaryTeleportMessage);
        this.Listen<SanctuaryInteriorExteriorChange>(OnSanctuaryInteriorExteriorChange);
        this.Listen<DenStateUpdateResponse>(OnNonOwnerUpdateMessage);
        this.Listen<InventoryItemRemovedEvent>(OnItemLost);
        this.Listen<Message>("LevelLoading", _ => RememberPlayer());
        // An owner who has gone away while decorating would lose everything with the connection. They can still take the changes back.
        this.Listen<PlayerAwayMessage>(_ => Saving.Save());
        currentTime = ETime.Day;
        CoreMessageManager.SendMessage(new SanctuaryEnterMessage(SanctuaryManager.mySanctuary));
        CoreMessageManager.SendMessage(new SanctuaryStateChangeMessage(currentState));
        foreach (string window in _windowsWithPreview)
        {
            this.Listen<WindowOpenCompleteMessage>(OnWindowOpened, window);
            this.Listen<WindowClosedMessage>(OnWindowClosed, window);
        }
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (!ReferenceEquals(instance, this))
            return;
        SetCursor(ECursorMode.NONE);
        _desiredState = EState.None;
        UpdateState();
        Saving.SendChanges();
        instance = null;
        EndTeleport();
        TamselCamera.IsIndoors = TamselCamera.NeedsCursor = false;
        PlayerSteering.WaitsForGround = UI_InteractionPrompt.NeedsNewPress = false;
        CoreMessageManager.SendMessage(new PlayerCameraMessage(PlayerCameraMode.WorldExterior));
        if (_priorStepHeight is { } height)
            SetStepHeight(height);
        CoreMessageManager.SendMessage(new SanctuaryExitMessage());
        UI_ActorBubble.actorBubblesEnabled = true;
        FadeToGame(0);
    }

    /// <summary>The house is set when its model is complete, and cleared when it is destroyed.</summary>
    public void SetActiveHouse(SanctuaryObjectBase? inSanctuaryObjectBase)
    {
        activeSanctuaryObjectBaseHouse = inSanctuaryObjectBase;
        inSanctuaryObjectBase.OrNull()?.UpdateDayNight(currentTime);
    }

    /// <inheritdoc cref="SetActiveHouse"/>
    public void SetActiveIsland(SanctuaryObjectBase? inSanctuaryObjectBase) => activeSanctuaryObjectBaseIsland = inSanctuaryObjectBase;

    /// <summary>The definition of a room that owners can add to this house.</summary>
    public BaseDef? GetExpansionDef(int inRoomId) => HouseDef?.expansions.ElementAtOrDefault(inRoomId)?.Def;

    /// <summary>The definition of the enlargement of a room.</summary>
    public BaseDef? GetUpgradeDef(int inRoomId) => HouseDef?.upgrades.ElementAtOrDefault(inRoomId)?.Def;

    private SanctuaryHouseDefComponent? HouseDef => activeSanctuaryObjectBaseHouse.OrNull()?.houseDefComponent;
}
