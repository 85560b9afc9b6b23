/// <summary>
/// Handles the back button (Escape, or a gamepad's button). Whatever opens pushes an action. The press belongs to the panel that has the keys:
/// a game or a film can begin behind a message, and must wait until that is read. Without such a panel, the latest action gets it.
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

    /// <summary>Puts an action on top of the stack. If it is on the stack already, it moves.</summary>
    /// <param name="action">A method of the window, game or control that reacts.</param>
    /// <param name="isLast">Puts it at the bottom instead: it gets the press only if nothing else wants it.</param>
    public static void Push(Action? action, bool isLast = false)
    {
        if (instance.OrNull() is not { } handler)
            return;
        handler._stack.Remove(action);
        handler._stack.Insert(isLast ? 0 : handler._stack.Count, action);
    }

    /// <summary>
    /// Removes an action from the stack. Doesn't create a handler, because windows also call this while the program ends.
    /// </summary>
    public static void Pop(Action? action) => _instance.OrNull()?._stack.Remove(action);

    /// <summary>For an action that has nothing to do at the moment: gives the press to what would get it otherwise.</summary>
    public static void PassOn(Action from)
    {
        if (_instance.OrNull() is { } handler)
            handler.Press(handler._stack.IndexOf(from));
    }

    protected override void OnUpdate()
    {
        bool isPressed = Keyboard.WasPressed(Key.Escape);
        var pads = TamselInputManager.InputPlayer.Gamepads;
        for (int i = 0; i < pads.Count; i++)
            isPressed |= pads[i].WasPressed(PadButton.East);
        if (isPressed)
            Press();
    }

    public void Press()
    {
        if (Clock.UnscaledTime < _lastBackButtonTime + BackButtonMinimumTime || _stack.Count == 0 || TamselInputManager.IsCovered
            // While a question loads or opens, a second press would ask it again.
            || KxButton.IgnoresPresses || CoreWindowManager.IsMessageComing || UI_LoadingBlocker.instance.OrNull() is { IsVisible: true })
            return;
        _lastBackButtonTime = Clock.UnscaledTime;
        Press(_stack.Count);
    }

    /// <param name="end">Where to stop looking: only earlier actions can get the press.</param>
    private void Press(int end)
    {
        int front = FindFront(end);
        if (front < 0)
            return;
        if (_stack[front] is not { } action)
        {
            Dbg.LogError("NULL Backbutton Action!");
            return;
        }
        action();
        // The press was for something else, such as help beside the text field. But the field will end its edit at Escape, too.
        if (Focus.Selected.OrNull()?.Get<InputField>() is { IsEditing: true } field)
        {
            this.DoNextFrame(() =>
            {
                if (ReferenceEquals(Focus.Selected.OrNull()?.Get<InputField>(), field)
                    && field.GetInParents<UI_Window>().OrNull() is not { IsClosing: true })
                    field.Activate();
            });
        }
    }

    private int FindFront(int end)
    {
        if (CoreWindowManager.GetFocusedWindow().OrNull()?.GetInParents<UI_Window>().OrNull() is not { } front)
            return end - 1;
        int game = -1;
        for (int i = end - 1; i >= 0; i--)
        {
            if (_stack[i]?.Target is not Component owner || !IsBehind(owner, front))
                return i;
            if (game < 0 && owner.Exists() && !owner.GetInParents<UI_Window>().Exists())
                game = i;
        }
        // All that could go back is behind the front window. A popup keeps the press for itself. During a talk, the press closes no window behind it,
        // but it leaves the game that the talk may belong to.
        return CoreWindowManager.IsPopupInFront ? -1 : game;
    }

    /// <summary>Help isn't behind the window that it is about, although it leaves the keys to a player who writes there.</summary>
    private static bool IsBehind(Component owner, UI_Window front) => !owner.Exists() || !owner.SceneObject.IsBelowOrSame(front.SceneObject)
        && (owner.GetInParents<UI_Window>().OrNull() is not { } window || window.UILayer <= front.UILayer);
}
