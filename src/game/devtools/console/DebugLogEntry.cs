namespace Kx.Debug;

[Flags]
public enum DebugLogFilter { None = 0, Info = 1, Warning = 2, Error = 4, All = 7 }

/// <summary>A line of the log, however often it was written.</summary>
public sealed class DebugLogEntry(string logString, string stackTrace, DebugLogFilter kind) : IEquatable<DebugLogEntry>
{
    private string? completeLog;

    public string logString { get; } = logString;
    public string stackTrace { get; } = stackTrace;
    public DebugLogFilter kind { get; } = kind;
    public int count { get; internal set; } = 1;

    /// <summary>Whether the line contains the text, in capitals or not.</summary>
    public bool Search(string text) => text.Length == 0 || logString.Contains(text, StringComparison.OrdinalIgnoreCase);

    public bool Equals(DebugLogEntry? other) => other is not null && logString == other.logString && stackTrace == other.stackTrace;

    public override bool Equals(object? obj) => Equals(obj as DebugLogEntry);

    public override int GetHashCode() => HashCode.Combine(logString, stackTrace);

    /// <returns>The line with the calls that led to it.</returns>
    public override string ToString() => completeLog ??= stackTrace.Length == 0 ? logString : $"{logString}\n\n{stackTrace}";
}
