/*
 * Checks the maze by walking through its cells, and the river crossing by holding keys as a player
 * would and watching where the duckling is. The maze test reads the exits of each cell directly.
 * The river tests compare positions and states before and after time has passed, and one of them
 * also listens for the message that reports the result.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the small games in which players look for a way.</summary>
public class WayGameTests : SmallGameTest
{
    [Fact]
    public void Every_place_of_the_maze_has_exactly_one_way_to_every_other()
    {
        var maze = Start<MazeController>("Maze");
        var cells = maze.cellControllers;
        // Each passage counts twice, once from either side. Cells joined without a ring need one
        // passage less than there are cells, so a maze of 3 by 3 has 8 passages and 16 open exits.
        int open = cells.Sum(static row => row.Sum(static cell => Enumerable.Range(1, 4).Count(cell.CanExit)));
        Assert.Equal(2 * (maze.numRows * maze.numColumns - 1), open);
        HashSet<(int, int)> reached = [];
        Walk(0, 0);
        Assert.Equal(maze.numRows * maze.numColumns, reached.Count);

        // Exits 1 to 4 lead up, right, down and left, and cells are indexed by row first. A place
        // that was already reached ends the walk, so it would also end in a maze with rings.
        void Walk(int x, int y)
        {
            if (!reached.Add((x, y)))
                return;
            var cell = cells[y][x];
            if (cell.CanExit(1))
                Walk(x, y - 1);
            if (cell.CanExit(2))
                Walk(x + 1, y);
            if (cell.CanExit(3))
                Walk(x, y + 1);
            if (cell.CanExit(4))
                Walk(x - 1, y);
        }
    }

    [Fact]
    public void A_log_carries_the_duckling_until_it_is_out_of_sight()
    {
        var river = Start<RiverCrossController>("RiverCross");
        object[]? told = null;
        void Hear(WorldEventMessage message) => told = message.m_params;
        CoreMessageManager.AddListener<WorldEventMessage>(Hear);
        // The number comes back as the first value of the message, which the last assertion
        // compares.
        river.worldEventId = 5;
        var duckling = (Rect)river.player.Transform;
        // The hop waits until a log of the last row is in reach of the duckling's column.
        Until(() => river.logRows[^1].Any(log => log.Carries(duckling.AnchoredPosition.X, -30)));
        Hand.Hold(Key.UpArrow);
        Until(() => river.player.state == RiverCrossPlayerController.EPlayerState.ON_LOG);
        Hand.LetGo(Key.UpArrow);
        float x = duckling.AnchoredPosition.X;
        Run(1);
        // In one second the duckling must drift as far as its log does, to the side that the log's
        // direction gives. The tolerance of 3 leaves room for the length of frames.
        Assert.Equal(river.logSpeed * river.logRows[^1][0].Direction, duckling.AnchoredPosition.X - x, 3f);
        Until(() => river.player.state == RiverCrossPlayerController.EPlayerState.IN_WATER);
        // Leaves two frames for the result message to arrive before the listener is removed.
        Frames(2);
        CoreMessageManager.RemoveListener<WorldEventMessage>(Hear);
        Assert.Equal([5, river, QuickGamesBase.EQuickGamesResults.LOSE], told);
    }

    [Fact]
    public void The_duckling_stays_on_its_bank_until_it_hops_onto_a_log()
    {
        var river = Start<RiverCrossController>("RiverCross");
        var bank = ((Rect)river.player.Transform).AnchoredPosition;
        // A key that leads away from the river must neither move the duckling nor end the game.
        Hand.Hold(Key.DownArrow);
        Run(0.5f);
        Hand.LetGo(Key.DownArrow);
        Assert.Equal(bank, ((Rect)river.player.Transform).AnchoredPosition);
        Assert.Equal(QuickGamesBase.EQuickGamesState.PLAYING, river.QuickGamesState);
    }
}
