/*
 * Rebuilds what the painter draws and what the pointer is tested against. UpdateMeshes calls
 * BuildDrawList when the list is stale. It walks the nodes in drawing order, builds outdated
 * meshes on the way, and Append turns each visible graphic into indexes. Add then joins
 * neighbouring ranges to save draw calls.
 */
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

internal partial class Sheet
{
    /// <summary>Lists the visible triangles in drawing order, and the elements that the pointer can find.</summary>
    private void BuildDrawList()
    {
        _drawListStale = false;
        IndicesChanged = true;
        // Must run before the list is cleared, or graphics that have left the view would keep
        // their flags.
        foreach (var graphic in _nearGraphics)
            graphic.Slot.Near = graphic.Slot.Listed = false;
        _nearGraphics.Clear();
        _nearNodes.Clear();
        _ranges.Clear();
        _indexCount = 0;
        // With 20000 vertices, 11000 unused ones start a new buffer, but 9000 don't. The new
        // version makes each slot's old Start invalid.
        if (_unusedVertices > 8192 && _unusedVertices > _vertexCount / 2)
        {
            // Starts a new buffer. Visible graphics are built again below, the others when they come into view.
            _vertexCount = _unusedVertices = 0;
            ChangedVertices.Clear();
            _bufferVersion++;
        }
        foreach (ref var region in CollectionsMarshal.AsSpan(_regions))
        {
            bool hasBounds = !region.Visible.IsEmpty && float.IsFinite(region.Visible.Min.X);
            // The margin lists elements just outside the view, so they can move into it without a
            // new list.
            region.Listed = hasBounds ? region.Visible.Grow(region.Visible.Size / 2) : region.Visible;
        }
        for (int i = 0; i < _count; i++)
        {
            ref readonly var node = ref _nodes[i];
            if (node.Nested is { } nested)
            {
                _nearNodes.Add(i);
                if (!nested.OwnOrder)
                    _ranges.Add(new DrawRange { Nested = nested });
                continue;
            }
            if (node.Graphic is not { } graphic || !IsNear(node))
                continue;
            graphic.Slot.Near = true;
            _nearGraphics.Add(graphic);
            _nearNodes.Add(i);
            // Graphics that are near but not visible stay in the pointer's list without being
            // drawn.
            if (!BuildsMeshes || !IsVisible(node))
                continue;
            if (graphic.Slot.Stale || graphic.Slot.BufferVersion != _bufferVersion)
                Build(graphic);
            // Set even for an empty mesh, or RelistIfVisible would keep asking for a new list.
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
            // A quad starting at vertex 8 becomes 8, 9, 10 and 8, 10, 11.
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
            // The first vertex decides for the triangle, so its three vertices must share a page.
            // Triangles on pages 0, 0, 1, 1 end up as two ranges of 6 indexes.
            int page = _vertices[into[i]].Page;
            Add(range with { First = range.First + i, Count = 3, Page = page, Texture = page < 0 ? slot.Texture : null });
        }
    }

    /// <summary>Extends the last range if both can be drawn in one call, or else adds a new range.</summary>
    private void Add(in DrawRange range)
    {
        var ranges = CollectionsMarshal.AsSpan(_ranges);
        if (ranges.Length > 0)
        {
            // Only the last range may grow, since joining an earlier one would change the drawing
            // order. Its indexes directly precede the new ones, so adding the count is enough.
            ref var last = ref ranges[^1];
            if (last.Nested is null && last.Page == range.Page && last.Texture == range.Texture
                && last.Effect == range.Effect && last.IsRound == range.IsRound)
            {
                last.Count += range.Count;
                return;
            }
        }
        _ranges.Add(range);
    }
}
