using System.Numerics;

namespace Tamsel.Engine;

internal enum ProbeKind : byte { Point, Sphere, Capsule, Box }

/// <summary>A shape for searches in the physics world, standing still or moving along a line.</summary>
public readonly struct Probe
{
    internal ProbeKind Kind { get; private init; }
    internal Vector3 Center { get; private init; }
    internal Quaternion Rotation { get; private init; }

    /// <summary>Half the side lengths of a box. For a capsule: X is the radius, Y half the distance between the centres of its ends.</summary>
    internal Vector3 Half { get; private init; }

    public static Probe Point(Vector3 at) => new() { Center = at, Rotation = Quaternion.Identity };

    public static Probe Sphere(Vector3 center, float radius) => radius <= 0 ? Point(center)
        : new() { Kind = ProbeKind.Sphere, Center = center, Rotation = Quaternion.Identity, Half = new Vector3(radius) };

    /// <param name="from">Centre of one round end.</param>
    /// <param name="to">Centre of the other round end.</param>
    public static Probe Capsule(Vector3 from, Vector3 to, float radius)
    {
        float half = Vector3.Distance(from, to) / 2;
        return half < 1e-4f || radius <= 0 ? Sphere((from + to) / 2, radius) : new()
        {
            Kind = ProbeKind.Capsule,
            Center = (from + to) / 2,
            Rotation = Rotations.Between(Vector3.UnitY, to - from),
            Half = new Vector3(radius, half, 0),
        };
    }

    public static Probe Box(Vector3 center, Vector3 size, Quaternion rotation) =>
        new() { Kind = ProbeKind.Box, Center = center, Rotation = rotation, Half = Vector3.Max(Vector3.Abs(size) / 2, new Vector3(1e-4f)) };

    public static Probe Box(Bounds bounds) => Box(bounds.Center, bounds.Size, Quaternion.Identity);
}
