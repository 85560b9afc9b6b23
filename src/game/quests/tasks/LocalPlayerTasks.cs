// Steps that move the player's creature.

/// <summary>Lets the player's creature dig, or ends its current animation.</summary>
[NotYetUsed("For quests in which the player's creature digs as a part of the story.")]
public sealed class LocalPlayerAnimations : ActionTask
{
    public enum EAnimationControlType { play = 0, stop = 1 }

    public enum EAnimation { NONE = 0, dig = 1 }

    public GraphValue<EAnimationControlType> animationControlType = new();
    public GraphValue<EAnimation> animation = new();

    public override string Info => $"{animationControlType} {animation} on local player";

    protected override void OnExecute()
    {
        if (animationControlType.Value == EAnimationControlType.stop)
            Avatar_Local.instance.OrNull()?.AnimationFinishLoop(true);
        else if (animation.Value == EAnimation.dig)
            Avatar_Local.instance.OrNull()?.AnimationDig(true);
        EndAction();
    }
}

/// <summary>Lets the player's creature do something, such as sit down. Walking ends it.</summary>
public sealed class LocalPlayerAction : ActionTask
{
    public ActorActionType action;

    public override string Info => $"{action} on local player";

    protected override void OnExecute()
    {
        Avatar_Local.instance.OrNull()?.PlayAction(action, notifyMover: true);
        EndAction();
    }
}

/// <summary>Puts the player's creature to the place of an object, with the same direction.</summary>
public sealed class MoveLocalPlayer : ActionTask
{
    private const float Patience = 5;

    /// <summary>Where the player goes if somebody else's creature is already there, such as the other half of a bench.</summary>
    public SceneObject? ifTaken;

    private float _left;

    public override string Info => $"Move Local Player to {AgentObject.Name}";

    protected override void OnExecute()
    {
        _left = Patience;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (Avatar_Local.instance.OrNull() is { } player)
        {
            player.ClearEffectsForTeleport();
            var place = ifTaken.Exists() && !Avatar_Local.IsFree(AgentObject.Transform.Position) ? ifTaken.Transform : AgentObject.Transform;
            player.DoAfterThreeFrames(() => Move(player, place));
            EndAction();
        }
        else if ((_left -= Clock.DeltaTime) <= 0)
            EndAction(false);
    }

    private static void Move(Avatar_Local player, Transform place)
    {
        if (!place.Exists())
            return;
        if (place.Get<WorldMapLocation>().OrNull() is { } location)
        {
            player.TeleportFromMap(location);
            return;
        }
        player.Teleport(place.Position, place.Rotation, null, null);
        TamselCamera.ForceSnapRecenter();
    }
}
