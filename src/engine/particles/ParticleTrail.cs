using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Bands that particles leave behind. They are drawn with the effect's second material, or the first.</summary>
[Authored]
public sealed class ParticleTrail
{
    /// <summary>How many of the particles leave one, 0 to 1.</summary>
    public float Ratio = 1;

    /// <summary>How long each piece stays.</summary>
    public float Seconds = 0.3f;

    /// <summary>In sizes of the particle.</summary>
    public float Width = 1;

    /// <summary>From the particle to the end of its trail.</summary>
    public Gradient Colors = new(new GradientKey(0, Color.White), new GradientKey(1, Color.White.WithAlpha(0)));

    /// <summary>Takes the particle's own colour too.</summary>
    public bool TakesColor = true;
}
