// Steps that move and scale objects little by little.

/// <summary>Moves an object by some way, to the player, or to another object. It follows both if they move.</summary>
public sealed class MoveTransformOverTime : TimedTransformTask
{
    public enum MoveToMode { LocalPlayer = 0, Position = 1, SceneObject = 2 }

    public MoveToMode moveTo;
    public GraphValue<Vector3> localPlayerOffset = new Vector3(0, 0.5f, 0);

    /// <summary>The way from where the object stands. Only for <see cref="MoveToMode.Position"/>.</summary>
    public GraphValue<Vector3> position = new();
    public GraphValue<Transform> targetSceneObject = new();
    public GraphValue<Vector3> sceneObjectOffset = new();

    public override string Info => $"Move {AgentObject.Name} over {duration} seconds to " + moveTo switch
    {
        MoveToMode.LocalPlayer => "local player",
        MoveToMode.Position => "position",
        _ => targetSceneObject.Value.OrNull()?.Name ?? "a missing transform",
    };

    protected override Action<float>? Prepare()
    {
        var agent = Agent;
        var (start, way) = (agent.Position, position.Value);
        if (moveTo == MoveToMode.Position)
            return share => agent.Position = start + way * share;
        if (moveTo == MoveToMode.LocalPlayer && !Avatar_Local.instance.Exists())
        {
            Dbg.LogError("Avatar_Local.instance is null - can't move to it");
            return null;
        }
        var target = moveTo == MoveToMode.LocalPlayer ? Avatar_Local.instance!.Transform : targetSceneObject.Value;
        if (!target.Exists())
            return Fail("Missing target transform in");
        var offset = moveTo == MoveToMode.LocalPlayer ? localPlayerOffset : sceneObjectOffset;
        return share =>
        {
            if (target.Exists())
                agent.Position = Vector3.Lerp(start, target.Position + offset.Value, share);
        };
    }
}

/// <summary>Moves and turns an object until it stands like another one.</summary>
public sealed class AlignOverTime : TimedTransformTask
{
    public GraphValue<Transform> targetTransform = new();

    /// <summary>Whether to follow the target when it moves meanwhile.</summary>
    public GraphValue<bool> movingTargetTransform = false;
    public GraphValue<bool> ParentWhenComplete = false;

    public override string Info => $"Align {AgentObject.Name} over {duration} seconds to {targetTransform.Value.OrNull()?.Name}";

    protected override Action<float>? Prepare()
    {
        var (agent, target) = (Agent, targetTransform.Value);
        if (!target.Exists())
            return Fail("Missing target transform in");
        var (start, end) = (agent.Pose, target.Pose);
        return share =>
        {
            if (movingTargetTransform.Value && target.Exists())
                end = target.Pose;
            agent.Pose = new Pose(Vector3.Lerp(start.Position, end.Position, share), Quaternion.Lerp(start.Rotation, end.Rotation, share));
            if (share >= 1 && ParentWhenComplete.Value && target.Exists())
                agent.SceneObject.SetParent(target.SceneObject);
        };
    }
}

public sealed class ScaleMultiplyOverTime : TimedTransformTask
{
    /// <summary>If true, the amount is the new scale itself, the same in all directions.</summary>
    public bool useScaleAmountForLocalScale;
    public GraphValue<float> scaleAmount = 1;

    public ScaleMultiplyOverTime() => duration = 1;

    public override string Info => $"Scale {AgentObject.Name} over {duration} seconds";

    protected override Action<float> Prepare()
    {
        var agent = Agent;
        var start = agent.LocalScale;
        var end = useScaleAmountForLocalScale ? new Vector3(scaleAmount.Value) : start * scaleAmount.Value;
        return share => agent.LocalScale = Vector3.Lerp(start, end, share);
    }
}
