using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A shape to search the world with: it stands somewhere, or is moved along a line.</summary>
public readonly struct Probe
{
    public static Probe Point(Vector3 at) => throw new NotImplementedException();
    public static Probe Sphere(Vector3 center, float radius) => throw new NotImplementedException();

    /// <param name="from">Centre of one round end.</param>
    /// <param name="to">Centre of the other.</param>
    public static Probe Capsule(Vector3 from, Vector3 to, float radius) => throw new NotImplementedException();

    public static Probe Box(Vector3 center, Vector3 size, Quaternion rotation) => throw new NotImplementedException();
    public static Probe Box(Bounds bounds) => throw new NotImplementedException();
}
