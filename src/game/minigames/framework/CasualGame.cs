using System.Reflection;

/// <summary>
/// Base of the controller of a game that has a level of its own. It hides the HUD, tells whether something covers the game, and brings
/// the server's commands to the methods with a <see cref="CasualGameCommandAttribute"/>.
/// </summary>
/// <typeparam name="T">The controller's own class.</typeparam>
public abstract class CasualGame<T> : BehaviourBase where T : CasualGame<T>
{
    private static T? _instance;

    private readonly Dictionary<string, MethodInfo> _casualGameCommandRouteTable = [];
    private GameplayInputHold _controls;
    private HideHudHold _hud;
    private int _inputBlockers, _pausedCount;

    public static T? instance => _instance.OrNull();

    public static bool Paused => instance.OrNull() is { _pausedCount: > 0 };

    /// <summary>True while a window covers the game or the game waits. A popup may have opened before the game, for example with a prize.</summary>
    public static bool InputBlocked => instance.OrNull() is { _inputBlockers: > 0 } || Paused || CoreWindowManager.IsPopupInFront;

    public static bool GetMouseButtonDown(int button) => !InputBlocked && Mouse.WasPressed((MouseButton)button);

    public static bool GetMouseButton(int button) => !InputBlocked && Mouse.IsHeld((MouseButton)button);

    public static bool GetMouseButtonUp(int button) => !InputBlocked && Mouse.WasReleased((MouseButton)button);

    /// <summary>
    /// True in the frame in which the player has read a text that a press anywhere closes. Enter does so, too, unless it presses a selected button.
    /// </summary>
    public static bool WasTextRead => GetMouseButtonDown(0)
        || !InputBlocked && Keyboard.WasPressed(Key.Enter) && Focus.Selected.OrNull() is not { Active: true };

    protected override void OnCreate()
    {
        base.OnCreate();
        _instance = (T)this;
        FindCommandMethods();
        this.DoAfter(() => !this.Exists() || Core.Loaded && !string.IsNullOrEmpty(UserManager.Me?.UUID), Begin);
    }

    private void Begin()
    {
        if (!this.Exists())
            return;
        _hud.Take();
        _controls.Take();
        this.Listen<CasualGameCommand>(Deliver);
        this.Listen<WindowOpenedMessage>(OnWindowOpened);
        this.Listen<WindowClosedMessage>(OnWindowClosed);
        this.Listen<CasualGamePausedMessage>(OnGamePaused);
        TamselInputManager.instance.OrFail().RegisterAction(InputMapConsts.OpenSettingsInGame, BtnClicked_Settings);
    }

    protected override void OnDestroy()
    {
        _hud.Release();
        _controls.Release();
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.OpenSettingsInGame, BtnClicked_Settings);
        if (ReferenceEquals(_instance, this))
            _instance = null;
        base.OnDestroy();
    }

    /// <summary>Counts what covers the game.</summary>
    protected virtual void OnWindowOpened(WindowOpenedMessage message)
    {
        if (Covers(message.Window))
            _inputBlockers++;
    }

    protected virtual void OnWindowClosed(WindowClosedMessage message)
    {
        if (Covers(message.Window))
            _inputBlockers = Math.Max(0, _inputBlockers - 1);
    }

    /// <summary>The HUD, its small map, the notifications and the timer of a film may open late, stay open and never cover a game.</summary>
    protected static bool Covers(UI_Window? window) => window is not
        (UI_Window_HUD or UI_Window_Minimap or UI_Window_SystemNotifications or UI_Window_GameplayNotifications or UI_Window_VideoRecording);

    protected virtual void OnGamePaused(CasualGamePausedMessage message) =>
        _pausedCount = Math.Max(0, _pausedCount + (message.Paused ? 1 : -1));

    [Callable]
    public virtual void BtnClicked_Settings() => UI_Window_Settings.OpenWindow();

    /// <summary>Gets the commands for which the game has no method.</summary>
    protected virtual void HandleGameCommand(CasualGameCommand command) { }

    /// <param name="args">The command's name, and then its fields.</param>
    public virtual void SendGameCommand(params string[] args) => MinigameXtHandler.SendMessage(args);

    public void SendGameCommand(CasualGameCommand message) => MinigameXtHandler.SendMessage(message);

    private void FindCommandMethods()
    {
        foreach (var method in GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            var marks = method.GetCustomAttributes<CasualGameCommandAttribute>().ToList();
            if (marks.Count == 0)
                continue;
            var parameters = method.GetParameters();
            if (marks.Count > 1)
                Dbg.LogError("Casual Game Command Method cannot have more than one attribute assigned");
            else if (parameters.Length > 1)
                Dbg.LogError($"Parameter count must be 0 or 1 for Casual Game Command {GetType().Name}.{method.Name}");
            else if (parameters is [var parameter] && !parameter.ParameterType.IsSubclassOf(typeof(CasualGameCommand)))
                Dbg.LogError($"Parameter must be CasualGameCommand {GetType().Name}.{method.Name}");
            else
                _casualGameCommandRouteTable.Add(marks[0].Command, method);
        }
    }

    private void Deliver(CasualGameCommand command)
    {
        if (!_casualGameCommandRouteTable.TryGetValue(command.Command, out var method))
        {
            HandleGameCommand(command);
            return;
        }
        object?[] arguments = method.GetParameters() is [var typed] ? [Activator.CreateInstance(typed.ParameterType, command.Data)] : [];
        method.Invoke(this, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
