using System.Xml;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Draws the map of a level from its scene, so that the map is always up to date. The file lies beside the scene:
/// <c>&lt;LevelMap scene="island.xml" size="110" pixels="1536" /&gt;</c>. The map shows a square of the world with sides of "size" metres.
/// </summary>
internal sealed class LevelMapImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    public override IReadOnlyList<string> Roots => ["LevelMap"];
    public override int Version => 3;

    public override void Import(ImportFile file)
    {
        var recipe = file.Xml.Root;
        try
        {
            var scene = ModelImporter.Parse(file.ReadBeside(recipe.Text("scene")
                ?? throw file.Fail("A map needs a scene: the file beside it that it shows.")));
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
