using System.Numerics;

namespace Tamsel.Builder;

/// <summary>Ground on which scenes can place their objects.</summary>
internal interface IGround
{
    /// <summary>The point on the ground for a place in a scene.</summary>
    /// <param name="place">The two numbers that the scene names.</param>
    /// <param name="origin">The position of the surrounding object. The result is relative to it.</param>
    Vector3 PointAt(Vector2 place, Vector3 origin = default);

    /// <summary>The direction in which objects at a place look, in degrees around the vertical axis.</summary>
    float DirectionAt(Vector2 place);
}
