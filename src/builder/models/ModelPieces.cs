using System.Collections.Concurrent;
using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>One visual of a model: a mesh with its material.</summary>
internal sealed record ModelPiece(string Name, string Material, MeshData Mesh, bool IsSkin, bool IsSolid, bool CastsShadow)
{
    /// <summary>The name of a simpler mesh for the distance. Its object lies below that of the piece before it, and is inactive at first.</summary>
    internal const string Far = "Far";

    /// <summary>0 for the detailed form, 1 for the plain one that replaces it where the model is small in the picture, 2 for the distant.</summary>
    internal int Detail;

    /// <summary>The distance up to which the piece is drawn. 0 for no limit.</summary>
    internal float Farthest;

    /// <summary>True for a piece that is only solid: nobody sees it.</summary>
    internal bool IsHidden;

    /// <summary>True for lamps, beams of light and everything else that shines by itself.</summary>
    internal bool IsLight => Material is "world/materials/Glow" or "world/materials/Vein" or "world/materials/Beam" or "quests/lighthouse/Ray";

    /// <summary>Textures for a material that only this piece uses. Null if the piece uses a shared material.</summary>
    internal (Texture Areas, Texture Tone)? Paint;

    /// <summary>How much a piece with such textures shines by itself, from 0 to 1.</summary>
    internal float Shine;
}

/// <summary>A model in the form that its importer and the scenes with this model need.</summary>
/// <param name="JointRoot">The name of the object that holds the joints. If it is empty, the joints lie below the model's root.</param>
internal sealed record ModelPieces(List<ModelJoint> Joints, List<ModelPiece> Pieces, Bounds? Box, string JointRoot = "", TerrainMap? Map = null)
{
    /// <summary>Models with a distant form disappear where they are smaller than this, in pixels of a usual picture.</summary>
    private const float Invisible = 7;

    /// <summary>For each form, the fraction of the picture's height below which the next one replaces it. Empty if there is only one.</summary>
    internal List<float> Least = [];

    internal static ModelPieces Build(XElement recipe, Func<string, XElement> open)
    {
        if (recipe.Name.LocalName == "Land")
        {
            var tiles = LandRecipe.Build(recipe, open).Select(static tile =>
                new ModelPiece(tile.Name, Full(tile.Material), tile.Mesh, IsSkin: false, IsSolid: tile.Material == "Ground", CastsShadow: false)
                { Farthest = tile.Material == "Grass" ? LandRecipe.FarthestGrass : 0 });
            return new([], [.. tiles], null, Map: LandRecipe.Map(recipe));
        }
        if (recipe.Name.LocalName == "Run")
            return new([], RunRecipe.Build(recipe, open), null);
        var parts = ModelRecipe.Build(recipe, open);
        if (parts.IsPart)
        {
            List<ModelPiece> joined = [.. SkinPart.Join(parts)];
            return new(parts.Joints, joined, null, "Skeleton");
        }
        var pieces = new List<ModelPiece>();
        foreach (var skin in parts.Skins)
        {
            pieces.Add(new ModelPiece($"Skin{pieces.Count}", Full(skin.Material), skin.Mesh, true, false, true)
            { Farthest = recipe.Number("farthest", 0) });
        }
        string solid = recipe.Text("solid") ?? "";
        var bounds = Bounds.Empty;
        foreach (var (material, form) in parts.Solids.Where(part => part.Solid.Triangles.Count > 0))
        {
            var mesh = ModelParts.ToMesh(form);
            bounds.Add(mesh.MeasureBounds());
            pieces.Add(new ModelPiece(material, Full(material), mesh, false, solid == "mesh" && material is not ("Leaves" or "Grass" or "Trim"),
                material is not ("Grass" or "Paving"))
            { Farthest = recipe.Number("farthest", 0) });
        }
        var made = new ModelPieces(parts.Joints, pieces, solid == "box" ? bounds : null);
        if (recipe.Numbers("far") is { Length: > 0 } below)
            made.AddSimpler(recipe, open, below);
        return made;
    }

    /// <summary>Adds the plain form and the distant one.</summary>
    /// <param name="below">For each of them, the fraction of the picture's height below which it is shown.</param>
    private void AddSimpler(XElement recipe, Func<string, XElement> open, float[] below)
    {
        var all = Bounds.Empty;
        foreach (var piece in Pieces)
            all.Add(piece.Mesh.MeasureBounds());
        float height = MathF.Max(all.Size.Y, 0.01f);
        for (int i = 0; i < below.Length; i++)
            Pieces.AddRange(Simpler(recipe, open, below[i], height, i + 1));
        Least.AddRange(below);
        Least.Add(below.Length > 1 ? Invisible / ModelRecipe.PictureHeight * height / MathF.Max(height, MathF.Max(all.Size.X, all.Size.Z)) : 0);
    }

    /// <summary>A simpler form of a model, for where it is lower than a fraction of the picture.</summary>
    private static IEnumerable<ModelPiece> Simpler(XElement recipe, Func<string, XElement> open, float below, float height, int detail)
    {
        var parts = ModelRecipe.Build(recipe, open, below * ModelRecipe.PictureHeight / height, detail);
        string prefix = detail == 1 ? "Plain" : "Distant";
        float farthest = recipe.Number("farthest", 0);
        for (int i = 0; i < parts.Skins.Count; i++)
            yield return Piece($"{prefix}Skin{i}", parts.Skins[i].Material, parts.Skins[i].Mesh, isSkin: true);
        foreach (var (material, form) in parts.Solids.Where(part => part.Solid.Triangles.Count > 0))
            yield return Piece(prefix + material, material, ModelParts.ToMesh(form), isSkin: false);

        ModelPiece Piece(string name, string material, MeshData mesh, bool isSkin) =>
            new(name, Full(material), mesh, isSkin, IsSolid: false, CastsShadow: false) { Farthest = farthest, Detail = detail };
    }

    internal static string Full(string material) => material.Contains('/') ? material : $"world/materials/{material}";

    internal const string PaintName = "Paint";

    /// <summary>Writes the model as a template in XML, so that scenes can use it like any other template.</summary>
    internal XElement Describe(string path)
    {
        var root = new XElement("Object", new XAttribute("name", path[(path.LastIndexOf('/') + 1)..]));
        if (Box is { } box)
            root.Add(new XElement("BoxCollider", new XAttribute("center", Text(box.Center)), new XAttribute("size", Text(box.Size))));
        if (Map.Exists())
            root.Add(new XElement("Terrain", new XAttribute("map", path + "#Terrain")));
        if (Least.Count > 0)
            root.Add(new XElement("DetailGroup", new XElement("levels", Least.Select(Level))));
        var jointRoot = root;
        if (JointRoot.Length > 0)
            root.Add(jointRoot = new XElement("Object", new XAttribute("name", JointRoot)));
        var joints = new List<XElement>();
        foreach (var joint in Joints)
        {
            var parent = joint.Parent < 0 ? jointRoot : joints[joint.Parent];
            joints.Add(new XElement("Object", new XAttribute("name", joint.Name), new XAttribute("id", joint.Name),
                new XAttribute("position", Text(LocalPlace(joint))), new XAttribute("rotation", Text(joint.Turn)),
                new XAttribute("scale", joint.Scale)));
            parent.Add(joints[^1]);
        }
        foreach (var piece in Pieces)
        {
            string mesh = $"{path}#{piece.Name}";
            string material = Pieces.Exists(static it => it.Paint is not null) ? $"{path}#{PaintName}" : piece.Material;
            var visual = new XElement(piece.IsSkin ? "SkinVisual" : "MeshVisual", new XAttribute("mesh", mesh),
                new XAttribute("materials", material));
            if (piece.IsSkin)
                visual.Add(new XAttribute("joints", string.Join(' ', Joints.Select(joint => "#" + joint.Name))));
            if (!piece.CastsShadow)
                visual.Add(new XAttribute("castsShadow", "false"));
            if (piece.Farthest > 0)
                visual.Add(new XAttribute("farthest", piece.Farthest));
            var it = new XElement("Object", new XAttribute("name", piece.Name), piece.IsHidden ? null : visual,
                piece.IsSolid ? new XElement("MeshCollider", new XAttribute("mesh", mesh)) : null);
            if (Least.Count > 0)
                it.Add(new XAttribute("id", piece.Name));
            if (piece.Name == ModelPiece.Far)
            {
                it.Add(new XAttribute("active", "false"));
                root.Elements().Last().Add(it);
            }
            else
                root.Add(it);
        }
        return new XElement("Template", root);
    }

    private XElement Level(float height, int detail) => new("DetailLevel", new XAttribute("height", height),
        new XAttribute("receivesShadow", detail > 0),
        new XAttribute("visuals", string.Join(' ', Pieces.Where(piece => piece.Detail == detail).Select(static piece => "#" + piece.Name))));

    internal Vector3 LocalPlace(ModelJoint joint) => joint.At - (joint.Parent < 0 ? Vector3.Zero : Joints[joint.Parent].At);

    private static string Text(Vector3 v) => FormattableString.Invariant($"{v.X} {v.Y} {v.Z}");
}
