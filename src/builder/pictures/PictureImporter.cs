/*
 * Opens the picture with a codec only to check that it is readable and at most 8192 pixels on a
 * side; the original bytes, not a re-encoded copy, then go with the file's settings to
 * PictureSettings.AddTo.
 */
using SkiaSharp;

namespace Tamsel.Builder;

/// <summary>Imports PNG and JPEG pictures without changing them.</summary>
internal sealed class PictureImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".png", ".jpg"];

    public override void Import(ImportFile file)
    {
        byte[] picture = file.Read();
        using var codec = SKCodec.Create(new MemoryStream(picture)) ?? throw file.Fail("This is no picture that can be read.");
        if (Math.Max(codec.Info.Width, codec.Info.Height) > 8192)
            throw file.Fail($"The picture has {codec.Info.Width} × {codec.Info.Height} pixels; 8192 is the most on a side.");
        file.Settings(new PictureSettings()).AddTo(file, picture, Path.GetExtension(file.FullPath).ToLowerInvariant());
    }
}
