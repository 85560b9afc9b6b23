using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>A vertex of a graphic. Its position is in the element's own space.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct ElementVertex
{
    public Vector2 Position;
    public Vector2 Uv;

    /// <summary>Free for mesh hooks, and for effects that read them.</summary>
    public Vector2 Extra1, Extra2;

    /// <summary>0xRRGGBBAA. It is multiplied with the graphic's own colour and the alpha of its groups when drawn.</summary>
    public uint Color;

    /// <summary>The page of the shared <see cref="Atlas"/>, or -1 for the graphic's own texture.</summary>
    internal int Page;

    /// <summary>Twice the number of the graphic's record on its <see cref="Sheet"/>; plus 1 if the vertex keeps its colour.</summary>
    internal int Record;
}
