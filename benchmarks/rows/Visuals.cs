/*
 * Draws the same 2,000 objects through the engine and through a plain Raylib scene. SetUp creates
 * the meshes, materials and objects, and notes for each object what the reference needs to draw
 * it. It then runs a frame to check that everything is in view, since otherwise the two sides
 * would draw different amounts. TearDown closes the reference scene.
 */
using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>The cost of selecting the visible objects, sorting them and handing them to the graphics device.</summary>
internal sealed class Visuals : Ratio
{
    private const int Count = 2000, Meshes = 100, Materials = 8;
    private RaylibScene _reference = null!;

    internal override string What => "a frame of 2,000 objects, 100 meshes, 8 materials";
    internal override string Against => "Raylib drawing them one by one";
    internal override double Aim => 0.5;
    internal override bool Headless => false;

    protected override void SetUp()
    {
        var meshes = new Mesh[Meshes];
        var sizes = new Vector3[Meshes];
        for (int i = 0; i < Meshes; i++)
        {
            // Widths run from 0.5 to 0.995, so each of the 100 meshes has its own shape.
            sizes[i] = new Vector3(0.5f + i * 0.005f, 0.8f, 0.6f);
            var size = sizes[i];
            var cube = Mesh.Cube.Data;
            meshes[i] = new Mesh(new MeshData
            {
                Positions = Array.ConvertAll(cube.Positions, point => point * size), Normals = cube.Normals, Uv = cube.Uv, Indices = cube.Indices,
            });
        }
        var materials = new Material[Materials];
        for (int i = 0; i < Materials; i++)
            materials[i] = new Material("Tamsel/World") { Color = new Color(i / 8f, 1 - i / 8f, 0.5f) };

        var things = new (Vector3, int, Matrix4x4, int)[Count];
        for (int i = 0; i < Count; i++)
        {
            // 7 and 100 have no common factor, so any 100 objects in a row use every mesh once.
            // Object 15 gets mesh 105 % 100 = 5 and material 7.
            int mesh = i * 7 % Meshes, material = i % Materials;
            var it = new SceneObject().Add<MeshVisual>();
            // A grid of 50 columns and 40 rows, with depths from 0 to 8. The position must be set
            // before LocalToWorld is read below.
            it.Transform.Position = new Vector3(i % 50 - 25, i / 50 - 20, i % 9);
            it.Mesh = meshes[mesh];
            it.Material = materials[material];
            things[i] = (sizes[mesh], material, it.Transform.LocalToWorld, mesh);
        }
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.Transform.Position = new Vector3(0, 0, -60);
        _reference = new RaylibScene(things);
        GameLoop.Frame(0.02f);
        if (DrawStats.Seen < Count)
            throw new InvalidOperationException($"Only {DrawStats.Seen} objects are in view.");
    }

    protected override void Run() => GameLoop.Frame(0.02f);

    protected override void RunReference() => _reference.Draw();

    protected override void TearDown() => _reference.Close();
}
