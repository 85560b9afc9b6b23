/*
 * Turns a model recipe into a template: a tree of sleeping scene objects with their meshes,
 * materials and colliders. Import takes the finished model, builds the joints first, since skins
 * refer to them, and then gives each piece a child object. Visuals are gathered by level of detail
 * on the way and go into one DetailGroup at the end. The names under which meshes, paint and
 * terrain are stored must match the references that ModelPieces.Describe writes.
 */
using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes a template from a model recipe. Joints become objects, and each material gets a visual. The model has a collider if the
/// recipe says solid="mesh" or solid="box". With farthest="70" it is drawn up to that distance only. Materials are named by path,
/// or by their name below "world/materials". Leaves, grass and trim are never solid: creatures who slide along a wall would get
/// caught by its posts and window sills.
/// </summary>
internal sealed class ModelImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".model"];
    public override int Version => 16;

    public override void Import(ImportFile file)
    {
        var model = file.ModelAt(file.Source);
        var root = SceneObject.Asleep(file.Path[(file.Path.LastIndexOf('/') + 1)..], rect: false);
        if (model.Box is { } box)
            root.AddAsleep(new BoxCollider { Center = box.Center, Size = box.Size });
        var jointRoot = model.JointRoot.Length > 0 ? Child(root, model.JointRoot) : root;
        var joints = new List<Transform>();
        foreach (var joint in model.Joints)
        {
            // A joint's parent is looked up by index among those already made, so parents must
            // come before their children in the list.
            joints.Add(Child(joint.Parent < 0 ? jointRoot : joints[joint.Parent].SceneObject, joint.Name).Transform);
            joints[^1].LocalPosition = model.LocalPlace(joint);
            joints[^1].LocalAngles = joint.Turn;
            joints[^1].LocalScale = new Vector3(joint.Scale);
        }
        file.Add(root);
        if (model.Map.Exists())
        {
            file.Add(model.Map, "Terrain");
            root.AddAsleep(new Terrain { Map = model.Map });
        }
        // Stays set for the pieces after the one that brings it, so a Far mesh gets the same
        // material.
        Material? paint = null;
        SceneObject? last = null;
        // One level for each entry of Least: far="0.2 0.08" gives three, the last with the limit
        // below which nothing is drawn.
        var levels = model.Least.ConvertAll(static least => new DetailLevel { Height = least, ReceivesShadow = true });
        foreach (var piece in model.Pieces)
        {
            var mesh = new Mesh(piece.Mesh) { Name = piece.Name };
            file.Add(mesh, piece.Name);
            bool isFar = piece.Name == ModelPiece.Far;
            // A Far piece hangs below the piece before it, so it can't come first.
            var it = last = Child(isFar ? last! : root, piece.Name);
            if (isFar)
                it.SetActive(false);
            // Hidden pieces get a collider even if IsSolid is false, and no visual.
            if (piece.IsHidden)
            {
                it.AddAsleep(new MeshCollider { Mesh = mesh });
                continue;
            }
            if (piece.Paint is var (areas, tone))
                file.Add(paint = Painted(file, areas, tone, piece.Shine), ModelPieces.PaintName);
            Visual visual = new MeshVisual { Mesh = mesh };
            if (piece.IsSkin)
            {
                var skin = new SkinVisual { Mesh = mesh };
                // The mesh's weights are indices into this list, so it must keep the order of
                // model.Joints.
                skin.SetJoints(joints);
                visual = skin;
            }
            visual.Material = paint.OrNull() ?? file.Refer<Material>(piece.Material);
            visual.CastsShadow = piece.CastsShadow;
            visual.Farthest = piece.Farthest;
            it.AddAsleep(visual);
            if (levels.Count > 0)
                levels[piece.Detail].Visuals.Add(visual);
            if (piece.IsSolid)
                it.AddAsleep(new MeshCollider { Mesh = mesh });
        }
        if (levels.Count == 0)
            return;
        var group = new DetailGroup();
        group.SetLevels(levels);
        root.AddAsleep(group);
    }

    private static Material Painted(ImportFile file, Texture areas, Texture tone, float shine)
    {
        file.Add(areas, "Areas");
        file.Add(tone, "Tone");
        var material = new Material("Tamsel/Actor");
        material.SetKeyword("USECOLORID", true);
        material.SetTexture("_ColorIDTex", areas);
        material.SetTexture("_MainTex", tone);
        // A shine of 0.6 gives a grey glow of (0.6, 0.6, 0.6).
        if (shine > 0)
            material.SetVector("_EmissionColor", new Vector4(shine, shine, shine, 1));
        return material;
    }

    private static SceneObject Child(SceneObject parent, string name)
    {
        var it = SceneObject.Asleep(name, rect: false);
        // Adds the child behind its siblings, which keeps the recipe's order.
        it.LinkTo(parent, parent.ChildCount);
        return it;
    }

    /// <summary>
    /// Keeps line numbers, so that a RecipeException can tell where the mistake is.
    /// </summary>
    internal static XElement Parse(byte[] data) => XElement.Load(new MemoryStream(data), LoadOptions.SetLineInfo);
}
