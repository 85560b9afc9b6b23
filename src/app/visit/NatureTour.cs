/*
 * Visits animals and other small sights, and checks that some of them react to the player.
 * Remember stores where the animals of a group are, and HasFled compares that with where they are
 * now, so each approach has to follow its own Remember. Steps does this for crabs and fish on the
 * island, then runs the weather steps. When the tour runs alone, it goes on through Harbour,
 * OldWood and Coast, which cross from land to land and therefore depend on their order.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Meets the small animals of the island: gulls, crabs, fish below the lily pads, and fireflies in the wood. Then it rains.</summary>
internal sealed class NatureTour : Tour
{
    /// <summary>This tour begins on the beach, where the one before it ends.</summary>
    internal override int Order => 45;

    private static readonly Vector3 _crabs = new(4, 0, -23.4f), _bank = new(6.2f, 0, -11.4f), _pad = new(8.3f, 0, -9.2f), _wood = new(-10, 0, 3);
    /// <summary>
    /// Shared by Remember and HasFled, and holds one group at a time: storing the fish replaces the
    /// crabs.
    /// </summary>
    private static readonly List<(Transform Animal, Vector3 Place)> _before = [];

    internal override IEnumerable<Step> Steps()
    {
        yield return new("gulls in the air", static () => Objects.Find("bird_0") is { Active: true });
        // This condition also acts: each check stores the places anew, until there is at least one
        // crab. It has to come before the walk, or the crabs could already have run when their
        // places are stored.
        yield return new("crabs on the beach", static () => Remember("/Crabs"));
        yield return VisitorLegs.WalkUntil("crabs that run away", _crabs, static () => HasFled(0.5f));
        yield return Step.Picture("crabs");
        yield return VisitorLegs.WalkTo("the pond", _bank);
        yield return LandsTour.Hears("Reeds", 4);
        // Has to come after the crabs are finished with, because it overwrites their places.
        yield return new("fish", static () => Remember("/School"));
        yield return Step.Picture("pond");
        // The walk ends when the splash exists, which means that the creature has stepped on the
        // pad. The fish are checked right after that.
        yield return VisitorLegs.WalkUntil("a lily pad that sinks", _pad, static () => Objects.Find("PadSplash").Exists());
        yield return new("fish that flee", static () => HasFled(0.4f));
        yield return Step.Picture("pad");
        yield return VisitorLegs.WalkTo("the wood", _wood);
        // Finding the effect isn't enough. More than 8 particles have to be in the air, so that
        // the picture shows some.
        yield return new("fireflies that come down",
            static () => Objects.Find("GladeLow") is { } glade && glade.GetInChildren<ParticleEffect>() is { Count: > 8 });
        yield return Step.Picture("fireflies");
        foreach (var step in WeatherLegs.Steps())
            yield return step;
        // Together with other tours, this one ends on the island and goes back to where the next
        // begins. The long way through the other lands is left to a run on its own.
        if (!IsAlone)
        {
            // The next tour begins on the beach too.
            foreach (var step in LandsTour.Run("the beach", "-6.4 1  -3.5 -6  1 -11  -2.6 -17.5  -2 -20"))
                yield return step;
            yield break;
        }
        // All three lists are built here, while the player is still on the island. The nest, the
        // thrown stone and the weather are looked up in lambdas, because they exist only in lands
        // that are reached later.
        foreach (var step in LandsTour.ToThePort().Concat(Harbour()).Concat(OldWood()).Concat(Coast()))
            yield return step;
    }

    /// <summary>Looks at one thing after another. Each picture waits until the thing can be seen.</summary>
    private static IEnumerable<Step> Look(params (string What, float X, float Z)[] places) => places.SelectMany(static place => new[]
    {
        VisitorLegs.WalkTo(place.What, new Vector3(place.X, 0, place.Z)), Step.Frames(40), Step.Picture(place.What),
    });

    /// <summary>
    /// Starts in the port and ends in Fernhollow. The nest is checked by the bird's parent, which
    /// must be the hat, and a missing bird or parent just keeps the step waiting.
    /// </summary>
    private static IEnumerable<Step> Harbour() =>
    [
        .. Look(("a bird on a head", 5.6f, -0.4f)),
        new("its nest", static () => Objects.Find("HeadBird").OrNull()?.Parent.OrNull()?.Name == "hat"),
        .. Look(("balloons", 21, 1)),
        .. LandsTour.Run("the fairground", "24 -1.2"),
        .. Look(("the paper theatre", 18.9f, 3.2f), ("goose", 1, -4), ("harbour", 2.6f, -12.4f), ("traveller", -8, -17),
            ("dice", -22.4f, -5)),
        .. LandsTour.Run("the gate", "-12 -4  -3 -10  2 3  0.5 8  0.4 15  -3 19  -5.6 20.4"),
        .. LandsTour.Pass("Fernhollow", new(-6.2f, 0, 23.4f), LevelDefDefines.FERNHOLLOW),
    ];

    /// <summary>
    /// Starts where the gate lets the player into Fernhollow, and goes back through the same gate.
    /// The gate asks first, so the walk ends at the open question, and the port is awaited after
    /// the answer. The last run leads to the other gate, where Coast begins.
    /// </summary>
    private static IEnumerable<Step> OldWood() =>
    [
        .. Look(("hedgehogs", -1.4f, -47), ("squirrels", -4, -42), ("a bat", -3.4f, -35.4f), ("a tree that sheds leaves", -1.4f, -18)),
        .. LandsTour.Run("the pond", "-1.5 -15  -1.5 -8  -0.5 -1  2 7  12 8  18 12"),
        .. Look(("pads", 21.6f, 13.6f)),
        .. LandsTour.Run("the singing stones", "16 20  16 30  14 40"),
        .. Look(("stones", 8, 41.6f)),
        .. LandsTour.Run("the gate", "14 40  16 30  16 20  2 7  -0.5 -1  -1.5 -8  -1.5 -15  2 -25  -2.5 -35  1.5 -44  -2 -48.6"),
        VisitorLegs.WalkUntil("in the gate", new(-5.5f, 0, -50), static () =>
            CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }),
        Step.Press("YesButton"),
        LandsTour.At("the port", LevelDefDefines.MARKETPORT),
        .. LandsTour.Run("the gate", "-3.4 17  0.4 17  3 19.4  5.6 20.4"),
    ];

    /// <summary>
    /// The stone is awaited in the air because it exists only for a while. At the shoulder, the
    /// mountain weather must be the current one and its effect must have more than 40 particles
    /// before the picture is taken.
    /// </summary>
    private static IEnumerable<Step> Coast() =>
    [
        .. LandsTour.Pass("Ember Coast", new(6.2f, 0, 23.4f), LevelDefDefines.EMBERCOAST),
        .. Look(("beach", 7, -33)),
        new("a stone in the air", static () => Objects.Find("ThrownStone").Exists()),
        Step.Frames(20),
        Step.Picture("stone"),
        .. Look(("ember", 7, -24)),
        .. LandsTour.Run("the shoulder", "7 -6  3 8  8 18  12 26  10.5 31"),
        new("sparks below the peak", static () => SimpleWeatherSystem.instance.OrNull() is { currentWeather: WeatherState.Mountain } weather
            && weather.weatherData[(int)WeatherState.Mountain].weatherFx!.Count > 40),
        Step.Picture("shoulder"),
    ];

    /// <summary>Stores where all animals of a group are. False as long as there are none.</summary>
    private static bool Remember(string group)
    {
        // Places of an earlier group must not stay in the list, or HasFled could report animals
        // that nobody has approached.
        _before.Clear();
        _before.AddRange(Objects.All<Animator>().Where(it => it.SceneObject.Path.Contains(group, StringComparison.Ordinal))
            .Select(static it => (it.Transform, it.Transform.Position)));
        // False makes the waiting step try again, so a group that appears late is still caught.
        return _before.Count > 0;
    }

    /// <summary>
    /// One animal that has moved farther than the distance is enough, and animals that no longer
    /// exist are passed over. The limit itself doesn't count: a move of 0.3 in x and 0.4 in z is
    /// 0.5 long, which is enough for the fish with 0.4 but not more than the 0.5 for the crabs. An
    /// empty list gives false.
    /// </summary>
    private static bool HasFled(float distance) =>
        _before.Exists(it => it.Animal.Exists() && Vector3.Distance(it.Animal.Position, it.Place) > distance);
}
