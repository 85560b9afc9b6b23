namespace Tamsel.Engine;

/// <summary>Reusable lists for temporary results: <c>using var lease = ListPool&lt;T&gt;.Take(out var list);</c></summary>
public static class ListPool<T>
{
    [ThreadStatic] private static Stack<List<T>>? _free;

    public static Lease Take(out List<T> list)
    {
        list = (_free ??= new()).TryPop(out var pooled) ? pooled : [];
        return new Lease(list);
    }

    public readonly struct Lease(List<T> list) : IDisposable
    {
        public void Dispose()
        {
            list.Clear();
            (_free ??= new()).Push(list);
        }
    }
}
