using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>A stretch of the drawing list that one call draws.</summary>
internal struct DrawRange
{
    internal int First, Count;

    /// <summary>Of the shared atlas, or -1 for <see cref="Texture"/>.</summary>
    internal int Page;
    internal Texture? Texture;

    internal EffectKind Effect;

    /// <summary>Cut by round corners.</summary>
    internal bool IsRound;

    /// <summary>Instead of triangles: another canvas that is drawn here.</summary>
    internal Canvas? Nested;
}

/// <summary>Vertices of the graphics, and the list of triangles that are drawn.</summary>
internal sealed partial class Sheet
{
    private static readonly MeshWriter _writer = new();

    /// <summary>Off without a graphics device: layout and pointer events need no vertices.</summary>
    internal static bool Builds;

    private ElementVertex[] _vertices = [];
    private int _vertexCount;
    private int _wasted;
    private int _pool;

    private int[] _indices = [];
    private int _indexCount;
    private readonly List<DrawRange> _ranges = [];
    private readonly List<Graphic> _listed = []; // near ones, drawn or not
    private readonly List<int> _near = [];       // the same as nodes, with canvases between them: what a pointer can meet
    private readonly List<Graphic> _staleMeshes = [];
    private bool _listStale = true;
    private float _pixelScale;

    internal ReadOnlySpan<ElementVertex> Vertices => _vertices.AsSpan(0, _vertexCount);
    internal Changes ChangedVertices;
    internal ReadOnlySpan<int> Indices => _indices.AsSpan(0, _indexCount);
    internal bool IndicesChanged;
    internal ReadOnlySpan<DrawRange> Ranges => CollectionsMarshal.AsSpan(_ranges);

    /// <summary>The same in graphics memory, once it has been drawn.</summary>
    internal SheetBuffers? Buffers;

    // --- Who belongs here ---------------------------------------------------------------------------------------

    private void Adopt(Graphic graphic)
    {
        var slot = graphic.Slot;
        if (slot.Sheet == this)
        {
            slot.Stale |= slot.Pool != _pool;
            return;
        }
        slot.Sheet?.Release(graphic);
        slot.Sheet = this;
        slot.Record = TakeRecord();
        slot.Stale = true;
    }

    /// <summary>The graphic is gone for good, or has moved to another canvas.</summary>
    internal void Release(Graphic graphic)
    {
        var slot = graphic.Slot;
        if (slot.Sheet != this)
            return;
        _freeRecords.Push(slot.Record);
        _wasted += slot.Pool == _pool ? slot.Capacity : 0;
        if (slot.Near)
        {
            _listed.Remove(graphic);
            _listStale = true;
        }
        slot.Sheet = null;
        slot.Record = -1;
        slot.Start = slot.Count = slot.Capacity = slot.IndexCount = 0;
        slot.Near = slot.Listed = false;
        // This sheet may never come to its queues again; the next one has queues of its own.
        slot.StaleQueued = slot.ColorQueued = false;
        slot.Stale = true;
    }

    internal void MeshStale(Graphic graphic) => _staleMeshes.Add(graphic);

    // --- Before each picture ------------------------------------------------------------------------------------

    private void UpdateMeshes()
    {
        float scale = Canvas.PixelScale;
        if (_pixelScale != scale && Builds)
        {
            // Glyphs and soft edges are made for the pixels of the window.
            _pixelScale = scale;
            for (int i = 0; i < _count; i++)
                _nodes[i].Graphic?.MarkMesh();
        }
        foreach (var graphic in _staleMeshes)
        {
            var slot = graphic.Slot;
            slot.StaleQueued = false;
            if (slot.Sheet != this || !slot.Stale || !slot.Listed)
                continue; // the others are built when they come into view
            _listStale |= Build(graphic);
        }
        _staleMeshes.Clear();
        if (_listStale)
            List();
    }

    /// <summary>Something came into view or out of nothing: if the drawing list does not have it, a new one is made.</summary>
    private void ListIfSeen(int at)
    {
        ref readonly var node = ref _nodes[at];
        if (_listStale)
            return;
        var slot = node.Graphic!.Slot;
        _listStale = slot.Near ? Builds && !slot.Listed && IsVisible(node) : IsNear(node);
    }

    private bool IsNear(in Node node) => _regions[node.Region].Listed.Overlaps(node.Bounds);

    private static bool IsVisible(in Node node) => node.Alpha > 0 && node.Graphic!.ShowsAnything;

    /// <summary>Has the graphic write its vertices anew.</summary>
    /// <returns>Whether a drawing list that was made before no longer fits them.</returns>
    private bool Build(Graphic graphic)
    {
        var slot = graphic.Slot;
        slot.Stale = false;
        graphic.WriteMesh(_writer);
        var vertices = _writer.Vertices;
        int page = vertices.Length > 0 ? vertices[0].Page : -1;
        bool changed = slot.Count != vertices.Length || slot.Page != page || slot.Texture != graphic.OwnTexture || slot.OnlyQuads != _writer.OnlyQuads;
        slot.Texture = graphic.OwnTexture;
        slot.Page = page;
        slot.OnlyQuads = _writer.OnlyQuads;
        changed |= !slot.OnlyQuads && CopyIndices(slot, _writer.Indices);
        if (slot.Capacity < vertices.Length || slot.Pool != _pool)
        {
            _wasted += slot.Pool == _pool ? slot.Capacity : 0;
            slot.Pool = _pool;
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
        return changed || slot.HasPages;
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

    // --- The drawing list ---------------------------------------------------------------------------------------

    private void List()
    {
        _listStale = false;
        IndicesChanged = true;
        foreach (var graphic in _listed)
            graphic.Slot.Near = graphic.Slot.Listed = false;
        _listed.Clear();
        _near.Clear();
        _ranges.Clear();
        _indexCount = 0;
        if (_wasted > 8192 && _wasted > _vertexCount / 2)
        {
            // Starts the buffer anew: what is seen is built again below, the rest when it comes into view.
            _vertexCount = _wasted = 0;
            _pool++;
        }
        foreach (ref var region in CollectionsMarshal.AsSpan(_regions))
            region.Listed = region.Visible.IsEmpty || !float.IsFinite(region.Visible.Min.X) ? region.Visible : region.Visible.Grow(region.Visible.Size / 2);
        for (int i = 0; i < _count; i++)
        {
            ref readonly var node = ref _nodes[i];
            if (node.Nested is { } nested)
            {
                _near.Add(i);
                if (!nested.OwnOrder)
                    _ranges.Add(new DrawRange { Nested = nested });
                continue;
            }
            if (node.Graphic is not { } graphic || !IsNear(node))
                continue;
            graphic.Slot.Near = true;
            _listed.Add(graphic);
            _near.Add(i);
            if (!Builds || !IsVisible(node))
                continue;
            if (graphic.Slot.Stale || graphic.Slot.Pool != _pool)
                Build(graphic);
            graphic.Slot.Listed = true;
            if (graphic.Slot.Count > 0)
                Append(graphic, _clips[_regions[node.Region].Clip].Radius > 0);
        }
    }

    private void Append(Graphic graphic, bool isRound)
    {
        var slot = graphic.Slot;
        int count = slot.TriangleIndexCount;
        if (_indexCount + count > _indices.Length)
            Array.Resize(ref _indices, Math.Max(1536, Math.Max(_indexCount + count, _indices.Length * 2)));
        var into = _indices.AsSpan(_indexCount, count);
        if (slot.OnlyQuads)
        {
            for (int i = 0, vertex = slot.Start; i < into.Length; i += 6, vertex += 4)
            {
                into[i] = into[i + 3] = vertex;
                into[i + 1] = vertex + 1;
                into[i + 2] = into[i + 4] = vertex + 2;
                into[i + 5] = vertex + 3;
            }
        }
        else
        {
            for (int i = 0; i < into.Length; i++)
                into[i] = slot.Start + slot.Indices[i];
        }

        var range = new DrawRange
        {
            First = _indexCount, Count = count, Page = slot.Page, Texture = slot.Page < 0 ? slot.Texture : null,
            Effect = graphic.Effect?.Kind ?? EffectKind.None,
            IsRound = isRound,
        };
        _indexCount += count;
        if (!slot.HasPages)
        {
            Add(range);
            return;
        }
        for (int i = 0; i < count; i += 3)
        {
            int page = _vertices[into[i]].Page;
            Add(range with { First = range.First + i, Count = 3, Page = page, Texture = page < 0 ? slot.Texture : null });
        }
    }

    /// <summary>Lengthens the last call if this can be drawn with it.</summary>
    private void Add(in DrawRange range)
    {
        var ranges = CollectionsMarshal.AsSpan(_ranges);
        if (ranges.Length > 0)
        {
            ref var last = ref ranges[^1];
            if (last.Nested is null && last.Page == range.Page && last.Texture == range.Texture && last.Effect == range.Effect && last.IsRound == range.IsRound)
            {
                last.Count += range.Count;
                return;
            }
        }
        _ranges.Add(range);
    }
}
