namespace Tamsel.Engine;

/// <summary>Shows which part of a longer content is visible, and scrolls it when the handle is dragged.</summary>
public class Scrollbar : SlidingWidget
{
    [Authored] private float _value;
    [Authored] private float _size = 0.2f;

    /// <summary>Raised after each change of the value, unless it was set silently.</summary>
    public WiredEvent<float> onChange = new();

    /// <summary>The scroll position: 0 at one end of the content, 1 at the other.</summary>
    public float Value
    {
        get => _value;
        set
        {
            if (Set(value))
                onChange.Invoke(_value);
        }
    }

    /// <summary>Sets the value without raising <see cref="onChange"/>.</summary>
    public void SetSilently(float value) => Set(value);

    /// <summary>The visible share of the content. The handle covers this share of the track.</summary>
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

    private protected override Rect? Track => _size < 1 ? Handle?.ParentRect : null;

    private bool Set(float value)
    {
        value = Maths.Clamp01(value);
        if (_value == value)
            return false;
        _value = value;
        ShowValue();
        return true;
    }

    private protected override void ShowValue()
    {
        if (Handle is not { } handle)
            return;
        float from = (IsReversed ? 1 - _value : _value) * (1 - _size);
        handle.Place = AnchorToTrack(handle.Place, from, from + _size);
    }

    private protected override void SetFromTrack(float share) => Value = (share - _size / 2) / (1 - _size);
    private protected override void StepValue(bool up) => Value += up ? 0.1f : -0.1f;

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ShowValue();
    }
}
