/// <summary>
/// Plants the feet of a four-legged skeleton on uneven ground, and tilts the body along slopes. Stands on the skeleton's
/// root, beside its animator.
/// </summary>
public class TamselQuadrupedGrounder : BehaviourBase
{
    private const float ProbeAhead = 0.3f, ProbeHeight = 1, ProbeLength = 2.5f;
    private const float SteepestTilt = 32, TiltRate = 9;
    private const float SwitchSeconds = 0.12f;

    [Authored] private GroundPlanter _planter;
    private float _currentPitch;

    /// <summary>Off in the air and in the water.</summary>
    public bool IsStanding { get; set; } = true;

    /// <summary>How much the ground decides, 0 to 1.</summary>
    public float Weight => _planter.Weight;

    protected override void OnCreate() => _planter.Ground = FindGround;

    protected override void OnUpdate()
    {
        _planter.Weight = Maths.MoveTowards(_planter.Weight, IsStanding ? 1 : 0, Clock.DeltaTime / SwitchSeconds);
        _currentPitch = Maths.Lerp(IsStanding ? MeasureSlope() : 0, _currentPitch, MathF.Exp(-TiltRate * Clock.DeltaTime));
        Transform.LocalAngles = Transform.LocalAngles with { X = _currentPitch };
    }

    /// <returns>The pitch of the ground below its length; 0 where it is a step or a wall.</returns>
    private float MeasureSlope()
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, Transform.Angles.Y, 0)) * ProbeAhead * Transform.WorldScale.Z;
        if (!FindGround(Transform.Position + ahead + Vector3.UnitY * ProbeHeight, ProbeLength, out var front, out _)
            || !FindGround(Transform.Position - ahead + Vector3.UnitY * ProbeHeight, ProbeLength, out var rear, out _))
            return 0;
        float rise = front.Y - rear.Y, way = ahead.Length() * 2;
        return rise > way || rise < -way ? 0 : -Math.Clamp(MathF.Atan2(rise, way) * Maths.ToDegrees, -SteepestTilt, SteepestTilt);
    }

    /// <summary>Below the water too: who wades stands on it.</summary>
    private static bool FindGround(Vector3 from, float length, out Vector3 point, out Vector3 normal)
    {
        bool found = Physics.Cast(new Ray(from, -Vector3.UnitY), out var hit, length, ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore);
        (point, normal) = found ? (hit.Point, hit.Normal) : default;
        return found;
    }
}
