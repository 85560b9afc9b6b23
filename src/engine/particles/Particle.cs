using System.Numerics;

namespace Tamsel.Engine;

/// <summary>One live particle. Code can read and change all particles of an effect with <see cref="ParticleEffect.Live"/>.</summary>
public struct Particle
{
    /// <summary>In world space, or in the effect's own space if <see cref="ParticleEffect.CarriesAlong"/> is set.</summary>
    public Vector3 Position;

    /// <summary>In units per second.</summary>
    public Vector3 Velocity;

    /// <summary>The colour at birth. Changes over the particle's life are applied on top.</summary>
    public Color Color;

    public Vector3 Size;

    /// <summary>In degrees.</summary>
    public float Turn;

    /// <summary>In degrees per second.</summary>
    public float Spin;

    /// <summary>In seconds.</summary>
    public float Age;

    public float Lifetime;

    /// <summary>A random number, so that particles with equal positions still move and turn differently.</summary>
    internal float Seed;

    /// <summary>Index of the particle's trail in <see cref="TrailMemory"/>. -1 if it has none.</summary>
    internal int Trail;

    /// <summary>The age as a fraction of the lifetime, from 0 to 1.</summary>
    public readonly float Share => Lifetime > 0 ? MathF.Min(Age / Lifetime, 1) : 1;
}
