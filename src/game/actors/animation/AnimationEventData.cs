/// <summary>An event at one moment of an animation clip, for example a step. See <see cref="AnimationEventSender"/>.</summary>
[NotYetUsed("Belongs to AnimationEventSender.")]
public class AnimationEventData : Asset
{
    [Authored] private string _animationEventID = "";
    [Authored] private float _floatData;
    [Authored] private int _intData;
    [Authored] private string _stringData = "";
    [Authored] private EngineObject? _objectData;

    /// <summary>Listeners register for this id.</summary>
    public string AnimationEventID => _animationEventID;
    public float FloatData => _floatData;
    public int IntData => _intData;
    public string StringData => _stringData;
    public EngineObject? ObjectData => _objectData.OrNull();
}

/// <summary>A note for people who write content. It says what the values of the event mean.</summary>
[NotYetUsed("Belongs to AnimationEventSender.")]
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AnimationEventIDAttribute : Attribute
{
    public string FloatDataName { get; set; } = "";
    public string IntDataName { get; set; } = "";
    public string StringDataName { get; set; } = "";
    public string ObjectDataName { get; set; } = "";
}
