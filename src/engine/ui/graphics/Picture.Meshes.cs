/*
 * Builds the vertices of pictures whose sprite has borders or is repeated. Build calls Slice or
 * Tile after it has set the mesh's page and mapped the uv to match. Both take the border widths on
 * screen from Borders, but the border's share of the uv from the sprite itself, so a shrunken
 * border still shows its whole part of the sprite. Tile hands the middle and the four sides to
 * Repeat and writes the corners once.
 */
using System.Numerics;

namespace Tamsel.Engine;

public partial class Picture
{
    /// <summary>The largest number of tiles along one side. A picture with more tiles has probably a wrong scale.</summary>
    private const int MaxTiles = 250;

    /// <summary>The widths of the sprite's borders in canvas units. They shrink if the rectangle is too small for them.</summary>
    private Vector4 Borders(Sprite sprite, Area area)
    {
        var border = sprite.Border / PixelsPerUnit;
        float wide = border.X + border.Z, high = border.Y + border.W;
        // Both borders shrink by the same factor: 30 and 10 in a width of 20 become 15 and 5. The
        // second test prevents a division by zero for a sprite without borders.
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
        // Four lines along each axis bound three columns and three rows. Borders has made sure
        // that the two inner lines don't cross in a rectangle of positive size.
        ReadOnlySpan<float> x = [area.Left, area.Left + border.X, area.Right - border.Z, area.Right];
        ReadOnlySpan<float> y = [area.Bottom, area.Bottom + border.Y, area.Top - border.W, area.Top];
        ReadOnlySpan<float> u = [uv.Left, uv.Left + share.X * uv.Width, uv.Right - share.Z * uv.Width, uv.Right];
        ReadOnlySpan<float> v = [uv.Bottom, uv.Bottom + share.Y * uv.Height, uv.Top - share.W * uv.Height, uv.Top];
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                // A missing border leaves two lines at the same place, and its empty cells are
                // skipped.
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
        // One tile is the sprite's middle in canvas units: 64 pixels with borders of 16 give 32 at
        // one pixel per unit.
        var step = (sprite.Size - new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W)) / PixelsPerUnit;
        // Tiles are enlarged where they would exceed the limit: in a middle 1000 wide, a step of 2
        // becomes 4, which makes 250 tiles.
        step = Vector2.Max(step, inner.Size / MaxTiles);
        if (FillCenter)
            Repeat(mesh, inner, innerUv, step);
        if (sprite.Border == default)
            return;
        // The borders are repeated only along their own side.
        Side(
            new(area.Left, inner.Bottom), new(inner.Left, inner.Top),
            new(uv.Left, innerUv.Bottom), new(innerUv.Left, innerUv.Top), step with { X = border.X });
        Side(
            new(inner.Right, inner.Bottom), new(area.Right, inner.Top),
            new(innerUv.Right, innerUv.Bottom), new(uv.Right, innerUv.Top), step with { X = border.Z });
        Side(
            new(inner.Left, area.Bottom), new(inner.Right, inner.Bottom),
            new(innerUv.Left, uv.Bottom), new(innerUv.Right, innerUv.Bottom), step with { Y = border.Y });
        Side(
            new(inner.Left, inner.Top), new(inner.Right, area.Top),
            new(innerUv.Left, innerUv.Top), new(innerUv.Right, uv.Top), step with { Y = border.W });
        Corner(area.Min, inner.Min, uv.Min, innerUv.Min);
        Corner(new(inner.Right, area.Bottom), new(area.Right, inner.Bottom), new(innerUv.Right, uv.Bottom), new(uv.Right, innerUv.Bottom));
        Corner(new(area.Left, inner.Top), new(inner.Left, area.Top), new(uv.Left, innerUv.Top), new(innerUv.Left, uv.Top));
        Corner(inner.Max, area.Max, innerUv.Max, uv.Max);

        void Side(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector2 sideStep) =>
            Repeat(mesh, new Area(min, max), new Area(uvMin, uvMax), sideStep);

        void Corner(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
        {
            if (min.X < max.X && min.Y < max.Y)
                mesh.Quad(new Area(min, max), new Area(uvMin, uvMax));
        }
    }

    /// <summary>
    /// Covers the area with quads that each show the whole uv, starting at the bottom left. Tiles
    /// at the right and top edges are cut.
    /// </summary>
    private static void Repeat(MeshWriter mesh, Area area, Area uv, Vector2 step)
    {
        // A step of zero would keep the loops from ending.
        if (area.Width <= 0 || area.Height <= 0 || step.X <= 0 || step.Y <= 0)
            return;
        // The small margin prevents an extra sliver when rounding leaves the sum of the steps just
        // short of the edge.
        for (float y = area.Bottom; y < area.Top - 0.001f; y += step.Y)
        {
            for (float x = area.Left; x < area.Right - 0.001f; x += step.X)
            {
                var from = new Vector2(x, y);
                var size = Vector2.Min(step, area.Max - from);
                // The uv is cut by the same share as the tile. With a width of 100 and a step of
                // 32, the fourth tile is 4 wide and shows 0.125 of the uv's width.
                mesh.Quad(new Area(from, from + size), new Area(uv.Min, uv.Min + uv.Size * size / step));
            }
        }
    }
}
