/// <summary>
/// Opens a chest. The player sends a pick through rings that turn, and it breaks where no opening is before it. Every chest has one to
/// three locks. At the fairground, the same locks of a bronze, a silver and a golden chest follow one another.
/// </summary>
public partial class LockPickingController : QuickGamesBase
{
    /// <summary>How long the board takes to open, in seconds. Only then does the play begin.</summary>
    private const float BoardSeconds = 0.51f;

    /// <summary>How long the board takes to move on to the next chest, in seconds.</summary>
    private const float BoardPanTime = 0.25f;

    private const int FramesUntilCamera = 3;

    /// <summary>True while the player picks a lock.</summary>
    [field: CoreResetTarget] public static bool IsActive { get; private set; }

    /// <summary>Whether the player opens a real chest with his own picks.</summary>
    public bool initializeFromSettings;
    public QGEChestSettings settings = null!;

    /// <summary>The picks belong to the chest, not to the player.</summary>
    public bool lendsPicks;

    /// <summary>The object that tells the server of broken picks. Without it they cost nothing.</summary>
    public NetworkedObjectInfo? usePickNetworkObject;

    /// <summary>The picks that are left. For a real chest, the player's own.</summary>
    public int totalPicks = 5;

    /// <summary>The locks above the board, for each kind of chest.</summary>
    public List<LockPickingLevel> levels = [];

    [Authored] private LockPickingLockPickController _pickPrefab;
    [Authored] private LockPickingRingController _ringPrefab;
    [Authored] private LockPickingLevelHolderController _levelHolderPrefab;
    [Authored] private Picture _background;
    [Authored] private Picture _center;
    [Authored] private Picture _pickHolder;

    /// <summary>Everything that is hidden until the pictures are there.</summary>
    [Authored] private SceneObject _body;
    [Authored] private Rect _board;

    /// <summary>The part of the board that moves on to the next chest.</summary>
    [Authored] private Rect _locks;
    [Authored] private TamselAudioInfo? _openGameSfx;
    [Authored] private TamselAudioInfo? _closeGameSfx;
    [Authored] private TamselAudioInfo? _lifeLostSfx;
    [Authored] private TamselAudioInfo? _lockPickedSfx;
    [Authored] private TamselAudioInfo? _fadeRingsSfx;
    [Authored] private TamselAudioInfo? _treasureSfx;

    /// <summary>One sound for each ring that the pick passes.</summary>
    [Authored] private List<TamselAudioInfo> _ringSuccessSfx = [];

    private readonly List<LockPickingLevelHolderController> _levelHolders = [];
    private readonly List<LockPickingRingController> _ringControllers = [];
    private LockPickingAssets? _downloadedAssets;
    private LockPickingLockPickController? _pick;
    private PlayerCameraMode? _savedCameraMode;
    private SceneObject? _stillView;
    private LockPickingChestType _chestType = LockPickingChestType.NotSpecified;
    private int _currRingIndex, _currentRound, _inputBlockers, _picksAtStart;
    private bool _levelTransitioning, _isAsking, _allLocksOpen;

    /// <summary>True while a window covers the game, or its pictures are missing.</summary>
    public bool InputBlocked => _inputBlockers > 0 || !_downloadedAssets.Exists();

    private bool TakesOwnPicks => initializeFromSettings && !lendsPicks;

    private int RingCount => settings.GetLevelRingCount(_currentRound);

    private int Type => (int)_chestType;

    protected override void MStart()
    {
        IsActive = true;
        this.Listen<WindowOpenedMessage>(message => _inputBlockers += CountOf(message.Window));
        this.Listen<WindowClosedMessage>(message => _inputBlockers = Math.Max(0, _inputBlockers - CountOf(message.Window)));
        StartRoutine(HoldCamera());
        InitializeLevelHolders();
        InitializeLevel(initializeFromSettings ? FindBoard() : 0);
        if (TakesOwnPicks)
            totalPicks = UserManager.Me?.Lockpicks ?? 0;
        _picksAtStart = totalPicks;
        ShowPickCount();
        base.MStart();
    }

    private int FindBoard()
    {
        int wanted = settings.GetChestTypeIndex(), nearest = Math.Clamp(wanted, 0, levels.Count - 1);
        if (nearest != wanted)
            Dbg.LogError($"The chest {settings.chestSettingsDefId} has {settings.GetLevelCount()} locks. It needs 1 to {levels.Count}.");
        return nearest;
    }

    /// <summary>Other windows lie behind the game, or only show the timer of a film.</summary>
    private static int CountOf(UI_Window? window) =>
        window.OrNull() is { UILayer: CoreWindowManager.UILayer.Popup } and not UI_Window_SystemNotifications ? 1 : 0;

    private IEnumerator HoldCamera()
    {
        for (int frame = 0; frame < FramesUntilCamera; frame++)
            yield return null;
        if (PlayerCamera.instance.OrNull() is not { } camera)
            yield break;
        _savedCameraMode = camera.Mode;
        if (camera.CachedCamera.OrNull() is { } shown)
            _stillView = StillView(shown);
        float fog = Atmosphere.FarthestFog;
        camera.Mode = PlayerCameraMode.Off;
        // The still view ends where the player's own view did.
        Atmosphere.FarthestFog = fog;
    }

    /// <summary>Shows the place where the player stands while the player's own camera is off.</summary>
    private SceneObject StillView(Camera shown)
    {
        var view = new SceneObject("StillView", SceneObject) { Tag = shown.SceneObject.Tag };
        view.Transform.Pose = shown.Transform.Pose;
        view.Add<Camera>(camera =>
        {
            (camera.FieldOfView, camera.Near, camera.Far, camera.Layers) = (shown.FieldOfView, shown.Near, shown.Far, shown.Layers);
            camera.SetLayerDistances([.. shown.LayerDistances]);
        });
        return view;
    }

    private void GiveCameraBack()
    {
        _stillView.OrNull()?.Destroy();
        if (_savedCameraMode is { } mode && PlayerCamera.instance.OrNull() is { } camera)
            camera.Mode = mode;
        _savedCameraMode = null;
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        if (QuickGamesState != EQuickGamesState.INTRO)
            yield break;
        // The player has just pressed a button of the game, so no window covers it any more.
        _inputBlockers = 0;
        _openGameSfx?.Play(SceneObject);
        yield return Wait.Seconds(BoardSeconds);
        _pick = _pickPrefab.SceneObject.Copy(_board.SceneObject, active: true).Get<LockPickingLockPickController>()!;
        _pick.Setup(this);
        yield return _pick.Reset(RingCount);
        yield return base.ShowIntro();
    }

    private void InitializeLevelHolders()
    {
        for (int i = 0; i < levels.Count; i++)
        {
            var holder = _levelHolderPrefab.SceneObject.Copy(_locks.SceneObject, active: true).Get<LockPickingLevelHolderController>()!;
            ((Rect)holder.Transform).AnchoredPosition = new Vector2(_board.Width * i, 0);
            _levelHolders.Add(holder);
        }
    }

    /// <summary>Builds the next lock: the same chest's, or that of the next chest.</summary>
    private void InitializeLevel(int type)
    {
        if (type == Type)
        {
            foreach (var ring in _ringControllers)
                ring.SceneObject.Destroy();
        }
        _ringControllers.Clear();
        (_chestType, _currRingIndex) = ((LockPickingChestType)type, 0);
        _quickGamesHUD.OrNull()?.PlayMusic(levels[type].music);
        StartRoutine(LoadAssets());
        var holder = _levelHolders[type];
        holder.Setup(type);
        for (int ring = 0; ring < QGEChestSettings.kMaxRingsPerLevel; ring++)
        {
            var controller = _ringPrefab.SceneObject.Copy(holder.SceneObject, active: true).Get<LockPickingRingController>()!;
            controller.Setup(ring, settings.GetLevelRing(_currentRound, ring)!, ring % 2 == 0 ? -1 : 1, this);
            _ringControllers.Add(controller);
        }
        if (initializeFromSettings)
            _locks.AnchoredPosition = new Vector2(-_board.Width * type, _locks.AnchoredPosition.Y);
        for (int i = 0; i < levels.Count; i++)
        {
            // Those of the next chest appear with their pictures.
            if (i != type)
                levels[i].lockGroup.SetActive(false);
            // The shine of the last chest would cover the rings.
            levels[i].centerUnlockFx.OrNull()?.SetActive(false);
        }
    }

    private IEnumerator LoadAssets()
    {
        _downloadedAssets = null;
        string defId = _chestType switch
        {
            LockPickingChestType.Silver => BundleIDDefDefines.LOCKPICKING_SILVER,
            LockPickingChestType.Gold => BundleIDDefDefines.LOCKPICKING_GOLD,
            _ => BundleIDDefDefines.LOCKPICKING_BRONZE,
        };
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(defId) is not { } bundle)
            yield break;
        UI_LoadingBlocker.instance.OrNull()?.Show();
        try
        {
            yield return SceneObject.LoadBundledAssetAndWait<SceneObject>(bundle.BundleID,
                loaded => _downloadedAssets = loaded.Get<LockPickingAssets>());
        }
        finally
        {
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        }
        if (!_downloadedAssets.Exists())
        {
            Dbg.LogError($"_downloadedLockPickingAssets is NULL! The lock of a {_chestType} chest can't be shown: "
                + $"\"{bundle.BundleID}\" has no {nameof(LockPickingAssets)}.");
            yield break;
        }
        AssignLevelAssets(_downloadedAssets);
        _body.SetActive(true);
    }

    private void AssignLevelAssets(LockPickingAssets assets)
    {
        _background.Sprite = assets.background;
        _center.Sprite = assets.center;
        _pickHolder.Sprite = assets.pickHolder;
        var locks = levels[Type].locks;
        for (int i = 0; i < locks.Count; i++)
            locks[i].Sprite = i < _currentRound ? assets.unlockedSprite : assets.lockedSprite;
        levels[Type].lockGroup.SetActive(true);
    }

    /// <summary>Gives a ring its picture as soon as it is there.</summary>
    public IEnumerator SetRingAssetsCoroutine(Picture image, int ringVariant, int ringIndex)
    {
        while (!_downloadedAssets.Exists())
            yield return null;
        image.SceneObject.SetActive(true);
        image.Sprite = _downloadedAssets.RingSprite(ringIndex, ringVariant).OrNull() ?? image.Sprite;
    }

    protected override void MOnDisable()
    {
        if (IsActive)
        {
            IsActive = false;
            GiveCameraBack();
        }
        base.MOnDisable();
    }
}
