using System.Collections.Concurrent;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A mistake in the content: its place, and a message that says what is wrong and what to do.</summary>
/// <param name="File">
/// The path below "assets", with extension. For definitions from databases, their id. Empty for a fault of the program.
/// </param>
/// <param name="Line">0 if the message concerns the whole file.</param>
/// <param name="Named">The definition that is missing, or lacks something, where another one names it.</param>
internal sealed record Problem(string File, int Line, string Message, bool IsWarning = false, string Named = "")
{
    public override string ToString() =>
        $"{(File.Length > 0 ? $"assets/{File}{(Line > 0 ? $":{Line}" : "")}: " : "")}{(IsWarning ? "warning: " : "")}{Message}";
}

/// <summary>Collects all problems of a run. Any thread can add one.</summary>
internal sealed class Problems
{
    private readonly ConcurrentBag<Problem> _all = [];

    internal void Add(Problem problem) => _all.Add(problem);

    /// <summary>Adds a log line of the engine, whose classes the builder uses.</summary>
    internal void Add(LogLine line) => _all.Add(new Problem("", 0, line.Stack ?? line.Text, line.Kind is LogKind.Info or LogKind.Warning));

    internal bool HasErrors => _all.Any(problem => !problem.IsWarning);

    /// <summary>Sorted by file and line, without repetitions: each file that uses a faulty template reports the same mistake.</summary>
    internal IReadOnlyList<Problem> Sorted =>
        [.. _all.Distinct().OrderBy(p => p.IsWarning).ThenBy(p => p.File, StringComparer.Ordinal).ThenBy(p => p.Line)];
}

/// <summary>Thrown to stop the import of one file.</summary>
internal sealed class ContentException(Problem problem) : Exception(problem.Message)
{
    internal Problem Problem { get; } = problem;
}
