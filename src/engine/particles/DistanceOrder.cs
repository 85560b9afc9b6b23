using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Sorts particles by their distance from the camera. The distances are rounded to 14 bits and sorted in two steps of 7 bits. That takes less
/// time than comparing the particles with each other, and the same time in each frame.
/// </summary>
internal static class DistanceOrder
{
    private const int StepBits = 7, StepValues = 1 << StepBits, Furthest = StepValues * StepValues - 1;

    private static float[] _distances = new float[256];
    private static int[] _keys = new int[256], _halfSorted = new int[256], _ranks = new int[256];

    /// <param name="ahead">The direction of the camera, in the same axes as the particles.</param>
    /// <returns>The rank of each particle. The furthest has rank 0. Only valid until the next call.</returns>
    internal static ReadOnlySpan<int> Rank(ReadOnlySpan<Particle> particles, Vector3 ahead)
    {
        int count = particles.Length;
        if (_keys.Length < count)
        {
            int size = (int)BitOperations.RoundUpToPowerOf2((uint)count);
            (_distances, _keys, _halfSorted, _ranks) = (new float[size], new int[size], new int[size], new int[size]);
        }
        var distances = _distances.AsSpan(0, count);
        float nearest = float.PositiveInfinity, furthest = float.NegativeInfinity;
        for (int i = 0; i < distances.Length; i++)
        {
            float distance = Vector3.Dot(particles[i].Position, ahead);
            distances[i] = distance;
            nearest = MathF.Min(nearest, distance);
            furthest = MathF.Max(furthest, distance);
        }

        // How many particles have each value in the lower and in the upper bits of their key.
        Span<int> lower = stackalloc int[StepValues], upper = stackalloc int[StepValues];
        lower.Clear();
        upper.Clear();
        var keys = _keys.AsSpan(0, count);
        float scale = Furthest / MathF.Max(furthest - nearest, 1e-6f);
        for (int i = 0; i < keys.Length; i++)
        {
            int key = (int)((furthest - distances[i]) * scale) & Furthest;
            keys[i] = key;
            lower[key % StepValues]++;
            upper[key / StepValues]++;
        }
        CountBefore(lower);
        CountBefore(upper);
        for (int i = 0; i < keys.Length; i++)
            _halfSorted[lower[keys[i] % StepValues]++] = i;
        foreach (int i in _halfSorted.AsSpan(0, count))
            _ranks[i] = upper[keys[i] / StepValues]++;
        return _ranks.AsSpan(0, count);
    }

    /// <summary>Replaces each number by the sum of those before it.</summary>
    private static void CountBefore(Span<int> counts)
    {
        int sum = 0;
        foreach (ref int count in counts)
            (count, sum) = (sum, sum + count);
    }
}
