namespace Tamsel.Engine;

/// <summary>
/// A set that keeps the order in which items were added. Removing leaves a gap, which makes it fast; the gaps are closed
/// when they are more than half of the list.
/// </summary>
internal sealed class OrderedSet<T> where T : class
{
    private readonly List<T?> _items = [];
    private readonly Dictionary<T, int> _places = new(ReferenceEqualityComparer.Instance);

    internal int Count => _places.Count;

    internal void Add(T item)
    {
        if (_places.TryAdd(item, _items.Count))
            _items.Add(item);
    }

    internal void Remove(T item)
    {
        if (!_places.Remove(item, out int place))
            return;
        _items[place] = null;
        if (_items.Count > 32 && _places.Count < _items.Count / 2)
            CloseGaps();
    }

    private void CloseGaps()
    {
        _items.RemoveAll(static item => item is null);
        for (int i = 0; i < _items.Count; i++)
            _places[_items[i]!] = i;
    }

    internal void CopyTo<TOut>(List<TOut> into) where TOut : class
    {
        foreach (var item in _items)
        {
            if (item is TOut match)
                into.Add(match);
        }
    }

    internal T? First(Func<T, bool> test)
    {
        foreach (var item in _items)
        {
            if (item is not null && test(item))
                return item;
        }
        return null;
    }

    internal void Clear()
    {
        _items.Clear();
        _places.Clear();
    }
}
