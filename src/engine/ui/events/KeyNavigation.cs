using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Arrow keys, stick and buttons for the selected object.</summary>
internal sealed class KeyNavigation
{
    private const float FirstRepeat = 0.45f, NextRepeat = 0.12f;
    private const float StickThreshold = 0.6f;

    private MoveDirection? _held;
    private float _next;

    internal void Step()
    {
        if (Focus.Selected is not { Active: true } selected || Focus.IsTyping)
        {
            _held = null;
            return;
        }
        var direction = Direction();
        if (direction != _held)
        {
            _held = direction;
            _next = Clock.UnscaledTime + FirstRepeat;
            if (direction is { } first)
                Move(selected, first);
        }
        else if (direction is { } repeated && Clock.UnscaledTime >= _next)
        {
            _next = Clock.UnscaledTime + NextRepeat;
            Move(selected, repeated);
        }
        if (Keyboard.WasPressed(Key.Enter) || Keyboard.WasPressed(Key.PadEnter) || AnyPad(PadButton.South))
            Each<ISubmit>(static to => to.OnSubmit());
        if (Keyboard.WasPressed(Key.Escape) || AnyPad(PadButton.East))
            Each<ICancel>(static to => to.OnCancel());
    }

    private static void Move(SceneObject selected, MoveDirection direction)
    {
        using var lease = ListPool<IMove>.Take(out var handlers);
        selected.GetAll(handlers);
        foreach (var handler in handlers)
        {
            try
            {
                handler.OnMove(direction);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler as Component);
            }
        }
    }

    private static void Each<T>(Action<T> call) where T : class, IComponent
    {
        if (Focus.Selected is not { } selected)
            return;
        using var lease = ListPool<T>.Take(out var handlers);
        selected.GetAll(handlers);
        foreach (var handler in handlers)
        {
            try
            {
                call(handler);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler as Component);
            }
        }
    }

    private static bool AnyPad(PadButton button)
    {
        for (int i = 0; i < Gamepads.All.Count; i++)
        {
            if (Gamepads.All[i].WasPressed(button))
                return true;
        }
        return false;
    }

    private static MoveDirection? Direction()
    {
        var way = new Vector2(
            (Keyboard.IsHeld(Key.RightArrow) ? 1 : 0) - (Keyboard.IsHeld(Key.LeftArrow) ? 1 : 0),
            (Keyboard.IsHeld(Key.UpArrow) ? 1 : 0) - (Keyboard.IsHeld(Key.DownArrow) ? 1 : 0));
        for (int i = 0; i < Gamepads.All.Count; i++)
        {
            var pad = Gamepads.All[i];
            way += new Vector2(
                (pad.IsHeld(PadButton.Right) ? 1 : 0) - (pad.IsHeld(PadButton.Left) ? 1 : 0),
                (pad.IsHeld(PadButton.Up) ? 1 : 0) - (pad.IsHeld(PadButton.Down) ? 1 : 0));
            if (pad.LeftStick.Length() > StickThreshold)
                way += pad.LeftStick;
        }
        if (way.Length() < StickThreshold)
            return null;
        return MathF.Abs(way.X) > MathF.Abs(way.Y)
            ? way.X > 0 ? MoveDirection.Right : MoveDirection.Left
            : way.Y > 0 ? MoveDirection.Up : MoveDirection.Down;
    }
}
