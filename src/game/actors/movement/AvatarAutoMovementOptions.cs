/// <summary>How <see cref="Avatar_AutoMovement"/> walks to a place.</summary>
public class AvatarAutoMovementOptions
{
    /// <summary>The share of the full speed, from 0 to 1. The creature still walks at the speed that its keys would give it.</summary>
    public float SpeedPercent = 1;

    /// <summary>The creature has arrived at this distance from the place.</summary>
    public float TargetEpsilon = 3;

    /// <summary>Turns the player's camera to the place.</summary>
    public bool PointCameraAtTarget = true;

    /// <summary>A creature that is stuck is put to the place. Otherwise it tries to get free.</summary>
    public bool WarpOnStall = true;
}
