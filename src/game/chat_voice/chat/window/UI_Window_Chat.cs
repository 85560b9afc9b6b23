using Services.Chat;

/// <summary>Where players read and write. It floats over the world, can be moved and resized, and remembers both.</summary>
public partial class UI_Window_Chat : UI_Window
{
    private const float MoveSeconds = 0.25f;

    /// <summary>Its colour carries how much of the world is seen through the window.</summary>
    [Authored] private Graphic _opacityTarget;

    /// <summary>What is moved and resized.</summary>
    [Authored] private Rect _body;

    /// <summary>The body grows out of here, and goes back.</summary>
    [Authored] private Rect _closeTarget;
    [Authored] private UI_ChatPanel_Room _publicChatPanel;
    [Authored] private UI_ChatPanel_Private _privateChatPanel;

    /// <summary>First the room, then the conversations.</summary>
    [Authored] private UI_TabGroup _tabGroup;
    [Authored] private InputField? _inputField;
    [Authored] private TamselButton _settingsToggle;

    /// <summary>The first one also keeps the body on the screen.</summary>
    [Authored] private List<UI_ChatPositionDragger> _positionDraggers = [];
    [Authored] private UI_ChatPanel_Conversations _conversationsPanel;

    private bool _isFirstSetup = true;
    private bool _isListening;

    // --- Opening from elsewhere ---------------------------------------------------------------------------------

    /// <param name="conversation">Shown first; none for what was shown last.</param>
    public static void OpenWindow(ChatConversationData? conversation = null) => CoreWindowManager.OpenWindow<UI_Window_Chat>(window => window.Setup(conversation));

    public static void QueueWindow(ChatConversationData? conversation = null) =>
        CoreWindowManager.QueueWindow<UI_Window_Chat>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(conversation));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Chat>();

    /// <summary>The conversation with another player, who need not be there.</summary>
    public static async Task OpenConversation(string userUUID)
    {
        var blocker = UI_LoadingBlocker.instance;
        var conversation = blocker.Exists()
            ? await blocker.BlockInputFor(() => ChatManager.GetOrCreateConversation(userUUID))
            : await ChatManager.GetOrCreateConversation(userUUID);
        if (conversation is null)
            return;
        if (CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true } window)
            window.OpenConversation(conversation);
        else
            OpenWindow(conversation);
    }

    /// <summary>Opens it if need be, and begins to write.</summary>
    public static void OpenAndWrite() => CoreWindowManager.OpenWindow<UI_Window_Chat>(static window => window.SelectInputField());

    /// <summary>Loads it, so that whoever presses the key can write at once: nothing can be typed while a window loads.</summary>
    public static void Prepare()
    {
        string id = CoreWindowManager.GetTypeName(typeof(UI_Window_Chat));
        if (CoreWindowManager.HasBundle(id) && !CoreWindowManager.ExistsOrIsLoading(id) && CoreWindowManager.coreInstance.OrNull() is { } windows)
            windows.StartRoutine(windows.LoadBundledWindow<UI_Window_Chat>(id));
    }

    public void Setup(ChatConversationData? conversation)
    {
        if (conversation is not null)
        {
            _tabGroup.Setup(1, OnTabSelected);
            _conversationsPanel.SetSelectedConversation(conversation, inFromSetup: true);
        }
        else if (_isFirstSetup)
            _tabGroup.Setup(0, OnTabSelected);
        _isFirstSetup = false;
    }

    public void OpenConversation(ChatConversationData conversation)
    {
        _tabGroup.ClickTab(1);
        _conversationsPanel.SetSelectedConversation(conversation, inFromSetup: true);
    }

    public void OnTabSelected(int index)
    {
        if (_inputField.Exists())
            _inputField.Text = "";
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void MOnEnable()
    {
        base.MOnEnable();
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.SelectChat, SelectInputField);
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, DeselectWindow);
        if (!_inputField.Exists())
            return;
        _inputField.Limit = GlobalChartData.GetIntWithDefID(GlobalDefDefines.MAXLENGTHCHATTEXT, 150);
        _inputField.onSelect.Add(OnSelect);
        _inputField.onSubmit.Add(OnSubmit);
        _inputField.onDeselect.Add(OnDeSelect);
    }

    protected override void MStart()
    {
        base.MStart();
        CoreMessageManager.AddListener<WindowOpenedMessage>(OnHUDWindowOpened, nameof(UI_Window_Social));
        CoreMessageManager.AddListener<WindowOpenedMessage>(OnHUDWindowOpened, nameof(UI_Window_Minimap));
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.SelectChat, SelectInputField);
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, DeselectWindow);
        Release();
        if (!_inputField.Exists())
            return;
        _inputField.onSelect.Remove(OnSelect);
        _inputField.onSubmit.Remove(OnSubmit);
        _inputField.onDeselect.Remove(OnDeSelect);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        Listen(false);
        Release();
        CoreMessageManager.RemoveListener<WindowOpenedMessage>(OnHUDWindowOpened, nameof(UI_Window_Social));
        CoreMessageManager.RemoveListener<WindowOpenedMessage>(OnHUDWindowOpened, nameof(UI_Window_Minimap));
    }

    // --- Opening and closing ------------------------------------------------------------------------------------

    public override void OnOpen()
    {
        base.OnOpen();
        Listen(true);
        // Buttons and keys open it without a word about what to show.
        Setup(null);
        CoreWindowManager.CloseWindow<UI_Window_VoiceChat>();
        _publicChatPanel.Setup(ChatManager.instance.OrNull()?.RoomConversation);
        if (HideHUDCommand.IsHidden(nameof(UI_Window_Chat)))
            Hide();
    }

    public override void OnClose(bool inAnimate)
    {
        Release();
        base.OnClose(inAnimate);
        Listen(false);
        _settingsToggle.IsOn = false;
        if (_inputField.Exists())
            _inputField.Text = "";
    }

    private void Listen(bool on)
    {
        if (_isListening == on)
            return;
        _isListening = on;
        if (on)
        {
            CoreMessageManager.AddListener<HideHUDCommand>(OnHideHUDCommand);
            CoreMessageManager.AddListener<WindowOpenedMessage>(OnSelfieModeOpened, nameof(UI_Window_SelfieMode));
            CoreMessageManager.AddListener<WindowClosedMessage>(OnSelfieModeClosed, nameof(UI_Window_SelfieMode));
        }
        else
        {
            CoreMessageManager.RemoveListener<HideHUDCommand>(OnHideHUDCommand);
            CoreMessageManager.RemoveListener<WindowOpenedMessage>(OnSelfieModeOpened, nameof(UI_Window_SelfieMode));
            CoreMessageManager.RemoveListener<WindowClosedMessage>(OnSelfieModeClosed, nameof(UI_Window_SelfieMode));
        }
    }

    private void OnHideHUDCommand(HideHUDCommand command)
    {
        if (HideHUDCommand.IsHidden(nameof(UI_Window_Chat)))
            Hide();
        else
            Show();
    }

    /// <summary>These two never cover what is being said.</summary>
    private void OnHUDWindowOpened(WindowOpenedMessage message)
    {
        if (message.Window.OrNull() is { } other && ReferenceEquals(other.SceneObject.Parent, SceneObject.Parent) && SceneObject.SiblingIndex < other.SceneObject.SiblingIndex)
            UI_CanvasRoot.instance.OrNull()?.MoveWindowToFront(this);
    }

    // --- Look ---------------------------------------------------------------------------------------------------

    public void SetOpacity(int percentage) => _opacityTarget.Color = _opacityTarget.Color.WithAlpha(percentage / 100f);

    public void SetTextSize(int textSize)
    {
        _publicChatPanel.SetTextSize(textSize);
        _privateChatPanel.SetTextSize(textSize);
    }

    /// <summary>The texts have another width.</summary>
    [Callable]
    public void RecalculateLayouts()
    {
        _publicChatPanel.RecalculateLayout();
        _conversationsPanel.RecalculateLayout();
    }
}
