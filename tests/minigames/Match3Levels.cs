/*
 * Replaces the match-3 facts of a given server, so that a test plays levels with a low starting
 * score, several kinds of orders and no growth of the powerup meter's increment.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Minigames.Tests;

/// <summary>Levels of match-3 for tests.</summary>
internal static class Match3Levels
{
    /// <summary>Levels that are short, and have all kinds of orders.</summary>
    public static void Set(LocalServer server)
    {
        // Works only while the Match3 facts are a Dictionary behind their declared type; with
        // another collection the cast throws.
        var facts = server.Services.GetRequiredService<WorldFacts>();
        ((Dictionary<string, Match3Facts>)facts.Match3)[LevelDefDefines.CASUALGAME_MATCH3] = new Match3Facts
        {
            LevelGrowthRate = new Match3ScoreGrowth { StartingLevelScore = 600 },
            SpecialOrders =
            [
                new Match3OrderBand
                {
                    // The five numbers add up to 190, so they are not shares of a hundred.
                    FromLevelNumber = 1, IsToLevelInfinite = true, Regular = 50, Accessories = 40, Eggs = 40, LimitedMoves = 20, Combo = 40,
                },
            ],
            SpecialOrderCountRanges =
            [
                new Match3OrderSizeBand
                {
                    // Equal bounds fix a size: 30 moves, 40 moves in a combo and one egg row. Only
                    // accessories vary, between 1 and 2.
                    FromLevelNumber = 1, IsToLevelInfinite = true,
                    MinimumAccessories = 1, MaximumAccessories = 2, MinimumEggRows = 1, MaximumEggRows = 1,
                    MinimumMoves = 30, MaximumMoves = 30, MinimumMovesInCombo = 40, MaximumMovesInCombo = 40,
                },
            ],
            PowerupIncrement = 0,
        };
    }
}
