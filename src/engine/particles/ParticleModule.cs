namespace Tamsel.Engine;

/// <summary>Advances all particle effects once per frame.</summary>
internal sealed class ParticleModule : Module
{
    internal static readonly List<ParticleEffect> Effects = [];

    /// <summary>Effects have random generators of their own, so that they don't change the random results of the game.</summary>
    internal static int Seed;

    internal override void Start(LoopOptions options) => Seed = 0;

    internal override void Settle()
    {
        for (int i = Effects.Count - 1; i >= 0; i--)
        {
            // A listener to a hit may switch off several effects.
            if (i < Effects.Count)
                Effects[i].Step(Clock.DeltaTime);
        }
    }
}
