/// <summary>What all dig spots have in common.</summary>
public class SocialExpanseDigSpotSettings : Asset
{
    /// <summary>
    /// The position of the camera relative to the digging creature: to the side, up, and in the direction in which the camera looked before.
    /// </summary>
    public Vector3 cameraOffset = new(5, 5, 0);

    /// <summary>The distance between the creature and the middle of the spot.</summary>
    public float digDistance = 2.5f;

    /// <summary>Seconds that the camera takes for each metre.</summary>
    public float camMoveSpeed = 5;

    /// <summary>Seconds that the creature takes to turn to the spot.</summary>
    public float alignSpeed = 2;
}
