/*
 * Swaps the running server's match-3 facts for quick levels, or for levels that are decided by
 * their number of moves. Set has to run before a game is started, as its callers do, because the
 * first level is built from these facts.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Minigames.Tests;

/// <summary>Levels of match-3 for tests.</summary>
internal static class Match3Levels
{
    /// <summary>Levels that are short, and have all kinds of orders.</summary>
    /// <param name="moves">If given, each level must be done in this many moves.</param>
    public static void Set(LocalServer server, int? moves = null)
    {
        // The entry is replaced in place, so the cast needs a real Dictionary behind the property
        // and throws without one.
        var games = (Dictionary<string, Match3Facts>)server.Services.GetRequiredService<WorldFacts>().Match3;
        // The copy keeps whatever isn't named here. With moves given, 100_000 points keep the
        // score from ending a level early.
        games[LevelDefDefines.CASUALGAME_MATCH3] = games[LevelDefDefines.CASUALGAME_MATCH3] with
        {
            LevelGrowthRate = new Match3ScoreGrowth { StartingLevelScore = moves is null ? 600 : 100_000 },
            SpecialOrders =
            [
                new Match3OrderBand
                {
                    // With moves given, LimitedMoves alone stays above 0.
                    FromLevelNumber = 1, IsToLevelInfinite = true, Regular = moves is null ? 50 : 0, LimitedMoves = 50,
                    Accessories = moves is null ? 40 : 0, Eggs = moves is null ? 40 : 0, Combo = moves is null ? 40 : 0,
                },
            ],
            SpecialOrderCountRanges =
            [
                new Match3OrderSizeBand
                {
                    FromLevelNumber = 1, IsToLevelInfinite = true,
                    MinimumAccessories = 1, MaximumAccessories = 2, MinimumEggRows = 1, MaximumEggRows = 1,
                    MinimumMoves = moves ?? 30, MaximumMoves = moves ?? 30, MinimumMovesInCombo = 40, MaximumMovesInCombo = 40,
                },
            ],
        };
    }
}
