/// <summary>A clip that is loaded when needed. Belongs on the root of its bundle's template.</summary>
public class AnimationClipDataObject : BehaviourBase
{
    public AnimationClip? animationClip;
}

/// <summary>The clips of a class of creatures.</summary>
public class ActorAnimationClipsDataObject : BehaviourBase
{
    public List<AnimationClip> animationClips = [];
}
