namespace Tamsel.Engine;

/// <summary>Trails that particles leave behind. Drawn with the effect's second material, or with its first if there is no second.</summary>
[Authored]
public sealed class ParticleTrail
{
    /// <summary>The fraction of the particles that leave a trail, from 0 to 1.</summary>
    public float Ratio = 1;

    /// <summary>How long each point of a trail stays.</summary>
    public float Seconds = 0.3f;

    /// <summary>As a multiple of the particle's size.</summary>
    public float Width = 1;

    /// <summary>Colours along the trail, starting at the particle.</summary>
    public Gradient Colors = new(new GradientKey(0, Color.White), new GradientKey(1, Color.White.WithAlpha(0)));

    /// <summary>Multiplies the trail's colours by the particle's colour.</summary>
    public bool TakesColor = true;
}
