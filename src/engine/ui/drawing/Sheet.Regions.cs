/*
 * Works out where carriers and clipping elements lie on the canvas and which area of each region
 * can be seen. UpdateRegions goes through carriers, clips and regions in this order, as each step
 * reads results of the one before. Entry 0 of the first two lists is the canvas itself and the
 * clip imposed from outside. That clip arrives through SetOuterClip, which PassClip calls just
 * before Update descends into the nested sheet, so a change takes effect in the same pass.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

internal partial class Sheet
{
    /// <summary>Updates the carriers, the clips and the visible areas that follow from them.</summary>
    private void UpdateRegions()
    {
        _regionsStale = false;
        var carriers = CollectionsMarshal.AsSpan(_carriers);
        for (int i = 0; i < carriers.Length; i++)
        {
            ref var carrier = ref carriers[i];
            // Entry 0 keeps its identity matrices. A parent is added before the carriers inside
            // it, so its matrix is already up to date here.
            if (i > 0)
            {
                carrier.ToCanvas = _nodes[carrier.Node].Matrix * carriers[carrier.Parent].ToCanvas;
                Matrix4x4.Invert(carrier.ToCanvas, out carrier.FromCanvas);
            }
            var matrix = carrier.ToCanvas;
            var record = Record(carrier.Record);
            // Stores columns, unlike the records of graphics: each vector gives one canvas
            // coordinate as a dot product with (x, y, z, 1).
            record[0] = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
            record[1] = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
            record[2] = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        }
        var clips = CollectionsMarshal.AsSpan(_clips);
        for (int i = 0; i < clips.Length; i++)
        {
            ref var clip = ref clips[i];
            // Entry 0 has no node to read from; SetOuterClip supplies its values.
            if (i > 0)
                UpdateClip(ref clip, clips[clip.Outer], carriers[clip.Carrier].ToCanvas);
            var from = clip.FromCanvas;
            var record = Record(clip.Record);
            record[0] = new Vector4(from.M11, from.M21, from.M41, clip.Radius);
            record[1] = new Vector4(from.M12, from.M22, from.M42, 0);
            record[2] = Finite(clip.Box);
            record[3] = Finite(clip.Round);
        }
        foreach (ref var region in CollectionsMarshal.AsSpan(_regions))
        {
            var bounds = clips[region.Clip].Bounds;
            // Unlimited bounds are unlimited in any space, and sending infinity through a matrix
            // could give NaN.
            region.Visible = float.IsFinite(bounds.Min.X) ? Cover(bounds, carriers[region.Carrier].FromCanvas) : bounds;
            // True if the visible area sticks out of the listed one. Listed 0 to 100 and visible
            // 10 to 110 overlap in 10 to 100, so a new list is needed.
            _drawListStale |= region.Listed.Intersect(region.Visible) != region.Visible;
        }
    }

    private void UpdateClip(ref ClipState clip, in ClipState outer, in Matrix4x4 carrier)
    {
        var rect = _nodes[clip.Node].Rect;
        var settings = rect.Clip!;
        clip.ToCanvas = _nodes[clip.Node].Matrix * carrier;
        Matrix4x4.Invert(clip.ToCanvas, out clip.FromCanvas);
        clip.Box = rect.Area.Grow(settings.Margin);
        // Kept apart from Box, which is cut below, so that the round corners stay at the element's
        // own corners.
        clip.Round = clip.Box;
        // At most half the shorter side: a box of 100 by 20 with radius 30 gets 10.
        clip.Radius = MathF.Min(settings.Radius, MathF.Min(clip.Box.Width, clip.Box.Height) / 2);
        clip.Bounds = Cover(clip.Box, clip.ToCanvas);
        if (!float.IsFinite(outer.Box.Min.X))
            return;
        // The overlap of two rotated rectangles is no rectangle. The inner one is therefore cut at the bounds of the outer one.
        var between = outer.ToCanvas * clip.FromCanvas;
        // Both areas must be in the space of the inner element, hence the conversion of the outer
        // box first.
        clip.Box = clip.Box.Intersect(Cover(outer.Box, between));
        clip.Bounds = clip.Bounds.Intersect(outer.Bounds);
        // A clip has room for one set of round corners. Its own take precedence, otherwise it
        // inherits the outer ones.
        if (clip.Radius <= 0 && outer.Radius > 0)
        {
            // The length of the converted x axis is the scale: if the inner element is twice as
            // large, an outer radius of 8 becomes 4.
            clip.Radius = outer.Radius * new Vector2(between.M11, between.M12).Length();
            clip.Round = Cover(outer.Round, between);
        }
    }

    /// <summary>Clips a nested canvas at the elements that clip this part of the outer one.</summary>
    private void PassClip(in Node nested) =>
        nested.Nested!.Sheet!.SetOuterClip(_clips[_regions[nested.Region].Clip], Canvas.Rect);

    private void SetOuterClip(ClipState clip, Rect outerCanvas)
    {
        if (float.IsFinite(clip.Box.Min.X))
        {
            var between = Canvas.Rect.LocalToWorld * outerCanvas.WorldToLocal; // converts from this canvas to the outer one
            // Box stays in the space of the clipping element. Only the way there changes, and now
            // starts at this canvas.
            clip.FromCanvas = between * clip.FromCanvas;
            Matrix4x4.Invert(clip.FromCanvas, out clip.ToCanvas);
            clip.Bounds = Cover(clip.Box, clip.ToCanvas);
        }
        clip.Node = clip.Outer = -1;
        // PassClip runs on every update, so an unchanged clip must not make the regions stale.
        if (clip.Box == _outerClip.Box && clip.FromCanvas == _outerClip.FromCanvas && clip.Radius == _outerClip.Radius)
            return;
        _outerClip = clip;
        // The passed clip carries a slot number of the outer sheet, so this sheet's own is kept.
        // If the list is still empty, CollectAll copies _outerClip later.
        if (_clips.Count > 0)
            _clips[0] = clip with { Record = _clips[0].Record };
        _regionsStale = true;
    }

    private static Vector4 Finite(Area area)
    {
        const float far = 1e9f;
        return Vector4.Clamp(new Vector4(area.Min, area.Max.X, area.Max.Y), new Vector4(-far), new Vector4(far));
    }
}
