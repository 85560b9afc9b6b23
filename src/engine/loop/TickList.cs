using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>One frame callback: a type rather than a delegate, so that the compiler writes the loop anew for each.</summary>
internal interface ITick
{
    static abstract void Call(Behaviour behaviour);
    static abstract ref int Place(Behaviour behaviour);
}

/// <summary>One callback of many behaviours. Joining and leaving is allowed while it runs; who joins is called from the next run on.</summary>
internal sealed class TickList<TTick> where TTick : struct, ITick
{
    private Behaviour?[] _items = new Behaviour?[64];
    private int _count;
    private int _gaps;
    private int _at; // where the run stands

    internal void Add(Behaviour behaviour)
    {
        ref int at = ref TTick.Place(behaviour);
        if (at >= 0)
            return;
        if (_count == _items.Length)
            Array.Resize(ref _items, _count * 2);
        at = _count;
        _items[_count++] = behaviour;
    }

    internal void Remove(Behaviour behaviour)
    {
        ref int at = ref TTick.Place(behaviour);
        if (at < 0)
            return;
        _items[at] = null;
        at = -1;
        _gaps++;
    }

    internal void Run()
    {
        int end = _count;
        int i = 0;
        while (i < end)
        {
            try
            {
                // The guard stands outside the loop: entering it for each of thousands of calls would cost more than the call.
                i = Call(i, end);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _items[_at]);
                i = _at + 1;
            }
        }
        if (_gaps > 16 && _gaps > _count / 4)
            Close();
    }

    // The loop alone: in a method with a guard the compiler keeps nothing in registers. And compiled once for all:
    // left to itself, the compiler would fit the loop to the few classes that it saw first, and make all others pay.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Call(int i, int end)
    {
        var items = _items;
        for (; i < end; i++)
        {
            if (items[i] is not { } behaviour)
                continue;
            _at = i;
            TTick.Call(behaviour);
            // Whoever joins may have made it grow.
            if (_items != items)
                items = _items;
        }
        return end;
    }

    private void Close()
    {
        int kept = 0;
        for (int i = 0; i < _count; i++)
        {
            if (_items[i] is not { } behaviour)
                continue;
            TTick.Place(behaviour) = kept;
            _items[kept++] = behaviour;
        }
        Array.Clear(_items, kept, _count - kept);
        _count = kept;
        _gaps = 0;
    }

    internal void Clear()
    {
        for (int i = 0; i < _count; i++)
        {
            if (_items[i] is { } behaviour)
                TTick.Place(behaviour) = -1;
        }
        Array.Clear(_items);
        _count = _gaps = 0;
    }
}
