/// <summary>The element of a window behind which a stage shows a creature. Can show the whole creature, its head or its tail.</summary>
public class UI_AvatarPositioner : UI_StageSubjectPositioner
{
    [Authored] private Vector2 _flankRotation = new(0, 255);

    // The springs that were switched off to hold the creature still.
    private readonly List<SpringJoint> _previouslyActiveSpringBones = [];
    private readonly List<GroundPlanter> _previouslyActiveLegIKs = [];
    private readonly List<LegSolver> _previouslyActiveLegSolvers = [];
    private ActorBase? _frozenCreature;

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

    /// <summary>Turns the creature's flank to the player. It has the most room for decals.</summary>
    [Callable] public void ShowFlank() => Turn(_flankRotation);

    [NotYetUsed("The editor's pages call the single views.")]
    public void ViewBodyPart(ActorInfoBodyPart? inBodyPart)
    {
        switch (inBodyPart?.NodeDefID)
        {
            case ActorBodyPartNodeDefDefines.TAIL: ViewTail(); break;
            case ActorBodyPartNodeDefDefines.HEAD: ViewHead(); break;
            default: ViewGeneral(); break;
        }
    }

    /// <summary>Holds the creature still, in a pose in which decals can be placed everywhere. Or lets it move again.</summary>
    public void FreezeAvatar(bool inFreeze) => FreezeWhenBuilt(inFreeze).FireAndForget();

    private async Task FreezeWhenBuilt(bool inFreeze)
    {
        await Pause.Until(() => !this.Exists() || AvatarStage.OrNull()?.CurrentLook?.actor.OrNull()?.BodyAnimator.OrNull()?.HasController == true);
        if (!this.Exists() || AvatarStage.OrNull()?.CurrentLook?.actor.OrNull() is not { } creature)
            return;
        if (!ReferenceEquals(creature, _frozenCreature))
        {
            // The player has changed to another creature, which still moves.
            _previouslyActiveSpringBones.Clear();
            _previouslyActiveLegIKs.Clear();
            _previouslyActiveLegSolvers.Clear();
            _frozenCreature = creature;
        }
        Freeze(creature, _previouslyActiveSpringBones, inFreeze);
        Freeze(creature, _previouslyActiveLegIKs, inFreeze);
        Freeze(creature, _previouslyActiveLegSolvers, inFreeze);
        creature.AnimationBoolDecal(inFreeze);
    }

    /// <summary>Switches components off, or switches those on again that were on before.</summary>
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
