using System.Numerics;

namespace Tamsel.Engine;

public partial class Picture
{
    /// <summary>The most pieces of one tiled picture along a side; more would be no picture but a mistake.</summary>
    private const int MostTiles = 250;

    /// <summary>Borders in units, shrunk where the rectangle has no room for them.</summary>
    private Vector4 Borders(Sprite sprite, Area area)
    {
        var border = sprite.Border / PixelsPerUnit;
        float wide = border.X + border.Z, high = border.Y + border.W;
        if (wide > area.Width && wide > 0)
            (border.X, border.Z) = (border.X * area.Width / wide, border.Z * area.Width / wide);
        if (high > area.Height && high > 0)
            (border.Y, border.W) = (border.Y * area.Height / high, border.W * area.Height / high);
        return border;
    }

    private void Slice(MeshWriter mesh, Sprite sprite, Area area, Area uv)
    {
        var border = Borders(sprite, area);
        var share = sprite.Border / new Vector4(sprite.Size.X, sprite.Size.Y, sprite.Size.X, sprite.Size.Y);
        ReadOnlySpan<float> x = [area.Left, area.Left + border.X, area.Right - border.Z, area.Right];
        ReadOnlySpan<float> y = [area.Bottom, area.Bottom + border.Y, area.Top - border.W, area.Top];
        ReadOnlySpan<float> u = [uv.Left, uv.Left + share.X * uv.Width, uv.Right - share.Z * uv.Width, uv.Right];
        ReadOnlySpan<float> v = [uv.Bottom, uv.Bottom + share.Y * uv.Height, uv.Top - share.W * uv.Height, uv.Top];
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                if (row == 1 && column == 1 && !FillCenter || x[column] >= x[column + 1] || y[row] >= y[row + 1])
                    continue;
                mesh.Quad(
                    new Area(new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1])),
                    new Area(new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1])));
            }
        }
    }

    private void Tile(MeshWriter mesh, Sprite sprite, Area area, Area uv)
    {
        var border = Borders(sprite, area);
        var share = sprite.Border / new Vector4(sprite.Size.X, sprite.Size.Y, sprite.Size.X, sprite.Size.Y);
        var inner = new Area(area.Min + new Vector2(border.X, border.Y), area.Max - new Vector2(border.Z, border.W));
        var innerUv = new Area(uv.At(new Vector2(share.X, share.Y)), uv.At(Vector2.One - new Vector2(share.Z, share.W)));
        var step = (sprite.Size - new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W)) / PixelsPerUnit;
        step = Vector2.Max(step, inner.Size / MostTiles);
        if (FillCenter)
            Repeat(mesh, inner, innerUv, step);
        if (sprite.Border == default)
            return;
        // The borders repeat along their side only.
        Repeat(mesh, inner with { Min = new(area.Left, inner.Bottom), Max = new(inner.Left, inner.Top) }, innerUv with { Min = new(uv.Left, innerUv.Bottom), Max = new(innerUv.Left, innerUv.Top) }, step with { X = border.X });
        Repeat(mesh, inner with { Min = new(inner.Right, inner.Bottom), Max = new(area.Right, inner.Top) }, innerUv with { Min = new(innerUv.Right, innerUv.Bottom), Max = new(uv.Right, innerUv.Top) }, step with { X = border.Z });
        Repeat(mesh, inner with { Min = new(inner.Left, area.Bottom), Max = new(inner.Right, inner.Bottom) }, innerUv with { Min = new(innerUv.Left, uv.Bottom), Max = new(innerUv.Right, innerUv.Bottom) }, step with { Y = border.Y });
        Repeat(mesh, inner with { Min = new(inner.Left, inner.Top), Max = new(inner.Right, area.Top) }, innerUv with { Min = new(innerUv.Left, innerUv.Top), Max = new(innerUv.Right, uv.Top) }, step with { Y = border.W });
        Corner(area.Min, inner.Min, uv.Min, innerUv.Min);
        Corner(new(inner.Right, area.Bottom), new(area.Right, inner.Bottom), new(innerUv.Right, uv.Bottom), new(uv.Right, innerUv.Bottom));
        Corner(new(area.Left, inner.Top), new(inner.Left, area.Top), new(uv.Left, innerUv.Top), new(innerUv.Left, uv.Top));
        Corner(inner.Max, area.Max, innerUv.Max, uv.Max);

        void Corner(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
        {
            if (min.X < max.X && min.Y < max.Y)
                mesh.Quad(new Area(min, max), new Area(uvMin, uvMax));
        }
    }

    private static void Repeat(MeshWriter mesh, Area area, Area uv, Vector2 step)
    {
        if (area.Width <= 0 || area.Height <= 0 || step.X <= 0 || step.Y <= 0)
            return;
        for (float y = area.Bottom; y < area.Top - 0.001f; y += step.Y)
        {
            for (float x = area.Left; x < area.Right - 0.001f; x += step.X)
            {
                var from = new Vector2(x, y);
                var size = Vector2.Min(step, area.Max - from);
                mesh.Quad(new Area(from, from + size), new Area(uv.Min, uv.Min + uv.Size * size / step));
            }
        }
    }

    // --- Filled -------------------------------------------------------------------------------------------------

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
                Part(FillOrigin == 0 ? Vector2.Zero : new Vector2(1 - amount, 0), FillOrigin == 0 ? new Vector2(amount, 1) : Vector2.One);
                break;
            case FillMethod.Vertical:
                Part(FillOrigin == 0 ? Vector2.Zero : new Vector2(0, 1 - amount), FillOrigin == 0 ? new Vector2(1, amount) : Vector2.One);
                break;
            case FillMethod.Radial90:
                // Corners clockwise from the bottom left; the sweep starts along one of the two sides that meet there.
                ReadOnlySpan<Vector2> corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
                Sweep(corners[FillOrigin & 3], FillOrigin * 90, 90);
                break;
            case FillMethod.Radial180:
                ReadOnlySpan<Vector2> edges = [new(0.5f, 0), new(0, 0.5f), new(0.5f, 1), new(1, 0.5f)];
                Sweep(edges[FillOrigin & 3], (FillOrigin - 1) * 90, 180);
                break;
            default:
                Sweep(new Vector2(0.5f), 180 - FillOrigin * 90, 360);
                break;
        }

        void Part(Vector2 from, Vector2 to) => mesh.Quad(new Area(area.At(from), area.At(to)), new Area(uv.At(from), uv.At(to)));

        // A fan around a centre. Angles run clockwise from straight up; the border is followed on the unit square.
        void Sweep(Vector2 center, float start, float range)
        {
            float swept = range * amount;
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
                angle = MathF.Min(NextCorner(center, angle), start + swept);
            }
        }
    }

    /// <summary>Where a ray from a point of the unit square leaves it.</summary>
    private static Vector2 Border(Vector2 center, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
        float reach = float.PositiveInfinity;
        if (MathF.Abs(sin) > 1e-5f)
            reach = MathF.Min(reach, ((sin > 0 ? 1 : 0) - center.X) / sin);
        if (MathF.Abs(cos) > 1e-5f)
            reach = MathF.Min(reach, ((cos > 0 ? 1 : 0) - center.Y) / cos);
        return Vector2.Clamp(center + new Vector2(sin, cos) * reach, Vector2.Zero, Vector2.One);
    }

    /// <summary>The next angle at which the sweep passes a corner of the unit square.</summary>
    private static float NextCorner(Vector2 center, float degrees)
    {
        float next = float.PositiveInfinity;
        for (int corner = 0; corner < 4; corner++)
        {
            var to = new Vector2(corner & 1, corner >> 1) - center;
            if (to == Vector2.Zero)
                continue;
            float angle = MathF.Atan2(to.X, to.Y) * Maths.ToDegrees;
            while (angle <= degrees + 0.01f)
                angle += 360;
            next = MathF.Min(next, angle);
        }
        return next;
    }
}
