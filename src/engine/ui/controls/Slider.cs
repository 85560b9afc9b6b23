namespace Tamsel.Engine;

/// <summary>Lets the user choose a value between two ends by dragging a handle.</summary>
public class Slider : SlidingWidget
{
    [Authored] private Rect? _fill;
    [Authored] private float _min;
    [Authored] private float _max = 1;
    [Authored] private bool _whole;
    [Authored] private float _value;

    /// <summary>Raised after each change of the value, unless it was set silently.</summary>
    public WiredEvent<float> onChange = new();

    public float Value
    {
        get => _whole ? MathF.Round(_value) : _value;
        set => Set(value, raise: true);
    }

    /// <summary>Sets the value without raising <see cref="onChange"/>.</summary>
    public void SetSilently(float value) => Set(value, raise: false);

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            Set(_value, raise: true);
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Set(_value, raise: true);
        }
    }

    /// <summary>Allows only whole numbers.</summary>
    public bool Whole
    {
        get => _whole;
        set
        {
            _whole = value;
            Set(_value, raise: true);
        }
    }

    /// <summary>The value as a share of the way from <see cref="Min"/> to <see cref="Max"/>.</summary>
    public float Share
    {
        get => _min == _max ? 0 : (Value - _min) / (_max - _min);
        set => Value = Maths.Lerp(_min, _max, value);
    }

    /// <summary>An element that covers the track from its start to the value.</summary>
    public Rect? Fill
    {
        get => _fill.OrNull();
        set
        {
            _fill = value;
            ShowValue();
        }
    }

    private protected override Rect? Track => (Handle?.ParentRect ?? Fill?.ParentRect) is { } track && track.Size[Axis] > 0 ? track : null;

    private void Set(float value, bool raise)
    {
        float old = _value;
        value = Math.Clamp(value, MathF.Min(_min, _max), MathF.Max(_min, _max));
        _value = _whole ? MathF.Round(value) : value;
        ShowValue();
        if (raise && _value != old)
            onChange.Invoke(_value);
    }

    private protected override void ShowValue()
    {
        float at = IsReversed ? 1 - Share : Share;
        if (Handle is { } handle)
        {
            // The middle of the handle is placed at the value, wherever its pivot is.
            var place = AnchorToTrack(handle.Place, at, at);
            var position = place.AnchoredPosition;
            position[Axis] = (place.Pivot[Axis] - 0.5f) * place.SizeOffset[Axis];
            handle.Place = place with { AnchoredPosition = position };
        }
        if (Fill is { } fill)
            fill.Place = AnchorToTrack(fill.Place, IsReversed ? at : 0, IsReversed ? 1 : at);
    }

    private protected override void SetFromTrack(float share) => Share = Maths.Clamp01(share);

    private protected override void StepValue(bool up)
    {
        float step = (_max - _min) * 0.05f;
        if (_whole)
            step = MathF.Max(1, MathF.Round(step));
        Value += up ? step : -step;
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        Set(_value, raise: false);
    }
}
