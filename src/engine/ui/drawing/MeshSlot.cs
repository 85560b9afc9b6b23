namespace Tamsel.Engine;

/// <summary>Where a sheet stores the vertices and the record of one graphic.</summary>
internal sealed class MeshSlot
{
    internal Sheet? Sheet;

    /// <summary>The vertices are out of date.</summary>
    internal bool Stale = true;
    internal bool StaleQueued;
    internal bool ColorQueued;

    /// <summary>The graphic is in or near the visible area, so it is in the sheet's list for the pointer.</summary>
    internal bool Near;

    /// <summary>The graphic's triangles are in the sheet's current draw list.</summary>
    internal bool Listed;

    internal int Record = -1;
    internal int Start, Count, Capacity;

    /// <summary>The version of the sheet's vertex buffer that <see cref="Start"/> refers to.</summary>
    internal int BufferVersion;

    /// <summary>The texture of those vertices that don't use the shared atlas.</summary>
    internal Texture? Texture;

    /// <summary>The atlas page of all vertices, or -1 for <see cref="Texture"/>. If they differ, <see cref="HasPages"/> is true.</summary>
    internal int Page;
    internal bool HasPages;

    /// <summary>Some vertices keep their own colour and are visible even if the graphic's colour is clear. True before the first build.</summary>
    internal bool KeepsColor = true;

    /// <summary>The triangles as indexes of the graphic's own vertices. Not used if the mesh consists only of quads.</summary>
    internal int[] Indices = [];
    internal int IndexCount;
    internal bool OnlyQuads;

    internal int TriangleIndexCount => OnlyQuads ? Count / 4 * 6 : IndexCount;

    /// <summary>The area that the vertices cover, in the element's own space.</summary>
    internal Area Bounds;
}
