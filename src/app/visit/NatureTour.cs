using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Meets the small animals of the island: gulls, crabs, fish below the lily pads, and fireflies in the wood. Then it rains.</summary>
internal sealed class NatureTour : Tour
{
    /// <summary>This tour begins on the beach, where the one before it ends.</summary>
    internal override int Order => 45;

    private static readonly Vector3 _crabs = new(4, 0, -23.4f), _bank = new(6.2f, 0, -11.4f), _pad = new(8.3f, 0, -9.2f), _wood = new(-10, 0, 3);
    private static readonly List<(Transform Animal, Vector3 Place)> _before = [];

    internal override IEnumerable<Step> Steps()
    {
        yield return new("gulls in the air", static () => Objects.Find("bird_0") is { Active: true });
        yield return new("crabs on the beach", static () => Remember("/Crabs"));
        yield return VisitorLegs.WalkUntil("crabs that run away", _crabs, static () => HasFled(0.5f));
        yield return Step.Picture("crabs");
        yield return VisitorLegs.WalkTo("the pond", _bank);
        yield return new("fish", static () => Remember("/School"));
        yield return Step.Picture("pond");
        yield return VisitorLegs.WalkUntil("a lily pad that sinks", _pad, static () => Objects.Find("PadSplash").Exists());
        yield return new("fish that flee", static () => HasFled(0.4f));
        yield return Step.Picture("pad");
        yield return VisitorLegs.WalkTo("the wood", _wood);
        yield return new("fireflies that come down",
            static () => Objects.Find("GladeLow") is { } glade && glade.GetInChildren<ParticleEffect>() is { Count: > 8 });
        yield return Step.Picture("fireflies");
        foreach (var step in WeatherLegs.Steps())
            yield return step;
    }

    /// <summary>Stores where all animals of a group are. False as long as there are none.</summary>
    private static bool Remember(string group)
    {
        _before.Clear();
        _before.AddRange(Objects.All<Animator>().Where(it => it.SceneObject.Path.Contains(group, StringComparison.Ordinal))
            .Select(static it => (it.Transform, it.Transform.Position)));
        return _before.Count > 0;
    }

    private static bool HasFled(float distance) =>
        _before.Exists(it => it.Animal.Exists() && Vector3.Distance(it.Animal.Position, it.Place) > distance);
}
