using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Two solid colliders touch. Each side gets it from its own view.</summary>
/// <param name="Own">The collider on this side.</param>
/// <param name="Other">The collider it touches.</param>
/// <param name="Normal">Towards this side.</param>
/// <param name="RelativeVelocity">How fast the other side came, before the blow changed anything.</param>
public readonly record struct Collision(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity);
