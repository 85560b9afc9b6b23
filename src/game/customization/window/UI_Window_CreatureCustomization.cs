/// <summary>
/// Where players shape their creature. It stands large on a stage beside the pages; all changes go into a copy of its look,
/// which is saved now and then and when the window closes.
/// </summary>
public partial class UI_Window_CreatureCustomization : UI_Window
{
    /// <summary>Seconds after which nobody believes in the stage any more.</summary>
    private const float LongestWait = 20;

    /// <summary>Takes no input until the creature is there.</summary>
    [Authored] private AlphaGroup _mainCanvasGroup;
    [Authored] private UI_TabGroup _sidebarTabGroup;
    [Authored] private UI_CustomizationPageNavigationController _navigationController;

    /// <summary>One for each tab at the side.</summary>
    [Authored] private List<UI_CustomizationPageInfo?> _rootPageInfos = [];
    [Authored] private UI_AvatarPositioner _avatarPositioner;
    [Authored] private TamselButton? _looksTabBtn;
    [Authored] private TamselButton? _saveLookButton;
    [Authored] private TamselButton? _switchAvatarTabButton;
    [Authored] private TamselButton? _clothingShopButton;
    [Authored] private InputField? _nameInputField;
    [Authored] private KxTextLabel? _classNameText;
    [Authored] private List<SceneObject> _designerOnlyObjects = [];
    [Authored] private List<SceneObject> _userOnlyObjects = [];
    [Authored] private SceneObject? _clothingColorControl;

    private UI_Stage_Avatar? _avatarStage;
    private Routine? _stageLoad;
    private bool _stageInitializationReceived;
    private GameplayInputHold _inputHold;
    private bool _hidesHud;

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

    /// <summary>For a player there is nothing to tell it.</summary>
    public void Setup() { }

    // --- Opening ------------------------------------------------------------------------------------------------

    public override void OnOpen()
    {
        base.OnOpen();
        _inputHold.Take();
        HideHud(true);
        CoreMessageManager.AddListener<UIAvatarStageLoadedMessage>(OnAvatarStageLoaded);
        CoreMessageManager.AddListener<UIAvatarStageInitializedMessage>(OnAvatarStageInitialized);
        _stageLoad = RoomManager.instance.OrNull()?.AddLevel(LevelDefDefines.UI_AVATARSTAGE);
        ShowForDesigner();
        _mainCanvasGroup.BlocksPointer = false;
        _saveLookButton.OrNull()?.SceneObject.SetActive(HasShapedCreature);
        _looksTabBtn.OrNull()?.SceneObject.SetActive(HasShapedCreature);
        StartRoutine(GiveUpWithoutStage());
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        while (!_avatarStage.Exists())
            yield return null;
        PlayOpenAnimation();
    }

    /// <summary>Neither input nor screen may stay taken for good.</summary>
    private IEnumerator GiveUpWithoutStage()
    {
        double begin = Clock.RealTime;
        while (!_stageInitializationReceived && Clock.RealTime - begin < LongestWait)
            yield return null;
        if (_stageInitializationReceived || !IsOpenOrOpening)
            yield break;
        Dbg.Report("The stage of the customization did not come.");
        Leave(false);
        UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        if (!_stageInitializationReceived)
            ShowBlocker();
    }

    /// <summary>Its spinner turns where the creature will stand.</summary>
    private void ShowBlocker()
    {
        var place = _avatarPositioner.GetComposerCoordinates();
        UI_LoadingBlocker.instance.OrNull()?.Show(place with { Y = 1 - place.Y });
    }

    /// <summary>The requests are counted: each must be taken back once.</summary>
    private void HideHud(bool hide)
    {
        if (_hidesHud == hide)
            return;
        _hidesHud = hide;
        CoreMessageManager.SendMessage(new HideHUDCommand(hide));
    }

    // --- Stage --------------------------------------------------------------------------------------------------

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
        UI_LoadingBlocker.instance.OrNull()?.Hide();
    }

    /// <summary>Also when the player has chosen another creature.</summary>
    private async void OnCurrentLookChanged(CreatureCustomizationTarget target)
    {
        if (_classNameText.Exists())
            _classNameText.Text = target.ClonedInfo.ClassDefComponent?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        InfoToDisplay = target.ClonedInfo;
        target.ClonedInfo.OnDecalAdded += _ => RefreshDecalCount();
        target.ClonedInfo.OnDecalRemoved += _ => RefreshDecalCount();
        target.ClonedInfo.OnBodyPartSet += _ => RefreshDecalCount();
        RefreshDecalCount();
        RefreshLastSavedLook();
        // The creature of a designer is nobody's: the server would take the player's own look away.
        if (!IsDesignerMode)
            await AvatarXtHandler.RequestAvatarLookSwitch(target.Item.Id);
    }

    // --- Closing ------------------------------------------------------------------------------------------------

    private bool _isLeaving;
    private bool _isGone;

    /// <summary>Too many decals cannot be saved: then the player is asked first.</summary>
    public override void OnClose(bool inAnimate)
    {
        if (_isGone)
            Leave(false);
        else if (!_isLeaving)
            SaveAndLeave(inAnimate).FireAndForget();
    }

    private async Task SaveAndLeave(bool animate)
    {
        _isLeaving = true;
        try
        {
            if (MaxDecalsExceeded && !await AskToLoseChanges())
                return;
            if (!IsDesignerMode && _stageInitializationReceived)
            {
                bool isFirst = UserManager.Me is { HasCompletedCustomization: false };
                if (isFirst && CurrentLook is { } look
                    && await LoginXtHandler.RequestCompleteTutorial("Look Name", (int)AvatarLookItemComponent.Gender.Neutral, look.ClonedInfo) is { Success: true })
                    UserManager.Me?.MarkTutorialComplete(true);
                SaveChanges(isFirst);
            }
        }
        finally
        {
            _isLeaving = false;
        }
        if (this.Exists() && IsOpenOrOpening)
            Leave(animate);
    }

    private static Task<bool> AskToLoseChanges()
    {
        var answer = new TaskCompletionSource<bool>();
        UI_Window_YesNoPopup.OpenWindow("", LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_LEAVEWITHTOOMANYDECALS), "", "", answer.SetResult);
        return answer.Task;
    }

    private void Leave(bool animate)
    {
        _inputHold.Release();
        HideHud(false);
        CoreMessageManager.RemoveListener<UIAvatarStageLoadedMessage>(OnAvatarStageLoaded);
        CoreMessageManager.RemoveListener<UIAvatarStageInitializedMessage>(OnAvatarStageInitialized);
        if (!_stageInitializationReceived)
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        RemoveStage();
        base.OnClose(animate);
    }

    /// <summary>A window that closes before its stage has come takes it away as soon as it has.</summary>
    private void RemoveStage()
    {
        if (_avatarStage.Exists())
        {
            _avatarStage.OnCurrentLookChanged -= OnCurrentLookChanged;
            _avatarStage.RemoveScene(LevelDefDefines.UI_AVATARSTAGE);
        }
        else
            GCR.instance.OrNull()?.StartRoutine(RemoveOnceLoaded(_stageLoad));
        (_avatarStage, _stageLoad) = (null, null);
    }

    private static IEnumerator RemoveOnceLoaded(Routine? load)
    {
        while (load is { IsRunning: true })
            yield return null;
        if (Current.OrNull() is not { IsOpenOrOpening: true })
            RoomManager.instance.OrNull()?.RemoveLevel(LevelDefDefines.UI_AVATARSTAGE);
    }

    protected override void MOnDestroy()
    {
        _isGone = true;
        base.MOnDestroy();
    }

    // --- Focus: the player's back action ------------------------------------------------------------------------

    public override void OnReceiveFocus()
    {
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, TryCloseWindow);
        base.OnReceiveFocus();
    }

    public override void OnLoseFocus()
    {
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, TryCloseWindow);
        base.OnLoseFocus();
    }

    /// <summary>A page at a time; from the first page, out of the window.</summary>
    [Callable]
    public void TryCloseWindow()
    {
        if (_navigationController.PageStack.Count > 0)
            _navigationController.NavigateBack();
        else if (!MaxDecalsExceeded)
            Close();
    }

    // --- Another window takes its place for a while -------------------------------------------------------------

    public override void OnHide()
    {
        base.OnHide();
        if (!IsDesignerMode)
            SaveChanges(false);
        _avatarStage.OrNull()?.SceneObject.Root.SetActive(false);
    }

    public override async void OnShow()
    {
        base.OnShow();
        if (!_avatarStage.Exists())
            return;
        _avatarStage.SceneObject.Root.SetActive(true);
        if (CurrentLook is not { } shown)
            return;
        ShowBlocker();
        await _avatarStage.SetCurrentLook(shown.Look, false);
        UI_LoadingBlocker.instance.OrNull()?.Hide();
    }
}
