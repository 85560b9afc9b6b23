/*
 * Turns the shape's corners, radii and colours into triangles, and tests whether a point lies
 * within its corners. Build adds the layers from back to front: shadow, glow, fill, outline. They
 * share one static path, which has to be set anew before a layer with other corners or radii reads
 * points from it. Fill also takes a counted atlas copy of the sprite, held in _spot until the next
 * fill or until Left returns it.
 */
using System.Numerics;

namespace Tamsel.Engine;

public partial class Shape
{
    private const int HaloRings = 7;

    private static readonly EdgePath _path = new();
    private SpriteSpots.Entry? _spot;

    /// <summary>
    /// Null while an atlas copy is held; otherwise the sprite's texture, which goes with page -1 in
    /// Fill.
    /// </summary>
    internal override Texture? OwnTexture => _spot is null ? _sprite.OrNull()?.Texture.OrNull() : null;

    private protected override void Left()
    {
        base.Left();
        SpriteSpots.Return(_spot);
        // Entries count their users, so forgetting this one keeps it from being returned twice.
        _spot = null;
    }

    /// <summary>
    /// The corners run clockwise with y upward, so a point left of an edge is outside: for the edge
    /// (0, 10) to (10, 10), point (5, 12) gives 10 * 2 - 0 = 20. Points on an edge are covered; the
    /// radius plays no part.
    /// </summary>
    public override bool Covers(Vector2 point)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        GetCorners(Rect.Area, corners);
        for (int i = 0; i < 4; i++)
        {
            var edge = corners[(i + 1) & 3] - corners[i];
            var to = point - corners[i];
            if (edge.X * to.Y - edge.Y * to.X > 0)
                return false;
        }
        return true;
    }

    private void GetCorners(Area area, Span<Vector2> corners)
    {
        corners[0] = new Vector2(area.Left, area.Top) + _corners[0];
        corners[1] = area.Max + _corners[1];
        corners[2] = new Vector2(area.Right, area.Bottom) + _corners[2];
        corners[3] = area.Min + _corners[3];
    }

    protected override void Build(MeshWriter mesh)
    {
        var area = Rect.Area;
        // Positive sides also keep the gradient's length, by which Fill divides, above zero.
        if (area.Width <= 0 || area.Height <= 0)
            return;
        float pixel = 1 / MathF.Max(PixelScale, 0.01f);
        Span<Vector2> corners = stackalloc Vector2[4];
        GetCorners(area, corners);

        mesh.Tinted = false;
        if (_shadowColor.A > 0)
            DrawHalo(mesh, corners, _shadowOffset, _shadowColor, -_shadowSoftness / 2, _shadowSoftness / 2, pixel);
        // Starts one pixel inside the edge, so that no gap shows beneath the fill's fading rim.
        if (_glowColor.A > 0)
            DrawHalo(mesh, corners, Vector2.Zero, _glowColor, -pixel, _glowSize, pixel);
        mesh.Tinted = true;

        // DrawHalo has changed the shared path, so it is set again for both fill and outline.
        _path.Set(corners, _radius, pixel);
        if (_filled)
            Fill(mesh, area, pixel);
        if (_outline > 0 && _outlineColor.A > 0)
        {
            mesh.Tinted = !_filled;
            DrawOutline(mesh, MathF.Max(_outline, pixel), pixel);
            mesh.Tinted = true;
        }
    }

    /// <summary>Fills the shape. The edge fades out over one pixel, so that it looks smooth.</summary>
    private void Fill(MeshWriter mesh, Area area, float pixel)
    {
        var uv = new Area(Atlas.White.Center, Atlas.White.Center);
        mesh.Page = Atlas.White.Page;
        // Returned only after the new copy is taken. Otherwise the last user would remove a copy
        // that is needed again at once.
        var old = _spot;
        _spot = null;
        if (_sprite.OrNull() is { Texture: { } texture } sprite)
        {
            // Window pixels per sprite pixel: 50 units at 0.5 units per pixel show a 200 pixel
            // sprite at 0.5. The larger axis decides, so that neither gets too coarse a copy.
            var shown = area.Size / pixel / sprite.Size;
            _spot = SpriteSpots.Take(texture, MathF.Max(shown.X, shown.Y));
            uv = sprite.Uv;
            mesh.Page = -1;
            if (_spot?.Spot is { } spot)
            {
                uv = new Area(spot.Uv.At(uv.Min), spot.Uv.At(uv.Max));
                mesh.Page = spot.Page;
            }
        }
        SpriteSpots.Return(old);

        var (sin, cos) = MathF.SinCos(_gradientAngle * Maths.ToRadians);
        var along = new Vector2(-sin, -cos);
        // The area's extent along the gradient: for 100 by 50, it is 50 at 0 degrees and 100 at
        // 90. Measured from the centre, shares thus run from 0 to 1.
        float length = MathF.Abs(along.X) * area.Width + MathF.Abs(along.Y) * area.Height;

        int hub = Corner(_path.Center, 1);
        int first = mesh.VertexCount;
        int count = _path.Count;
        for (int i = 0; i < count; i++)
        {
            Corner(_path.At(i, -pixel / 2), 1);
            Corner(_path.At(i, pixel / 2), 0);
        }
        for (int i = 0; i < count; i++)
        {
            // Inner and outer vertices alternate, hence the step of 2; the remainder joins the
            // last point to the first.
            int inner = first + i * 2, next = first + (i + 1) % count * 2;
            mesh.Triangle(hub, inner, next);
            mesh.Quad(inner, inner + 1, next + 1, next);
        }

        int Corner(Vector2 point, float alpha)
        {
            var color = Color.White;
            if (_usesGradient)
                color = Color.Lerp(Color, _gradientColor, Vector2.Dot(point - area.Center, along) / length + 0.5f);
            return mesh.Add(point, uv.At(area.ShareOf(point)), color.WithAlpha(color.A * alpha).Packed);
        }
    }

    /// <summary>Draws the outline along the inside of the edge.</summary>
    private void DrawOutline(MeshWriter mesh, float width, float pixel)
    {
        uint solid = _outlineColor.Packed, clear = _outlineColor.WithAlpha(0).Packed;
        // From outside to inside: width 3 with pixel 1 gives 0.5, -0.5, -2.5 and -3.5, so both
        // rims fade over one pixel.
        ReadOnlySpan<float> outward = [pixel / 2, -pixel / 2, pixel / 2 - width, -pixel / 2 - width];
        AddRings(mesh, outward, [clear, solid, solid, clear], Vector2.Zero);
    }

    /// <summary>Draws a shadow or glow: a copy of the shape that fades out from one distance to the other.</summary>
    private void DrawHalo(MeshWriter mesh, ReadOnlySpan<Vector2> corners, Vector2 offset, Color color, float from, float to, float pixel)
    {
        // The corners must be wide enough for the innermost ring.
        _path.Set(corners, Vector4.Max(_radius, new Vector4(-from + pixel)), MathF.Max(pixel, (to - from) / 12));
        Span<float> outward = stackalloc float[HaloRings];
        Span<uint> colors = stackalloc uint[HaloRings];
        for (int i = 0; i < HaloRings; i++)
        {
            float share = i / (HaloRings - 1f);
            outward[i] = from + (to - from) * share;
            float rest = 1 - Maths.SmoothStep(0, 1, share);
            colors[i] = color.WithAlpha(color.A * rest).Packed;
        }
        // Has the full colour, like the innermost ring, so the middle is even.
        int hub = mesh.Add(_path.Center + offset, color.Packed);
        int first = mesh.VertexCount;
        AddRings(mesh, outward, colors, offset);
        for (int i = 0; i < _path.Count; i++)
            mesh.Triangle(hub, first + i * HaloRings, first + (i + 1) % _path.Count * HaloRings);
    }

    /// <summary>
    /// Stores all rings of one point together, so a vertex is at first + i * rings + ring. DrawHalo
    /// relies on this to find the innermost ring.
    /// </summary>
    private static void AddRings(MeshWriter mesh, ReadOnlySpan<float> outward, ReadOnlySpan<uint> colors, Vector2 offset)
    {
        int first = mesh.VertexCount, count = _path.Count, rings = outward.Length;
        for (int i = 0; i < count; i++)
        {
            for (int ring = 0; ring < rings; ring++)
                mesh.Add(_path.At(i, outward[ring]) + offset, colors[ring]);
        }
        for (int i = 0; i < count; i++)
        {
            int here = first + i * rings, next = first + (i + 1) % count * rings;
            for (int ring = 0; ring < rings - 1; ring++)
                mesh.Quad(here + ring, here + ring + 1, next + ring + 1, next + ring);
        }
    }
}
