using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Describes the ground of a land. Belongs on the object with the land's colliders.</summary>
public sealed class Terrain : Component
{
    private static readonly List<Terrain> _on = [];

    public TerrainMap Map;

    /// <summary>The terrain that was switched on last.</summary>
    public static Terrain? Active => _on.Count > 0 ? _on[^1] : null;

    /// <summary>The marked trees of the same scene.</summary>
    public IEnumerable<TerrainTree> Trees => TerrainTree.On.Where(tree => tree.SceneObject.Scene == SceneObject.Scene);

    private protected override void SwitchedOn() => _on.Add(this);

    private protected override void SwitchedOff()
    {
        _on.Remove(this);
        StandingShadows.Forget(this);
    }

    /// <summary>How much of the ground at a position in the world is made of a layer, from 0 to 1.</summary>
    public float Share(int layer, Vector3 place)
    {
        var at = (place - Transform.Position) / Map.Size + new Vector3(0.5f);
        int x = (int)(at.X * Map.Cells), z = (int)(at.Z * Map.Cells);
        if (at.X < 0 || at.Z < 0 || x >= Map.Cells || z >= Map.Cells || (uint)layer >= (uint)Map.Layers.Count)
            return 0;
        return (Map.Shares[z * Map.Cells + x] >> layer * 8 & 0xFF) / 255f;
    }

    /// <summary>The layer with the largest share at a position. Null outside the land.</summary>
    public string? MainLayer(Vector3 place)
    {
        int main = -1;
        float most = 0;
        for (int i = 0; i < Map.Layers.Count; i++)
        {
            if (Share(i, place) is var share && share > most)
                (main, most) = (i, share);
        }
        return main < 0 ? null : Map.Layers[main];
    }
}
