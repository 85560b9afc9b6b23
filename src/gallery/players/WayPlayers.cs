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

/// <summary>Hops up whenever a log comes by, or at once.</summary>
public class RiverCrossPlayer : QuickGamePlayer
{
    /// <summary>Logs float this far during a hop.</summary>
    private const float Lead = 8;

    public override string Name => "RiverCross";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var river = (RiverCrossController)game;
        float x = ((Rect)river.player.Transform).AnchoredPosition.X;
        bool isMoment = river.playerRow == 1 || river.logRows[river.playerRow - 2].Any(log => log.Carries(x - Lead * log.Direction, 0));
        TapIf(Key.UpArrow, river.player.state != RiverCrossPlayerController.EPlayerState.MOVING && isMoment == wins);
    }
}

/// <summary>Looks ahead for a way between the carts, or walks on without looking.</summary>
public class RoadCrossPlayer : QuickGamePlayer
{
    /// <summary>The player decides again after this many steps of the game. A step of the hen takes less than that.</summary>
    private const int StepsPerMove = 12;
    private const int MostMoves = 80;

    /// <summary>The distance from the middle of a cart at which the hen is safe.</summary>
    private const float Clear = 118;

    private static readonly (int X, int Y, Key Key)[] _moves =
        [(0, 1, Key.UpArrow), (0, 0, Key.None), (-1, 0, Key.LeftArrow), (1, 0, Key.RightArrow), (0, -1, Key.DownArrow)];

    public override string Name => nameof(RoadCross);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var road = (RoadCross)game;
        if (!wins)
        {
            int row = RowOf(road);
            TapIf(Key.UpArrow, Clock.FrameCount % 20 == 0 && (row == road.numEnemyRows || road.enemyRows[row].Count == 0));
            return;
        }
        var next = road.IsMoving ? Key.None : Find(road);
        TapIf(next, next != Key.None);
    }

    private static Rect Hen(RoadCross road) => (Rect)road.player.Transform;

    private static int RowOf(RoadCross road) => (int)MathF.Round((road.finishLineY - Hen(road).AnchoredPosition.Y) / road.movementAmount);

    /// <summary>The first move of the shortest safe way.</summary>
    private static Key Find(RoadCross road)
    {
        float x = Hen(road).AnchoredPosition.X, half = road.movementAmount / 2;
        Queue<(int Row, int Side, int Time, Key First)> open = [];
        HashSet<(int, int, int)> known = [];
        open.Enqueue((RowOf(road), 0, 0, Key.None));
        while (open.TryDequeue(out var at))
        {
            if (at.Row < 0)
                return at.First;
            if (at.Time == MostMoves)
                continue;
            foreach (var (sideways, up, key) in _moves)
            {
                var (row, side, time) = (at.Row - up, at.Side + sideways, at.Time + 1);
                bool isSafe = row <= road.numEnemyRows && MathF.Abs(x + side * half - 625) < 560
                    && IsSafe(road, at.Row, x + at.Side * half, at.Time) && IsSafe(road, row, x + side * half, at.Time);
                if (isSafe && known.Add((row, side, time)))
                    open.Enqueue((row, side, time, at.Time == 0 ? key : at.First));
            }
        }
        return Key.None;
    }

    /// <summary>Whether no cart comes to a place during a move.</summary>
    private static bool IsSafe(RoadCross road, int row, float x, int time)
    {
        if (row < 0 || row >= road.numEnemyRows)
            return true;
        foreach (var cart in road.enemyRows[row])
        {
            var place = (Rect)cart.Transform;
            float whole = Hen(road).ParentRect!.Width + place.Width;
            for (int step = 0; step <= StepsPerMove; step += 4)
            {
                float at = place.AnchoredPosition.X + place.Width + road.DirectionOf(row) * road.enemySpeed * (time * StepsPerMove + step);
                at -= MathF.Floor(at / whole) * whole + place.Width / 2;
                if (MathF.Abs(at - x) < Clear)
                    return false;
            }
        }
        return true;
    }
}

/// <summary>Turns the snake when it has come as far as the warm stone, or never.</summary>
public class GuideSnakePlayer : QuickGamePlayer
{
    public override string Name => nameof(GuideSnake);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var wall = (GuideSnake)game;
        if (IsPressed)
            Hold();
        else if (wins && Vector2.Dot(wall.Target.AnchoredPosition - wall.HeadPosition, wall.MoveDir) <= 0)
            PressAt(wall.Target);
    }
}

/// <summary>Jumps when a plank is missing next, or never.</summary>
public class JumpGapsPlayer : QuickGamePlayer
{
    public override string Name => nameof(JumpGaps);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var ball = game.SceneObject.FindBelow("Ball")!;
        var place = ball.Get<SphereCollider>()!.Bounds;
        bool isRolling = MathF.Abs(ball.Get<RigidBody>()!.Velocity.Y) < 50;
        TapIf(Key.Space, wins && isRolling && Physics.At(new Vector2(place.Center.X + 30, place.Min.Y - 10), new Collider[1]) == 0);
    }
}

/// <summary>Presses the two keys of the snail in turn, or stays at the start.</summary>
public class RacePlayer : QuickGamePlayer
{
    public override string Name => "Race";

    public override void Play(QuickGamesBase game, bool wins)
    {
        if (wins)
            Hold(Clock.FrameCount % 2 == 0 ? Key.A : Key.D);
    }
}
