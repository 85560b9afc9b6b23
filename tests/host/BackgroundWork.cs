using System.Diagnostics;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>Watches the thread pool. The local server answers there, and the game receives, checks and unpacks downloads there.</summary>
internal static class BackgroundWork
{
    /// <summary>How many times longer a frame waits for the thread pool while it calculates.</summary>
    private const int LongestCalculation = 20;

    /// <summary>The fewest busy threads seen so far. The test's own thread may always count as busy.</summary>
    private static int _alwaysBusy = int.MaxValue;

    private static bool IsRunning
    {
        get
        {
            ThreadPool.GetMaxThreads(out int all, out _);
            ThreadPool.GetAvailableThreads(out int free, out _);
            _alwaysBusy = Math.Min(_alwaysBusy, all - free);
            return all - free > _alwaysBusy || ThreadPool.PendingWorkItemCount > 0;
        }
    }

    /// <summary>
    /// Waits until the thread pool, the server's disk and the threads that receive messages have no work. Work that waits for something itself
    /// gets only the given time. Work that only lacks a processor gets more.
    /// </summary>
    internal static void Wait(Turns server, TimeSpan longest)
    {
        long start = Stopwatch.GetTimestamp();
        // A message on its way can reach the thread pool between two of these questions, so that one comes twice.
        while (IsRunning || server.IsWriting || ThreadStates.IsReceiving || IsRunning)
        {
            var waited = Stopwatch.GetElapsedTime(start);
            if (waited >= longest && (waited >= LongestCalculation * longest || !ThreadStates.IsCalculating && !ThreadStates.IsReceiving))
                return;
            Thread.Sleep(1);
        }
    }
}
