using System.Numerics;

namespace Tamsel.Engine;

/// <summary>One live particle. Its effect's <see cref="ParticleEffect.Live"/> lets code read and write all of them.</summary>
public struct Particle
{
    /// <summary>In the world, or in the effect's axes if that carries its particles along.</summary>
    public Vector3 Position;

    /// <summary>A second.</summary>
    public Vector3 Velocity;

    /// <summary>What it was born with; what changes over its life is applied on top.</summary>
    public Color Color;

    public Vector3 Size;

    /// <summary>Degrees.</summary>
    public float Turn;

    /// <summary>Degrees a second.</summary>
    public float Spin;

    /// <summary>Seconds since its birth.</summary>
    public float Age;

    public float Lifetime;

    /// <summary>Different for each, so that they drift apart.</summary>
    internal float Seed;

    /// <summary>Its row in the memory of trails; -1 for one that leaves none.</summary>
    internal int Trail;

    /// <summary>0 at birth, 1 at its end.</summary>
    public readonly float Share => Lifetime > 0 ? MathF.Min(Age / Lifetime, 1) : 1;
}
