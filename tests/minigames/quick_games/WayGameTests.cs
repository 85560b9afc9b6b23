/*
 * Plays the maze, the river and the snake wall with a simulated hand, and checks the rules on the
 * state of their controllers. Start hands over a controller once its game is in PLAYING; the last
 * test loads the snake wall itself, because it must act before that state. A test points or
 * presses with Hand, lets time pass with Frame, Frames, Run or Until, and then reads the result.
 */
namespace Tamsel.QuickGames.Tests;

/// <summary>The rules of the small games in which players look for a way.</summary>
public class WayGameTests : SmallGameTest
{
    [Fact]
    public void Every_place_of_the_maze_has_exactly_one_way_to_every_other()
    {
        var maze = Start<MazeController>("Maze");
        var cells = maze.cellControllers;
        int open = cells.Sum(static row => row.Sum(static cell => Enumerable.Range(1, 4).Count(cell.CanExit)));
        // A passage counts twice, once from the cell on either side. Connected cells without loops
        // have one passage fewer than cells, so 3 rows of 4 would give 11 passages and 22 open
        // exits. The count alone would also fit a loop beside a part that is cut off, so the walk
        // must reach all cells too.
        Assert.Equal(2 * (maze.numRows * maze.numColumns - 1), open);
        HashSet<(int, int)> reached = [];
        Walk(0, 0);
        Assert.Equal(maze.numRows * maze.numColumns, reached.Count);

        // Exit 1 leads to the row before, 2 to the next column, 3 to the next row and 4 to the
        // column before. A passage also leads back, so the check of reached cells is what ends the
        // recursion.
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

    /// <summary>On slow machines, a short click begins and ends within one frame.</summary>
    [Fact]
    public void A_click_within_one_long_frame_is_a_step_through_the_maze()
    {
        var maze = Start<MazeController>("Maze");
        // The first cell lies in a corner, so its way out goes right or down. If it isn't right,
        // it must be down.
        bool goesRight = maze.cellControllers[0][0].CanExit(2);
        var (x, y) = goesRight ? (1, 0) : (0, 1);
        var next = maze.cellControllers[y][x].Transform.Position;
        Hand.PointAt(new Vector2(next.X, next.Y));
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
        Frame(0.2f);
        Assert.Equal((x, y), (maze.playerX, maze.playerY));
    }

    [Fact]
    public void A_log_carries_the_duckling_until_it_is_out_of_sight()
    {
        var river = Start<RiverCrossController>("RiverCross");
        object[]? told = null;
        void Hear(WorldEventMessage message) => told = message.m_params;
        CoreMessageManager.AddListener<WorldEventMessage>(Hear);
        river.worldEventId = 5;
        var duckling = (Rect)river.player.Transform;
        // The hop must wait for a log in front of the duckling, or it would end in the water.
        Until(() => river.logRows[^1].Any(log => log.Carries(duckling.AnchoredPosition.X, -30)));
        Hand.Hold(Key.UpArrow);
        Until(() => river.player.state == RiverCrossPlayerController.EPlayerState.ON_LOG);
        Hand.LetGo(Key.UpArrow);
        float x = duckling.AnchoredPosition.X;
        Run(1);
        // After one second, the distance is the speed itself, with the sign of the row's
        // direction.
        Assert.Equal(river.logSpeed * river.logRows[^1][0].Direction, duckling.AnchoredPosition.X - x, 3f);
        Until(() => river.player.state == RiverCrossPlayerController.EPlayerState.IN_WATER);
        Frames(2);
        CoreMessageManager.RemoveListener<WorldEventMessage>(Hear);
        Assert.Equal([5, river, QuickGamesBase.EQuickGamesResults.LOSE], told);
    }

    [Fact]
    public void The_duckling_hops_along_its_bank_but_loses_if_it_hops_away_from_the_river()
    {
        var river = Start<RiverCrossController>("RiverCross");
        var duckling = (Rect)river.player.Transform;
        for (int i = 0; i < 12; i++)
        {
            Hand.Hold(Key.LeftArrow);
            Run(0.2f);
            Hand.LetGo(Key.LeftArrow);
            // The key must be seen as released before the next round, or the twelve presses would
            // be one long one.
            Frames();
        }
        Assert.InRange(duckling.AnchoredPosition.X, 0, 50);
        Assert.Equal(QuickGamesBase.EQuickGamesState.PLAYING, river.QuickGamesState);
        // The keys for walking work, too.
        Hand.Hold(Key.S);
        Run(0.2f);
        Hand.LetGo(Key.S);
        Assert.Equal(QuickGamesBase.EQuickGamesState.RESULTS, river.QuickGamesState);
        Assert.Equal(QuickGamesBase.EQuickGamesResults.LOSE, river.QuickGamesResults);
    }

    [Fact]
    public void The_snake_turns_at_corners_that_lie_whole_segments_apart()
    {
        var wall = Start<GuideSnake>("GuideSnake");
        var (start, head) = (wall.HeadPosition, wall.SceneObject.GetAllInChildren<GuideSnake.SnakeMover>()[0].Transform);
        Assert.Equal(-Vector2.UnitY, wall.MoveDir);
        // Two quick taps: the second one counts from the corner that the snake hasn't reached yet.
        foreach (var (x, y) in new[] { (100, 0), (0, 300) })
        {
            Hand.PointAt(new Vector2(head.Position.X + x, head.Position.Y + y));
            Hand.Hold(MouseButton.Left);
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Frames(2);
        }
        Assert.Equal(Vector2.UnitY, wall.MoveDir);
        Run(1.5f);
        // The head went down, then right, then up, so its shift in X is the distance between the
        // two corners. A second turn right where the tap came would leave a shift of just a few
        // frames.
        Assert.Equal(start.X + 36, wall.HeadPosition.X, 0.01f);
    }

    [Fact]
    public void A_tap_counts_while_the_snake_still_comes_out_of_its_hole()
    {
        StartGame();
        GuideSnake? wall = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("Minigames/GuideSnake", null, null, true, copy => wall = copy.Get<GuideSnake>());
        Until(() => wall.Exists());
        Press("PlayButton");
        Until(() => wall!.HeadPosition.Y < 400);
        Hand.PointAt(new Vector2(0, 300));
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        // The tap is kept, not obeyed at once: the snake still heads down here, and turns left
        // when play begins.
        Assert.Equal(-Vector2.UnitY, wall!.MoveDir);
        Until(() => wall.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING);
        Assert.Equal(-Vector2.UnitX, wall.MoveDir);
    }
}
