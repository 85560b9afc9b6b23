/// <summary>
/// Handles the back button (Escape, or a gamepad's button). Features push actions onto a stack; the button calls the top one.
/// </summary>
public class BackButtonHandler : BehaviourBase
{
    /// <summary>Seconds after a press in which further presses are ignored.</summary>
    public const float BackButtonMinimumTime = 0.25f;

    private static BackButtonHandler? _instance;

    private readonly List<Action?> _stack = [];
    private double _lastBackButtonTime = double.MinValue;

    /// <summary>The handler, created when first needed. Null while the program ends.</summary>
    public static BackButtonHandler? instance
    {
        get
        {
            if (_instance.Exists() || !GameLoop.IsRunning || GameLoop.IsQuitting)
                return _instance.OrNull();
            _instance = Objects.First<BackButtonHandler>();
            if (_instance.Exists())
                return _instance;
            var host = new SceneObject("BackButtonHandler");
            host.KeepAcrossScenes();
            return _instance = host.Add<BackButtonHandler>();
        }
    }

    /// <summary>Puts an action on top of the stack. If it is on the stack already, it moves to the top.</summary>
    public static void Push(Action? action)
    {
        if (instance.OrNull() is not { } handler)
            return;
        handler._stack.Remove(action);
        handler._stack.Add(action);
    }

    /// <summary>
    /// Removes an action from the stack. Doesn't create a handler, because windows also call this while the program ends.
    /// </summary>
    public static void Pop(Action? action) => _instance.OrNull()?._stack.Remove(action);

    /// <summary>Whether the back button would do anything.</summary>
    public bool HasAction => _stack.Count > 0;

    protected override void OnUpdate()
    {
        bool isPressed = Keyboard.WasPressed(Key.Escape);
        var pads = TamselInputManager.InputPlayer.Gamepads;
        for (int i = 0; i < pads.Count; i++)
            isPressed |= pads[i].WasPressed(PadButton.East);
        if (isPressed)
            Press();
    }

    /// <summary>Call this after reacting to the back button in another way. The handler then ignores the same press.</summary>
    public static void MarkAsAnswered() => _instance.OrNull()?._lastBackButtonTime = Clock.UnscaledTime;

    public void Press()
    {
        if (Clock.UnscaledTime < _lastBackButtonTime + BackButtonMinimumTime || _stack.Count == 0 || TamselInputManager.IsLoading
            || KxButton.IgnoresKeys
            // While a question loads, a second press would ask it again.
            || UI_LoadingBlocker.instance.OrNull() is { IsVisible: true })
            return;
        _lastBackButtonTime = Clock.UnscaledTime;
        if (_stack[^1] is { } action)
            action();
        else
            Dbg.LogError("NULL Backbutton Action!");
    }
}
