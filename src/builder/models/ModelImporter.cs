using System.Numerics;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes a template from a model recipe: joints as objects, a visual for each material, a collider where the recipe asks for
/// one (solid="mesh" or solid="box"). Materials are named by their path, or by their name below "world/materials".
/// </summary>
internal sealed class ModelImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".model"];

    public override void Import(ImportFile file)
    {
        var recipe = Open(file, file.Read());
        string name = file.Path[(file.Path.LastIndexOf('/') + 1)..];
        var root = SceneObject.Asleep(name, rect: false);
        var meshes = new List<(Mesh Mesh, string Name)>();
        try
        {
            if (recipe.Name.LocalName == "Land")
                Land(file, recipe, root, meshes);
            else
                Model(file, recipe, root, meshes);
        }
        catch (FormatException exception)
        {
            throw file.Fail(exception.Message);
        }
        file.Add(root);
        foreach (var (mesh, meshName) in meshes)
            file.Add(mesh, meshName);
    }

    private static XElement Open(ImportFile file, byte[] data)
    {
        try
        {
            return XElement.Parse(Encoding.UTF8.GetString(data), LoadOptions.SetLineInfo);
        }
        catch (XmlException exception)
        {
            throw file.Fail(exception.Message, exception.LineNumber);
        }
    }

    private static Func<string, XElement> Beside(ImportFile file) => name => Open(file, file.ReadBeside(name));

    private static void Model(ImportFile file, XElement recipe, SceneObject root, List<(Mesh, string)> meshes)
    {
        var parts = ModelRecipe.Build(recipe, Beside(file));
        var joints = new List<Transform>();
        foreach (var joint in parts.Joints)
        {
            var it = SceneObject.Asleep(joint.Name, rect: false);
            var parent = joint.Parent < 0 ? root : joints[joint.Parent].SceneObject;
            it.LinkTo(parent, parent.ChildCount);
            it.Transform.LocalPosition = joint.At - (joint.Parent < 0 ? Vector3.Zero : parts.Joints[joint.Parent].At);
            joints.Add(it.Transform);
        }
        foreach (var (material, data) in parts.Skins)
        {
            var visual = new SkinVisual { Mesh = Keep(new Mesh(data), $"Skin{meshes.Count}", meshes), Material = MaterialOf(file, material) };
            visual.SetJoints(joints);
            Place(root, $"Skin{meshes.Count}", visual);
        }
        foreach (var (material, solid) in parts.Solids)
        {
            if (solid.Triangles.Count == 0)
                continue;
            var mesh = Keep(new Mesh(ModelParts.ToMesh(solid)), material, meshes);
            var it = Place(root, material, new MeshVisual { Mesh = mesh, Material = MaterialOf(file, material) });
            if (recipe.Text("solid") == "mesh" && material is not ("Leaves" or "Grass"))
                it.AddAsleep(new MeshCollider { Mesh = mesh });
        }
        if (recipe.Text("solid") == "box")
        {
            var bounds = Bounds.Empty;
            foreach (var (_, solid) in parts.Solids)
                bounds.Add(ModelParts.ToMesh(solid).MeasureBounds());
            root.AddAsleep(new BoxCollider { Center = bounds.Center, Size = bounds.Size });
        }
    }

    private static void Land(ImportFile file, XElement recipe, SceneObject root, List<(Mesh, string)> meshes)
    {
        foreach (var (name, material, data) in LandRecipe.Build(recipe, Beside(file)))
        {
            var mesh = Keep(new Mesh(data), name, meshes);
            var it = Place(root, name, new MeshVisual { Mesh = mesh, Material = MaterialOf(file, material), CastsShadow = false });
            if (material == "Ground")
                it.AddAsleep(new MeshCollider { Mesh = mesh });
        }
    }

    private static Material MaterialOf(ImportFile file, string name) => file.Refer<Material>(name.Contains('/') ? name : $"world/materials/{name}");

    private static Mesh Keep(Mesh mesh, string name, List<(Mesh, string)> meshes)
    {
        mesh.Name = name;
        meshes.Add((mesh, name));
        return mesh;
    }

    private static SceneObject Place(SceneObject root, string name, Visual visual)
    {
        var it = SceneObject.Asleep(name, rect: false);
        it.LinkTo(root, root.ChildCount);
        it.AddAsleep(visual);
        return it;
    }
}
