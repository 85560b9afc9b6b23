namespace Tamsel.Engine;

/// <summary>Moves all particles once a frame.</summary>
internal sealed class ParticleModule : Module
{
    internal static readonly List<ParticleEffect> Effects = [];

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
