using System.Collections.Concurrent;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Something wrong in the content: where, what, and what to do.</summary>
/// <param name="File">Below "assets", with extension; empty for a fault of the program.</param>
/// <param name="Line">0 if it concerns the whole file.</param>
internal sealed record Problem(string File, int Line, string Message, bool IsWarning = false)
{
    public override string ToString() => $"{(File.Length > 0 ? $"assets/{File}{(Line > 0 ? $":{Line}" : "")}: " : "")}{(IsWarning ? "warning: " : "")}{Message}";
}

/// <summary>All problems of a run, from any thread.</summary>
internal sealed class Problems
{
    private readonly ConcurrentBag<Problem> _all = [];

    internal void Add(Problem problem) => _all.Add(problem);

    /// <summary>What the engine says while its classes are used here.</summary>
    internal void Add(LogLine line) => _all.Add(new Problem("", 0, line.Stack ?? line.Text, line.Kind is LogKind.Info or LogKind.Warning));

    internal bool HasErrors => _all.Any(problem => !problem.IsWarning);

    /// <summary>By file and line, each once: a mistake in a template shows in every file that uses it.</summary>
    internal IReadOnlyList<Problem> Sorted => [.. _all.Distinct().OrderBy(p => p.IsWarning).ThenBy(p => p.File, StringComparer.Ordinal).ThenBy(p => p.Line)];
}

/// <summary>Ends the import of one file.</summary>
internal sealed class ContentException(Problem problem) : Exception(problem.Message)
{
    internal Problem Problem { get; } = problem;
}
