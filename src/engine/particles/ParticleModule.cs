namespace Tamsel.Engine;

/// <summary>Moves all particles once a frame.</summary>
internal sealed class ParticleModule : Module
{
    internal static readonly List<ParticleEffect> Effects = [];

    /// <summary>Effects draw their own lots, so that what they show never changes what the game's dice say.</summary>
    internal static int Seed;

    internal override void Start(LoopOptions options) => Seed = 0;

    internal override void Settle()
    {
        for (int i = Effects.Count - 1; i >= 0; i--)
        {
            // A collider that one hits may switch off any number of them.
            if (i < Effects.Count)
                Effects[i].Step(Clock.DeltaTime);
        }
    }
}
