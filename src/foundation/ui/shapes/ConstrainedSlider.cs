/// <summary>A slider that can only be moved within a part of its range. Blockers cover the rest.</summary>
public class ConstrainedSlider : BehaviourBase
{
    [Authored] private Slider _slider;
    [Authored] private Rect? _blockerLeft;
    [Authored] private Rect? _blockerRight;
    [Authored] private float _minValue;
    [Authored] private float _maxValue = 1;
    [Authored] private float _availableMin;
    [Authored] private float _availableMax = 1;
    [Authored] private Rect? _sliderRect;

    public Slider Slider => _slider;
    public Rect SliderRect => _sliderRect.OrNull() ?? (_sliderRect = _slider.Rect);

    public void SetAvailableValues(float inMin, float inMax, float inAvailableMin, float inAvailableMax)
    {
        _minValue = inMin;
        _maxValue = inMax;
        // The lower bound is clamped first and then limits the upper one, so the available part
        // never turns negative. In a range of 0 to 10, a request for 8 to 3 becomes 8 to 8. inMin
        // must not exceed inMax, or Math.Clamp throws.
        _availableMin = Math.Clamp(inAvailableMin, inMin, inMax);
        _availableMax = Math.Clamp(inAvailableMax, _availableMin, inMax);
        _slider.Min = inMin;
        _slider.Max = inMax;
        UpdateVisuals();
    }

    public void UpdateVisuals()
    {
        float range = _maxValue - _minValue;
        // An empty range has no shares to compute, so the visuals stay as they were.
        if (range <= 0)
            return;
        // Both ends as shares of the whole range: 2 to 7 out of 0 to 10 gives 0.2 and 0.7.
        float from = (_availableMin - _minValue) / range, to = (_availableMax - _minValue) / range;
        SliderRect.AnchorMin = SliderRect.AnchorMin with { X = from };
        SliderRect.AnchorMax = SliderRect.AnchorMax with { X = to };
        // Converts shares of the range into widths of the available part, in which the blockers
        // are placed. For 0.2 to 0.7 it is 2: the left blocker spans -0.4 to 0, the right one 1 to
        // 1.6. An empty part gives 0 instead of a division by zero.
        float unit = to > from ? 1 / (to - from) : 0;
        Cover(_blockerLeft, from > 0, -from * unit, 0);
        Cover(_blockerRight, to < 1, 1, 1 + (1 - to) * unit);
    }

    private static void Cover(Rect? blocker, bool shown, float from, float to)
    {
        if (!blocker.Exists())
            return;
        blocker.SceneObject.SetActive(shown);
        blocker.AnchorMin = blocker.AnchorMin with { X = from };
        blocker.AnchorMax = blocker.AnchorMax with { X = to };
    }
}
