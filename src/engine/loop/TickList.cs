using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// One kind of frame callback. It is a type instead of a delegate: the compiler then generates a separate loop for each kind,
/// without indirect calls.
/// </summary>
internal interface ITick
{
    static abstract void Call(Behaviour behaviour);
    /// <summary>The behaviour's index in the list; -1 while it isn't in the list.</summary>
    static abstract ref int Place(Behaviour behaviour);
}

/// <summary>
/// Calls one kind of callback on many behaviours. Behaviours may join and leave during a run;
/// those that join are called from the next run on.
/// </summary>
internal sealed class TickList<TTick> where TTick : struct, ITick
{
    private Behaviour?[] _items = new Behaviour?[64];
    private int _count;
    private int _gaps;
    private int _current; // index of the behaviour that is being called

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
                // The try block is outside of the loop: entering it for each of thousands of behaviours would cost more than the calls.
                i = Call(i, end);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _items[_current]);
                i = _current + 1;
            }
        }
        if (_gaps > 16 && _gaps > _count / 4)
            RemoveGaps();
    }

    // The loop has its own method because the compiler keeps no locals in registers inside a try block. It is fully optimised
    // from the start: otherwise the compiler would tune it to the first few behaviour classes and slow down all others.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Call(int i, int end)
    {
        var items = _items;
        for (; i < end; i++)
        {
            if (items[i] is not { } behaviour)
                continue;
            _current = i;
            TTick.Call(behaviour);
            // A behaviour that joined during the call may have made the array grow.
            if (_items != items)
                items = _items;
        }
        return end;
    }

    private void RemoveGaps()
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
