using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A character controller has run into something.</summary>
/// <param name="Collider">What it touched.</param>
/// <param name="Point">Where, in the world.</param>
/// <param name="Normal">Away from what was touched.</param>
/// <param name="Motion">The way it was going.</param>
public readonly record struct ControllerContact(CharacterController Controller, Collider Collider, Vector3 Point, Vector3 Normal, Vector3 Motion);
