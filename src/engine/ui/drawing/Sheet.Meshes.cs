using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>The vertices of the canvas's graphics.</summary>
internal sealed partial class Sheet
{
    private static readonly MeshWriter _writer = new();

    /// <summary>Whether vertices are built. Without a graphics device, layout and pointer events don't need them.</summary>
    internal static bool BuildsMeshes;

    private ElementVertex[] _vertices = [];
    private int _vertexCount;
    private int _unusedVertices;
    private int _bufferVersion;

    private int[] _indices = [];
    private int _indexCount;
    private readonly List<DrawRange> _ranges = [];
    private readonly List<Graphic> _nearGraphics = []; // graphics in or near the visible area
    private readonly List<int> _nearNodes = []; // the same as indexes of nodes, together with nested canvases; the pointer is tested against these
    private readonly List<Graphic> _staleMeshes = [];
    private bool _drawListStale = true;
    private float _pixelScale;

    internal ReadOnlySpan<ElementVertex> Vertices => _vertices.AsSpan(0, _vertexCount);
    internal Changes ChangedVertices;
    internal ReadOnlySpan<int> Indices => _indices.AsSpan(0, _indexCount);
    internal bool IndicesChanged;
    internal ReadOnlySpan<DrawRange> Ranges => CollectionsMarshal.AsSpan(_ranges);

    /// <summary>Copies of these buffers on the graphics device. Created when the canvas is first drawn.</summary>
    internal SheetBuffers? Buffers;

    private void Adopt(Graphic graphic)
    {
        var slot = graphic.Slot;
        if (slot.Sheet == this)
        {
            slot.Stale |= slot.BufferVersion != _bufferVersion;
            return;
        }
        slot.Sheet?.Release(graphic);
        slot.Sheet = this;
        slot.Record = TakeRecord();
        slot.Stale = true;
    }

    /// <summary>Removes a graphic that was destroyed or has moved to another canvas.</summary>
    internal void Release(Graphic graphic)
    {
        var slot = graphic.Slot;
        if (slot.Sheet != this)
            return;
        _freeRecords.Push(slot.Record);
        _unusedVertices += slot.BufferVersion == _bufferVersion ? slot.Capacity : 0;
        if (slot.Near)
        {
            _nearGraphics.Remove(graphic);
            _drawListStale = true;
        }
        slot.Sheet = null;
        slot.Record = -1;
        slot.Start = slot.Count = slot.Capacity = slot.IndexCount = 0;
        slot.Near = slot.Listed = false;
        // This sheet may never process its queues again. The next one has its own.
        slot.StaleQueued = slot.ColorQueued = false;
        slot.Stale = true;
    }

    internal void MeshStale(Graphic graphic) => _staleMeshes.Add(graphic);

    private void UpdateMeshes()
    {
        float scale = Canvas.PixelScale;
        if (_pixelScale != scale && BuildsMeshes)
        {
            // Glyphs and smooth edges depend on the size of the window's pixels.
            _pixelScale = scale;
            for (int i = 0; i < _count; i++)
                _nodes[i].Graphic?.MarkMesh();
        }
        foreach (var graphic in _staleMeshes)
        {
            var slot = graphic.Slot;
            slot.StaleQueued = false;
            if (slot.Sheet != this || !slot.Stale || !slot.Listed)
                continue; // graphics out of view are built when they come into view
            _drawListStale |= Build(graphic);
        }
        _staleMeshes.Clear();
        if (_drawListStale)
            BuildDrawList();
    }

    /// <summary>Requests a new draw list if an element has become visible that the current list doesn't contain.</summary>
    private void RelistIfVisible(int at)
    {
        ref readonly var node = ref _nodes[at];
        if (_drawListStale)
            return;
        var slot = node.Graphic!.Slot;
        _drawListStale = slot.Near ? BuildsMeshes && !slot.Listed && IsVisible(node) : IsNear(node);
    }

    private bool IsNear(in Node node) => _regions[node.Region].Listed.Overlaps(node.Bounds);

    private static bool IsVisible(in Node node) => node.Alpha > 0 && node.Graphic!.ShowsAnything;

    /// <summary>Lets the graphic write its vertices again.</summary>
    /// <returns>True if the current draw list no longer fits the vertices.</returns>
    private bool Build(Graphic graphic)
    {
        var slot = graphic.Slot;
        slot.Stale = false;
        bool hadPages = slot.HasPages;
        graphic.WriteMesh(_writer);
        var vertices = _writer.Vertices;
        int page = vertices.Length > 0 ? vertices[0].Page : -1;
        bool changed = slot.Count != vertices.Length || slot.OnlyQuads != _writer.OnlyQuads
            || slot.Page != page || slot.Texture != graphic.OwnTexture;
        slot.Texture = graphic.OwnTexture;
        slot.Page = page;
        slot.OnlyQuads = _writer.OnlyQuads;
        changed |= !slot.OnlyQuads && CopyIndices(slot, _writer.Indices);
        if (slot.Capacity < vertices.Length || slot.BufferVersion != _bufferVersion)
        {
            _unusedVertices += slot.BufferVersion == _bufferVersion ? slot.Capacity : 0;
            slot.BufferVersion = _bufferVersion;
            slot.Capacity = vertices.Length <= 4 ? vertices.Length : (vertices.Length + 15) & ~15;
            slot.Start = _vertexCount;
            _vertexCount += slot.Capacity;
            if (_vertexCount > _vertices.Length)
                Array.Resize(ref _vertices, Math.Max(1024, Math.Max(_vertexCount, _vertices.Length * 2)));
            changed = true;
        }
        slot.Count = vertices.Length;
        slot.KeepsColor = slot.HasPages = false;
        var bounds = Area.Empty;
        foreach (ref var vertex in vertices)
        {
            slot.KeepsColor |= vertex.Record != 0;
            slot.HasPages |= vertex.Page != page;
            vertex.Record |= slot.Record << 1;
            bounds = new Area(Vector2.Min(bounds.Min, vertex.Position), Vector2.Max(bounds.Max, vertex.Position));
        }
        vertices.CopyTo(_vertices.AsSpan(slot.Start));
        ChangedVertices.Add(slot.Start, vertices.Length);
        slot.Bounds = bounds;
        if (graphic.Rect.Sheet == this)
        {
            ref var node = ref _nodes[graphic.Rect.Node];
            node.Bounds = Cover(bounds.Join(node.Rect.Area), node.Matrix);
        }
        return changed || slot.HasPages || hadPages;
    }

    private static bool CopyIndices(MeshSlot slot, ReadOnlySpan<int> indices)
    {
        if (indices.SequenceEqual(slot.Indices.AsSpan(0, slot.IndexCount)))
            return false;
        if (slot.Indices.Length < indices.Length)
            slot.Indices = new int[indices.Length];
        indices.CopyTo(slot.Indices);
        slot.IndexCount = indices.Length;
        return true;
    }
}
