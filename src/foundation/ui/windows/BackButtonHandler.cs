/// <summary>Does what "back" stands for now, by key or gamepad: the action that was put on top of its stack.</summary>
public class BackButtonHandler : BehaviourBase
{
    /// <summary>Seconds in which a second press is taken for the same one.</summary>
    public const float BackButtonMinimumTime = 0.25f;

    private static BackButtonHandler? _instance;

    private readonly List<Action?> _stack = [];
    private double _lastBackButtonTime = double.MinValue;

    /// <summary>Made when it is first asked for; none while the program ends.</summary>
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

    /// <summary>An action that is on the stack already moves to the top.</summary>
    public static void Push(Action? action)
    {
        if (instance.OrNull() is not { } handler)
            return;
        handler._stack.Remove(action);
        handler._stack.Add(action);
    }

    /// <summary>Never makes a handler: windows that are torn down come here too.</summary>
    public static void Pop(Action? action) => _instance.OrNull()?._stack.Remove(action);

    protected override void OnUpdate()
    {
        if (Keyboard.WasPressed(Key.Escape))
            Press();
    }

    /// <summary>Somebody has answered a press already: it means nothing more.</summary>
    public static void MarkAsAnswered() => _instance.OrNull()?._lastBackButtonTime = Clock.UnscaledTime;

    public void Press()
    {
        if (Clock.UnscaledTime < _lastBackButtonTime + BackButtonMinimumTime || _stack.Count == 0)
            return;
        _lastBackButtonTime = Clock.UnscaledTime;
        if (_stack[^1] is { } action)
            action();
        else
            Dbg.LogError("NULL Backbutton Action!");
    }
}
