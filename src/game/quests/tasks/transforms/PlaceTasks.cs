// Steps that set or read the place of an object at once.

/// <summary>Puts an object to a place.</summary>
public sealed class MoveTransform : ActionTask
{
    public GraphValue<Vector3> position = new();

    /// <summary>Whether the position is relative to the object's parent.</summary>
    public GraphValue<bool> local = false;

    public override string Info => $"Move {AgentObject.Name}";

    protected override void OnExecute()
    {
        if (local.Value)
            AgentObject.Transform.LocalPosition = position.Value;
        else
            AgentObject.Transform.Position = position.Value;
        EndAction();
    }
}

/// <summary>Turns an object to angles drawn between two limits.</summary>
public sealed class RotateTransform : ActionTask
{
    public GraphValue<Vector3> minRotation = new(), maxRotation = new();
    public GraphValue<bool> local = false;

    public override string Info => $"Rotate {AgentObject.Name}";

    protected override void OnExecute()
    {
        var (from, to) = (minRotation.Value, maxRotation.Value);
        var angles = new Vector3(Rng.Range(from.X, to.X), Rng.Range(from.Y, to.Y), Rng.Range(from.Z, to.Z));
        if (local.Value)
            AgentObject.Transform.LocalAngles = angles;
        else
            AgentObject.Transform.Angles = angles;
        EndAction();
    }
}

public sealed class TransformSetScale : ActionTask
{
    public GraphValue<Vector3> scale = Vector3.One;

    public override string Info => $"Scale {AgentObject.Name}";

    protected override void OnExecute()
    {
        AgentObject.Transform.LocalScale = scale.Value;
        EndAction();
    }
}

/// <summary>Makes the player's creature larger or smaller. Other players don't see it.</summary>
public sealed class LocalPlayerSetScale : ActionTask
{
    public GraphValue<Vector3> scale = Vector3.One;

    public override string Info => $"Scale player to {scale}";

    protected override void OnExecute()
    {
        if (Avatar_Local.instance.OrNull() is { } player)
            player.Transform.LocalScale = scale.Value;
        else
            Dbg.LogError($"There is no player to scale in {nameof(LocalPlayerSetScale)} for: {AgentObject.Path}");
        EndAction(Avatar_Local.instance.Exists());
    }
}

/// <summary>Turns an object to the player's creature at once.</summary>
public sealed class TransformFaceLocalPlayer : ActionTask
{
    [Authored] private Vector3 _playerOffset = new(0, 0.5f, 0);

    public override string Info => $"Rotate {AgentObject.Name} to face player.";

    protected override void OnExecute()
    {
        var player = Avatar_Local.instance.OrNull();
        if (player.Exists())
            AgentObject.Transform.LookAt(player.Transform.Position + _playerOffset);
        EndAction(player.Exists());
    }
}

/// <summary>Stores the position of an object in a variable.</summary>
public sealed class GetTransformPosition : ActionTask
{
    public GraphValue<Vector3> savePosition = new();

    public override string Info => $"Store position of {AgentObject.Name} in {savePosition}";

    protected override void OnExecute()
    {
        savePosition.Value = AgentObject.Transform.Position;
        EndAction();
    }
}

/// <summary>Stores one object of a list in a variable: the one with a number, or any.</summary>
public sealed class SelectTransformFromList : ActionTask
{
    public enum SelectType { IndexBased = 0, Random = 1 }

    public List<Transform> transforms = [];
    public SelectType selectType;

    /// <summary>A number after the end of the list stands for the last object.</summary>
    public GraphValue<int> index = 0;
    public GraphValue<Transform> result = new();

    public override string Info => selectType == SelectType.Random ? "Pick a Random Transform" : $"Pick a Transform at {index}";

    protected override string? OnInit() => transforms.Count > 0 ? null : "It needs transforms=\"#…\": the objects to choose from.";

    protected override void OnExecute()
    {
        int chosen = selectType == SelectType.Random ? Rng.Range(0, transforms.Count) : Math.Clamp(index.Value, 0, transforms.Count - 1);
        result.Value = transforms[chosen];
        EndAction();
    }
}

/// <summary>Puts an object to a place beside, above or before the player, as the player's creature stands.</summary>
public sealed class FindOffsetPoint : ActionTask
{
    public GraphValue<Vector3> offsetPoint = new();

    public override string Info => $"Find Offset Point of {AgentObject.Name} from player";

    protected override void OnExecute()
    {
        if (Avatar_Local.instance.OrNull() is { } player)
        {
            AgentObject.Transform.Pose = player.Transform.Pose;
            AgentObject.Transform.Move(offsetPoint.Value);
        }
        EndAction(Avatar_Local.instance.Exists());
    }
}

/// <summary>Stores a point on the way from the object to the player in a variable.</summary>
public sealed class FindPointBetweenLocalPlayer : ActionTask
{
    /// <summary>0 is the object's place, 1 the player's.</summary>
    public GraphValue<float> scaler = 0.5f;
    public GraphValue<Vector3> resultPoint = new();

    public override string Info => $"Find point between {AgentObject.Name} and player";

    protected override void OnExecute()
    {
        if (Avatar_Local.instance.OrNull() is { } player)
            resultPoint.Value = Vector3.Lerp(AgentObject.Transform.Position, player.Transform.Position, Math.Clamp(scaler.Value, 0, 1));
        EndAction(Avatar_Local.instance.Exists());
    }
}
