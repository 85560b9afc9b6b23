using Services.Chat;

/// <summary>The chat. The window floats over the world. Players can move and resize it, and it remembers its place.</summary>
public partial class UI_Window_Chat : UI_Window
{
    /// <summary>The graphic whose transparency players can change.</summary>
    [Authored] private Graphic _opacityTarget;

    /// <summary>The visible part of the window, which players can move and resize.</summary>
    [Authored] private Rect _body;

    /// <summary>The window grows out of this element when it opens, and shrinks into it when it closes.</summary>
    [Authored] private Rect _closeTarget;
    [Authored] private UI_ChatPanel_Room _publicChatPanel;
    [Authored] private UI_ChatPanel_Private _privateChatPanel;

    /// <summary>The first tab is the room, the second one the private conversations.</summary>
    [Authored] private UI_TabGroup _tabGroup;
    [Authored] private InputField? _inputField;
    [Authored] private TamselButton _settingsToggle;

    /// <summary>The handles of the window. The first one also keeps the body on the screen.</summary>
    [Authored] private List<UI_ChatPositionDragger> _positionDraggers = [];
    [Authored] private UI_ChatPanel_Conversations _conversationsPanel;

    private bool _isFirstSetup = true;

    public Rect Body => _body;

    /// <param name="conversation">The conversation to show. Null for the one that was open last.</param>
    public static void OpenWindow(ChatConversationData? conversation = null) =>
        CoreWindowManager.OpenWindow<UI_Window_Chat>(window => window.Setup(conversation));

    public static void QueueWindow(ChatConversationData? conversation = null) =>
        CoreWindowManager.QueueWindow<UI_Window_Chat>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(conversation));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Chat>();

    /// <summary>Opens the conversation with another player. They can be offline.</summary>
    public static async Task OpenConversation(string userUUID)
    {
        var blocker = UI_LoadingBlocker.instance;
        var conversation = blocker.Exists()
            ? await blocker.BlockInputFor(() => ChatManager.GetOrCreateConversation(userUUID))
            : await ChatManager.GetOrCreateConversation(userUUID);
        if (conversation is null)
            return;
        if (CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true } window)
        {
            window.OpenConversation(conversation);
            CoreMessageManager.SendMessage(new ConversationShownMessage());
        }
        else
            OpenWindow(conversation);
    }

    /// <summary>Opens the window if necessary, and selects the text field.</summary>
    public static void OpenAndWrite() => CoreWindowManager.OpenWindow<UI_Window_Chat>(static window => window.SelectInputField());

    /// <summary>Loads the window in advance, so that players can write as soon as they press the key.</summary>
    public static void Prepare()
    {
        string id = CoreWindowManager.GetTypeName(typeof(UI_Window_Chat));
        bool mustLoad = CoreWindowManager.HasBundle(id) && !CoreWindowManager.ExistsOrIsLoading(id);
        if (mustLoad && CoreWindowManager.coreInstance.OrNull() is { } windows)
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
        BeginToWriteSoon();
    }

    public void OpenConversation(ChatConversationData conversation)
    {
        _tabGroup.ClickTab(1);
        _conversationsPanel.SetSelectedConversation(conversation, inFromSetup: true);
        BeginToWriteSoon();
    }

    public void OnTabSelected(int index)
    {
        if (_inputField.Exists())
            _inputField.Text = "";
    }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<WindowOpenedMessage>(OnHUDWindowOpened, nameof(UI_Window_Social));
        this.Listen<WindowOpenedMessage>(OnHUDWindowOpened, nameof(UI_Window_Minimap));
        this.Listen<HideHUDCommand>(OnHideHUDCommand);
        this.Listen<ControlDeviceChangedMessage>(_ => ShowHint());
        this.Listen<WindowOpenedMessage>(OnSelfieModeOpened, nameof(UI_Window_SelfieMode));
        this.Listen<WindowClosedMessage>(OnSelfieModeClosed, nameof(UI_Window_SelfieMode));
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        var input = TamselInputManager.instance.OrFail();
        input.RegisterAction(InputMapConsts.SelectChat, SelectInputField);
        BackButtonHandler.Push(DeselectWindow, isLast: true);
        if (!_inputField.Exists())
            return;
        _inputField.Limit = GlobalChartData.GetIntWithDefID(GlobalDefDefines.MAXLENGTHCHATTEXT, 150);
        _inputField.onSelect.Add(OnSelect);
        _inputField.onSubmit.Add(OnSubmit);
        _inputField.onDeselect.Add(OnDeSelect);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.SelectChat, SelectInputField);
        BackButtonHandler.Pop(DeselectWindow);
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
        Release();
    }

    public override void OnOpen()
    {
        base.OnOpen();
        // Buttons and keys open the window without calling Setup.
        Setup(null);
        CoreWindowManager.CloseWindow<UI_Window_VoiceChat>();
        _publicChatPanel.Setup(ChatManager.instance.OrFail().RoomConversation);
        if (HideHUDCommand.IsHidden(nameof(UI_Window_Chat)))
            Hide();
        else
            canvas.OrNull()?.Enabled = true; // the window may have been closed while it was hidden
    }

    public override void OnClose(bool inAnimate)
    {
        Release();
        // The animation saves the place, but a game that starts over closes its windows without it.
        if (!inAnimate && _body.Exists())
            SaveWindowSize();
        base.OnClose(inAnimate);
        _settingsToggle.IsOn = false;
        if (_inputField.Exists())
            _inputField.Text = "";
    }

    private void OnHideHUDCommand(HideHUDCommand command)
    {
        if (!IsOpenOrOpening)
            return;
        if (HideHUDCommand.IsHidden(nameof(UI_Window_Chat)))
            Hide();
        else
            Show();
    }

    /// <summary>Keeps the chat in front of other windows of the HUD.</summary>
    private void OnHUDWindowOpened(WindowOpenedMessage message)
    {
        if (message.Window.OrNull() is { } other && ReferenceEquals(other.SceneObject.Parent, SceneObject.Parent)
            && SceneObject.SiblingIndex < other.SceneObject.SiblingIndex)
        {
            UI_CanvasRoot.instance.OrFail().MoveWindowToFront(this);
        }
    }

    public void SetOpacity(int percentage) => _opacityTarget.Color = _opacityTarget.Color.WithAlpha(percentage / 100f);

    public void SetTextSize(int textSize)
    {
        _publicChatPanel.SetTextSize(textSize);
        _privateChatPanel.SetTextSize(textSize);
    }

    /// <summary>Called after the width of the window has changed.</summary>
    [Callable]
    public void RecalculateLayouts()
    {
        _publicChatPanel.RecalculateLayout();
        _conversationsPanel.RecalculateLayout();
    }
}
