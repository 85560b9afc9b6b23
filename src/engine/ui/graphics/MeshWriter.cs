using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>Collects the triangles of one graphic. Positions are in the element's own space, so they don't change when it moves.</summary>
public sealed class MeshWriter
{
    private readonly List<ElementVertex> _vertices = [];
    private readonly List<int> _indices = [];

    /// <summary>The texture that the uv of further vertices refers to: a page of the shared atlas, or -1 for the graphic's own texture.</summary>
    public int Page { get; set; }

    /// <summary>If false, further vertices ignore the graphic's colour. Groups still change their alpha.</summary>
    public bool Tinted { get; set; } = true;

    /// <summary>True while the mesh consists only of quads in order. Their triangles needn't be stored.</summary>
    internal bool OnlyQuads { get; private set; }

    public int VertexCount => _vertices.Count;

    /// <summary>The vertices written so far. They may be changed in place until the next vertex is added.</summary>
    public Span<ElementVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    /// <summary>Three vertex indexes for each triangle.</summary>
    public Span<int> Indices => CollectionsMarshal.AsSpan(_indices);

    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
        Page = -1;
        Tinted = OnlyQuads = true;
    }

    /// <returns>The vertex's index, for <see cref="Triangle"/>.</returns>
    public int Add(Vector2 position, Vector2 uv, uint color = 0xFFFFFFFF)
    {
        _vertices.Add(new ElementVertex { Position = position, Uv = uv, Color = color, Page = Page, Record = Tinted ? 0 : 1 });
        return _vertices.Count - 1;
    }

    /// <summary>Adds a vertex with a plain colour.</summary>
    public int Add(Vector2 position, uint color)
    {
        int page = Page;
        Page = Atlas.White.Page;
        int vertex = Add(position, Atlas.White.Center, color);
        Page = page;
        return vertex;
    }

    public void Triangle(int a, int b, int c)
    {
        OnlyQuads = false;
        AddTriangle(a, b, c);
    }

    private void AddTriangle(int a, int b, int c)
    {
        _indices.Add(a);
        _indices.Add(b);
        _indices.Add(c);
    }

    /// <summary>Adds two triangles that cover four vertices. The vertices must go round the quad.</summary>
    public void Quad(int a, int b, int c, int d)
    {
        OnlyQuads &= a == _indices.Count / 6 * 4 && b == a + 1 && c == a + 2 && d == a + 3;
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    public void Quad(Area place, Area uv, uint color = 0xFFFFFFFF)
    {
        int first = Add(place.Min, uv.Min, color);
        Add(new Vector2(place.Left, place.Top), new Vector2(uv.Left, uv.Top), color);
        Add(place.Max, uv.Max, color);
        Add(new Vector2(place.Right, place.Bottom), new Vector2(uv.Right, uv.Bottom), color);
        Quad(first, first + 1, first + 2, first + 3);
    }

    /// <summary>Adds a picture of the shared atlas.</summary>
    public void Quad(Area place, AtlasSpot spot, uint color = 0xFFFFFFFF)
    {
        int page = Page;
        Page = spot.Page;
        Quad(place, spot.Uv, color);
        Page = page;
    }

    public void Quad(Area place, uint color) => Quad(place, Atlas.White, color);
}
