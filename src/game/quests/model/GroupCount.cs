/// <summary>How many things are hidden in a level. Steps of graphs read it.</summary>
public sealed class GroupCount : Component
{
    public int total;
}
