namespace Tamsel.Engine;

public enum LogKind { Info, Warning, Error, Exception }

/// <param name="About">The object that the line is about; null for none.</param>
public readonly record struct LogLine(LogKind Kind, string Text, EngineObject? About, string? Stack)
{
    /// <summary>The exception that the line is about; null for other lines.</summary>
    public Exception? Exception { get; init; }
}

/// <summary>The engine's log. Can be called from any thread. If a listener throws, the others still get the line.</summary>
public static class Log
{
    private static readonly Lock _gate = new();

    /// <summary>Raised for every line, on the thread that wrote it.</summary>
    public static event Action<LogLine>? Written;

    public static void Info(string text, EngineObject? about = null) => Write(new LogLine(LogKind.Info, text, about, null));
    public static void Warning(string text, EngineObject? about = null) => Write(new LogLine(LogKind.Warning, text, about, null));
    public static void Error(string text, EngineObject? about = null) => Write(new LogLine(LogKind.Error, text, about, null));

    public static void Exception(Exception exception, EngineObject? about = null)
    {
        string where = about is null ? "" : $" in {about}";
        string text = $"{exception.GetType().Name}{where}: {exception.Message}";
        Write(new LogLine(LogKind.Exception, text, about, exception.ToString()) { Exception = exception });
    }

    /// <summary>Writes a line to the console. If that fails because the terminal was closed or a disk is full, the line is lost.</summary>
    public static void ToConsole(string text)
    {
        try
        {
            lock (_gate)
                Console.Error.WriteLine(text);
        }
        catch (IOException)
        {
            // Nobody could read it.
        }
    }

    private static void Write(LogLine line)
    {
        var listeners = Written;
        if (listeners is null)
        {
            ToConsole(line.Stack ?? line.Text);
            return;
        }
        foreach (var listener in listeners.GetInvocationList())
        {
            try
            {
                ((Action<LogLine>)listener)(line);
            }
            catch (Exception failure)
            {
                ToConsole($"A listener of the log failed: {failure}\nThe line was: {line.Text}");
            }
        }
    }
}
