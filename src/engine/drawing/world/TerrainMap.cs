namespace Tamsel.Engine;

/// <summary>Says for each place of a land what its ground is made of.</summary>
public sealed class TerrainMap : Asset
{
    /// <summary>The kinds of ground, such as "grass". At most four.</summary>
    public List<string> Layers = [];

    /// <summary>Side length of the whole land. The object with the <see cref="Terrain"/> is in the middle.</summary>
    public float Size;

    /// <summary>The number of cells along each side.</summary>
    public int Cells;

    /// <summary>How much of each layer is in each cell: one byte per layer, and the cells row by row along x.</summary>
    public List<int> Shares = [];
}
