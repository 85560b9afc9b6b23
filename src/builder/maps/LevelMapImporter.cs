using System.Xml;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Draws the map of a level from the level itself, so that it never lags behind:
/// <c>&lt;LevelMap scene="island.xml" size="110" pixels="1536" /&gt;</c> beside the scene. Size is the part of the world, in metres, that a side shows.
/// </summary>
internal sealed class LevelMapImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    public override IReadOnlyList<string> Roots => ["LevelMap"];

    public override void Import(ImportFile file)
    {
        var recipe = file.Xml.Root;
        try
        {
            var scene = ModelImporter.Parse(file.ReadBeside(recipe.Text("scene") ?? throw file.Fail("A map needs a scene: the file beside it that it shows.")));
            var land = file.LandOf(scene) ?? throw file.Fail("The scene of a map needs a land.");
            byte[] picture = LevelMapPicture.Draw(land, LevelMapThing.AllOf(scene, file), recipe.Number("size", 110), recipe.Whole("pixels", 1536));
            new PictureSettings { mipmaps = true }.AddTo(file, picture, ".png");
        }
        catch (Exception exception) when (exception is FormatException or XmlException)
        {
            throw file.Fail(exception.Message);
        }
    }
}
