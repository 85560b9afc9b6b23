using System.Text.RegularExpressions;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// Writes the engine's log to the console and to a file. The file of the run before is kept beside it. A file that has grown too
/// large is replaced in the same way, so that a failure in each frame can't fill the disk.
/// </summary>
internal sealed partial class LogFile : IDisposable
{
    private const long LargestFile = 20_000_000;

    private readonly string _folder;
    private StreamWriter? _file;
    private readonly Lock _gate = new();

    internal LogFile(string folder)
    {
        _folder = folder;
        Open();
        Log.Written += Write;
        AppDomain.CurrentDomain.UnhandledException += Unhandled;
        TaskScheduler.UnobservedTaskException += Unobserved;
    }

    private void Open()
    {
        try
        {
            _file = Open(_folder);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.ToConsole($"There will be no log file: {problem.Message}");
        }
    }

    private static StreamWriter Open(string folder)
    {
        Directory.CreateDirectory(folder);
        // Some systems refuse to move a file that another running game writes.
        for (int number = 1; ; number++)
        {
            string name = Path.Combine(folder, number == 1 ? "log" : $"log-{number}");
            try
            {
                if (File.Exists(name + ".txt"))
                    File.Move(name + ".txt", name + "-before.txt", overwrite: true);
                var stream = new FileStream(name + ".txt", FileMode.CreateNew, FileAccess.Write, FileShare.Read);
                return new StreamWriter(stream) { AutoFlush = true };
            }
            catch (IOException) when (number < 8)
            {
            }
        }
    }

    private void Write(LogLine line)
    {
        string kind = line.Kind switch
        {
            LogKind.Info => "info   ",
            LogKind.Warning => "warning",
            _ => "ERROR  ",
        };
        string text = $"{DateTime.Now:HH:mm:ss.fff} {kind} {ColourTags().Replace(line.Text, "")}";
        if (line.Stack is not null)
            text += "\n" + line.Stack;
        lock (_gate)
        {
            Log.ToConsole(text);
            try
            {
                _file?.WriteLine(text);
            }
            catch (IOException)
            {
                // The disk is full, so this line is lost. Later ones are written once there is room again.
            }
            if (_file?.BaseStream.Position > LargestFile)
            {
                Close();
                Open();
            }
        }
    }

    private void Close()
    {
        try
        {
            _file?.Dispose();
        }
        catch (IOException)
        {
            // The disk is full, so the last lines of the log are lost. The game should close as usual all the same.
        }
        _file = null;
    }

    [GeneratedRegex("</?color[^>]*>")]
    private static partial Regex ColourTags();

    private static void Unhandled(object sender, UnhandledExceptionEventArgs end) => Log.Exception((Exception)end.ExceptionObject);

    private static void Unobserved(object? sender, UnobservedTaskExceptionEventArgs end)
    {
        end.SetObserved();
        Log.Exception(end.Exception);
    }

    public void Dispose()
    {
        Log.Written -= Write;
        AppDomain.CurrentDomain.UnhandledException -= Unhandled;
        TaskScheduler.UnobservedTaskException -= Unobserved;
        Close();
    }
}
