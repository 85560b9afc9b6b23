using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A character controller has touched a collider.</summary>
/// <param name="Collider">The collider that was touched.</param>
/// <param name="Point">In world space.</param>
/// <param name="Normal">Points away from the touched collider.</param>
/// <param name="Motion">The move that led to the contact.</param>
public readonly record struct ControllerContact(CharacterController Controller, Collider Collider, Vector3 Point, Vector3 Normal, Vector3 Motion);
