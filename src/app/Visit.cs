namespace Tamsel.App;

/// <summary>What the scripted player does in the running game: as far as the game goes today. Longer with each feature.</summary>
internal static class Visit
{
    internal static IEnumerable<Step> Steps()
    {
        yield return Step.Scene("Main");
        yield return new("the core", () => Core.Loaded);
        yield return Step.Frames(60);
    }
}
