using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Shows which part of something long is seen, and moves it.</summary>
public class Scrollbar : Widget, IDrag, IPotentialDrag
{
    [Authored] private Rect? _handle;
    [Authored] private SlideDirection _direction;
    [Authored] private float _value;
    [Authored] private float _size = 0.2f;

    private Vector2 _grip;

    public WiredEvent<float> onChange = new();

    /// <summary>0 to 1: where the part begins, as a share of the room it has to move.</summary>
    public float Value
    {
        get => _value;
        set
        {
            if (Set(value))
                onChange.Invoke(_value);
        }
    }

    /// <summary>Sets it without raising <see cref="onChange"/>.</summary>
    public void SetSilently(float value) => Set(value);

    private bool Set(float value)
    {
        value = Maths.Clamp01(value);
        if (_value == value)
            return false;
        _value = value;
        ShowValue();
        return true;
    }

    /// <summary>The part that is seen, as a share of the whole.</summary>
    public float Size
    {
        get => _size;
        set
        {
            value = Maths.Clamp01(value);
            if (_size == value)
                return;
            _size = value;
            ShowValue();
        }
    }

    /// <summary>Stretched over its parent, which is the way that it can go.</summary>
    public Rect? Handle
    {
        get => _handle.OrNull();
        set
        {
            _handle = value;
            ShowValue();
        }
    }

    public SlideDirection Direction
    {
        get => _direction;
        set
        {
            _direction = value;
            ShowValue();
        }
    }

    private int Axis => _direction is SlideDirection.LeftToRight or SlideDirection.RightToLeft ? 0 : 1;
    private bool IsReversed => _direction is SlideDirection.RightToLeft or SlideDirection.TopToBottom;

    private void ShowValue()
    {
        if (Handle is not { } handle)
            return;
        float from = (IsReversed ? 1 - _value : _value) * (1 - _size);
        var (min, max) = (Vector2.Zero, Vector2.One);
        (min[Axis], max[Axis]) = (from, from + _size);
        handle.Place = handle.Place with { AnchorMin = min, AnchorMax = max };
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ShowValue();
    }

    // --- Use ----------------------------------------------------------------------------------------------------

    public virtual void OnInitializePotentialDrag(PointerEvent pointer) => pointer.UseDragThreshold = false;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!Takes(pointer))
            return;
        _grip = default;
        if (Handle is { } handle && handle.PointAt(pointer.Position, pointer.PressCamera, out var onHandle) && handle.Area.Contains(onHandle))
            _grip = onHandle - handle.Area.Center;
        else
            Follow(pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (Takes(pointer))
            Follow(pointer);
    }

    private bool Takes(PointerEvent pointer) => pointer.Button == PointerButton.Primary && IsOn && CanBeUsed;

    private void Follow(PointerEvent pointer)
    {
        if (Handle?.ParentRect is not { } way || _size >= 1 || !way.PointAt(pointer.Position, pointer.PressCamera, out var point))
            return;
        float middle = way.Area.ShareOf(point - _grip)[Axis];
        float value = Maths.Clamp01((middle - _size / 2) / (1 - _size));
        Value = IsReversed ? 1 - value : value;
    }

    public override void OnMove(MoveDirection direction)
    {
        bool along = (direction is MoveDirection.Left or MoveDirection.Right) == (Axis == 0);
        if (!along || !CanBeUsed)
        {
            base.OnMove(direction);
            return;
        }
        bool up = direction is MoveDirection.Right or MoveDirection.Up;
        Value += up != IsReversed ? 0.1f : -0.1f;
    }
}
