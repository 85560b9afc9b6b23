using System.Numerics;

namespace Tamsel.Engine;

public enum SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>The common part of sliders and scrollbars: a handle that the user drags along a track.</summary>
public abstract class SlidingWidget : Widget, IDrag, IPotentialDrag
{
    [Authored] private Rect? _handle;
    [Authored] private SlideDirection _direction;

    private Vector2 _grip; // from the middle of the handle to the point where it was pressed

    /// <summary>The part that is dragged. Its parent is the track.</summary>
    public Rect? Handle
    {
        get => _handle.OrNull();
        set
        {
            _handle = value;
            ShowValue();
        }
    }

    /// <summary>The direction in which the value grows.</summary>
    public SlideDirection Direction
    {
        get => _direction;
        set
        {
            _direction = value;
            ShowValue();
        }
    }

    private protected int Axis => _direction is SlideDirection.LeftToRight or SlideDirection.RightToLeft ? 0 : 1;
    private protected bool IsReversed => _direction is SlideDirection.RightToLeft or SlideDirection.TopToBottom;

    /// <summary>The rectangle along which the handle moves; null if the value can't be dragged now.</summary>
    private protected abstract Rect? Track { get; }

    /// <summary>Moves the handle to the place of the value.</summary>
    private protected abstract void ShowValue();

    /// <summary>Sets the value for which the middle of the handle is at this share of the track.</summary>
    /// <param name="share">Counted from the end with the smallest value; below 0 or above 1 beside the track.</param>
    private protected abstract void SetFromTrack(float share);

    /// <summary>Changes the value by one press of an arrow key.</summary>
    private protected abstract void StepValue(bool up);

    /// <summary>Anchors an element to a part of the track, given as shares from the left or the bottom.</summary>
    private protected RectPlace AnchorToTrack(RectPlace place, float from, float to)
    {
        var (min, max) = (Vector2.Zero, Vector2.One);
        (min[Axis], max[Axis]) = (from, to);
        return place with { AnchorMin = min, AnchorMax = max };
    }

    public virtual void OnInitializePotentialDrag(PointerEvent pointer) => pointer.UseDragThreshold = false;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!Accepts(pointer))
            return;
        _grip = default;
        if (Handle is { } handle && handle.PointAt(pointer.Position, pointer.PressCamera, out var onHandle) && handle.Area.Contains(onHandle))
            _grip = onHandle - handle.Area.Center;
        else
            Follow(pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (Accepts(pointer))
            Follow(pointer);
    }

    private bool Accepts(PointerEvent pointer) => pointer.Button == PointerButton.Primary && IsOn && CanBeUsed;

    private void Follow(PointerEvent pointer)
    {
        if (Track is not { } track || !track.PointAt(pointer.Position, pointer.PressCamera, out var point))
            return;
        float share = track.Area.ShareOf(point - _grip)[Axis];
        SetFromTrack(IsReversed ? 1 - share : share);
    }

    /// <summary>Arrow keys along the track change the value. The others select the neighbour in their direction.</summary>
    public override void OnMove(MoveDirection direction)
    {
        bool along = (direction is MoveDirection.Left or MoveDirection.Right) == (Axis == 0);
        if (!along || !CanBeUsed)
        {
            base.OnMove(direction);
            return;
        }
        StepValue(up: (direction is MoveDirection.Right or MoveDirection.Up) != IsReversed);
    }
}
