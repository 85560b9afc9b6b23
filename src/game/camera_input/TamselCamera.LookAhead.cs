using Ardmoth;

// Turns the camera down where the ground in front of the creature falls, and up where it rises.
public partial class TamselCamera
{
    private const float LookAheadDistance = 5;
    private const int LookAheadSamples = 5;
    private const float SteepestGround = 45;
    private const float ProbeHeight = 100;
    private const int ActorLayer = 2;

    public static float CurrentLookAheadPitch =>
        _stateSettings is { UseLookAheadPitchAdjustment: true } && !MouseOrbitingActive ? LookAheadAdjustment() : 0;

    /// <summary>Measures the slope of the ground ahead, in degrees. 0 if there are gaps or steep steps.</summary>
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
            LayerMask layers = LayerMask.All & ~(1 << ActorLayer);
            if (!Physics.Cast(new Ray(above, -Vector3.UnitY), out var ground, 2 * ProbeHeight, layers, TriggerRule.Ignore))
                return 0;
            var way = ground.Point - from;
            float angle = Maths.Angle(level, way);
            // Roots and walls are too steep to walk on, so the view needn't follow them.
            if (angle > SteepestGround || Maths.Angle(Vector3.UnitY, ground.Normal) > SteepestGround)
                return 0;
            sum += way.Y < 0 ? -angle : angle;
        }
        return -sum / LookAheadSamples;
    }
}
