/*
 * Turns key events and the state of gamepads into calls on the components of the selected object.
 * Step handles events in order: the handlers of the object see keys and text first, and what they
 * leave goes to Press, which moves, submits or cancels. StepPad polls directions separately,
 * because holding one must repeat without new events. Both paths end in Move and Each, which look
 * up the selection anew, as an earlier call may have changed it.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Passes input from keyboard and gamepads to the selected object. Events that no <see cref="IKeyHandler"/> handles change the
/// selection, submit or cancel.
/// </summary>
internal sealed class KeyNavigation
{
    /// <summary>
    /// In seconds. A direction held from time 10 moves at once, then at about 10.45, 10.57 and
    /// 10.69, each on the first step after that time.
    /// </summary>
    private const float FirstRepeat = 0.45f, NextRepeat = 0.12f;
    private const float StickThreshold = 0.6f;

    private MoveDirection? _held;
    private double _nextRepeat;

    /// <summary>Where the selection could move when the last key was pressed, and when the stick was pushed.</summary>
    private SceneObject? _keyScope, _padScope;

    internal void Step(ReadOnlySpan<InputEvent> events)
    {
        if (!Focus.TakesKeys)
            return;
        foreach (ref readonly var happened in events)
        {
            // What a press opens must show at once which of its buttons is selected.
            Focus.IsMarked |= happened.Kind == InputEventKind.PadDown;
            // Whoever walks while a question opens must not choose another answer by that.
            if (happened is { Kind: InputEventKind.KeyDown, IsRepeat: false })
                _keyScope = Focus.Scope;
            else if (happened.Kind == InputEventKind.KeyDown && !ReferenceEquals(_keyScope, Focus.Scope))
                continue;
            // Read again for each event, since the one before may have selected something else. An
            // inactive object counts as no selection, so Enter, Escape and pad buttons do nothing
            // then.
            if (Focus.Selected is not { Active: true } selected)
            {
                // Without an active selection, Move just raises MovedFromNothing.
                if (happened.Kind == InputEventKind.KeyDown && DirectionOf((Key)happened.Code) is { } wanted)
                    Move(wanted);
                else if (IsTab(happened))
                    Focus.RaiseTabPressed(happened.Modifiers);
                continue;
            }
            if (happened.Kind is not (InputEventKind.KeyDown or InputEventKind.KeyUp or InputEventKind.Text or InputEventKind.Composition
                or InputEventKind.PadDown))
                continue;
            // A handled key ends here, so a text field can use the arrow keys without losing the
            // selection. Pad buttons skip the handlers.
            if (happened.Kind != InputEventKind.PadDown && IsHandled(selected, happened))
                continue;
            if (IsTab(happened))
                Focus.RaiseTabPressed(happened.Modifiers);
            else if (happened.Kind == InputEventKind.KeyDown)
                Press((Key)happened.Code, happened.IsRepeat);
            else if (happened.Kind == InputEventKind.PadDown)
                Press((PadButton)happened.Code);
        }
    }

    /// <summary>Moves the selection while a direction is held on a gamepad.</summary>
    internal void StepPad()
    {
        if (Focus.TakesKeys)
            MoveByPad();
    }

    private static bool IsHandled(SceneObject selected, in InputEvent happened)
    {
        // The handlers are gathered in a pooled list before the loop, and the lease gives it back
        // at the end.
        using var lease = ListPool<IKeyHandler>.Take(out var handlers);
        selected.GetAll(handlers);
        foreach (var handler in handlers)
        {
            try
            {
                // The first handler that returns true stops the search. One that throws counts as
                // not having handled the event, and the next is asked.
                if (handler.OnKey(happened))
                    return true;
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler as Component);
            }
        }
        return false;
    }

    private static bool IsTab(in InputEvent happened) =>
        happened is { Kind: InputEventKind.KeyDown, IsRepeat: false } && (Key)happened.Code == Key.Tab;

    private static void Press(Key key, bool isRepeat)
    {
        // Held arrow keys go on moving, while the checks for isRepeat below let a held Enter or
        // Escape act once.
        if (DirectionOf(key) is { } direction)
            Move(direction);
        else if (!isRepeat && key is Key.Enter or Key.PadEnter)
            Submit();
        else if (!isRepeat && key == Key.Escape)
            Cancel();
    }

    /// <summary>
    /// The first arm is tested before the keys, so LeavesWalking turns off all four arrows and
    /// MovedFromNothing isn't raised for them either.
    /// </summary>
    private static MoveDirection? DirectionOf(Key key) => key switch
    {
        _ when Focus.LeavesWalking => null,
        Key.LeftArrow => MoveDirection.Left,
        Key.RightArrow => MoveDirection.Right,
        Key.UpArrow => MoveDirection.Up,
        Key.DownArrow => MoveDirection.Down,
        _ => null,
    };

    /// <summary>
    /// Direction buttons are left out here, because PadDirection polls them.
    /// </summary>
    private static void Press(PadButton button)
    {
        if (button == PadButton.South)
            Submit();
        else if (button == PadButton.East)
            Cancel();
    }

    private static void Move(MoveDirection direction)
    {
        // Checked here too, because MoveByPad calls this without looking at the selection.
        if (Focus.Selected is not { Active: true })
        {
            Focus.RaiseMovedFromNothing();
            return;
        }
        // Set before the calls, so that a control selected by OnMove already finds the mark.
        Focus.IsMarked = true;
        Each<IMove, MoveDirection>(direction, static (to, direction) => to.OnMove(direction));
    }

    /// <summary>
    /// Each needs a value to pass on; the 0 is ignored.
    /// </summary>
    internal static void Submit() => Each<ISubmit, int>(0, static (to, _) => to.OnSubmit());
    private static void Cancel() => Each<ICancel, int>(0, static (to, _) => to.OnCancel());

    /// <summary>
    /// Calls all matching components of the object that was selected at the start, even if one of
    /// them selects another. An exception is logged and doesn't keep the rest from being called.
    /// </summary>
    private static void Each<T, TValue>(TValue value, Action<T, TValue> call) where T : class, IComponent
    {
        if (Focus.Selected is not { } selected)
            return;
        using var lease = ListPool<T>.Take(out var handlers);
        selected.GetAll(handlers);
        foreach (var handler in handlers)
        {
            try
            {
                call(handler, value);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler as Component);
            }
        }
    }

    // The system repeats keys that are held. Gamepads don't repeat, so this is done here.
    private void MoveByPad()
    {
        var direction = PadDirection();
        // As with keys, what was held before a window opened selects nothing in it.
        if (direction is not null && _held is not null && !ReferenceEquals(_padScope, Focus.Scope))
            return;
        // Not reached while a direction is held across a change of scope. The old scope then stays
        // stored, so moving remains blocked until the direction is released.
        _padScope = Focus.Scope;
        // Stops if nothing is held, or if the same direction is held and its wait isn't over. A
        // new direction passes at once.
        if (direction == _held && (direction is null || Clock.UnscaledTime < _nextRepeat))
            return;
        _nextRepeat = Clock.UnscaledTime + (direction == _held ? NextRepeat : FirstRepeat);
        // Also stores null on release, so that pushing the same way again counts as a new push
        // with the longer wait.
        _held = direction;
        if (direction is { } way)
            Move(way);
    }

    /// <summary>
    /// Adds up the direction buttons and left sticks of all gamepads and reduces the sum to one
    /// direction. Opposite inputs cancel each other.
    /// </summary>
    private static MoveDirection? PadDirection()
    {
        var way = Vector2.Zero;
        for (int i = 0; i < Gamepads.All.Count; i++)
        {
            var pad = Gamepads.All[i];
            way += new Vector2(
                (pad.IsHeld(PadButton.Right) ? 1 : 0) - (pad.IsHeld(PadButton.Left) ? 1 : 0),
                (pad.IsHeld(PadButton.Up) ? 1 : 0) - (pad.IsHeld(PadButton.Down) ? 1 : 0));
            // Each stick must pass the threshold alone, so slight drift of several sticks can't
            // add up to a move. LeavesWalking silences sticks but not the direction buttons.
            if (pad.LeftStick.Length() > StickThreshold && !Focus.LeavesWalking)
                way += pad.LeftStick;
        }
        if (way.Length() < StickThreshold)
            return null;
        // The longer axis wins: (0.7, 0.5) is Right. A tie goes to the vertical one, so Right and
        // Up together give Up.
        return MathF.Abs(way.X) > MathF.Abs(way.Y)
            ? way.X > 0 ? MoveDirection.Right : MoveDirection.Left
            : way.Y > 0 ? MoveDirection.Up : MoveDirection.Down;
    }
}
