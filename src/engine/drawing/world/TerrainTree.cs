namespace Tamsel.Engine;

/// <summary>Marks a tree of a land, so that others find it, such as birds.</summary>
public sealed class TerrainTree : Component
{
    /// <summary>Trees of one kind have the same number.</summary>
    public int Kind;

    internal static readonly List<TerrainTree> On = [];

    private protected override void SwitchedOn() => On.Add(this);
    private protected override void SwitchedOff() => On.Remove(this);
}
