using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Where a sheet keeps the vertices and the record of one graphic.</summary>
internal sealed class MeshSlot
{
    internal Sheet? Sheet;

    /// <summary>The vertices no longer show what the graphic is.</summary>
    internal bool Stale = true;
    internal bool StaleQueued;
    internal bool ColorQueued;

    /// <summary>It lies where it can be seen, as far as the sheet's current lists know.</summary>
    internal bool Near;

    /// <summary>Its triangles are in the sheet's current drawing list.</summary>
    internal bool Listed;

    internal int Record = -1;
    internal int Start, Count, Capacity;

    /// <summary>The state of the sheet's vertex buffer that <see cref="Start"/> is a place in.</summary>
    internal int Pool;

    /// <summary>What vertices off the shared atlas show.</summary>
    internal Texture? Texture;

    /// <summary>The atlas page of its vertices, or -1; <see cref="HasPages"/> if they do not agree.</summary>
    internal int Page;
    internal bool HasPages;

    /// <summary>Some vertices show whatever the graphic's own colour is. True until it has been built once.</summary>
    internal bool KeepsColor = true;

    /// <summary>Triangles as numbers of its own vertices; unused when it consists of quads alone.</summary>
    internal int[] Indices = [];
    internal int IndexCount;
    internal bool OnlyQuads;

    internal int TriangleIndexCount => OnlyQuads ? Count / 4 * 6 : IndexCount;

    /// <summary>What the vertices cover, in the element's own axes.</summary>
    internal Area Bounds;
}
