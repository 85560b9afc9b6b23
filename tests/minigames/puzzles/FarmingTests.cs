/*
 * Checks TerraFarmingRules directly, without starting the game. Each test makes fresh rules from a
 * list of thresholds, places blocks on cells that At looks up, and compares scores, harvests and
 * the room that is left. Place changes the board and the meters on which later turns build, so the
 * turns of one case must run in their order. It reports the harvested cells, and the scoring test
 * empties them itself with Clear.
 */
using World_Challenge.Casual_Game.Terra_Farming;
using EBlockGroupType = World_Challenge.Casual_Game.Terra_Farming.TerrafarmingBlockGroup.EBlockGroupType;

namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the little farm. Cells are written as line and place, blocks with their element after them.</summary>
public class FarmingTests
{
    /// <summary>
    /// Single throws unless exactly one cell has this place, so a wrong coordinate in a case fails
    /// at once.
    /// </summary>
    private static TerraCell At(TerraFarmingRules rules, int row, int column) => rules.Cells.Single(cell => cell.Row == row && cell.Column == column);

    /// <summary>
    /// The column behind a side depends on the half of the board: side 0 leads from row 1 to the
    /// next higher column, but from row 4 to the same column. -1 means that the cells don't touch.
    /// </summary>
    [Theory]
    [InlineData(3, 2, 3, 3, 1)]
    [InlineData(1, 2, 2, 3, 0)]
    [InlineData(4, 2, 5, 2, 0)]
    [InlineData(4, 2, 5, 3, -1)]
    public void Cells_touch_at_their_sides(int row, int column, int otherRow, int otherColumn, int side)
    {
        var rules = new TerraFarmingRules([1]);
        Assert.Equal(side, TerraFarmingRules.SideTowards(At(rules, row, column), At(rules, otherRow, otherColumn)));
    }

    [Theory]
    [InlineData(EBlockGroupType.TRIPLE_ARCH_TL, "33 34 44")]
    [InlineData(EBlockGroupType.DOUBLE_VERTICAL, "33 43")]
    [InlineData(EBlockGroupType.TRIPLE_VERTICAL, "33 22 11")]
    public void Each_block_of_a_shape_follows_the_one_before(EBlockGroupType shape, string cells)
    {
        var rules = new TerraFarmingRules([1]);
        Assert.Equal(cells, string.Join(' ', rules.CellsOf(shape, At(rules, 3, 3))!.Select(static cell => $"{cell.Row}{cell.Column}")));
    }

    // Each turn: the blocks, then what it brings: the scores of the turn, those in the meters, the total, and the collector that is dealt next.
    [Theory]
    [InlineData("20 30", "330 > 000 000 0 -1 | 311 320 > 200 200 2 -1 | 340 > 300 500 5 -1 | 411 420 > 840 13,4,0 17 -1", "31 32 33 34 41 42")]
    [InlineData("5 9", "332 > 000 000 0 -1 | 322 > 002 002 2 -1 | 312 > 003 000 5 2 | 342* > 000 000 5 -1 | 352 > 004 004 9 -1", "34 35")]
    [InlineData("4 50", "220 > 000 000 0 -1 | 342 > 000 000 0 -1 | 320 332 > 404 000 8 2 | 001 > 000 000 8 0", "00 22 32 33 34")]
    [InlineData("100", "220 > 000 000 0 -1 | 340 > 000 000 0 -1 | 420 > 000 000 0 -1 | 330 > 400 400 4 -1", "22 33 34 42")]
    public void Blocks_that_join_a_group_score_all_of_it(string thresholds, string turns, string occupied)
    {
        var rules = new TerraFarmingRules([.. thresholds.Split(' ').Select(int.Parse)]);
        foreach (string[] turn in turns.Split(" | ").Select(static turn => turn.Split(" > ")))
        {
            bool isCollector = turn[0].EndsWith('*');
            // A block is three digits: 342 is row 3, place 4, element 2. A collector keeps the
            // worth of what it harvests: 342* takes three blocks, so 352 beside it scores 3 + 1 =
            // 4.
            var placed = rules.Place(
                [.. turn[0].TrimEnd('*').Split(' ').Select(block => (At(rules, block[0] - '0', block[1] - '0'), block[2] - '0'))], isCollector);
            foreach (var (cell, _) in placed.Harvested)
                TerraFarmingRules.Clear(cell);
            // TakeCollector hands out one collector per call. With threshold 4, the turn 320 332
            // completes two pairs that count double, so both meters reach 4 and start again at 0;
            // collector 2 comes in this turn and collector 0 in the next.
            Assert.Equal(turn[1], $"{Write(placed.Scores)} {Write(rules.Scores)} {rules.TotalScore} {rules.TakeCollector()}");
        }
        Assert.Equal(occupied, string.Join(' ', rules.Cells.Where(static cell => cell.IsOccupied).Select(static cell => $"{cell.Row}{cell.Column}")));
    }

    private static string Write(int[] numbers) => string.Join(numbers.Max() > 9 ? "," : "", numbers);

    [Fact]
    public void A_full_board_takes_no_more_pieces_but_a_harvest_makes_room()
    {
        var rules = new TerraFarmingRules([1]);
        foreach (var cell in rules.Cells.Where(static cell => cell is not { Row: 3, Column: 3 }))
            rules.Place([(cell, 0)], false);
        Assert.True(rules.Fits(EBlockGroupType.SINGLE));
        Assert.False(rules.Fits(EBlockGroupType.DOUBLE_SLANT_UP));
        // The 36 blocks around the middle all have element 0, so one collector reaches them all.
        // Clear isn't called here, yet Fits must find room again.
        Assert.Equal(36, rules.Place([(At(rules, 3, 3), 0)], true).Harvested.Count);
        Assert.True(rules.Fits(EBlockGroupType.TRIPLE_RIGHT));
        Assert.Equal(36, At(rules, 3, 3).Value);
    }
}
