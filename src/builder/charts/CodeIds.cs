namespace Tamsel.Builder;

/// <summary>A def that the game's code names by its id.</summary>
/// <param name="Chart">The chart's name without "Chart"; none for a search through all of them.</param>
/// <param name="Place">File and line.</param>
internal sealed record CodeId(string? Chart, string Id, string Place);

internal static class CodeIds
{
    internal static IReadOnlyList<CodeId> All => [];
}
