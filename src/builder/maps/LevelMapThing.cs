using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A model of a scene with its place, for the drawing of the map.</summary>
internal sealed record LevelMapThing(List<MeshData> Meshes, Matrix4x4 Place)
{
    private const int MostNested = 8;

    internal static List<LevelMapThing> AllOf(XElement scene, ImportFile file)
    {
        file.BuildModelsOf(scene);
        var found = new List<LevelMapThing>();
        Collect(scene, Matrix4x4.Identity, file, file.Source, found, 0);
        return found;
    }

    private static void Collect(XElement within, Matrix4x4 place, ImportFile file, string from, List<LevelMapThing> found, int depth)
    {
        if (depth > MostNested)
            return;
        foreach (var element in within.Elements())
        {
            if (element.Name.LocalName is not ("Object" or "Use") || element.Text("active") == "false")
                continue;
            var own = PlaceOf(element) * place;
            if (element.Name.LocalName == "Use" && element.Text("template") is { } template)
            {
                if (file.PiecesAt(template, from) is { } pieces)
                {
                    // Light is no part of a map: beams would cover it.
                    var meshes = pieces.Where(static piece => piece.Name != ModelPiece.Far && piece.Detail == 0 && !piece.IsLight)
                        .Select(static piece => piece.Mesh);
                    found.Add(new LevelMapThing([.. meshes], own));
                }
                else if (file.TemplateAt(template, from) is { } inner)
                {
                    // The <Use> element gives the place of the template's root, so skip the root's own place.
                    foreach (var root in inner.Root.Elements("Object"))
                        Collect(root, own, file, inner.Source, found, depth + 1);
                }
            }
            Collect(element, own, file, from, found, depth + 1);
        }
    }

    private static Matrix4x4 PlaceOf(XElement element)
    {
        // "~" stands for the height of the ground, which a view from above does not need.
        string[] parts = (element.Text("position") ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        var position = parts.Length == 3 && parts[1].StartsWith('~')
            ? new XElement("at", new XAttribute("position", $"{parts[0]} 0 {parts[2]}")).Vector("position")
            : element.Vector("position");
        return Matrix4x4.CreateScale(element.Vector("scale", Vector3.One))
            * Matrix4x4.CreateFromQuaternion(Rotations.FromAngles(element.Vector("rotation")))
            * Matrix4x4.CreateTranslation(position);
    }
}
