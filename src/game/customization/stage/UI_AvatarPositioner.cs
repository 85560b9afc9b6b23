/// <summary>The place on a window where a creature is shown, from near or as a whole.</summary>
public class UI_AvatarPositioner : UI_StageSubjectPositioner
{
    [Authored] private Vector2 _flankRotation = new(0, 255);

    private readonly List<SpringJoint> _previouslyActiveSpringBones = [];
    private readonly List<GroundPlanter> _previouslyActiveLegIKs = [];

    public UI_Stage_Avatar? AvatarStage { get; private set; }

    public void Setup(Camera? inUICamera, UI_Stage_Avatar inStage)
    {
        AvatarStage = inStage;
        base.Setup(inUICamera, inStage);
    }

    [Callable] public void ViewHead() => AvatarStage.OrNull()?.ViewHead();
    [Callable] public void ViewTail() => AvatarStage.OrNull()?.ViewTail();
    [Callable] public void ViewGeneral() => AvatarStage.OrNull()?.ViewGeneral();
    [Callable] public void ViewDetached() => AvatarStage.OrNull()?.ViewDetached();

    /// <summary>Turns the creature so that its flank is seen, where there is the most room for pictures.</summary>
    [Callable] public void ShowFlank() => Turn(_flankRotation);

    public void ViewBodyPart(ActorInfoBodyPart? inBodyPart)
    {
        switch (inBodyPart?.NodeDefID)
        {
            case ActorBodyPartNodeDefDefines.TAIL: ViewTail(); break;
            case ActorBodyPartNodeDefDefines.HEAD: ViewHead(); break;
            default: ViewGeneral(); break;
        }
    }

    /// <summary>Holds the creature still, in the pose in which all of it can be painted.</summary>
    public async void FreezeAvatar(bool inFreeze)
    {
        await Pause.Until(() => !this.Exists() || AvatarStage.OrNull()?.CurrentLook?.actor.OrNull()?.BodyAnimator.OrNull()?.HasController == true);
        if (!this.Exists() || AvatarStage.OrNull()?.CurrentLook?.actor.OrNull() is not { } creature)
            return;
        Freeze(creature, _previouslyActiveSpringBones, inFreeze);
        Freeze(creature, _previouslyActiveLegIKs, inFreeze);
        creature.AnimationBoolDecal(inFreeze);
    }

    /// <summary>Only what was on before goes on again.</summary>
    private static void Freeze<T>(ActorBase creature, List<T> frozen, bool freeze) where T : Component
    {
        if (freeze && frozen.Count == 0)
            frozen.AddRange(creature.GetAllInChildren<T>().Where(static one => one.Enabled));
        foreach (var one in frozen)
            one.OrNull()?.Enabled = !freeze;
        if (!freeze)
            frozen.Clear();
    }
}
