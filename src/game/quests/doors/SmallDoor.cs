/// <summary>One of the small doors. Its graph reads these values.</summary>
public sealed class SmallDoor : Component
{
    /// <summary>How many knocks the door needs to open.</summary>
    public int knocks = 1;

    /// <summary>The number of the door. The first one has number 0.</summary>
    public int number;
}
