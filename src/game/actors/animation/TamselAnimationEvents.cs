/// <summary>The sounds and effects of animations, by the text that their clips name.</summary>
public partial class TamselAnimationEvents : Asset
{
    public List<AnimationEventInfo> animationEventInfos = [];

    [Authored]
    public partial class AnimationEventInfo
    {
        public List<EventInfo> eventInfos = [];
    }

    /// <summary>What one text stands for.</summary>
    [Authored]
    public partial class EventInfo
    {
        public TamselAudioInfo tamselAudioInfo = new();
        public string eventStringParameter = "";
        public string fxBundleId = "";
        public string fxAttachmentNode = "";
    }
}
