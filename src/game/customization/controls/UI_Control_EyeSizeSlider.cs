/// <summary>A slider for the size of the eyes or the pupils.</summary>
public class UI_Control_EyeSizeSlider : UI_CustomizationControl
{
    public enum EyeScaleType { Shape = 0, Pupil = 1 }

    [Authored] private ConstrainedSlider _slider;
    [Authored] private EyeScaleType _scaleType;

    protected override void OnEnable() => Setup();

    public void Setup()
    {
        _slider.SetAvailableValues(0, 1, 0, 1);
        // The handler is off while the value is set, so showing the size doesn't write it back to
        // the look. Removing it before each Add also keeps it from being added twice when the
        // control is enabled again.
        _slider.Slider.onChange.Remove(SliderValueChanged_Scale);
        // Without a look, the slider keeps its value and the handler has nothing to change.
        if (ActorInfo is { } look)
            _slider.Slider.Value = _scaleType == EyeScaleType.Pupil ? look.eyePupilScale : look.eyeShapeScale;
        _slider.Slider.onChange.Add(SliderValueChanged_Scale);
    }

    public void SliderValueChanged_Scale(float inValue)
    {
        if (_scaleType == EyeScaleType.Pupil)
            ActorInfo?.SetEyePupilScale(inValue);
        else
            ActorInfo?.SetEyeShapeScale(inValue);
    }

    public override bool CheckIsValid() => ActorInfo is not null;
}
