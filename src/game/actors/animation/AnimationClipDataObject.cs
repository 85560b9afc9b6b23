/// <summary>A clip that is loaded when needed. Belongs on the root of its bundle's template.</summary>
public class AnimationClipDataObject : BehaviourBase
{
    public AnimationClip? animationClip;
}

/// <summary>The clips of a class of creatures.</summary>
[NotYetUsed("For creatures whose clips come without an animator controller. All have one.")]
public class ActorAnimationClipsDataObject : BehaviourBase
{
    public List<AnimationClip> animationClips = [];
}
