using Ardmoth;

// It looks down where the ground falls away before the creature, and up where it rises.
public partial class TamselCamera
{
    private const float LookAheadDistance = 5;
    private const int LookAheadSamples = 5;
    private const float SteepestGround = 45;
    private const float ProbeHeight = 100;
    private const int ActorLayer = 2;

    public static float CurrentLookAheadPitch => _stateSettings is { UseLookAheadPitchAdjustment: true } && !MouseOrbitingActive ? LookAheadAdjustment() : 0;

    /// <summary>Only where the ground can be followed all the way; then up to 45 degrees.</summary>
    public static float LookAheadAdjustment()
    {
        if (Avatar_Local.instance.OrNull() is not { } avatar || CameraSystem.Instance.OrNull() is not { } system)
            return 0;
        var from = avatar.Transform.Position;
        var ahead = system.Transform.Forward;
        var level = (ahead with { Y = 0 }).Normalized();
        float sum = 0;
        for (int i = 1; i <= LookAheadSamples; i++)
        {
            var above = from + ahead * (LookAheadDistance / LookAheadSamples * i) + Vector3.UnitY * ProbeHeight;
            if (!Physics.Cast(new Ray(above, -Vector3.UnitY), out var ground, 2 * ProbeHeight, LayerMask.All & ~(1 << ActorLayer), TriggerRule.Ignore))
                return 0;
            var way = ground.Point - from;
            float angle = Maths.Angle(level, way);
            if (angle > SteepestGround)
                return 0;
            sum += way.Y < 0 ? -angle : angle;
        }
        return -sum / LookAheadSamples;
    }
}
