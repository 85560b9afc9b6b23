using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Turns the input of mouse and fingers into clicks, drags and hover events.</summary>
internal sealed class PointerTracker
{
    internal const float DragThreshold = 10;

    /// <summary>A pointer that has moved less than this since the press still clicks what it has pressed.</summary>
    private const float ClickTolerance = 3;

    /// <summary>The longest pause in a double click, in seconds from the release to the second press.</summary>
    private const float DoubleClickTime = 0.4f;

    /// <summary>How far apart the two presses of a double click can be. Fingers don't hit the same point twice.</summary>
    private const float DoubleClickReach = 50;

    private readonly PointerEvent[] _mouse =
    [
        new() { Id = -1 },
        new() { Id = -2, Button = PointerButton.Secondary },
        new() { Id = -3, Button = PointerButton.Middle },
    ];
    private readonly List<PointerEvent> _fingers = [];
    private readonly List<PointerEvent> _spare = [];
    private PointerEvent? _leadingFinger;
    private readonly Dictionary<PointerEvent, List<SceneObject>> _entered = [];
    private readonly bool[] _held = new bool[3];
    private bool _mouseHovers;

    internal bool IsOverAnything => _mouseHovers && _mouse[0].Hovered is not null || _fingers.Exists(static finger => finger.Hovered is not null);

    internal bool IsOver(SceneObject part)
    {
        if (_mouseHovers && _mouse[0].Hovered.OrNull()?.IsBelowOrSame(part) == true)
            return true;
        foreach (var finger in _fingers)
        {
            if (finger.Hovered.OrNull()?.IsBelowOrSame(part) == true)
                return true;
        }
        return false;
    }

    internal bool WasInterfacePressed { get; private set; }

    internal PointerEvent? Find(int id)
    {
        if (id < 0)
            return id >= -3 && _held[-id - 1] ? _mouse[-id - 1] : null;
        foreach (var finger in _fingers)
        {
            if (finger.Id == id)
                return finger;
        }
        return null;
    }

    internal void Step()
    {
        WasInterfacePressed = false;
        foreach (ref readonly var happened in Devices.Events)
        {
            switch (happened.Kind)
            {
                case InputEventKind.MouseDown when happened.Code < 3:
                    MoveMouse(happened.Position);
                    if (!Cursor.IsLocked)
                    {
                        _held[happened.Code] = true;
                        WasInterfacePressed |= _mouse[0].Hovered?.Transform is Rect;
                        Press(_mouse[happened.Code]);
                    }
                    break;
                case InputEventKind.MouseUp when happened.Code < 3 && _held[happened.Code]:
                    MoveMouse(happened.Position);
                    _held[happened.Code] = false;
                    Release(_mouse[happened.Code]);
                    break;
                case InputEventKind.Wheel when !Cursor.IsLocked:
                    MoveMouse(happened.Position);
                    var wheel = _mouse[0];
                    wheel.Scroll = happened.Wheel;
                    Pointers.SendUp<IScroll>(wheel.Hovered, wheel, static (to, e) => to.OnScroll(e));
                    wheel.Scroll = default;
                    break;
                case InputEventKind.TouchDown:
                    var finger = NewFinger(happened.Device);
                    finger.MovesMouse = ReferenceEquals(_leadingFinger ??= finger, finger);
                    finger.Position = happened.Position;
                    Hover(finger);
                    Press(finger);
                    break;
                case InputEventKind.TouchUp when Find(happened.Device) is { } lifted:
                    Move(lifted, happened.Position);
                    lifted.CanClick &= !happened.IsCanceled;
                    Release(lifted);
                    Leave(lifted);
                    if (lifted.MovesMouse)
                        _leadingFinger = null;
                    _fingers.Remove(lifted);
                    _spare.Add(lifted);
                    break;
            }
        }
        // Elements can move under a resting pointer, so every pointer is updated each frame.
        foreach (var touch in Touches.All)
        {
            if (touch.Phase != TouchPhase.Ended && Find(touch.Finger) is { } held)
                Move(held, touch.Position);
        }
        if (!Mouse.FollowsTouch)
            MoveMouse(Mouse.Position);
        else if (_mouseHovers)
        {
            _mouseHovers = false;
            Leave(_mouse[0]);
        }
    }

    private PointerEvent NewFinger(int id)
    {
        var finger = _spare.Count > 0 ? _spare[^1] : new PointerEvent();
        _spare.Remove(finger);
        finger.Id = id;
        finger.Delta = default;
        _fingers.Add(finger);
        return finger;
    }

    private void MoveMouse(Vector2 position)
    {
        if (Cursor.IsLocked)
        {
            Leave(_mouse[0]);
            return;
        }
        _mouseHovers = true;
        Move(_mouse[0], position);
        for (int button = 1; button < 3; button++)
        {
            _mouse[button].Hit = _mouse[0].Hit;
            _mouse[button].Delta = position - _mouse[button].Position;
            _mouse[button].Position = position;
            if (_held[button])
                Drag(_mouse[button]);
        }
    }

    private void Move(PointerEvent pointer, Vector2 position)
    {
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        Hover(pointer);
        Drag(pointer);
    }

    /// <summary>
    /// Sends enter and exit events. They go to the object under the pointer and all its parents, so that a row stays highlighted
    /// while the pointer is on one of its buttons.
    /// </summary>
    private void Hover(PointerEvent pointer)
    {
        pointer.Hit = Pointers.FirstHit(pointer.Position);
        var hovered = pointer.Hovered;
        if (!_entered.TryGetValue(pointer, out var entered))
            _entered[pointer] = entered = [];
        if (entered.Count > 0 ? ReferenceEquals(entered[0], hovered) : hovered is null)
            return;
        for (int i = 0; i < entered.Count; i++)
        {
            var left = entered[i];
            if (left.Exists() && hovered is not null && hovered.IsBelowOrSame(left))
                continue;
            entered.RemoveAt(i--);
            Pointers.Send<IPointerExit>(left, pointer, static (to, e) => to.OnPointerExit(e));
        }
        int index = 0;
        for (var at = hovered; at is not null; at = at.Parent)
        {
            if (entered.Contains(at))
                break;
            entered.Insert(index++, at);
        }
        for (int i = index - 1; i >= 0; i--)
            Pointers.Send<IPointerEnter>(entered[i], pointer, static (to, e) => to.OnPointerEnter(e));
    }

    private void Leave(PointerEvent pointer)
    {
        pointer.Hit = default;
        if (!_entered.TryGetValue(pointer, out var entered))
            return;
        for (int i = 0; i < entered.Count; i++)
            Pointers.Send<IPointerExit>(entered[i], pointer, static (to, e) => to.OnPointerExit(e));
        entered.Clear();
    }

    private static void Drag(PointerEvent pointer)
    {
        if (!pointer.Dragged.Exists() || pointer.Delta == default)
            return;
        if (!pointer.IsDragging)
        {
            if (pointer.UseDragThreshold && Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold)
                return;
            // Ends the press without a click, unless the pressed object is the one that is dragged.
            if (!ReferenceEquals(pointer.Pressed, pointer.Dragged))
            {
                Pointers.Send<IPointerUp>(pointer.Pressed, pointer, static (to, e) => to.OnPointerUp(e));
                pointer.Pressed = pointer.RawPressed = null;
            }
            pointer.CanClick = false;
            pointer.IsDragging = true;
            Pointers.Send<IBeginDrag>(pointer.Dragged, pointer, static (to, e) => to.OnBeginDrag(e));
        }
        Pointers.Send<IDrag>(pointer.Dragged, pointer, static (to, e) => to.OnDrag(e));
    }

    private static void Press(PointerEvent pointer)
    {
        var under = pointer.Hovered;
        Focus.IsMarked = false;
        pointer.PressPosition = pointer.Position;
        pointer.PressHit = pointer.Hit;
        pointer.Delta = default;
        pointer.UseDragThreshold = true;
        pointer.IsDragging = false;

        // A press beside the selected element ends the selection. Controls then select themselves when they get the press.
        if (Pointers.HandlerOf<ISelect>(under) is var selectable && selectable != Focus.Selected)
            Focus.Select(null);

        var handler = PressHandlerOf(under);
        pointer.ClickCount = CountPresses(pointer, handler);
        pointer.CanClick = pointer.ClickCount > 0;
        Pointers.Send<IPointerDown>(handler, pointer, static (to, e) => to.OnPointerDown(e));
        pointer.Pressed = handler;
        pointer.RawPressed = under;
        pointer.Dragged = Pointers.HandlerOf<IDrag>(under);
        Pointers.Send<IPotentialDrag>(pointer.Dragged, pointer, static (to, e) => to.OnInitializePotentialDrag(e));
    }

    private static SceneObject? PressHandlerOf(SceneObject? under) =>
        Pointers.HandlerOf<IPointerDown>(under) ?? Pointers.HandlerOf<IPointerClick>(under);

    /// <summary>
    /// The second press of a double click belongs to what the first one has clicked. If that has gone, or something covers it now, the press
    /// belongs to nobody: the user hasn't seen yet what has appeared there.
    /// </summary>
    private static int CountPresses(PointerEvent pointer, SceneObject? handler)
    {
        // The press may have come just after the last frame. A click can load a window, and that frame is long.
        if (Clock.UnscaledTime - Clock.UnscaledDeltaTime - pointer.ClickTime > DoubleClickTime
            || Vector2.Distance(pointer.Position, pointer.ClickPosition) > DoubleClickReach)
            return 1;
        if (ReferenceEquals(handler, pointer.Clicked))
            return pointer.ClickCount + 1;
        return ReferenceEquals(PressHandlerOf(Pointers.FirstHit(pointer.ClickPosition).Object), pointer.Clicked) ? 1 : 0;
    }

    /// <summary>The next press of the mouse isn't part of a double click.</summary>
    internal void EndDoubleClick() => _mouse[0].ClickTime = double.NegativeInfinity;

    private static void Release(PointerEvent pointer)
    {
        // Buttons shrink while they are pressed. A pointer near the edge is then beside the button, although it hasn't moved.
        bool hasStayed = Vector2.Distance(pointer.Position, pointer.PressPosition) < ClickTolerance;
        if (pointer.ClickCount > 0)
        {
            bool isClick = pointer.CanClick && (hasStayed || ReferenceEquals(PressHandlerOf(pointer.Hovered), pointer.Pressed));
            pointer.ClickTime = isClick ? Clock.UnscaledTime : double.NegativeInfinity;
            (pointer.ClickPosition, pointer.Clicked) = (pointer.PressPosition, pointer.Pressed);
        }
        Pointers.Send<IPointerUp>(pointer.Pressed, pointer, static (to, e) => to.OnPointerUp(e));
        var clicked = Pointers.HandlerOf<IPointerClick>(hasStayed && pointer.RawPressed.OrNull() is { Active: true } under ? under : pointer.Hovered);
        if (pointer.CanClick && clicked is not null && ReferenceEquals(clicked, Pointers.HandlerOf<IPointerClick>(pointer.RawPressed)))
            Pointers.Send<IPointerClick>(clicked, pointer, static (to, e) => to.OnPointerClick(e));
        else if (pointer.IsDragging && pointer.Dragged.Exists())
            Pointers.SendUp<IDrop>(pointer.Hovered, pointer, static (to, e) => to.OnDrop(e));
        if (pointer.IsDragging)
            Pointers.Send<IEndDrag>(pointer.Dragged, pointer, static (to, e) => to.OnEndDrag(e));
        pointer.CanClick = pointer.IsDragging = false;
        pointer.Pressed = pointer.Dragged = null;
    }

    internal void Clear()
    {
        _fingers.Clear();
        _spare.Clear();
        _leadingFinger = null;
        _entered.Clear();
        Array.Clear(_held);
        _mouseHovers = false;
        foreach (var button in _mouse)
        {
            button.Hit = button.PressHit = default;
            button.Pressed = button.RawPressed = button.Dragged = null;
            button.CanClick = button.IsDragging = false;
            button.Position = default;
            button.ClickTime = double.NegativeInfinity;
        }
    }
}
