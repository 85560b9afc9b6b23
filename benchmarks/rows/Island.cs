using System.Diagnostics;
using System.Numerics;
using Tamsel.App;

namespace Tamsel.Benchmarks;

/// <summary>The island on which everybody arrives. Other places are compared with it.</summary>
internal static class Island
{
    private const int Frames = 200;
    private const float Step = 0.02f;

    /// <summary>Loads it, and looks at it from behind a creature that has just arrived at the dock.</summary>
    internal static void Arrive()
    {
        Load("island");
        Look(new Vector3(-6.3f, 2.2f, -34), new Vector3(-5.6f, 1.4f, -30));
    }

    internal static void Load(string land)
    {
        var loading = Scenes.Load(BuiltContent.Find(land).Scene ?? throw new InvalidOperationException($"\"{land}\" is not built."));
        while (!loading.IsOver)
            GameLoop.Frame(0);
        if (loading.HasFailed)
            throw new InvalidOperationException($"\"{land}\" does not load.");
        // Graphs need the game's definitions, which are not loaded here.
        Objects.All<GraphOwner>(inactive: true).ForEach(static graph => graph.DestroyNow());
    }

    internal static SceneObject Look(Vector3 from, Vector3 at)
    {
        var eye = new SceneObject("Eye");
        eye.Add<Camera>();
        eye.Transform.Position = from;
        eye.Transform.LookAt(at);
        return eye;
    }

    /// <summary>The time of the quickest frames: others were disturbed by something else.</summary>
    internal static double Time()
    {
        var times = new double[Frames];
        for (int i = 0; i < Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            GameLoop.Frame(Step);
            times[i] = Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        Array.Sort(times);
        return times[Frames / 10];
    }
}

/// <summary>Drops and rings of rain, against the same view in the sun.</summary>
internal sealed class Rain : Row
{
    internal override string What => "a frame on the island while it rains";
    internal override string Against => "a frame in the sun";
    internal override double Aim => 1.25;
    internal override bool Headless => false;

    internal override (double Result, string Details) Measure()
    {
        Island.Arrive();
        double sun = Island.Time();
        var drops = Objects.Find("Rain")!.GetInChildren<ParticleEffect>()!;
        drops.Play();
        for (int i = 0; i < 60; i++)
            GameLoop.Frame(0.02f);
        double rain = Island.Time();
        return drops.Count > 150 ? (rain / sun, $"{rain * 1e3:0.00} ms / {sun * 1e3:0.00} ms")
            : throw new InvalidOperationException("It doesn't rain.");
    }
}
