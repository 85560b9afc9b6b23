using System.Diagnostics;

namespace Tamsel.Tests;

/// <summary>The work of the thread pool: there the local server answers, and downloads are received, checked and unpacked.</summary>
internal static class BackgroundWork
{
    /// <summary>The test itself may run on a thread of the pool, so some threads can count as busy all the time.</summary>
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

    /// <summary>Waits until the pool has nothing to do.</summary>
    internal static void Wait(TimeSpan longest)
    {
        long start = Stopwatch.GetTimestamp();
        while (IsRunning && Stopwatch.GetElapsedTime(start) < longest)
            Thread.Sleep(1);
    }
}
