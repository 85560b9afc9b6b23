// Steps that turn objects little by little.

/// <summary>Turns an object by angles, or to angles. Each angle changes by itself: from 350 to 10 degrees the object passes 180.</summary>
public sealed class RotateTransformOverTime : TimedTransformTask
{
    public GraphValue<Vector3> rotation = new();
    public GraphValue<bool> additive = true;

    private Vector3 endRot;

    public override string Info =>
        $"{(additive.Value ? "Additivly rotate" : "Rotate")} {AgentObject.Name} x: {rotation.Value.X} y: {rotation.Value.Y} z: {rotation.Value.Z}";

    protected override Action<float> Prepare()
    {
        var agent = Agent;
        var start = agent.LocalAngles;
        var end = endRot = additive.Value ? start + rotation.Value : rotation.Value;
        return share => agent.LocalAngles = Vector3.Lerp(start, end, share);
    }
}

/// <summary>Base of the steps that turn an object until it looks at a point.</summary>
public abstract class LookTask : TimedTransformTask
{
    /// <summary>Lets the object's look slide from where it looks now to a point.</summary>
    /// <param name="end">The point to look at in the end.</param>
    /// <param name="distance">How far away the point is that the object looks at now.</param>
    protected Action<float> LookAt(Vector3 end, float distance)
    {
        var agent = Agent;
        var start = agent.Position + agent.Forward * distance;
        return share => agent.LookAt(Vector3.Lerp(start, end, share));
    }
}

/// <summary>Turns an object to another one.</summary>
public sealed class TransformLookAtTranform : LookTask
{
    public GraphValue<Transform> transformToLookAt = new();

    /// <summary>Whether the object only turns to the side, and not up or down.</summary>
    public GraphValue<bool> ignoreTransformY = true;
    public GraphValue<Vector3> lookAtOffset = new();

    public override string Info => $"Rotate {AgentObject.Name} to face {transformToLookAt.Value.OrNull()?.Name}";

    protected override Action<float>? Prepare()
    {
        if (transformToLookAt.Value.OrNull() is not { Position: var target })
            return null;
        float distance = Vector3.Distance(Agent.Position, target + lookAtOffset.Value);
        return LookAt((ignoreTransformY.Value ? target with { Y = Agent.Position.Y } : target) + lookAtOffset.Value, distance);
    }
}

/// <summary>Turns an object to the player's creature.</summary>
public sealed class TransformLookAtLocalPlayer : LookTask
{
    public GraphValue<Vector3> playerOffset = new Vector3(0, 0.5f, 0);

    public override string Info => $"Rotate {AgentObject.Name} to face player.";

    protected override Action<float>? Prepare()
    {
        if (Avatar_Local.instance.OrNull() is not { } player)
            return null;
        var end = player.Transform.Position + playerOffset.Value;
        return LookAt(end, Vector3.Distance(Agent.Position, end));
    }
}

/// <summary>Turns the player's creature to an object.</summary>
public sealed class LocalPlayerLookAtTransform : TimedTransformTask
{
    [Authored] private GraphValue<bool> _lookAtIgnoreY = true;

    /// <summary>The point to look at. Only without a duration.</summary>
    public GraphValue<Vector3> transformOffset = new Vector3(0, 0.5f, 0);

    public override string Info => $"Rotate player to look at {AgentObject.Name}";

    protected override Transform? Changed => Avatar_Local.instance.OrNull()?.Transform;

    protected override Action<float>? Prepare()
    {
        if (Changed.OrNull() is not { } player)
            return null;
        if (duration.Value <= 0)
            return _ => player.LookAt(Level(Agent.Position + transformOffset.Value, player.Position.Y));
        var start = player.Forward;
        var end = (Agent.Position - player.Position).Normalized();
        if (_lookAtIgnoreY.Value)
            end = (end with { Y = start.Y }).Normalized();
        return share => player.Rotation = Rotations.Look(Vector3.Lerp(start, end, share));
    }

    /// <summary>Creatures stand upright, so they look to the side only.</summary>
    private Vector3 Level(Vector3 point, float height) => _lookAtIgnoreY.Value ? point with { Y = height } : point;
}
