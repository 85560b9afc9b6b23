/// <summary>Camera settings that can be combined.</summary>
[NotYetUsed("For levels that set the camera up themselves. The player's camera has settings of its own.")]
public class PlayerCameraOptions : BehaviourBase
{
    public string optionsName = "";
    /// <summary>
    /// Combine names each of these fields itself. A new field needs its own line there, or the
    /// result keeps its old value.
    /// </summary>
    public float zoomMultiply, minZoomLevel, maxZoomLevel, reduceZoomNearColliderDistance;
    public float tilt, distance, height, keyboardHeight, minTilt, maxTilt;
    /// <summary>
    /// At 1, a set adds its values in full when it is the second one. At 0 it adds nothing.
    /// </summary>
    public float strength = 1;

    /// <summary>Adds two sets of settings. The strength of the second set says how much of it counts.</summary>
    /// <returns>Whether the result has changed.</returns>
    public static bool Combine(PlayerCameraOptions result, PlayerCameraOptions first, PlayerCameraOptions second)
    {
        // Only the second set is scaled. The first one's values count in full, whatever its own
        // strength.
        float share = second.strength;
        // The single | makes each Set run. With ||, the first change would leave the remaining
        // fields unwritten. For example, distances 4 and 2 with a share of 0.5 give 4 + 2 * 0.5 =
        // 5. Each sum is computed before its field is written, so the result may be the same
        // object as either input.
        return Set(ref result.zoomMultiply, first.zoomMultiply + second.zoomMultiply * share)
            | Set(ref result.minZoomLevel, first.minZoomLevel + second.minZoomLevel * share)
            | Set(ref result.maxZoomLevel, first.maxZoomLevel + second.maxZoomLevel * share)
            | Set(ref result.reduceZoomNearColliderDistance, first.reduceZoomNearColliderDistance + second.reduceZoomNearColliderDistance * share)
            | Set(ref result.tilt, first.tilt + second.tilt * share)
            | Set(ref result.distance, first.distance + second.distance * share)
            | Set(ref result.height, first.height + second.height * share)
            | Set(ref result.keyboardHeight, first.keyboardHeight + second.keyboardHeight * share)
            | Set(ref result.minTilt, first.minTilt + second.minTilt * share)
            | Set(ref result.maxTilt, first.maxTilt + second.maxTilt * share)
            | Set(ref result.strength, first.strength + second.strength * share);
    }

    internal static bool Set(ref float field, float value)
    {
        // The comparison is exact, so even a tiny rounding difference counts as a change, and NaN
        // does so each time.
        bool changes = field != value;
        field = value;
        return changes;
    }
}

/// <summary>The same for a virtual camera of a level.</summary>
[NotYetUsed("Belongs to PlayerCameraOptions.")]
[Authored]
public class PlayerCameraOptionsVirtual
{
    /// <summary>
    /// Combine leaves this alone, so the result keeps its own ID.
    /// </summary>
    public string virtualCameraID = "";
    public float zoomMultiply, minZoomLevel, maxZoomLevel, reduceZoomNearColliderDistance;
    public float yaw, tilt, distance, height, keyboardHeight, minZoomTiltOffset, maxZoomTiltOffset;
    public float strength = 1;

    /// <inheritdoc cref="PlayerCameraOptions.Combine"/>
    public static bool Combine(PlayerCameraOptionsVirtual result, PlayerCameraOptionsVirtual first, PlayerCameraOptionsVirtual second)
    {
        float share = second.strength;
        // As above, | must not become ||, or later fields would be skipped. Sums are neither
        // clamped nor wrapped: a yaw of 350 plus 20 at full strength gives 370. Strength adds up
        // too: 1 and 0.5 give 1 + 0.5 * 0.5 = 1.25.
        return PlayerCameraOptions.Set(ref result.zoomMultiply, first.zoomMultiply + second.zoomMultiply * share)
            | PlayerCameraOptions.Set(ref result.minZoomLevel, first.minZoomLevel + second.minZoomLevel * share)
            | PlayerCameraOptions.Set(ref result.maxZoomLevel, first.maxZoomLevel + second.maxZoomLevel * share)
            | PlayerCameraOptions.Set(ref result.reduceZoomNearColliderDistance,
                first.reduceZoomNearColliderDistance + second.reduceZoomNearColliderDistance * share)
            | PlayerCameraOptions.Set(ref result.yaw, first.yaw + second.yaw * share)
            | PlayerCameraOptions.Set(ref result.tilt, first.tilt + second.tilt * share)
            | PlayerCameraOptions.Set(ref result.distance, first.distance + second.distance * share)
            | PlayerCameraOptions.Set(ref result.height, first.height + second.height * share)
            | PlayerCameraOptions.Set(ref result.keyboardHeight, first.keyboardHeight + second.keyboardHeight * share)
            | PlayerCameraOptions.Set(ref result.minZoomTiltOffset, first.minZoomTiltOffset + second.minZoomTiltOffset * share)
            | PlayerCameraOptions.Set(ref result.maxZoomTiltOffset, first.maxZoomTiltOffset + second.maxZoomTiltOffset * share)
            | PlayerCameraOptions.Set(ref result.strength, first.strength + second.strength * share);
    }
}
