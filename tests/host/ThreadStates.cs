using Microsoft.Win32.SafeHandles;

namespace Tamsel.Tests;

/// <summary>
/// Tells which threads of this process run or could run. On a busy machine, a thread may wait long for a processor although there is work
/// for it. Only Linux tells the states of threads; elsewhere none seems to work.
/// </summary>
internal static class ThreadStates
{
    private const string Folder = "/proc/self/task";

    /// <summary>New threads are looked for after so many questions.</summary>
    private const int QuestionsPerSearch = 16;

    private static readonly string[] _receivers = [".NET Sockets", "Read from", "Connect to"];
    private static readonly string[] _workers = [".NET TP Worker", ".NET Long", "Server's disk"];
    private static readonly Dictionary<string, (bool Receives, SafeFileHandle State)?> _threads = [];
    private static readonly byte[] _text = new byte[128];
    private static int _questions;

    /// <summary>True while a thread that receives messages has something to do.</summary>
    internal static bool IsReceiving => CountAwake(receives: true) > 0;

    /// <summary>
    /// True while a thread of the pool calculates, or the server's disk is busy. Threads that wait for something else don't count, nor does
    /// the one that asks, which may belong to the pool itself.
    /// </summary>
    internal static bool IsCalculating => CountAwake(receives: false) > (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0);

    private static int CountAwake(bool receives)
    {
        if (!OperatingSystem.IsLinux())
            return 0;
        if (_questions++ % QuestionsPerSearch == 0)
            Search();
        int awake = 0;
        foreach (var thread in _threads.Values)
        {
            if (thread is { } known && known.Receives == receives && IsAwake(known.State))
                awake++;
        }
        return awake;
    }

    private static void Search()
    {
        string[] threads = Directory.GetDirectories(Folder);
        foreach (string ended in _threads.Keys.Except(threads).ToArray())
        {
            _threads[ended]?.State.Dispose();
            _threads.Remove(ended);
        }
        foreach (string thread in threads)
        {
            // A new thread gets its name a moment after its start, so those without one of these names are asked again.
            if (_threads.GetValueOrDefault(thread) is null)
                _threads[thread] = Open(thread);
        }
    }

    private static (bool Receives, SafeFileHandle State)? Open(string thread)
    {
        try
        {
            string name = File.ReadAllText($"{thread}/comm");
            bool receives = Array.Exists(_receivers, name.StartsWith);
            return receives || Array.Exists(_workers, name.StartsWith) ? (receives, File.OpenHandle($"{thread}/stat")) : null;
        }
        catch (IOException)
        {
            return null; // it has just ended
        }
    }

    /// <param name="state">
    /// The file with the thread's number, its name in brackets, and a letter for its state: R if it runs or could run, D if it waits for the disk.
    /// </param>
    private static bool IsAwake(SafeFileHandle state)
    {
        try
        {
            // Allocates nothing, since some tests measure what a frame allocates.
            var text = _text.AsSpan(0, RandomAccess.Read(state, _text, 0));
            return text.IndexOf(") R "u8) >= 0 || text.IndexOf(") D "u8) >= 0;
        }
        catch (IOException)
        {
            return false; // it has ended
        }
    }
}
