using System.Numerics;

namespace Tamsel.Engine;

public partial class ScrollView
{
    private const float WheelDecay = 18; // each second, the distance left from a turn of the wheel shrinks by this power of e
    private const float MinSpeed = 1;
    private const float StickSpeed = 1400; // points per second with a fully pushed stick
    private const float PageShare = 0.8f;
    private const float TurnPause = 0.15f; // seconds; after a longer pause, the wheel turns slowly again
    private const int SlowNotches = 3;
    private const float MostHaste = 4;

    private PointerEvent? _dragging; // the mouse, or the last finger that has begun to drag
    private Vector2 _dragStart, _contentStart;
    private Vector2 _wheel; // distance still to scroll
    private Vector2 _lastTurn;
    private double _turnedAt;
    private int _notches; // without a pause
    private Vector2 _lastPlace;
    private (Vector2, Vector2, Vector2) _reported;
    private SceneObject? _revealed;

    public virtual void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            Velocity = _wheel = default;
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary || Content is null || !Viewport.PointAt(pointer.DragStart, pointer.PressCamera, out _dragStart))
            return;
        _dragging = pointer;
        _contentStart = _content!.AnchoredPosition;
        Velocity = _wheel = default;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!ReferenceEquals(pointer, _dragging) || Content is not { } content
            || !Viewport.PointAt(pointer.Position, pointer.PressCamera, out var at))
            return;
        var way = at - _dragStart;
        var to = _contentStart + new Vector2(_horizontal ? way.X : 0, _vertical ? way.Y : 0);
        var back = Excess(to - content.AnchoredPosition);
        if (_ends != ScrollEnds.None)
            to += back;
        if (_ends == ScrollEnds.Elastic)
            to -= new Vector2(Stretch(back.X, Viewport.Width), Stretch(back.Y, Viewport.Height));
        content.AnchoredPosition = to;
    }

    /// <summary>The further the content is pulled beyond its end, the less it follows.</summary>
    private static float Stretch(float pulled, float room) =>
        room <= 0 ? 0 : (1 - 1 / (MathF.Abs(pulled) * 0.55f / room + 1)) * room * MathF.Sign(pulled);

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (ReferenceEquals(pointer, _dragging))
            _dragging = null;
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        if (Content is null)
            return;
        Velocity = default;
        var turn = pointer.Scroll;
        // If the view only scrolls sideways, a normal wheel scrolls sideways too.
        if (!_vertical && turn.X == 0)
            turn = new Vector2(-turn.Y, 0);
        _wheel += new Vector2(_horizontal ? -turn.X : 0, _vertical ? -turn.Y : 0) * (_sensitivity * HasteOf(turn));
    }

    /// <summary>
    /// Long lists would need more than a hundred notches. So each notch scrolls further while the player keeps turning the wheel quickly.
    /// Touchpads send parts of notches, and have their own way to speed up.
    /// </summary>
    private float HasteOf(Vector2 turn)
    {
        bool goesOn = Clock.UnscaledTime - _turnedAt < TurnPause && Vector2.Dot(turn, _lastTurn) >= 1;
        _notches = goesOn ? _notches + 1 : 0;
        (_lastTurn, _turnedAt) = (turn, Clock.UnscaledTime);
        return Math.Clamp((float)_notches / SlowNotches, 1, MostHaste);
    }

    protected internal override void OnLateUpdate()
    {
        if (Content is not { } content)
            return;
        float seconds = Clock.UnscaledDeltaTime;
        FollowFocus();
        ScrollByKeys(seconds);
        if (_wheel != default && _dragging is null)
            ScrollByWheel(content, seconds);
        if (_dragging is null && seconds > 0)
            Glide(content, seconds);
        else if (_dragging is not null && _inertia && seconds > 0)
            Velocity = Vector2.Lerp(Velocity, (content.AnchoredPosition - _lastPlace) / seconds, Maths.Clamp01(seconds * 10));
        _lastPlace = content.AnchoredPosition;
        ReportMove();
    }

    /// <summary>
    /// Scrolls by the right stick, Page Up and Page Down. Texts contain nothing that could be selected, so arrow keys don't scroll them.
    /// </summary>
    private void ScrollByKeys(float seconds)
    {
        float pages = (Keyboard.WasPressed(Key.PageDown) ? 1 : 0) - (Keyboard.WasPressed(Key.PageUp) ? 1 : 0);
        var stick = Vector2.Zero;
        for (int i = 0; i < Gamepads.All.Count && !Cursor.IsSteered; i++)
            stick += Gamepads.All[i].RightStick;
        if (pages == 0 && stick == Vector2.Zero || _dragging is not null || !IsInFront())
            return;
        Velocity = default;
        var way = new Vector2(-stick.X, -stick.Y) * (StickSpeed * seconds);
        if (_vertical)
            _wheel.Y += way.Y + pages * PageShare * Viewport.Height;
        else if (_horizontal)
            _wheel.X += way.X - pages * PageShare * Viewport.Width;
    }

    /// <summary>Whether the view is in the window in front. If something is selected in one of several views, only that one scrolls.</summary>
    private bool IsInFront()
    {
        if (!Focus.TakesKeys || Focus.Scope.OrNull() is not { } window || !SceneObject.IsBelowOrSame(window))
            return false;
        return Focus.Selected.OrNull()?.GetInParents<ScrollView>().OrNull() is not { } view || ReferenceEquals(view, this);
    }

    private void ScrollByWheel(Rect content, float seconds)
    {
        var step = _wheel * (1 - MathF.Exp(-WheelDecay * seconds));
        if (_wheel.Length() < 0.5f)
            step = _wheel;
        _wheel -= step;
        // Nobody holds the content, so it stops even at elastic ends. Otherwise, whoever keeps turning would move it out of view.
        var back = _ends == ScrollEnds.None ? default : Excess(step);
        if (back != default)
            _wheel = default;
        content.AnchoredPosition += step + back;
        if (back != default)
            onPush.Invoke(-back);
    }

    private void Glide(Rect content, float seconds)
    {
        var back = _ends == ScrollEnds.None || _wheel != default ? default : Excess();
        if (back == default && Velocity == default)
            return;
        var (to, velocity) = (content.AnchoredPosition, Velocity);
        for (int axis = 0; axis < 2; axis++)
        {
            if (back[axis] != 0 && _ends == ScrollEnds.Elastic)
            {
                float speed = velocity[axis];
                to[axis] = Maths.SmoothDamp(to[axis], to[axis] + back[axis], ref speed, _returnSeconds, seconds);
                velocity[axis] = MathF.Abs(speed) < MinSpeed && MathF.Abs(back[axis]) < 0.5f ? 0 : speed;
                if (velocity[axis] == 0)
                    to[axis] = content.AnchoredPosition[axis] + back[axis];
            }
            else if (_inertia)
            {
                velocity[axis] *= MathF.Pow(_speedKept, seconds);
                if (MathF.Abs(velocity[axis]) < MinSpeed)
                    velocity[axis] = 0;
                to[axis] += velocity[axis] * seconds;
            }
            else
                velocity[axis] = 0;
        }
        Velocity = velocity;
        content.AnchoredPosition = to;
        if (_ends == ScrollEnds.Hard && Excess() is var gap && gap != default)
        {
            content.AnchoredPosition += gap;
            Velocity = default;
        }
    }

    /// <summary>Scrolls to the element selected by keyboard or gamepad.</summary>
    private void FollowFocus()
    {
        var selected = Focus.Selected;
        if (ReferenceEquals(selected, _revealed))
            return;
        _revealed = selected;
        if (selected is { Transform: Rect element } && !Mouse.AnyHeld && Touches.Count == 0)
            Reveal(element);
    }

    /// <summary>If anything has moved, updates the scrollbars and raises <see cref="onScroll"/>.</summary>
    private void ReportMove()
    {
        if (Content is not { } content)
            return;
        var now = (content.AnchoredPosition, content.Size, Viewport.Size);
        if (now == _reported)
            return;
        _reported = now;
        ShowOn(HorizontalBar, 0);
        ShowOn(VerticalBar, 1);
        onScroll.Invoke(Position);
    }

    private void ShowOn(Scrollbar? bar, int axis)
    {
        if (bar is null)
            return;
        float whole = _content!.Size[axis], seen = Viewport.Size[axis];
        float beyond = MathF.Abs(Excess()[axis]);
        bar.Size = whole <= 0 ? 1 : Math.Clamp((seen - beyond) / whole, 0.05f, 1);
        bar.SetSilently(ShareOf(axis));
        // Hides the bar when the whole content is visible.
        if (bar.SceneObject.ActiveSelf != whole > seen + 0.01f)
            bar.SceneObject.SetActive(whole > seen + 0.01f);
    }

    private void MoveHorizontally(float share) => HorizontalPosition = share;
    private void MoveVertically(float share) => VerticalPosition = share;

    private void ListenToBars(bool on)
    {
        HorizontalBar?.onChange.Remove(MoveHorizontally);
        VerticalBar?.onChange.Remove(MoveVertically);
        if (!on)
            return;
        HorizontalBar?.onChange.Add(MoveHorizontally);
        VerticalBar?.onChange.Add(MoveVertically);
    }

    private void SetCarrier(bool on)
    {
        if (Content is not { } content || content.IsCarrier == on)
            return;
        content.IsCarrier = on;
        content.Sheet?.MarkOrder();
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ListenToBars(true);
        SetCarrier(true);
        if (Content is { } content)
            _lastPlace = content.AnchoredPosition;
        _reported = default;
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        ListenToBars(false);
        SetCarrier(false);
        _dragging = null;
        Velocity = _wheel = default;
    }
}
