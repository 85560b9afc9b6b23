namespace Tamsel.Engine;

public enum ParticleMoment { Birth, Hit, Death }

/// <summary>Another effect that emits where a particle of this one is born, hits something or ends.</summary>
[Authored]
public sealed class ParticleFollower
{
    public ParticleMoment When = ParticleMoment.Death;
    public ParticleEffect? Effect;
    public ValueRange Count = 1;

    /// <summary>Share of the particle's velocity that the new ones take along.</summary>
    public float Inherits;
}
