/// <summary>What an animation clip tells at a moment. See <see cref="AnimationEventSender"/>.</summary>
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

/// <summary>Tells what the values of an event mean. For people who write content.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AnimationEventIDAttribute : Attribute
{
    public string FloatDataName { get; set; } = "";
    public string IntDataName { get; set; } = "";
    public string StringDataName { get; set; } = "";
    public string ObjectDataName { get; set; } = "";
}
