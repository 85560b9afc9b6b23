/*
 * Builds one static landscape twice, as colliders in the engine and as bodies in a separate world
 * of the physics library, and casts the same 64 rays or capsules into both. SetUp fills the starts
 * and directions that the subclasses read: Run asks the engine, RunReference the library's tree.
 * Both landscapes and both casts must stay alike, or the ratio compares different work.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tamsel.Benchmarks;

/// <summary>Searches in a landscape of hills and 500 boxes: the engine's calls against those of the physics library.</summary>
internal abstract class Casts : Ratio
{
    private const int Cells = 100;
    private const float Side = 200;

    private readonly World _library = new();
    protected readonly Vector3[] Starts = new Vector3[64], Ways = new Vector3[64];
    protected DynamicTree Tree => _library.DynamicTree;

    internal override string Against => "the physics library's own";
    internal override double Aim => 1.3;

    protected sealed override void SetUp()
    {
        // The fixed seed repeats the same landscape and casts in each run. Adding a call of Next
        // shifts all values drawn after it.
        var random = new Random(7);
        float Next(float reach) => ((float)random.NextDouble() * 2 - 1) * reach;

        var mesh = new MeshData { Positions = new Vector3[(Cells + 1) * (Cells + 1)], Indices = new int[Cells * Cells * 6] };
        for (int i = 0; i < mesh.Positions.Length; i++)
        {
            // Column and row become coordinates from -100 to 100. With 101 vertices in a row,
            // vertex 101 is column 0 of row 1: x = -100, z = -98.
            float x = (i % (Cells + 1) / (float)Cells - 0.5f) * Side, z = (i / (Cells + 1) / (float)Cells - 0.5f) * Side;
            mesh.Positions[i] = new Vector3(x, 4 * MathF.Sin(x * 0.1f) * MathF.Cos(z * 0.13f), z);
        }
        for (int i = 0; i < Cells * Cells; i++)
        {
            // A row has one vertex more than it has cells, so cell 100, the first of row 1, begins
            // at vertex 101, not 100.
            int at = i / Cells * (Cells + 1) + i % Cells;
            int[] corners = [at, at + Cells + 1, at + 1, at + 1, at + Cells + 1, at + Cells + 2];
            corners.CopyTo(mesh.Indices, i * 6);
        }
        new SceneObject("Hills").Add<MeshCollider>(hills => hills.Mesh = new Mesh(mesh));
        var triangles = TriangleMesh.Create<Vector3>(mesh.Positions, mesh.Indices, ignoreDegenerated: true);
        Stand(Vector3.Zero, Quaternion.Identity, TriangleShape.CreateAllShapes(triangles));

        for (int i = 0; i < 500; i++)
        {
            var box = new SceneObject("Box").Add<BoxCollider>(box => box.Size = new Vector3(1 + Next(0.5f), 2, 1));
            box.Transform.Position = new Vector3(Next(90), 4 + Next(4), Next(90));
            box.Transform.Angles = new Vector3(0, Next(180), 0);
            Stand(box.Transform.Position, box.Transform.Rotation, [new BoxShape(box.Size)]);
        }
        for (int i = 0; i < Starts.Length; i++)
        {
            Starts[i] = new Vector3(Next(80), 9, Next(80));
            // The fixed negative height makes each direction point down, from starts at height 9
            // towards hills that reach at most 4.
            Ways[i] = Vector3.Normalize(new Vector3(Next(1), -0.6f, Next(1)));
        }
    }

    private void Stand(Vector3 position, Quaternion rotation, IEnumerable<RigidBodyShape> shapes)
    {
        var body = _library.CreateRigidBody();
        body.MotionType = MotionType.Static;
        (body.Position, body.Orientation) = (position, rotation);
        body.AddShapes(shapes, MassInertiaUpdateMode.Preserve);
    }
}

internal sealed class Rays : Casts
{
    internal override string What => "64 rays into 20,000 triangles";

    protected override void Run()
    {
        for (int i = 0; i < Starts.Length; i++)
            Physics.Cast(new Ray(Starts[i], Ways[i]), out _, 50);
    }

    protected override void RunReference()
    {
        for (int i = 0; i < Starts.Length; i++)
            Tree.RayCast(Starts[i], Ways[i], 50, null, null, out _, out _, out _);
    }
}

internal sealed class Sweeps : Casts
{
    internal override string What => "64 moved capsules among 20,000 triangles";

    protected override void Run()
    {
        for (int i = 0; i < Starts.Length; i++)
            Physics.Cast(Probe.Capsule(Starts[i], Starts[i] + Vector3.UnitY, 0.4f), Ways[i], out _, 20);
    }

    protected override void RunReference()
    {
        // The library takes radius, half length and middle. Half a unit around a middle raised by
        // half a unit spans the same capsule as the two ends in Run.
        for (int i = 0; i < Starts.Length; i++)
            Tree.SweepCastCapsule(0.4f, 0.5f, JQuaternion.Identity, Starts[i] + Vector3.UnitY / 2, Ways[i], 20, null, null, out _, out _, out _,
                out _, out _);
    }
}
