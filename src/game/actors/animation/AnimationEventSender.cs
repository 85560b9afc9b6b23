/// <summary>Passes events of animation clips on to whoever listens for their ids. Belongs beside an animator.</summary>
[NotYetUsed("For clips whose events have ids. The clips so far call methods by name.")]
public class AnimationEventSender : BehaviourBase
{
    [Callable]
    public void SendEvent(AnimationEventData inData) => CoreMessageManager.SendMessage(inData.AnimationEventID,
        new AnimationEventMessage(inData.FloatData, inData.IntData, inData.StringData, inData.ObjectData));
}

/// <summary>A moment of an animation.</summary>
[NotYetUsed("Belongs to AnimationEventSender.")]
public class AnimationEventMessage(float floatData, int intData, string stringData, EngineObject? objectData) : Message
{
    public float FloatData { get; set; } = floatData;
    public int IntData { get; set; } = intData;
    public string StringData { get; set; } = stringData;
    public EngineObject? ObjectData { get; set; } = objectData;
}
