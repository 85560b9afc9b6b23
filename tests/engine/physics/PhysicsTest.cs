/*
 * Builds the small worlds of the physics tests and records which events an object receives. Each
 * helper of the base class makes a new object with its collider and returns a component of it,
 * which the test can still change; Trigger and Crate start from Box. A Witness on an object
 * collects its events as short texts, which Take returns and clears.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Base of the physics tests: builds small worlds.</summary>
public abstract class PhysicsTest : EngineTest
{
    protected static BoxCollider Box(Vector3 center, Vector3 size, Vector3 angles = default, SceneObject? parent = null)
    {
        var it = new SceneObject("Box", parent);
        it.Transform.Position = center;
        it.Transform.Angles = angles;
        return it.Add<BoxCollider>(box => box.Size = size);
    }

    protected static BoxCollider Trigger(Vector3 center, Vector3 size)
    {
        var trigger = Box(center, size);
        trigger.IsTrigger = true;
        return trigger;
    }

    protected static RigidBody Crate(Vector3 center, float size = 1)
    {
        var box = Box(center, new Vector3(size));
        return box.SceneObject.Add<RigidBody>();
    }

    /// <summary>A flat floor made of many triangles, like the ground of a level.</summary>
    protected static MeshCollider Ground(float side = 40, int cells = 20, Func<float, float, float>? height = null)
    {
        var points = new List<Vector3>();
        var corners = new List<int>();
        for (int z = 0; z <= cells; z++)
        {
            for (int x = 0; x <= cells; x++)
            {
                float px = (x / (float)cells - 0.5f) * side, pz = (z / (float)cells - 0.5f) * side;
                points.Add(new Vector3(px, height?.Invoke(px, pz) ?? 0, pz));
                // The last column and row only give points, since a cell needs a neighbour on both
                // axes. With 20 cells, this makes 441 points and 800 triangles.
                if (x == cells || z == cells)
                    continue;
                int at = z * (cells + 1) + x;
                // Two triangles for each cell, wound so that they face up. With 20 cells, the
                // first cell gives 0, 21, 1 and 1, 21, 22.
                corners.AddRange([at, at + cells + 1, at + 1, at + 1, at + cells + 1, at + cells + 2]);
            }
        }
        var mesh = new SceneObject("Ground").Add<MeshCollider>();
        mesh.Mesh = new Mesh(new MeshData { Positions = [.. points], Indices = [.. corners] });
        return mesh;
    }
}

/// <summary>Records the physics events of its object.</summary>
public sealed class Witness : Behaviour
{
    [Runtime] public readonly List<string> Heard = [];

    protected internal override void OnTriggerEnter(Collider other) => Heard.Add($"in {other.Name}");
    protected internal override void OnTriggerExit(Collider other) => Heard.Add($"out {other.Name}");
    protected internal override void OnCollisionEnter(Collision collision) => Heard.Add($"hit {collision.Other.Name}");
    protected internal override void OnCollisionExit(Collision collision) => Heard.Add($"left {collision.Other.Name}");
    protected internal override void OnControllerContact(ControllerContact contact) => Heard.Add($"met {contact.Collider.Name}");

    /// <summary>
    /// Each call empties the list, so a test sees only the events since the last call, in their
    /// order, or an empty text if there were none.
    /// </summary>
    public string Take()
    {
        string heard = string.Join(", ", Heard);
        Heard.Clear();
        return heard;
    }
}
