/*
 * Keeps the list of routines and advances each one whose wait is over, in one pass per call.
 */
namespace Tamsel.Engine;

/// <summary>All running routines. They are stepped in the order in which they were started.</summary>
internal static class Routines
{
    private static readonly List<Routine> _running = [];

    internal static int Count => _running.Count;

    internal static void Begin(Routine routine)
    {
        _running.Add(routine);
        routine.Step();
    }

    internal static void Step(bool endOfFrame)
    {
        int end = _running.Count;
        // The end is fixed beforehand, so routines begun during the pass wait for the next one;
        // the second check covers a list that shrinks meanwhile.
        for (int i = 0; i < end && i < _running.Count; i++)
            _running[i].Advance(endOfFrame);
        if (endOfFrame)
            _running.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void Clear()
    {
        for (int i = 0; i < _running.Count; i++)
            _running[i].Stop();
        _running.Clear();
    }
}
