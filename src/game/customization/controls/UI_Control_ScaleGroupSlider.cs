/// <summary>A slider for the size of one part of a creature, such as its head or its paws.</summary>
public class UI_Control_ScaleGroupSlider : UI_CustomizationControl
{
    [Authored] private ConstrainedSlider _slider;
    [Authored, ChartDef("ActorScaleGroup")] private string _scaleGroupId = "-1";

    private ActorInfoScaleGroup? _scaleGroup;
    private ActorInfo? _observedLook;
    private bool _firstSetup = true;

    /// <summary>
    /// Looked up on first use and then kept. If nothing is found, the next use looks again.
    /// </summary>
    public ActorInfoScaleGroup? ScaleGroup => _scaleGroup ??= ActorInfo?.GetScaleGroupWithDefID(_scaleGroupId);

    protected override void OnEnable()
    {
        // The kept group belongs to the look of the last time, and ActorInfo may be another one
        // now.
        _scaleGroup = null;
        _observedLook = ActorInfo;
        _observedLook?.OnBodyPartSet += OnBodyPartSet;
        Setup();
    }

    protected override void OnDisable()
    {
        _observedLook?.OnBodyPartSet -= OnBodyPartSet;
        _observedLook = null;
    }

    public void OnBodyPartSet(ActorInfoBodyPart inBodyPart) => Setup();

    public void Setup()
    {
        if (ScaleGroup is { } group)
        {
            _slider.SetAvailableValues(0, 1, 0, 1);
            _slider.Slider.Value = group.scale;
            // The handler is added once and never removed. It asks for ScaleGroup at each change,
            // so it also works for a later look.
            if (_firstSetup)
                _slider.Slider.onChange.Add(SliderValueChanged_Scale);
            _firstSetup = false;
        }
        else
            SceneObject.SetActive(false);
        // Runs again whenever a body part is set, so the slider for horns or wings can be used or
        // not as the part comes and goes.
        _slider.Slider.Interactable = CheckIsValid();
    }

    /// <summary>Changes only the look. The creature reads the size from it in each frame.</summary>
    public void SliderValueChanged_Scale(float inValue) => ScaleGroup?.scale = inValue;

    public override bool CheckIsValid() => ActorInfo is { } look && look.GetScaleGroupWithDefID(_scaleGroupId) is not null && HasScaledPart(look);

    /// <summary>
    /// Only the horn and wing sizes depend on a part, and a blank part counts as none. In design
    /// mode, nothing is required.
    /// </summary>
    private bool HasScaledPart(ActorInfo look) => DesignMode || _scaleGroupId switch
    {
        ActorScaleGroupDefDefines.HORN_SCALE => UI_Control_CreatureColor.HasPart(look, ActorBodyPartNodeDefDefines.HORNS),
        ActorScaleGroupDefDefines.WING_SCALE => UI_Control_CreatureColor.HasPart(look, ActorBodyPartNodeDefDefines.WINGS),
        _ => true,
    };
}
