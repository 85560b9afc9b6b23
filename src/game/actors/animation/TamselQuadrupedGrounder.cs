/// <summary>
/// Puts the feet of a four-legged creature on uneven ground and tilts its body along slopes. Belongs on the root of the skeleton,
/// beside the animator.
/// </summary>
public class TamselQuadrupedGrounder : BehaviourBase
{
    private const float ProbeAhead = 0.3f, ProbeHeight = 1, ProbeLength = 2.5f;
    private const float SteepestTilt = 32, TiltRate = 9;
    private const float SwitchSeconds = 0.12f;

    [Authored] private GroundPlanter _planter;
    private float _currentPitch;

    /// <summary>False in the air and in water, where the feet don't follow the ground.</summary>
    public bool IsStanding { get; set; } = true;

    /// <summary>How much the feet follow the ground, from 0 to 1.</summary>
    public float Weight => _planter.Weight;

    protected override void OnCreate() => _planter.Ground = FindGround;

    protected override void OnUpdate()
    {
        _planter.Weight = Maths.MoveTowards(_planter.Weight, IsStanding ? 1 : 0, Clock.DeltaTime / SwitchSeconds);
        _currentPitch = Maths.Lerp(IsStanding ? MeasureSlope() : 0, _currentPitch, MathF.Exp(-TiltRate * Clock.DeltaTime));
        Transform.LocalAngles = Transform.LocalAngles with { X = _currentPitch };
    }

    /// <returns>The slope of the ground below the body, in degrees. 0 at steps and walls.</returns>
    private float MeasureSlope()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, Transform.Angles.Y, 0));
        var ahead = forward * ProbeAhead * Transform.WorldScale.Z;
        if (!FindGround(Transform.Position + ahead + Vector3.UnitY * ProbeHeight, ProbeLength, out var front, out _)
            || !FindGround(Transform.Position - ahead + Vector3.UnitY * ProbeHeight, ProbeLength, out var rear, out _))
            return 0;
        float rise = front.Y - rear.Y, way = ahead.Length() * 2;
        return rise > way || rise < -way ? 0 : -Math.Clamp(MathF.Atan2(rise, way) * Maths.ToDegrees, -SteepestTilt, SteepestTilt);
    }

    /// <summary>Finds the ground, also below water, since creatures stand on it in shallow water.</summary>
    private static bool FindGround(Vector3 from, float length, out Vector3 point, out Vector3 normal)
    {
        bool found = ActorGround.Find(from, 0, length, ActorBase.COLLISION_LAYER_MASK | GetLayer.Carpet(true), out var hit);
        (point, normal) = found ? (hit.Point, hit.Normal) : default;
        return found;
    }
}
