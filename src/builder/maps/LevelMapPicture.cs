/*
 * Paints the land pixel by pixel into a bitmap of half resolution, stretches that over the canvas,
 * then lays each model on it and encodes the result. Land and models meet because both use one
 * mapping: the world's origin is the middle of the picture, x runs to the right and z upwards.
 * There is no depth test, so order alone decides what covers what: models by their highest
 * triangle, and triangles within a model by their mean height.
 */
using System.Numerics;
using SkiaSharp;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Draws a level from above like a map in a picture book: soft colours, an ink line along the coast, and outlined models.</summary>
internal static class LevelMapPicture
{
    /// <summary>The land is drawn with half the picture's resolution. That is faster, and its colours are soft anyway.</summary>
    private const int LandStep = 2;

    private static readonly Vector3 _deep = Rgb(0x5E9FC4), _shallow = Rgb(0x9AD9D6), _foam = Rgb(0xE9F6EC), _ink = Rgb(0x7A5A4E);

    /// <summary>The colour of the paper, which shows through everything.</summary>
    private static readonly Vector3 _paper = new(1, 0.96f, 0.88f);
    /// <summary>
    /// The shadow's last value is its alpha: 0x50 of 255, about 31 percent, so the ground stays
    /// visible under it.
    /// </summary>
    private static readonly SKColor _outline = new(0x5B, 0x47, 0x4F), _shadow = new(0x3A, 0x46, 0x55, 0x50);

    /// <returns>A PNG whose upper edge is the far side, towards positive z.</returns>
    internal static byte[] Draw(LandShape land, List<LevelMapThing> things, float size, int pixels)
    {
        using var surface = SKSurface.Create(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var ground = Ground(land, size, pixels / LandStep))
        using (var image = SKImage.FromBitmap(ground))
            surface.Canvas.DrawImage(image, new SKRect(0, 0, pixels, pixels), new SKSamplingOptions(SKCubicResampler.Mitchell));
        // Pixels per metre: 1536 pixels for 110 metres give about 14. Line widths and offsets of
        // models are multiplied by it, so they keep their size in metres.
        float scale = pixels / size;
        // Models without triangles must go before the sorting, as Max throws on an empty list.
        foreach (var (thing, triangles) in things.Select(thing => (thing, Triangles(thing, size, scale)))
            .Where(static pair => pair.Item2.Count > 0).OrderBy(static pair => pair.Item2.Max(static t => t.Height)))
            Draw(surface.Canvas, triangles, scale, pixels);
        using var snapshot = surface.Snapshot();
        using var data = snapshot.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private static SKBitmap Ground(LandShape land, float size, int pixels)
    {
        var bitmap = new SKBitmap(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var colors = new SKColor[pixels * pixels];
        // Rows run in parallel and need no lock, because each writes only its own part of the
        // array. What Paint calls must therefore bear being called from several threads.
        Parallel.For(0, pixels, y =>
        {
            for (int x = 0; x < pixels; x++)
            {
                // Takes the middle of the pixel and turns the rows over. With 768 pixels for 110
                // metres, the first pixel of row 0 lies at x -54.93 and z 54.93.
                var at = (new Vector2(x + 0.5f, pixels - y - 0.5f) / pixels - new Vector2(0.5f)) * size;
                var color = Vector3.Clamp(Paint(land, at), Vector3.Zero, Vector3.One) * 255;
                colors[y * pixels + x] = new SKColor((byte)color.X, (byte)color.Y, (byte)color.Z);
            }
        });
        bitmap.Pixels = colors;
        return bitmap;
    }

    private static Vector3 Paint(LandShape land, Vector2 at)
    {
        float height = land.Height(at);
        // Imitates brush strokes: no area has one even colour.
        float stroke = 0.97f + 0.06f * Noise.Layers(at * new Vector2(0.35f, 0.9f), 2);
        // The blend below reaches the deep colour at this same depth, so the two must change
        // together or a step shows in the water.
        if (height < -1.9f)
            return _deep * stroke;
        // The normal's Y is the cosine of the slope, and the root below gives its sine. At height
        // 1 with a Y of 0.8, the shore is 1 * 0.8 / 0.6 = 1.33 metres away. The lower limit of
        // 0.02 avoids a division by zero on level ground.
        var normal = land.Normal(at);
        // The distance to the waterline in metres, estimated from the slope at this point.
        float shore = height * normal.Y / MathF.Max(MathF.Sqrt(1 - MathF.Min(normal.Y * normal.Y, 1)), 0.02f);
        if (height < 0)
        {
            var water = Vector3.Lerp(_shallow, _deep, Maths.SmoothStep(0, 1, -height / 1.9f));
            // Under water the shore distance is negative, so these two foam lines lie about 1.5
            // and 3 metres out.
            float wave = Line(shore + 1.5f, 0.14f) * 0.8f + Line(shore + 3, 0.11f) * 0.5f;
            // The ink is the same as on land, so that the coastline has both its halves.
            return Vector3.Lerp(Vector3.Lerp(water, _foam, Maths.Clamp01(wave)), _ink, Line(shore, 0.2f) * 0.85f) * stroke;
        }
        var (turf, bare, edge) = land.Paint(at, height, normal);
        // High ground is lighter, so that hills can be seen.
        turf = Vector3.Lerp(turf, _paper, 0.2f + 0.14f * Maths.Clamp01((height - 2) / 6));
        // An edge of -0.25 or less shows only bare ground, 0 an even mix, and 0.25 or more only
        // turf.
        var color = Vector3.Lerp(Vector3.Lerp(bare, _paper, 0.25f), turf, Maths.Clamp01(edge / 0.5f + 0.5f));
        // The light comes from the upper left, as usual on maps.
        float light = 1 + Math.Clamp(Vector3.Dot(normal, new Vector3(-0.6f, 0, 0.6f)), -0.25f, 0.25f) * 0.55f;
        return Vector3.Lerp(color * light, _ink, Line(shore, 0.2f) * 0.85f) * stroke;
    }

    /// <summary>
    /// Full strength up to half the width from the line, then fading to 0 at one and a half widths:
    /// for 0.2, from 0.1 to 0.3 metres.
    /// </summary>
    private static float Line(float distance, float width) => 1 - Maths.SmoothStep(0, 1, (MathF.Abs(distance) - width * 0.5f) / width);

    private static Vector3 Rgb(int color) => new Vector3(color >> 16 & 255, color >> 8 & 255, color & 255) / 255;

    private readonly record struct Triangle(SKPoint A, SKPoint B, SKPoint C, float Height, SKColor Color);

    private static List<Triangle> Triangles(LevelMapThing thing, float size, float scale)
    {
        var made = new List<Triangle>();
        var middle = thing.Place.Translation;
        // Only the model's origin is tested, so a model that reaches over the border from inside
        // is kept.
        if (MathF.Max(MathF.Abs(middle.X), MathF.Abs(middle.Z)) > size / 2)
            return made;
        foreach (var mesh in thing.Meshes)
        {
            for (int i = 0; i + 2 < mesh.Indices.Length; i += 3)
            {
                int a = (int)mesh.Indices[i], b = (int)mesh.Indices[i + 1], c = (int)mesh.Indices[i + 2];
                Vector3 pa = Vector3.Transform(mesh.Positions[a], thing.Place), pb = Vector3.Transform(mesh.Positions[b], thing.Place),
                    pc = Vector3.Transform(mesh.Positions[c], thing.Place);
                var normal = Vector3.Cross(pb - pa, pc - pa);
                float length = normal.Length();
                // Such a triangle has hardly any area, and dividing by its length could give
                // invalid numbers.
                if (length < 1e-7f)
                    continue;
                // Turns normals that point down upwards, so the light doesn't depend on the order
                // of the corners.
                normal /= length * (normal.Y < 0 ? -1 : 1);
                // The first corner colours the whole triangle. The shift drops the lowest byte,
                // which leaves the three colour bytes where Rgb expects them.
                var color = mesh.Colors.Length > a ? Rgb((int)(mesh.Colors[a] >> 8)) : Vector3.One;
                // A level surface gets 1, a wall facing the upper left about 0.99, and one facing
                // the lower right about 0.57.
                float light = 0.78f + 0.22f * normal.Y + 0.3f * Vector3.Dot(normal, new Vector3(-0.5f, 0, 0.5f));
                // Mixes in the colour of paper, which shows through.
                color = Vector3.Clamp(Vector3.Lerp(color, _paper, 0.16f) * light, Vector3.Zero, Vector3.One) * 255;
                made.Add(new Triangle(Point(pa), Point(pb), Point(pc), (pa.Y + pb.Y + pc.Y) / 3,
                    new SKColor((byte)color.X, (byte)color.Y, (byte)color.Z)));
            }
        }
        made.Sort(static (one, other) => one.Height.CompareTo(other.Height));
        return made;

        SKPoint Point(Vector3 at) => new((at.X + size / 2) * scale, (size / 2 - at.Z) * scale);
    }

    private static void Draw(SKCanvas canvas, List<Triangle> triangles, float scale, int pixels)
    {
        SKPoint[] points = [.. triangles.SelectMany(static t => new[] { t.A, t.B, t.C })];
        SKColor[] colors = [.. triangles.SelectMany(static t => new[] { t.Color, t.Color, t.Color })];
        float left = points.Min(static p => p.X), top = points.Min(static p => p.Y), right = points.Max(static p => p.X),
            bottom = points.Max(static p => p.Y);
        var bounds = SKRect.Create(left, top, right - left, bottom - top);
        // Adds a metre on each side. The shadow and outline reach beyond the model and would be
        // cut off by the clip without it.
        bounds.Inflate(scale, scale);
        if (!bounds.IntersectsWith(new SKRect(0, 0, pixels, pixels)))
            return;
        using var vertices = SKVertices.CreateCopy(SKVertexMode.Triangles, points, colors);
        float ink = scale * 0.11f;
        // SrcIn keeps the layer's coverage but replaces its colours, which turns the drawn model
        // into a silhouette.
        using var inked = SKColorFilter.CreateBlendMode(_outline, SKBlendMode.SrcIn);
        using var shaded = SKColorFilter.CreateBlendMode(_shadow, SKBlendMode.SrcIn);
        using var wide = SKImageFilter.CreateDilate(ink, ink);
        using var soft = SKImageFilter.CreateBlur(ink, ink);
        using var moved = SKImageFilter.CreateOffset(scale * 0.25f, scale * 0.4f, soft);
        using var outline = new SKPaint { ImageFilter = SKImageFilter.CreateColorFilter(inked, wide) };
        using var shadow = new SKPaint { ImageFilter = SKImageFilter.CreateColorFilter(shaded, moved) };
        using var plain = new SKPaint { IsAntialias = true };
        // Layers are limited to the model's own area. Otherwise each flower would filter the whole map.
        canvas.Save();
        canvas.ClipRect(bounds);
        // The shadow comes first, so that the outline covers it, and the model itself goes on top
        // of both.
        foreach (var layer in new[] { shadow, outline })
        {
            // The filters take effect when the layer is restored, on the model as a whole and not
            // on single triangles.
            canvas.SaveLayer(bounds, layer);
            canvas.DrawVertices(vertices, SKBlendMode.Dst, plain);
            canvas.Restore();
        }
        canvas.Restore();
        canvas.DrawVertices(vertices, SKBlendMode.Dst, plain);
    }
}
