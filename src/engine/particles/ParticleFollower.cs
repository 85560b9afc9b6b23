namespace Tamsel.Engine;

public enum ParticleMoment { Birth, Hit, Death }

/// <summary>Lets another effect emit particles wherever a particle of this effect is born, hits something or ends.</summary>
[Authored]
public sealed class ParticleFollower
{
    public ParticleMoment When = ParticleMoment.Death;
    public ParticleEffect? Effect;
    public ValueRange Count = 1;

    /// <summary>The fraction of the particle's velocity that is added to the new particles.</summary>
    public float Inherits;
}
