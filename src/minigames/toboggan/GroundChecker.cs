/// <summary>Measures how steep the ground below an object is, and where it falls to.</summary>
public class GroundChecker : BehaviourBase
{
    /// <summary>The height of the object, if its position is its middle. 0 if its position is its foot.</summary>
    public float controllerHeight = 1;

    /// <summary>In degrees.</summary>
    [Runtime] public float groundSlopeAngle;

    /// <summary>Points down the slope.</summary>
    [Runtime] public Vector3 groundSlopeDir;
    [Runtime] public Vector3 groundSlopeFlatDir;

    /// <summary>Draws the searches as lines.</summary>
    public bool showDebug;
    public LayerMask castingMask;
    public float startDistanceFromBottom = 0.2f;
    public float sphereCastRadius = 0.25f;
    public float sphereCastDistance = 0.75f;
    public float raycastLength = 0.75f;

    /// <summary>Two more searches, so that a single bump doesn't count as a slope.</summary>
    public Vector3 rayOriginOffset1 = new(-0.2f, 0, 0.16f), rayOriginOffset2 = new(0.2f, 0, -0.16f);

    /// <summary>Whether there was ground below the object at the last check.</summary>
    public bool IsGrounded { get; private set; }

    public void CheckGround()
    {
        var origin = Transform.Position + Vector3.UnitY * (startDistanceFromBottom - controllerHeight / 2);
        var probe = Probe.Sphere(origin, sphereCastRadius);
        IsGrounded = Physics.Cast(probe, -Vector3.UnitY, out var below, sphereCastDistance, castingMask, TriggerRule.Ignore);
        if (IsGrounded)
        {
            var normal = below.Normal;
            groundSlopeAngle = Maths.Angle(normal, Vector3.UnitY);
            groundSlopeDir = Vector3.Cross(Vector3.Cross(normal, -Vector3.UnitY), normal);
            groundSlopeFlatDir = groundSlopeDir with { Y = 0 };
        }
        if (SlopeBelow(origin + rayOriginOffset1) is not { } first)
            return;
        groundSlopeAngle = SlopeBelow(origin + rayOriginOffset2) is { } second
            ? MathF.Max(MathF.Min(first, second), MathF.Min(MathF.Max(first, second), groundSlopeAngle))
            : (first + groundSlopeAngle) / 2;
    }

    private float? SlopeBelow(Vector3 from)
    {
        if (!Physics.Cast(new Ray(from, -Vector3.UnitY), out var hit, raycastLength, castingMask, TriggerRule.Ignore))
            return null;
        if (showDebug)
            Sketch.Line(from, hit.Point, Color.Red);
        return Maths.Angle(hit.Normal, Vector3.UnitY);
    }
}
