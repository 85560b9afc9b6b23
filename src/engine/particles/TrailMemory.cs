using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The last positions of all particles with a trail, in world space. Each trail is one row.</summary>
internal sealed class TrailMemory
{
    internal const int Length = 16;

    private readonly List<Vector3> _places = [];
    private readonly List<int> _counts = [];
    private readonly List<int> _heads = [];
    private readonly Stack<int> _free = [];

    /// <summary>Reserves a row for a new trail.</summary>
    internal int Take()
    {
        if (_free.TryPop(out int row))
        {
            _counts[row] = 0;
            return row;
        }
        for (int i = 0; i < Length; i++)
            _places.Add(default);
        _counts.Add(0);
        _heads.Add(0);
        return _counts.Count - 1;
    }

    internal void Return(int row) => _free.Push(row);

    internal int Count(int row) => _counts[row];

    /// <param name="back">0 is the latest position, 1 the one before.</param>
    internal Vector3 this[int row, int back] => _places[row * Length + (_heads[row] - back + Length) % Length];

    /// <summary>
    /// Whether a position belongs to those that are left if only every second or fourth is used. It belongs to them as long as it exists, so
    /// that the trail keeps its shape.
    /// </summary>
    internal bool IsKept(int row, int back, int step) => (_heads[row] - back & step - 1) == 0;

    internal void Add(int row, Vector3 place)
    {
        _heads[row] = (_heads[row] + 1) % Length;
        _places[row * Length + _heads[row]] = place;
        _counts[row] = Math.Min(_counts[row] + 1, Length);
    }

    internal void Clear()
    {
        _places.Clear();
        _counts.Clear();
        _heads.Clear();
        _free.Clear();
    }
}
