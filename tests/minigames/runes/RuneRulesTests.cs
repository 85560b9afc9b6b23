/*
 * Checks the rules of the rune table on RuneBoard, RunePiece and RuneLevels alone, without a scene
 * or a server. BoardWith lays out the runes, a single Place makes the move, and the test then
 * compares score, combo, meter and levels, or the whole board as text from Describe.
 */
using static RuneType;

namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the rune table.</summary>
public class RuneRulesTests
{
    private static readonly int[] _thresholds = [10, 20, 35];

    /// <summary>
    /// Runes that are set here bring no score, so what a test reads afterwards comes from its own
    /// Place.
    /// </summary>
    private static RuneBoard BoardWith(int[] thresholds, params (int Q, int R, RuneType Type, int Score)[] runes)
    {
        var board = new RuneBoard(thresholds);
        foreach (var (q, r, type, score) in runes)
            board.Set(new HexCoord(q, r), type, score);
        return board;
    }

    /// <summary>The runes on a board, as "q,r rune score".</summary>
    private static string Describe(RuneBoard board) => string.Join("; ", board.Cells.Where(cell => !board.TypeAt(cell)!.Value.IsEmpty())
        .Select(cell => $"{cell.q},{cell.r} {board.TypeAt(cell)} {board.ScoreAt(cell)}"));

    [Theory]
    [InlineData(RuneGroupType.Triple_ArchTop, 1, "(1, -1) (0, 0) (-1, 0)")]
    [InlineData(RuneGroupType.Triple_ArchTop, 3, "(0, 0) (-1, 0) (1, -1)")]
    [InlineData(RuneGroupType.Triple_ArchTopLeft, 1, "(1, 0) (0, -1) (0, 0)")]
    [InlineData(RuneGroupType.Triple_SlantDown, 2, "(1, -1) (0, 0) (-1, 1)")]
    [InlineData(RuneGroupType.Double_SlantDown, 3, "(1, -1) (0, 0)")]
    [InlineData(RuneGroupType.Single, 1, "(0, 0)")]
    public void Turning_a_piece_moves_its_runes_and_keeps_its_shape(RuneGroupType shape, int turns, string cells)
    {
        var piece = new RunePiece(shape, Flame, Flora, Miasma);
        for (int i = 0; i < turns; i++)
            piece.Turn();
        // The list is in the order of the piece's runes and so shows which rune lies where. The
        // sets in the next check ignore that order and compare the shape alone.
        Assert.Equal(cells, string.Join(' ', piece.Runes.Select(static rune => rune.Cell)));
        Assert.Equal(RuneShapes.CellsOf(shape).ToHashSet(), piece.Runes.Select(static rune => rune.Cell).ToHashSet());
    }

    [Theory]
    [InlineData(RuneGroupType.Double_SlantUp, 3, -1, false)]
    [InlineData(RuneGroupType.Double_SlantUp, 1, -1, true)]
    [InlineData(RuneGroupType.Single, 1, 1, false)]
    [InlineData(RuneGroupType.Single, 4, 0, false)]
    public void Pieces_need_free_cells(RuneGroupType shape, int q, int r, bool fits)
    {
        var board = BoardWith(_thresholds, (1, 1, Flora, 1));
        Assert.Equal(fits, board.Fits(new HexCoord(q, r), shape));
        // A bomb may lie on a rune, but not beside the board.
        Assert.Equal(q < 4, board.Fits(new HexCoord(q, r), shape, isBomb: true));
    }

    [Fact]
    public void A_region_scores_once_for_each_rune_that_was_placed_in_it()
    {
        var board = BoardWith(_thresholds, (1, 0, Flame, 1), (2, 0, Flame, 1));
        board.Place(new RunePiece(RuneGroupType.Single, Flame), new HexCoord(0, 0));
        Assert.Equal((3, 1, 0), (board.Score, board.Combo, board.Meter));

        board = BoardWith(_thresholds);
        board.Place(new RunePiece(RuneGroupType.Double_Vertical, Flame, Flame), new HexCoord(0, 0));
        // The region is worth 2, counts for both placed runes, and the combo is 2: 2 * 2 * 2 = 8.
        Assert.Equal((8, 2, 2, 8), (board.Score, board.Combo, board.Meter, board.Levels.ProgressOf(Flame)));

        board = BoardWith([7, 20], (0, 2, Flame, 1), (2, -2, Flora, 1), (-1, 0, Miasma, 1));
        var full = board.Place(new RunePiece(RuneGroupType.Triple_ArchBottomLeft, Miasma, Flame, Flora), new HexCoord(0, 0));
        // Three regions worth 2 at a combo of 4 give 8 each, 24 together. Each element passes its
        // threshold of 7 and keeps 1.
        Assert.Equal((24, 4, 10, 1), (board.Score, board.Combo, board.Meter, board.Levels.ProgressOf(Flame)));
        Assert.Equal([Miasma, Flame, Flora], full);
    }

    [Fact]
    public void A_heavy_rune_fills_one_level_at_a_time()
    {
        var board = BoardWith([10, 12], (1, 0, Flame, 30));
        Assert.Equal([Flame], board.Place(new RunePiece(RuneGroupType.Single, Flame), new HexCoord(0, 0)));
        // Of 31 points, 10 fill the first level and 21 remain. That is more than the next
        // threshold of 12, yet the level rises by one and Flame is returned once.
        Assert.Equal((31, 21, 1), (board.Score, board.Levels.ProgressOf(Flame), board.Levels.LevelOf(Flame)));
    }

    [Fact]
    public void Cyclones_collect_their_region_and_bombs_spare_what_was_collected()
    {
        var board = BoardWith(_thresholds, (1, 0, Flora, 1), (2, 0, Flora, 4), (3, -1, Flora, 1), (-1, 0, Flame, 1));
        board.Place(new RunePiece(RuneGroupType.Single, Cyclone_Flora), new HexCoord(0, 0));
        // The cyclone's cell holds 1 + 4 + 1 from the region and 1 for itself. The flame next to
        // it stays.
        Assert.Equal("-1,0 Flame 1; 0,0 Flora 7", Describe(board));
        Assert.Equal(0, board.Score);

        board = BoardWith(_thresholds, (0, 0, Miasma, 3), (1, 0, Flame, 1), (0, 1, Flame, 2), (2, 0, Flame, 1));
        board.Place(new RunePiece(RuneGroupType.Single, PowerUp_Bomb), new HexCoord(0, 0));
        // Of the neighbours, the flame with score 1 is gone and the one with score 2 stays, as
        // does the rune under the bomb. The flame at (2, 0) is out of reach.
        Assert.Equal("0,0 Miasma 3; 0,1 Flame 2; 2,0 Flame 1", Describe(board));
    }

    /// <summary>
    /// Beyond the known levels, the last step repeats: 35 + 15 + 15 = 65 for level 4, counted from
    /// 0. With 8 alone, the step is 8, so level 2 needs 24.
    /// </summary>
    [Theory]
    [InlineData(4, 65, 10, 20, 35)]
    [InlineData(2, 24, 8)]
    public void Levels_go_on_after_the_last_known_one(int level, int threshold, params int[] known) =>
        Assert.Equal(threshold, new RuneLevels(known).ThresholdOf(level));
}
