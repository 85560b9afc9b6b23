/// <summary>Walks the only way through the maze.</summary>
public class MazePlayer : QuickGamePlayer
{
    private static readonly (int X, int Y, Key Key)[] _ways =
        [(0, -1, Key.UpArrow), (1, 0, Key.RightArrow), (0, 1, Key.DownArrow), (-1, 0, Key.LeftArrow)];

    public override string Name => "Maze";
    public override bool CanLose => false;

    public override void Play(QuickGamesBase game, bool wins)
    {
        var maze = (MazeController)game;
        int side = Find(maze, maze.playerX, maze.playerY, from: 0);
        if (side > 0)
            TapIf(_ways[side - 1].Key, Clock.FrameCount % 2 == 0);
    }

    /// <summary>The side that leads to the goal. 0 if none does.</summary>
    private static int Find(MazeController maze, int x, int y, int from)
    {
        for (int side = 1; side <= 4; side++)
        {
            if (side == from || !maze.cellControllers[y][x].CanExit(side))
                continue;
            var (dx, dy, _) = _ways[side - 1];
            if ((x + dx, y + dy) == (maze.goalX, maze.goalY) || Find(maze, x + dx, y + dy, (side + 1) % 4 + 1) > 0)
                return side;
        }
        return 0;
    }
}

/// <summary>Holds the torch where an ember lies, or lets it burn down.</summary>
public class LeadMothPlayer : QuickGamePlayer
{
    public override string Name => nameof(LeadMoth);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var night = (LeadMoth)game;
        if (wins && night.PlacedEmbers is [var next, ..])
            PressAt(next);
    }
}
