using System.Numerics;

namespace Tamsel.Engine;

/// <param name="Direction">Of length 1.</param>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Distance to a plane through a point; none if the ray runs beside or away from it.</summary>
    public bool Hits(Vector3 planePoint, Vector3 planeNormal, out float distance)
    {
        float towards = Vector3.Dot(Direction, planeNormal);
        distance = MathF.Abs(towards) < 1e-6f ? 0 : Vector3.Dot(planePoint - Origin, planeNormal) / towards;
        return distance > 0;
    }
}
