using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A line from a point in one direction.</summary>
/// <param name="Direction">Must have length 1.</param>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Finds the distance to a plane. False if the ray is parallel to the plane or points away from it.</summary>
    public bool Hits(Vector3 planePoint, Vector3 planeNormal, out float distance)
    {
        float towards = Vector3.Dot(Direction, planeNormal);
        distance = MathF.Abs(towards) < 1e-6f ? 0 : Vector3.Dot(planePoint - Origin, planeNormal) / towards;
        return distance > 0;
    }
}
