using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>A corner of a graphic's triangles, in the element's own axes.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct ElementVertex
{
    public Vector2 Position;
    public Vector2 Uv;

    /// <summary>Free for mesh hooks and the effects that read them.</summary>
    public Vector2 Extra1, Extra2;

    /// <summary>0xRRGGBBAA; the graphic's own colour and the alpha of its groups are applied on top.</summary>
    public uint Color;

    /// <summary>Page of the shared <see cref="Atlas"/>, or -1 for the graphic's own texture.</summary>
    internal int Page;

    internal int Record;
}
