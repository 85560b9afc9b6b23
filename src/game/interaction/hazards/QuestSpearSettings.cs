/// <summary>What all sponge spears have in common.</summary>
public class QuestSpearSettings : Asset
{
    /// <summary>How high the spear rises on its way back.</summary>
    public float archeight = 5;
    public int shotArchPoints = 12;

    /// <summary>Where the spear floats beside the creature.</summary>
    public Vector3 offset = new(1, 0.5f, 0);

    /// <summary>The same if the player sees with the creature's eyes.</summary>
    public Vector3 firstPersonOffset = new(0.2f, 0.5f, 0);

    /// <summary>Seconds for a throw, and for the way back.</summary>
    public float moveSpeed = 1;
    public float range = 25;

    /// <summary>Seconds that the spear stays where it has hit.</summary>
    public float impaleWait = 2;
}
