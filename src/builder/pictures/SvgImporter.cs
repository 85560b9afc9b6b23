/*
 * Rasterises an SVG into a PNG in memory and passes it to PictureSettings.AddTo, the same path
 * that PNG and JPEG files take. Settings must be complete before drawing, because their scale
 * fixes the pixel size.
 */
using SkiaSharp;
using Svg.Skia;

namespace Tamsel.Builder;

/// <summary>Draws SVG files as pictures, at twice their size, so that they stay sharp on large screens.</summary>
internal sealed class SvgImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".svg"];

    public override void Import(ImportFile file)
    {
        var settings = file.Settings(new PictureSettings { scale = 2 });
        new LanguageReader(file).ReadSettings(settings, file.Xml, "data-");
        using var svg = new SKSvg();
        if (svg.Load(file.FullPath) is not { CullRect: { Width: > 0, Height: > 0 } bounds } drawing)
            throw file.Fail("The drawing is empty: it needs a width and a height, or a viewBox.");
        // Rounding up keeps a partly covered last pixel: a width of 24.3 at scale 2 gives 48.6, so
        // 49 pixels.
        int width = (int)MathF.Ceiling(bounds.Width * settings.scale), height = (int)MathF.Ceiling(bounds.Height * settings.scale);
        if (Math.Max(width, height) > 4096)
        {
            throw file.Fail($"The drawing becomes {width} × {height} pixels; 4096 is the most on a side. "
                + "Give it a smaller size or data-scale=\"1\".");
        }

        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(settings.scale);
        // Called after Scale, this shift counts in drawing units, so the corner of the bounds
        // lands on pixel 0,0 at any scale.
        surface.Canvas.Translate(-bounds.Left, -bounds.Top);
        surface.Canvas.DrawPicture(drawing);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        settings.AddTo(file, data.ToArray(), ".png");
    }
}
