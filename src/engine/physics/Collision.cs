using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Two solid colliders touch. Each of them gets the event from its own point of view.</summary>
/// <param name="Own">The collider whose behaviours get this event.</param>
/// <param name="Other">The collider that was touched.</param>
/// <param name="Normal">Points towards the own collider.</param>
/// <param name="RelativeVelocity">Velocity of the other collider as seen from the own one, before the impact.</param>
public readonly record struct Collision(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity);
