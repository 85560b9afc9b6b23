using System.Numerics;
using Tamsel.App;

namespace Tamsel.Benchmarks;

/// <summary>
/// Small animals, wind and bad weather in all lands, against the same views without them. 25 creatures stand in each view. The greatest
/// difference counts.
/// </summary>
internal sealed class Nature : Row
{
    private const int Rounds = 3, Creatures = 25;
    private static readonly string[] _lands = ["island", "port", "fernhollow", "embercoast"];

    internal override string What => "a frame with animals and bad weather";
    internal override string Against => "the same view without them";
    internal override double Aim => 1.25;
    internal override bool Headless => false;

    internal override (double Result, string Details) Measure()
    {
        var results = _lands.Select(static land => (Land: land, Ratio: Measure(land))).ToArray();
        return (results.Max(static it => it.Ratio), string.Join(", ", results.Select(static it => $"{it.Land} {it.Ratio:0.00}")));
    }

    private static double Measure(string land)
    {
        Island.Load(land);
        Gather();
        SceneObject[] nature = [Objects.Find("SmallAnimals")!, Objects.All<WeatherFront>()[0].SceneObject.Parent!, Objects.Find("Weather")!];
        var falling = nature[^1].GetAllInChildren<ParticleEffect>();
        double with = double.MaxValue, without = double.MaxValue;
        for (int i = 0; i < Rounds; i++)
        {
            Show(nature, true);
            falling.ForEach(static effect => effect.Play());
            for (int frame = 0; frame < 60; frame++)
                GameLoop.Frame(0.02f);
            if (falling.Sum(static effect => effect.Count) < 100)
                throw new InvalidOperationException($"Nothing falls from the sky in \"{land}\".");
            with = Math.Min(with, Island.Time());
            Show(nature, false);
            without = Math.Min(without, Island.Time());
        }
        return with / without;
    }

    /// <summary>Puts foxes in front of the place of arrival, and looks at them from there.</summary>
    private static void Gather()
    {
        var fox = BuiltContent.Find("actors/fox/body").Template!;
        var place = Objects.All<CoreLevelBaseWorld>()[0].spawnPoints[0];
        for (int i = 0; i < Creatures; i++)
        {
            var at = place.ToWorld(new Vector3((i % 5 - 2) * 1.3f, 0, 3 + i / 5 * 1.4f));
            fox.Copy(at, place.Rotation).GetOrAdd<Animator>().Controller = Assets.Load<AnimatorController>("actors/fox/Walking");
        }
        Objects.All<Camera>().ForEach(static camera => camera.DestroyNow());
        Island.Look(place.ToWorld(new Vector3(0, 2.4f, -4)), place.ToWorld(new Vector3(0, 1, 4)));
    }

    private static void Show(SceneObject[] nature, bool isShown)
    {
        foreach (var it in nature)
            it.SetActive(isShown);
    }
}
