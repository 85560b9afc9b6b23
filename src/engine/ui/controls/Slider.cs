using System.Numerics;

namespace Tamsel.Engine;

public enum SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>A value between two ends, set by dragging a handle.</summary>
public class Slider : Widget, IDrag, IPotentialDrag
{
    [Authored] private Rect? _fill;
    [Authored] private Rect? _handle;
    [Authored] private SlideDirection _direction;
    [Authored] private float _min;
    [Authored] private float _max = 1;
    [Authored] private bool _whole;
    [Authored] private float _value;

    private Vector2 _grip; // where the handle was taken

    /// <summary>After each change, by whomever.</summary>
    public WiredEvent<float> onChange = new();

    // --- Value --------------------------------------------------------------------------------------------------

    public float Value
    {
        get => _whole ? MathF.Round(_value) : _value;
        set => Set(value, tell: true);
    }

    /// <summary>Sets it without raising <see cref="onChange"/>.</summary>
    public void SetSilently(float value) => Set(value, tell: false);

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            Set(_value, tell: true);
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Set(_value, tell: true);
        }
    }

    /// <summary>Only whole numbers.</summary>
    public bool Whole
    {
        get => _whole;
        set
        {
            _whole = value;
            Set(_value, tell: true);
        }
    }

    /// <summary>The value as a share of the way from one end to the other.</summary>
    public float Share
    {
        get => _min == _max ? 0 : (Value - _min) / (_max - _min);
        set => Value = Maths.Lerp(_min, _max, value);
    }

    private void Set(float value, bool tell)
    {
        float old = _value;
        value = Math.Clamp(value, MathF.Min(_min, _max), MathF.Max(_min, _max));
        _value = _whole ? MathF.Round(value) : value;
        ShowValue();
        if (tell && _value != old)
            onChange.Invoke(_value);
    }

    // --- Look ---------------------------------------------------------------------------------------------------

    /// <summary>Reaches from the start to the value.</summary>
    public Rect? Fill
    {
        get => _fill.OrNull();
        set
        {
            _fill = value;
            ShowValue();
        }
    }

    /// <summary>Stands at the value; its parent is the way that it can go.</summary>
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
        float at = IsReversed ? 1 - Share : Share;
        if (Handle is { } handle)
        {
            // Its middle stands at the value, wherever its pivot is.
            var place = Anchored(handle.Place, at, at);
            var position = place.AnchoredPosition;
            position[Axis] = (place.Pivot[Axis] - 0.5f) * place.SizeOffset[Axis];
            handle.Place = place with { AnchoredPosition = position };
        }
        if (Fill is { } fill)
            fill.Place = Anchored(fill.Place, IsReversed ? at : 0, IsReversed ? 1 : at);
    }

    private RectPlace Anchored(RectPlace place, float from, float to)
    {
        var (min, max) = (Vector2.Zero, Vector2.One);
        (min[Axis], max[Axis]) = (from, to);
        return place with { AnchorMin = min, AnchorMax = max };
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        Set(_value, tell: false);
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
        var way = Handle?.ParentRect ?? Fill?.ParentRect;
        if (way is null || way.Size[Axis] <= 0 || !way.PointAt(pointer.Position, pointer.PressCamera, out var point))
            return;
        float share = Maths.Clamp01(way.Area.ShareOf(point - _grip)[Axis]);
        Share = IsReversed ? 1 - share : share;
    }

    /// <summary>Along its own axis the keys change the value, across it they go on to the neighbour.</summary>
    public override void OnMove(MoveDirection direction)
    {
        bool along = (direction is MoveDirection.Left or MoveDirection.Right) == (Axis == 0);
        if (!along || !CanBeUsed)
        {
            base.OnMove(direction);
            return;
        }
        float step = _whole ? MathF.Max(1, MathF.Round((_max - _min) * 0.05f)) : (_max - _min) * 0.05f;
        bool up = direction is MoveDirection.Right or MoveDirection.Up;
        Value += up != IsReversed ? step : -step;
    }
}
