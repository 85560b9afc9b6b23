/*
 * Times a frame in four lands and reports the worst ratio to a fixed piece of work. For each land,
 * Time loads it, has Gather place the foxes and the camera, starts the weather and lets it run
 * before anything is measured. It refuses a land in which too few particles are falling.
 */
using System.Numerics;
using Tamsel.App;

namespace Tamsel.Benchmarks;

/// <summary>The busiest frames of each land: 25 creatures stand in view, with small animals, wind and bad weather. The slowest land counts.</summary>
internal sealed class Nature : Row
{
    private const int Rounds = 3, Creatures = 25;
    private static readonly string[] _lands = ["island", "port", "fernhollow", "embercoast"];

    internal override string What => "a frame with animals and bad weather";
    internal override string Against => FixedWork.Name;
    internal override double Aim => 2.5;
    internal override bool Headless => false;

    internal override (double Result, string Details) Measure()
    {
        // The array matters: the results are read three times below, and a lazy query would load
        // and time each land again every time.
        var results = _lands.Select(static land => (Land: land, Times: Time(land))).ToArray();
        return (results.Max(static it => it.Times.Frame / it.Times.Work),
            string.Join(", ", results.Select(static it => $"{it.Land} {it.Times.Frame * 1e3:0.00} ms"))
            + $" / {results.Min(static it => it.Times.Work) * 1e3:0.00} ms");
    }

    private static (double Frame, double Work) Time(string land)
    {
        Island.Load(land);
        Gather();
        var falling = Objects.Find("Weather")!.GetAllInChildren<ParticleEffect>();
        falling.ForEach(static effect => effect.Play());
        // These frames add up to 1.2 seconds of game time, in which particles can fill the air.
        for (int i = 0; i < 60; i++)
            GameLoop.Frame(0.02f);
        if (falling.Sum(static effect => effect.Count) < 100)
            throw new InvalidOperationException($"Nothing falls from the sky in \"{land}\".");
        double frame = double.MaxValue, work = double.MaxValue;
        for (int i = 0; i < Rounds; i++)
        {
            // Frame and work are timed in turns, and each keeps its lowest value over the rounds.
            frame = Math.Min(frame, Island.Time());
            work = Math.Min(work, FixedWork.Time());
        }
        return (frame, work);
    }

    /// <summary>Puts foxes in front of the place of arrival, and looks at them from there.</summary>
    private static void Gather()
    {
        var fox = BuiltContent.Find("actors/fox/body").Template!;
        var place = Objects.All<CoreLevelBaseWorld>()[0].spawnPoints[0];
        for (int i = 0; i < Creatures; i++)
        {
            // Five foxes stand in a row, and i / 5 is a whole number that counts the rows. Fox 13
            // stands at x = (3 - 2) * 1.3 = 1.3 and z = 3 + 2 * 1.4 = 5.8, measured from the place
            // of arrival.
            var at = place.ToWorld(new Vector3((i % 5 - 2) * 1.3f, 0, 3 + i / 5 * 1.4f));
            fox.Copy(at, place.Rotation).GetOrAdd<Animator>().Controller = Assets.Load<AnimatorController>("actors/fox/Walking");
        }
        // This comes before Look, which would otherwise lose its new camera too.
        Objects.All<Camera>().ForEach(static camera => camera.DestroyNow());
        Island.Look(place.ToWorld(new Vector3(0, 2.4f, -4)), place.ToWorld(new Vector3(0, 1, 4)));
    }
}
