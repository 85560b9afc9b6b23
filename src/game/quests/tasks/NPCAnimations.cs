/// <summary>Lets a character do something, or lets it stop.</summary>
public sealed class NPCAnimations : ActionTask<ActorNPCSpawner>
{
    public enum EAnimationControlType { play = 0, stop = 1 }

    public EAnimationControlType animationControlType;
    /// <summary>
    /// Cast to ActorActionType by its number in OnExecute, so the values of both enums have to
    /// agree.
    /// </summary>
    public AnimatorSetter.EActions actionId;

    /// <summary>The character doesn't turn to the player meanwhile.</summary>
    public GraphValue<bool> disableFaceLocalPlayer = false;

    public override string Info => Agent.OrNull() is not { } agent ? "Missing agent!"
        : animationControlType == EAnimationControlType.stop ? $"Return {agent.Name} to idle animation"
        : $"{animationControlType} {actionId} on {agent.Name}";

    protected override void OnExecute()
    {
        // The spawner may have no character at the moment. Then nothing is played, but the step
        // still ends and the graph goes on.
        if (Agent.OrNull()?.ActorBase.OrNull() is { } actor)
        {
            // Set for stop as well as play, so a stop step with the default value lets the
            // character face the player again.
            actor.Get<FaceLocalPlayer>().OrNull()?.Enabled = !disableFaceLocalPlayer.Value;
            if (animationControlType == EAnimationControlType.stop)
                actor.BreakLoop();
            else
                actor.SetAction((ActorActionType)actionId);
        }
        EndAction();
    }
}
