/// <summary>What all rings of spell bolts have in common.</summary>
public class SpellBoltSettings : Asset
{
    /// <summary>The position of the ring, relative to the creature.</summary>
    public Vector3 displayOffset = new(0, 1.5f, 0);

    /// <summary>The same if the player sees with the creature's eyes.</summary>
    public Vector3 firstPersonOffset = new(0, 0.5f, 0);
    public float boltDisplayRadius = 1.5f;

    /// <summary>Seconds in which the bolts move to their new places after a shot.</summary>
    public float boltDisplayUpdateTime = 0.25f;

    /// <summary>How fast the ring of bolts turns, in degrees a second.</summary>
    public float boltDisplayRotateSpeed = 30;
    public float boltRange = 50;
    public float boltMoveSpeed = 25;

    /// <summary>Bolts turn to targets near their way.</summary>
    public bool canHome;

    /// <summary>How strongly bolts turn to their target: 0 is not at all, 1 is at once.</summary>
    public float boltHomingStrength = 0.103f;
}
