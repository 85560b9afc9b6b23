namespace Kx.Debug;

/// <summary>
/// The window of the developer console, with tabs for the log, the command line, the buttons and the menu of
/// <see cref="DebugMenu"/>. While it is closed, a small popup counts new lines of the log. The back-quote key opens and closes it.
/// </summary>
public class DebugConsoleWindow : BehaviourBase, IResizeHandler
{
    /// <summary>The name of the tab that was last open.</summary>
    private const string LAST_PANEL_KEY = "Debug_LastPanel";
    private const string LAST_PANEL_CONSOLE = "console", LAST_PANEL_CMDLINE = "commandline";
    private const string LAST_PANEL_BUTTON = "button", LAST_PANEL_CUSTOM = "custom";

    private const float FadeSeconds = 0.25f, SidePanelWidth = 50, LowestHeight = 10;

    private static DebugConsoleWindow? _instance;

    [Authored] private float minimumHeight = 200;
    [Authored] private bool startInPopupMode = true;
    [Authored] private Rect logWindowTR;
    [Authored] private AlphaGroup _debugWindowCanvasGroup;
    [Authored] private AlphaGroup _consoleCanvasGroup;
    [Authored] private AlphaGroup _commandLineCanvasGroup;
    [Authored] private AlphaGroup _buttonPanelCanvasGrup;
    [Authored] private AlphaGroup _customPanelCanvasGroup;
    [Authored] private DebugLogPopup _debugLogPopup;

    private bool _sidePanelOpen, _screenDimensionsChanged, _holdsInput;

    public event Action? OnShown;
    public event Action? OnHidden;

    public static DebugConsoleWindow? instance => _instance.OrNull();

    private AlphaGroup[] Tabs => [_consoleCanvasGroup, _commandLineCanvasGroup, _buttonPanelCanvasGrup, _customPanelCanvasGroup];

    public AlphaGroup CommandLineCanvasGroup => _commandLineCanvasGroup;
    public DebugLogPopup DebugLogPopup => _debugLogPopup;

    /// <summary>True while the window is hidden.</summary>
    public bool IsInPopupMode { get; private set; } = true;

    /// <summary>Films of the photo mode show only the world.</summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<PhotoFilmMessage>(static film =>
        instance.OrNull()?.Get<Canvas>()!.Enabled = !film.IsRunning);

    /// <summary>Makes the console. Only the start option for developers calls this.</summary>
    public static void Create()
    {
        DebugConsole.InitDebugConsole();
        Assets.Load<SceneObject>("devtools/console/DebugConsoleWindow")!.Copy().KeepAcrossScenes();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _instance = this;
        DebugConsole.AddDebugButtons(this);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        minimumHeight = MathF.Max(minimumHeight, LowestHeight);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var group in (AlphaGroup[])[_debugWindowCanvasGroup, .. Tabs])
            (group.Alpha, group.Interactable, group.BlocksPointer) = (0, false, false);
        if (startInPopupMode)
            _debugLogPopup.Show();
        else
            Open();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        DebugConsole.RemoveDebugButtons(this);
        HoldInput(false);
    }

    /// <summary>Opens the window instead of the popup.</summary>
    public void Open()
    {
        Show();
        _debugLogPopup.Hide();
    }

    public void Show()
    {
        HoldInput(true);
        EnableTab(_debugWindowCanvasGroup, true);
        switch (Preferences.GetText(LAST_PANEL_KEY))
        {
            case "" or LAST_PANEL_CONSOLE:
                ConsoleTabButtonPressed();
                break;
            case LAST_PANEL_CMDLINE:
                CommandLineTabButtonPressed();
                break;
            case LAST_PANEL_BUTTON:
                ButtonPanelTabButtonPressed();
                break;
            case LAST_PANEL_CUSTOM:
                CustomTabButtonPressed();
                break;
        }
        ToggleSidePanel();
        IsInPopupMode = false;
        OnShown?.Invoke();
    }

    public void Hide()
    {
        EnableTab(_debugWindowCanvasGroup, false);
        foreach (var field in SceneObject.GetAllInChildren<InputField>())
        {
            if (field.IsEditing)
                Leave(field);
        }
        IsInPopupMode = true;
        OnHidden?.Invoke();
        HoldInput(false);
    }

    /// <summary>A hidden field would still take all keys, also the one that opens the console again.</summary>
    private static void Leave(InputField field)
    {
        field.Deactivate();
        // The key that closes the console has just written its character.
        field.Text = field.Text.Replace("`", "");
    }

    [Callable]
    public void HideButtonPressed()
    {
        if (!IsInPopupMode)
            Hide();
        _debugLogPopup.Show();
    }

    /// <summary>Hides the popup too, for example to take pictures. The back-quote key still opens the console.</summary>
    [DebugButton("Disable Console", "Console")]
    private void DisableConsole()
    {
        Hide();
        _debugLogPopup.Hide();
    }

    [DebugButton("Enable Console", "Console", inCloseOnClick: true)] private void EnableConsole() => _debugLogPopup.Show();

    /// <summary>The console outlives a reset of the game. The new game's input doesn't know that the console holds it.</summary>
    [CoreResetTarget]
    private static void OnGameReset()
    {
        if (instance.OrNull() is { IsInPopupMode: false } open)
            open.HideButtonPressed();
    }

    private void HoldInput(bool isHeld)
    {
        if (_holdsInput == isHeld)
            return;
        _holdsInput = isHeld;
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(isHeld));
    }

    public static void EnableTab(AlphaGroup group, bool enabled)
    {
        (group.Interactable, group.BlocksPointer) = (enabled, enabled);
        group.TweenAlpha(enabled ? 1 : 0, FadeSeconds).On(TweenTime.Unscaled);
    }

    [Callable] public void ConsoleTabButtonPressed() => OpenTab(_consoleCanvasGroup, LAST_PANEL_CONSOLE);

    [Callable]
    public void CommandLineTabButtonPressed()
    {
        OpenTab(_commandLineCanvasGroup, LAST_PANEL_CMDLINE);
        _commandLineCanvasGroup.SceneObject.GetInChildren<DebugCommandPanel>()?.OnOpen();
    }

    [Callable] public void ButtonPanelTabButtonPressed() => OpenTab(_buttonPanelCanvasGrup, LAST_PANEL_BUTTON);
    [Callable] public void CustomTabButtonPressed() => OpenTab(_customPanelCanvasGroup, LAST_PANEL_CUSTOM);

    private void OpenTab(AlphaGroup tab, string name)
    {
        foreach (var group in Tabs)
            EnableTab(group, group == tab);
        Preferences.Set(LAST_PANEL_KEY, name);
        ToggleSidePanel();
    }

    /// <summary>Moves the window aside, so that the buttons of the tabs can be seen behind it, or back.</summary>
    [Callable]
    public void ToggleSidePanel()
    {
        _sidePanelOpen = !_sidePanelOpen;
        logWindowTR.TweenAnchoredX(_sidePanelOpen ? SidePanelWidth : 0, FadeSeconds).On(TweenTime.Unscaled);
    }

    /// <summary>Drags the lower edge of the window.</summary>
    internal void Resize(PointerEvent pointer)
    {
        if (!Rect.PointAt(pointer.Position, pointer.Camera, out var point))
            return;
        float height = MathF.Max(minimumHeight, Rect.Area.Max.Y - point.Y);
        logWindowTR.AnchorMin = logWindowTR.AnchorMin with { Y = Math.Clamp(1 - height / Rect.Height, 0, 1) };
    }

    void IResizeHandler.OnResized() => _screenDimensionsChanged = true;

    protected override void OnLateUpdate()
    {
        if (_screenDimensionsChanged && IsInPopupMode)
            _debugLogPopup.OnViewportDimensionsChanged();
        _screenDimensionsChanged = false;
        // While the player writes a text elsewhere, the key types its character.
        if (!Keyboard.WasPressed(Key.BackQuote) || IsInPopupMode && Typing.IsOn)
            return;
        if (!IsInPopupMode)
        {
            HideButtonPressed();
            return;
        }
        Preferences.Set(LAST_PANEL_KEY, LAST_PANEL_CMDLINE);
        Open();
    }
}
