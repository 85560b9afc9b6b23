/*
 * Keeps the matrices and bounds of nodes current when elements move. PlaceMoved empties the queue
 * of moved elements, places each with its subtree through Place, and writes the results with
 * Write.
 */
using System.Numerics;

namespace Tamsel.Engine;

internal partial class Sheet
{
    /// <summary>Computes an element's position on its carrier from that of its parent.</summary>
    private void Place(int at)
    {
        ref var node = ref _nodes[at];
        // Below a carrier other than node 0, positions start again from the carrier.
        node.Matrix = node.Parent < 0 ? Matrix4x4.Identity
            : _nodes[node.Parent].Rect.IsCarrier && node.Parent > 0 ? node.Rect.LocalMatrix
            : node.Rect.LocalMatrix * _nodes[node.Parent].Matrix;
        if (node.Graphic is { } graphic)
            node.Bounds = Cover(graphic.Slot.Bounds.Join(node.Rect.Area), node.Matrix);
    }

    private static Area Cover(Area area, in Matrix4x4 matrix)
    {
        var center = Vector3.Transform(new Vector3(area.Center, 0), matrix);
        var half = area.Size / 2;
        // Gives the upright box around a turned area: 100 by 40 turned by 90 degrees becomes 40 by
        // 100.
        var reach = new Vector2(
            MathF.Abs(matrix.M11) * half.X + MathF.Abs(matrix.M21) * half.Y,
            MathF.Abs(matrix.M12) * half.X + MathF.Abs(matrix.M22) * half.Y);
        return new Area(new Vector2(center.X, center.Y) - reach, new Vector2(center.X, center.Y) + reach);
    }

    private void PlaceMoved()
    {
        foreach (var moved in _moved)
        {
            moved.MoveQueued = false;
            // Skips entries whose node now belongs to another element or sheet.
            if (moved.Sheet != this || moved.Node == 0 || _nodes[moved.Node].Rect != moved)
                continue;
            if (moved.IsCarrier)
            {
                // Everything below is placed relative to the carrier and doesn't change.
                Place(moved.Node);
                Write(moved.Node);
                _regionsStale = true;
                continue;
            }
            // Parents come before their children, so Place reads a parent matrix that is already
            // updated.
            for (int i = moved.Node, end = _nodes[moved.Node].End; i < end; i++)
            {
                Place(i);
                Write(i);
            }
            _regionsStale |= _clips.Count > 1 || _carriers.Count > 1;
        }
        _moved.Clear();
    }
}
