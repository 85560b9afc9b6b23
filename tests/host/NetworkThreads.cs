using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Tamsel.Tests;

/// <summary>
/// The threads that receive what client and server send each other. On a busy machine, they may wait for a processor while a message lies
/// in their socket. Only Linux tells their state; elsewhere they never seem to work.
/// </summary>
internal static class NetworkThreads
{
    private const string Folder = "/proc/self/task";

    /// <summary>New connections bring new threads. They are looked for after so many questions.</summary>
    private const int QuestionsPerSearch = 16;

    private static readonly string[] _names = [".NET Sockets", "Read from"];
    private static readonly Dictionary<string, SafeFileHandle?> _states = [];
    private static readonly byte[] _text = new byte[128];
    private static int _questions;

    /// <summary>True if one of them runs or could run.</summary>
    internal static bool IsAnyAwake
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return false;
            if (_questions++ % QuestionsPerSearch == 0)
                Search();
            foreach (var state in _states.Values)
            {
                if (state is not null && IsAwake(state))
                    return true;
            }
            return false;
        }
    }

    private static void Search()
    {
        string[] threads = Directory.GetDirectories(Folder);
        foreach (string ended in _states.Keys.Except(threads).ToArray())
        {
            _states[ended]?.Dispose();
            _states.Remove(ended);
        }
        foreach (string thread in threads)
        {
            // A new thread gets its name a moment after its start, so those without one of these names are asked again.
            if (_states.GetValueOrDefault(thread) is null)
                _states[thread] = Open(thread);
        }
    }

    private static SafeFileHandle? Open(string thread)
    {
        try
        {
            string name = File.ReadAllText($"{thread}/comm");
            return Array.Exists(_names, known => name.StartsWith(known, StringComparison.Ordinal)) ? File.OpenHandle($"{thread}/stat") : null;
        }
        catch (IOException)
        {
            return null; // it has just ended
        }
    }

    /// <param name="state">The file with the thread's number, its name in brackets, and a letter for its state: R if it runs or could run.</param>
    private static bool IsAwake(SafeFileHandle state)
    {
        try
        {
            string text = Encoding.ASCII.GetString(_text, 0, RandomAccess.Read(state, _text, 0));
            return text.Contains(") R ", StringComparison.Ordinal);
        }
        catch (IOException)
        {
            return false; // it has ended
        }
    }
}
