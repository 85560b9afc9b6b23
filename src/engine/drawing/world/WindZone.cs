namespace Tamsel.Engine;

/// <summary>Wind along the object's forward axis. Components that move plants use it.</summary>
public sealed class WindZone : Component
{
    public float Strength = 0.7f, Turbulence = 15;
}
