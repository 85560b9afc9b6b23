/*
 * Tests a ray against the elements near the visible area that the last draw list recorded. AddHits
 * goes through them from front to back, rejects most by their bounds, then checks the exact shape
 * and the clipping. Nested canvases without their own order are searched at their place in that
 * order.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Finds the elements under the pointer, as they were last drawn.</summary>
internal sealed partial class Sheet
{
    /// <summary>
    /// Holds hits of kind World during one AddHits call and is empty again afterwards. A nested
    /// canvas uses its own sheet's list.
    /// </summary>
    private readonly List<PointerHit> _hitsOfWorld = [];

    /// <summary>Appends the elements that a ray hits, front to back. What a group makes invisible isn't hit.</summary>
    internal void AddHits(Ray ray, Camera? camera, List<PointerHit> into)
    {
        if (!Canvas.IsOn || !Canvas.TakesPointer)
            return;
        var toCanvas = Canvas.Rect.WorldToLocal;
        var from = Vector3.Transform(ray.Origin, toCanvas);
        var along = Vector3.TransformNormal(ray.Direction, toCanvas);
        // The nodes are in drawing order, so the last one is in front.
        for (int i = _nearNodes.Count - 1; i >= 0; i--)
        {
            ref readonly var node = ref _nodes[_nearNodes[i]];
            if (node.Nested is { } nested)
            {
                // A canvas destroyed since the last frame has no sheet any more.
                if (!nested.OwnOrder)
                    nested.Sheet?.AddHits(ray, camera, into);
                continue;
            }
            if (node.Graphic is not { TakesPointer: true, IsOn: true } graphic || !node.TakesPointer)
                continue;
            var kind = (graphic as HitArea)?.Kind ?? HitKind.Element;
            if (node.Alpha <= 0 && kind != HitKind.World)
                continue;
            var region = _regions[node.Region];
            ref readonly var carrier = ref System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_carriers)[region.Carrier];
            // Compares the bounds first: this is fast, and most elements are not under the pointer.
            bool isFlat = node.Matrix.M13 == 0 && node.Matrix.M23 == 0;
            // A flat element lies at the constant depth M43. From depth -10 with a step of 2, a
            // plane at 0 is reached at 5 steps. Tilted elements skip this test and go to the exact
            // one.
            if (isFlat && region.Carrier == 0 && along.Z != 0)
            {
                float reach = (node.Matrix.M43 - from.Z) / along.Z;
                if (!node.Bounds.Contains(new Vector2(from.X + along.X * reach, from.Y + along.Y * reach)))
                    continue;
            }
            else if (isFlat && region.Carrier > 0)
            {
                // Bounds are relative to the carrier, so the ray must be too.
                var start = Vector3.Transform(from, carrier.FromCanvas);
                var way = Vector3.TransformNormal(along, carrier.FromCanvas);
                float reach = way.Z == 0 ? 0 : (node.Matrix.M43 - start.Z) / way.Z;
                if (!node.Bounds.Contains(new Vector2(start.X + way.X * reach, start.Y + way.Y * reach)))
                    continue;
            }
            if (!node.Rect.Hits(ray, out var local) || !node.Rect.Area.Contains(local) || !graphic.Covers(local))
                continue;
            var point = node.Rect.ToWorld(new Vector3(local, 0));
            var onCanvas = Vector3.Transform(point, toCanvas);
            if (!IsVisibleAt(_clips[region.Clip], new Vector2(onCanvas.X, onCanvas.Y)))
                continue;
            // Hides what lies behind it on this sheet and drops the World hits found so far. Other
            // hits in front remain.
            if (kind == HitKind.Cover)
            {
                _hitsOfWorld.Clear();
                return;
            }
            var hits = kind == HitKind.World ? _hitsOfWorld : into;
            hits.Add(new PointerHit(node.Rect.SceneObject, point, Vector3.Dot(point - ray.Origin, ray.Direction), camera));
        }
        // World hits come after the sheet's other hits, even if they were in front.
        into.AddRange(_hitsOfWorld);
        _hitsOfWorld.Clear();
    }

    private static bool IsVisibleAt(in ClipState clip, Vector2 onCanvas)
    {
        // An infinite box means that nothing is clipped.
        if (!float.IsFinite(clip.Box.Min.X))
            return true;
        var at = Vector3.Transform(new Vector3(onCanvas, 0), clip.FromCanvas);
        var point = new Vector2(at.X, at.Y);
        if (!clip.Box.Contains(point))
            return false;
        if (clip.Radius <= 0)
            return true;
        // Measures from the box shrunk by the radius. For a box from 0 to 100 with radius 10, the
        // point (2, 2) is 11.3 from (10, 10) and misses, while (2, 50) is 8 away and hits.
        var nearest = Vector2.Clamp(point, clip.Round.Min + new Vector2(clip.Radius), clip.Round.Max - new Vector2(clip.Radius));
        return Vector2.Distance(point, nearest) <= clip.Radius;
    }
}
