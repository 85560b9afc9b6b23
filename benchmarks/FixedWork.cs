using System.Diagnostics;
using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>
/// Work of the kind that a frame consists of: moving, searching and sorting. It uses nothing of the engine, so it shows how fast the machine
/// is, whatever changes in the game.
/// </summary>
internal static class FixedWork
{
    internal const string Name = "a fixed piece of work";

    private const int Count = 3000, Passes = 20, Rounds = 60;

    private static readonly Matrix4x4[] _places = new Matrix4x4[Count];
    private static readonly float[] _distances = new float[Count];
    private static readonly int[] _order = new int[Count];
    private static readonly Dictionary<int, int> _found = new(Count);

    /// <summary>The time of the quickest rounds, in seconds.</summary>
    internal static double Time()
    {
        var times = new double[Rounds];
        for (int i = 0; i < Rounds; i++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int pass = 0; pass < Passes; pass++)
                Run();
            times[i] = Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        Array.Sort(times);
        return times[Rounds / 10];
    }

    private static void Run()
    {
        var turn = Matrix4x4.CreateFromYawPitchRoll(0.1f, 0.2f, 0.3f);
        var place = Matrix4x4.CreateTranslation(1, 2, 3);
        for (int i = 0; i < Count; i++)
        {
            _places[i] = place *= turn;
            _distances[i] = place.Translation.Length() + (i * 7919 % Count);
            _order[i] = i;
        }
        Array.Sort(_distances, _order);
        _found.Clear();
        foreach (int i in _order)
            _found[i] = (int)_places[i].M11;
    }
}
