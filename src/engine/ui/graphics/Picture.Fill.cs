/*
 * Builds the vertices of a picture of which only a share is visible. Fill writes one cut quad for
 * the straight methods, and for the radial ones a fan of triangles that Sweep lays around a hub.
 * Sweep works in the unit square: Border gives the points on its edge, NextCorner the angles at
 * which the fan must bend. The same points are mapped into the rectangle and the uv, so the
 * picture is cut and not squeezed.
 */
using System.Numerics;

namespace Tamsel.Engine;

public partial class Picture
{
    private void Fill(MeshWriter mesh, Area area, Area uv, int page)
    {
        mesh.Page = page;
        float amount = FillAmount;
        if (amount <= 0)
            return;
        if (amount >= 1)
        {
            mesh.Quad(area, uv);
            return;
        }
        switch (FillMethod)
        {
            case FillMethod.Horizontal:
                // With FillOrigin 1 and an amount of 0.25, the quad covers 0.75 to 1 of the width.
                Part(FillOrigin == 0 ? Vector2.Zero : new Vector2(1 - amount, 0), FillOrigin == 0 ? new Vector2(amount, 1) : Vector2.One);
                break;
            case FillMethod.Vertical:
                Part(FillOrigin == 0 ? Vector2.Zero : new Vector2(0, 1 - amount), FillOrigin == 0 ? new Vector2(1, amount) : Vector2.One);
                break;
            case FillMethod.Radial90:
                // The corners, clockwise from the bottom left. Filling starts along one of the two sides that meet there.
                ReadOnlySpan<Vector2> corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
                Sweep(corners[FillOrigin & 3], FillOrigin * 90, 90);
                break;
            case FillMethod.Radial180:
                ReadOnlySpan<Vector2> edges = [new(0.5f, 0), new(0, 0.5f), new(0.5f, 1), new(1, 0.5f)];
                // Origin 0 is the middle of the bottom edge; its half turn runs from -90 (left)
                // over the top to 90 (right).
                Sweep(edges[FillOrigin & 3], (FillOrigin - 1) * 90, 180);
                break;
            default:
                Sweep(new Vector2(0.5f), 180 - FillOrigin * 90, 360);
                break;
        }

        void Part(Vector2 from, Vector2 to) => mesh.Quad(new Area(area.At(from), area.At(to)), new Area(uv.At(from), uv.At(to)));

        // Adds a fan of triangles around a centre. Angles run clockwise from straight up.
        void Sweep(Vector2 center, float start, float range)
        {
            float swept = range * amount;
            // Counterclockwise filling keeps the far end of the range fixed: a quarter of 0 to 90
            // becomes 67.5 to 90 instead of 0 to 22.5.
            if (!Clockwise)
                start = start + range - swept;
            int hub = mesh.Add(area.At(center), uv.At(center));
            int last = -1;
            for (float angle = start; ;)
            {
                var on = Border(center, angle);
                int next = mesh.Add(area.At(on), uv.At(on));
                if (last >= 0)
                    mesh.Triangle(hub, last, next);
                last = next;
                if (angle >= start + swept)
                    return;
                // Without a stop at the corners, the triangles would cut them off. Half of a
                // Radial360 from the bottom, clockwise, has border points at 180, 225, 315 and
                // 360.
                angle = MathF.Min(NextCorner(center, angle), start + swept);
            }
        }
    }

    /// <summary>The point where a ray from inside the unit square meets its border.</summary>
    private static Vector2 Border(Vector2 center, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
        float reach = float.PositiveInfinity;
        if (MathF.Abs(sin) > 1e-5f)
            reach = MathF.Min(reach, ((sin > 0 ? 1 : 0) - center.X) / sin);
        // Skips a side that the ray runs along. From the corner (0, 0) at 90 degrees, a cosine
        // just below zero would otherwise give a reach of 0.
        if (MathF.Abs(cos) > 1e-5f)
            reach = MathF.Min(reach, ((cos > 0 ? 1 : 0) - center.Y) / cos);
        return Vector2.Clamp(center + new Vector2(sin, cos) * reach, Vector2.Zero, Vector2.One);
    }

    /// <summary>The angle after this one at which a turning ray meets the next corner of the unit square.</summary>
    private static float NextCorner(Vector2 center, float degrees)
    {
        float next = float.PositiveInfinity;
        for (int corner = 0; corner < 4; corner++)
        {
            var to = new Vector2(corner & 1, corner >> 1) - center;
            if (to == Vector2.Zero)
                continue;
            // X comes first in Atan2, so that 0 is straight up and angles grow clockwise.
            float angle = MathF.Atan2(to.X, to.Y) * Maths.ToDegrees;
            // The margin keeps rounding from returning the corner that was just reached.
            while (angle <= degrees + 0.01f)
                angle += 360;
            next = MathF.Min(next, angle);
        }
        return next;
    }
}
