/// <summary>One of the small doors. Its graph reads these values.</summary>
public sealed class SmallDoor : Component
{
    /// <summary>How often one has to knock.</summary>
    public int knocks = 1;

    /// <summary>Which of the doors this is, from 0 on.</summary>
    public int number;
}
