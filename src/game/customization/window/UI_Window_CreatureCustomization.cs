/// <summary>
/// The window in which players shape their creature. The creature stands on a stage beside the pages. All changes go into a copy of
/// its look, which is saved from time to time and when the window closes.
/// </summary>
public partial class UI_Window_CreatureCustomization : FullScreenWindow
{
    /// <summary>The window closes if its stage isn't ready after this many seconds.</summary>
    private const float StageTimeout = 20;

    /// <summary>Takes no clicks until the creature is visible.</summary>
    [Authored] private AlphaGroup _mainCanvasGroup;
    [Authored] private UI_TabGroup _sidebarTabGroup;
    [Authored] private UI_CustomizationPageNavigationController _navigationController;

    /// <summary>The first page of each tab at the side.</summary>
    [Authored] private List<UI_CustomizationPageInfo?> _rootPageInfos = [];
    [Authored] private UI_AvatarPositioner _avatarPositioner;
    [Authored] private TamselButton? _looksTabBtn;
    [Authored] private TamselButton? _saveLookButton;
    [Authored] private TamselButton? _switchAvatarTabButton;
    [Authored] private TamselButton? _clothingShopButton;
    [Authored] private SceneObject? _cancelButton;
    [Authored] private InputField? _nameInputField;
    [Authored] private KxTextLabel? _classNameText;
    [Authored] private List<SceneObject> _designerOnlyObjects = [];
    [Authored] private List<SceneObject> _userOnlyObjects = [];
    [Authored] private SceneObject? _clothingColorControl;

    private UI_Stage_Avatar? _avatarStage;
    private string _stageLevel = "";
    private Routine? _stageLoad;
    private bool _stageInitializationReceived;

    public static UI_Window_CreatureCustomization? Current => CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>();
    public static bool IsOpenForDesigner => Current.OrNull() is { IsDesignerMode: true };

    public UI_AvatarPositioner AvatarPositioner => _avatarPositioner;

    private CreatureCustomizationTarget? CurrentLook => _avatarStage.OrNull()?.CurrentLook;
    private static bool HasShapedCreature => UserManager.Me is { HasCompletedCustomization: true };

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_CreatureCustomization>(static window => window.Setup());

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_CreatureCustomization>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_CreatureCustomization>();

    /// <summary>Players need no setup: the window shows the look that their creature has now.</summary>
    public void Setup() { }

    public override void OnOpen()
    {
        base.OnOpen();
        CoreMessageManager.AddListener<UIAvatarStageLoadedMessage>(OnAvatarStageLoaded);
        CoreMessageManager.AddListener<UIAvatarStageInitializedMessage>(OnAvatarStageInitialized);
        var rooms = RoomManager.instance.OrFail();
        // New players see their first creature in the land to which it comes.
        _stageLevel = rooms.IsFirstLevel ? LevelDefDefines.UI_FIRSTAVATARSTAGE : LevelDefDefines.UI_AVATARSTAGE;
        _stageLoad = rooms.AddLevel(_stageLevel);
        ShowForDesigner();
        _mainCanvasGroup.BlocksPointer = false;
        StartRoutine(GiveUpWithoutStage());
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        while (!_avatarStage.Exists())
            yield return null;
        PlayOpenAnimation();
    }

    /// <summary>Closes the window if its stage doesn't come. Otherwise the input would stay blocked.</summary>
    private IEnumerator GiveUpWithoutStage()
    {
        double begin = Clock.RealTime;
        while (!_stageInitializationReceived && Clock.RealTime - begin < StageTimeout)
            yield return null;
        if (_stageInitializationReceived || !IsOpenOrOpening)
            yield break;
        Dbg.Report("The stage of the customization window did not load in time.");
        Leave(false);
        UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        if (!_stageInitializationReceived)
            ShowBlocker();
    }

    /// <summary>Blocks the input while a creature loads. The spinner shows at the creature's place.</summary>
    private void ShowBlocker()
    {
        var place = _avatarPositioner.GetComposerCoordinates();
        UI_LoadingBlocker.instance.OrNull()?.Show(place with { Y = 1 - place.Y });
    }

    private void OnAvatarStageLoaded(UIAvatarStageLoadedMessage message)
    {
        if (_avatarStage.Exists())
            return;
        _avatarStage = message.avatarStage;
        _avatarStage.Setup(InfoToDisplay);
        _avatarPositioner.Setup(canvas.OrNull()?.Outermost.Camera, _avatarStage);
    }

    private void OnAvatarStageInitialized(UIAvatarStageInitializedMessage message)
    {
        if (_stageInitializationReceived || !ReferenceEquals(message.avatarStage, _avatarStage) || CurrentLook is not { } look)
            return;
        _stageInitializationReceived = true;
        _nameInputField.OrNull()?.SetSilently(IsDesignerMode ? look.Look.Name : UserManager.Me?.Name);
        _avatarStage!.OnCurrentLookChanged += OnCurrentLookChanged;
        OnCurrentLookChanged(look);
        _navigationController.OnNavigation += OnPageNavigation;
        _sidebarTabGroup.Setup(0, OnSectionSelected);
        _mainCanvasGroup.BlocksPointer = true;
        // The window may have got the focus before there was anything to select.
        if (IsFocused && !Focus.Selected.Exists())
            OnReceiveFocus();
        UI_LoadingBlocker.instance.OrNull()?.Hide();
    }

    /// <summary>Follows the creature on the stage: the first one, and each one that the player changes to.</summary>
    private void OnCurrentLookChanged(CreatureCustomizationTarget target)
    {
        if (_classNameText.Exists())
            _classNameText.Text = target.ClonedInfo.ClassDefComponent?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        InfoToDisplay = target.ClonedInfo;
        // Before the clothes are updated: a piece with new colours is a change that must be saved.
        RefreshLastSavedLook();
        UpdateClothes(target.ClonedInfo);
        RememberLook(target);
        target.ClonedInfo.OnDecalAdded += _ => RefreshDecalCount();
        target.ClonedInfo.OnDecalRemoved += _ => RefreshDecalCount();
        target.ClonedInfo.OnBodyPartSet += _ => RefreshDecalCount();
        RefreshDecalCount();
        // A designer's creature is no item of the player. The server would take the player's own look away.
        if (!IsDesignerMode)
            AvatarXtHandler.RequestAvatarLookSwitch(target.Item.Id).FireAndForget();
    }

    /// <summary>The back button first leads back page by page, then closes the window.</summary>
    public override void OnBackButton() => TryCloseWindow();

    [Callable]
    public void TryCloseWindow()
    {
        if (_navigationController.PageStack.Count > 0)
            _navigationController.NavigateBack();
        else if (MaxDecalsExceeded)
            return;
        else if (HasShapedCreature || IsDesignerMode)
            Close();
        else
            ChooseAgain();
    }

    /// <summary>Called when another window replaces this one for a while.</summary>
    public override void OnHide()
    {
        base.OnHide();
        if (!IsDesignerMode)
            SaveChanges(false);
        _avatarStage.OrNull()?.SceneObject.Root.SetActive(false);
    }

    public override void OnShow()
    {
        base.OnShow();
        if (!_avatarStage.Exists())
            return;
        _avatarStage.SceneObject.Root.SetActive(true);
        if (CurrentLook is { } shown)
            ShowAgain(shown, _avatarStage).FireAndForget();
    }

    private async Task ShowAgain(CreatureCustomizationTarget shown, UI_Stage_Avatar stage)
    {
        ShowBlocker();
        try
        {
            await stage.SetCurrentLook(shown.Look, false);
        }
        finally
        {
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        }
        // The controls of the page still belong to the creature that stood there before.
        if (!_navigationController.Exists())
            return;
        _navigationController.SceneObject.SetActive(false);
        _navigationController.SceneObject.SetActive(true);
    }
}
