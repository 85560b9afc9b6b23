using System.Diagnostics;
using System.Reflection;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// All work on the server's state happens in turns, one after another. A turn that fails changes nothing in the store.
/// Messages about stored things leave once they are on the disk, so that no answer is lost with the server. Turns themselves don't
/// wait for the disk: those that end while it is busy share the next write.
/// </summary>
[ServerPart]
internal sealed class Turns : IDisposable
{
    /// <summary>Changes that reach the disk together, with the messages that wait for them.</summary>
    internal sealed class Write
    {
        public List<(Session To, byte[] Frame)> Messages { get; } = [];
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    /// <summary>A web request lets players go first, but waits only this number of times.</summary>
    private const int MaxPauses = 10;

    private readonly Lock _gate = new();
    private readonly Store _store;
    private readonly ILogger _log;
    private readonly List<(Session To, byte[] Frame)> _outbox = [];

    /// <summary>See <see cref="IfTakenBack"/>.</summary>
    private readonly Stack<Action> _undo = [];
    private readonly SemaphoreSlim _hasNext = new(0), _web = new(1);
    private readonly Thread _writer;

    private readonly TimeProvider _time;

    /// <summary>
    /// How many failures are logged, by the method that has failed. Neither a client nor a room that fails again and again may fill the disk, or
    /// hide other failures.
    /// </summary>
    private readonly Dictionary<MethodBase, Allowance> _failures = [];
    private Write? _current, _next;
    private bool _isInTurn, _ended;

    /// <summary>When a turn last failed to store its changes; null if that never happened.</summary>
    private long? _failed;

    /// <summary>The number of threads that wait for their turn.</summary>
    private int _waiting;

    public Turns(Store store, TimeProvider time, ILogger<Turns> log)
    {
        (_store, _time, _log) = (store, time, log);
        _writer = new Thread(WriteToDisk) { Name = "Server's disk", IsBackground = true };
        _writer.Start();
    }

    /// <summary>True while messages may wait for the disk. Tests let the game wait as well, so that a slow disk causes no timeouts.</summary>
    internal bool IsWriting => (_next ?? _current) is not null;

    /// <summary>
    /// Whether storing failed twice within a minute. After a single failure, players only connect again: the disk may have been full for a
    /// moment.
    /// </summary>
    public bool FailsAgain { get; private set; }

    public void Take(Action work) => Take(() =>
    {
        work();
        return true;
    });

    public T Take<T>(Func<T> work) => Run(work).Result;

    /// <summary>
    /// Takes a turn for a web request, and waits until its changes are on the disk. Web requests wait for each other first: thousands of
    /// them must not stand between a player and the next turn.
    /// </summary>
    public async Task<T> TakeForWeb<T>(Func<T> work)
    {
        await _web.WaitAsync();
        T result;
        Write? write;
        try
        {
            for (int i = 0; i < MaxPauses && Volatile.Read(ref _waiting) > 0; i++)
                await Task.Delay(1);
            (result, write) = Run(work);
        }
        finally
        {
            _web.Release();
        }
        if (write is not null)
            await write.Done.Task;
        return result;
    }

    public Task TakeForWeb(Action work) => TakeForWeb(() =>
    {
        work();
        return true;
    });

    private (T Result, Write? Write) Run<T>(Func<T> work)
    {
        Interlocked.Increment(ref _waiting);
        lock (_gate)
        {
            Interlocked.Decrement(ref _waiting);
            ObjectDisposedException.ThrowIf(_ended, this);
            if (_isInTurn)
                throw new InvalidOperationException("A turn cannot contain another one.");
            _isInTurn = true;
            bool done = false;
            try
            {
                var result = work();
                var write = FindWrite();
                _store.End(keep: true);
                done = true;
                foreach (var (to, frame) in _outbox)
                    SendAfter(write, to, frame);
                return (result, write);
            }
            catch (SqliteException problem) when (Store.IsUnwritable(problem))
            {
                FailsAgain = _failed is { } last && Stopwatch.GetElapsedTime(last) < TimeSpan.FromMinutes(1);
                _failed = Stopwatch.GetTimestamp();
                throw _store.Explain(problem);
            }
            finally
            {
                if (!done)
                {
                    _store.End(keep: false);
                    TakeBack(left: 0);
                }
                _undo.Clear();
                _outbox.Clear();
                _isInTurn = false;
            }
        }
    }

    /// <summary>
    /// Does a part of the current turn that must not cost the rest of it. If the part fails, it changes nothing in the store and sends nothing,
    /// and the log tells of it. Only damaged messages, and a full or broken disk, still end the whole turn.
    /// </summary>
    /// <param name="part">The work.</param>
    /// <param name="describe">Says in the log what has failed.</param>
    /// <returns>False if the part has failed.</returns>
    internal bool Attempt(Action part, Func<string> describe)
    {
        int sent = _outbox.Count, undo = _undo.Count;
        bool isMarked = _store.BeginPart();
        try
        {
            part();
            _store.EndPart(isMarked, keep: true);
            return true;
        }
        catch (Exception problem) when (problem is not DamagedMessageException && !(problem is SqliteException error && Store.IsOutOfOrder(error)))
        {
            _store.EndPart(isMarked, keep: false);
            TakeBack(undo);
            _outbox.RemoveRange(sent, _outbox.Count - sent);
            if (MayLog(problem))
                _log.LogError(problem, "{Part} failed and has changed nothing. All else goes on", describe());
            return false;
        }
    }

    /// <summary>
    /// Says how to take back a change in the server's memory. That happens if the current turn or part fails. The store takes back its own changes
    /// by itself, so keep things there if you can.
    /// </summary>
    internal void IfTakenBack(Action undo) => _undo.Push(undo);

    /// <summary>
    /// Call this before you change an entry of something that the server has in memory. It is taken back as by <see cref="IfTakenBack"/>.
    /// </summary>
    internal void Guard<TKey, TValue>(Dictionary<TKey, TValue> memory, TKey key) where TKey : notnull
    {
        bool isThere = memory.TryGetValue(key, out var value);
        IfTakenBack(() =>
        {
            memory.Remove(key);
            if (isThere)
                memory.Add(key, value!);
        });
    }

    private void TakeBack(int left)
    {
        while (_undo.Count > left)
            _undo.Pop()();
    }

    private bool MayLog(Exception problem)
    {
        if (problem.TargetSite is not { } place)
            return true;
        if (!_failures.TryGetValue(place, out var allowance))
            _failures[place] = allowance = new Allowance(_time, perSecond: 0.1, burst: 20);
        return allowance.TryTake();
    }

    /// <summary>Does some work for each thing of a list, which may change meanwhile. If it fails for one, the others still get theirs.</summary>
    /// <param name="things">The things.</param>
    /// <param name="work">The work.</param>
    /// <param name="describe">Says in the log for what it has failed.</param>
    internal void ForEach<T>(IEnumerable<T> things, Action<T> work, Func<T, string> describe)
    {
        foreach (var thing in things.ToArray())
            Attempt(() => work(thing), () => describe(thing));
    }

    /// <summary>Tells the listeners of an event. If one of them fails, the others still hear it.</summary>
    internal void Tell<T>(T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Attempt(() => tell(listener), () => $"{listener.Method.DeclaringType}.{listener.Method.Name}");
    }

    /// <summary>The write that the results of the current turn depend on; null if all that it used is on the disk.</summary>
    private Write? FindWrite()
    {
        if (!_store.HasChanges)
            return _store.IsInUse ? _next ?? _current : null;
        if (_next is null)
        {
            _next = new Write();
            _hasNext.Release();
        }
        return _next;
    }

    /// <summary>Sends a message when the current turn ends well. Each client gets its messages in their order.</summary>
    internal void Send(Session to, byte[] frame) => _outbox.Add((to, frame));

    private static void SendAfter(Write? write, Session to, byte[] frame)
    {
        write ??= to.PendingWrite;
        if (write is null)
        {
            to.Post(frame);
            return;
        }
        to.PendingWrite = write;
        write.Messages.Add((to, frame));
    }

    private void WriteToDisk()
    {
        while (true)
        {
            _hasNext.Wait();
            lock (_gate)
            {
                if (_next is null)
                    return;
                (_current, _next) = (_next, null);
            }
            Exception? failure = null;
            try
            {
                _store.Flush();
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                failure = problem;
                _log.LogError("The server's data cannot be written. Players who wait for an answer lose their connection: {Problem}",
                    problem.Message);
            }
            lock (_gate)
            {
                var write = _current!;
                foreach (var (to, frame) in write.Messages)
                {
                    if (to.PendingWrite == write)
                        to.PendingWrite = null;
                    if (failure is null)
                        to.Post(frame);
                    else
                        to.End("Its changes could not be stored.");
                }
                if (failure is null)
                    write.Done.SetResult();
                else
                    write.Done.SetException(failure);
                _current = null;
            }
        }
    }

    /// <summary>Waits until everything is on the disk: the store closes next.</summary>
    public void Dispose()
    {
        lock (_gate)
            _ended = true;
        _hasNext.Release();
        _writer.Join();
        _hasNext.Dispose();
    }
}
