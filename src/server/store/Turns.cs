namespace Tamsel.Server;

/// <summary>
/// Whoever changes or reads the server's state takes a turn: one at a time, whole or not at all. What is sent during a turn
/// leaves only once its changes are safe, so that no answer can get lost with the server.
/// </summary>
[ServerPart]
internal sealed class Turns(Store store) : IDisposable
{
    private readonly Lock _gate = new();
    private readonly List<(Session To, string Frame)> _letters = [];
    private bool _ended;

    public void Take(Action work) => Take(() =>
    {
        work();
        return true;
    });

    public T Take<T>(Func<T> work)
    {
        lock (_gate)
        {
            ObjectDisposedException.ThrowIf(_ended, this);
            bool done = false;
            store.Begin();
            try
            {
                var result = work();
                done = true;
                return result;
            }
            finally
            {
                try
                {
                    store.End(keep: done);
                    foreach (var (to, frame) in done ? _letters : [])
                        to.Post(frame);
                }
                finally
                {
                    _letters.Clear();
                }
            }
        }
    }

    /// <summary>Leaves at the end of the turn.</summary>
    internal void Send(Session to, string frame) => _letters.Add((to, frame));

    /// <summary>Waits for the last turn: the store closes next.</summary>
    public void Dispose()
    {
        lock (_gate)
            _ended = true;
    }
}
