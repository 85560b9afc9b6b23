/// <summary>Tells the graphs of a level how many things are hidden there.</summary>
public sealed class GroupCount : Component
{
    public int total;
}
