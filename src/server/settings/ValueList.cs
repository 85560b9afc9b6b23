namespace Tamsel.Server;

/// <summary>A list in the content for whose entries a variable keeps values; see <see cref="ListedValues"/>.</summary>
/// <param name="Names">The names of the entries in their order. All are different.</param>
/// <param name="Places">How many values each entry has, or <see cref="Counted"/>.</param>
/// <param name="CanBeRenamed">False if the names are ids. Authors don't change these to rename an entry, so another id is another entry.</param>
internal sealed record ValueList(string[] Names, int Places, bool CanBeRenamed = true)
{
    /// <summary>For variables with one value, which counts the entries that the player has done.</summary>
    internal const int Counted = 0;

    /// <summary>All such lists, by their variables.</summary>
    internal static Dictionary<string, ValueList> FindAll(WorldFacts facts)
    {
        var lists = new Dictionary<string, ValueList>();
        foreach (var yard in facts.BuildersYards.Values)
        {
            Add(yard.LevelScoresUserVarDefId, yard.LevelNames, 1);
            Add(yard.ExpertLevelScoresUserVarDefId, yard.ExpertLevelNames, 1);
        }
        foreach (var game in facts.CodeBreakers.Values)
        {
            var levels = game.Levels?.Select(static level => level.Name);
            Add(game.ScoreUserVarDefId, levels, 1);
            Add(game.LevelsUnlockedUserVarDefId, levels, Counted);
        }
        foreach (var game in facts.Match3.Values)
        {
            var puzzles = game.AchievementPuzzles.Select(static puzzle => puzzle.PortraitNameRef);
            Add(game.PuzzleRedemptionStatusUserVarDefId, puzzles, 1, canBeRenamed: false);
            Add(game.PuzzlePieceRedemptionStatusUserVarDefId, puzzles, Match3Rules.PiecesOfPuzzle, canBeRenamed: false);
        }
        return lists;

        void Add(string variable, IEnumerable<string>? entries, int places, bool canBeRenamed = true)
        {
            string[] names = [.. entries ?? []];
            // Without different names, nobody can tell the entries apart.
            if (names.Length > 0 && !names.Contains("") && names.Distinct().Count() == names.Length)
                lists.TryAdd(variable, new ValueList(names, places, canBeRenamed));
        }
    }
}
