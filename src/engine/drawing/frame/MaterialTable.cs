using System.Collections.Concurrent;
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The values of all materials in one table for shaders. So objects with different materials can share a draw call, if they have
/// the same shader and textures.
/// </summary>
internal static class MaterialTable
{
    private static readonly ConcurrentQueue<(int Row, int Count)> _returned = new();
    private static readonly Dictionary<int, Stack<int>> _free = [];
    private static Vector4[] _rows = new Vector4[1024];
    private static int _used;
    private static bool _changed;
    private static GpuTable? _gpu;

    /// <summary>The rows of one material. They are free again when the garbage collector has removed this object.</summary>
    internal sealed class Place(int row, int count)
    {
        internal int Row => row;
        internal int Count => count;

        ~Place() => _returned.Enqueue((row, count));
    }

    internal static Place Take(int count)
    {
        while (_returned.TryDequeue(out var old))
        {
            if (!_free.TryGetValue(old.Count, out var rows))
                _free[old.Count] = rows = new Stack<int>();
            rows.Push(old.Row);
        }
        if (_free.TryGetValue(count, out var free) && free.TryPop(out int row))
            return new Place(row, count);
        row = _used;
        _used += count;
        if (_used > _rows.Length)
            Array.Resize(ref _rows, Math.Max(_rows.Length * 2, _used));
        return new Place(row, count);
    }

    /// <summary>The rows to fill with new values. They are uploaded before the next draw call.</summary>
    internal static Span<Vector4> Write(Place place)
    {
        _changed = true;
        return _rows.AsSpan(place.Row, place.Count);
    }

    /// <summary>The table in graphics memory, with all changes.</summary>
    internal static GpuTable Uploaded
    {
        get
        {
            if (_gpu is not { IsAlive: true })
            {
                _gpu = new GpuTable();
                _changed = true;
            }
            // Changing only some rows would wait until the last picture, which uses the table too, is finished. Replacing all doesn't.
            if (_changed)
                _gpu.Write<Vector4>(_rows.AsSpan(0, _used));
            _changed = false;
            return _gpu;
        }
    }
}
