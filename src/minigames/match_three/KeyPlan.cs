/// <summary>
/// Decides where the pieces of the keys lie in <see cref="MatchThree"/>. Each key has three pieces in a line, and one of them has been moved
/// away.
/// </summary>
public static class KeyPlan
{
    /// <summary>On a small board, the lines of the first keys can block all others. Then everything is drawn again.</summary>
    private const int MostTries = 200;

    /// <summary>The first key is moved this far, and one more if there is room. Each further key is moved one less.</summary>
    private const int FirstDistance = 2;

    private static readonly (int X, int Y)[] _ways = [(0, -1), (1, 0), (0, 1), (-1, 0)];

    /// <param name="ordinary">The number of ordinary kinds. The kinds of the keys come after them.</param>
    /// <param name="moved">Gets the places of the pieces that were moved, in the order of the keys.</param>
    /// <returns>The kind at each row and column. 0 is free for an ordinary piece.</returns>
    public static int[][] Draw(int rows, int columns, int ordinary, int keys, List<(int X, int Y)> moved)
    {
        int[][]? plan = null;
        for (int i = 0; i < MostTries; i++)
        {
            List<(int X, int Y)> places = [];
            if (TryDraw(rows, columns, ordinary, keys, places) is not { } drawn)
                continue;
            plan = drawn;
            moved.Clear();
            moved.AddRange(places);
            // A key that could not be moved would lie open from the start.
            if (places.Count == keys)
                break;
        }
        return plan ?? NewPlan(rows, columns);
    }

    private static int[][] NewPlan(int rows, int columns) => [.. Enumerable.Range(0, rows).Select(_ => new int[columns])];

    private static int[][]? TryDraw(int rows, int columns, int ordinary, int keys, List<(int X, int Y)> moved)
    {
        int[][] plan = NewPlan(rows, columns);
        List<int> ys = [.. Enumerable.Range(0, rows)], xs = [.. Enumerable.Range(0, columns)];
        ys.Shuffle();
        xs.Shuffle();
        List<List<(int X, int Y)>> lines = [];
        for (int key = 0; key < keys; key++)
        {
            var (x, y) = (xs[key], ys[key]);
            int kind = ordinary + keys - 1 - key;
            plan[y][x] = kind;
            var free = _ways.Where(way => IsFree(plan, x + way.X, y + way.Y) && IsFree(plan, x + 2 * way.X, y + 2 * way.Y)).ToList();
            if (free.Count == 0)
                return null;
            var line = free[Rng.Range(0, free.Count)];
            lines.Add([(x, y), (x + line.X, y + line.Y), (x + 2 * line.X, y + 2 * line.Y)]);
            foreach (var place in lines[^1])
                plan[place.Y][place.X] = kind;
        }
        int distance = FirstDistance;
        foreach (var line in lines)
        {
            line.Shuffle();
            if (!Move(plan, line, distance + 1, moved))
                Move(plan, line, distance, moved);
            distance--;
        }
        return plan;
    }

    private static bool IsInside(int[][] plan, int x, int y) => y >= 0 && y < plan.Length && x >= 0 && x < plan[0].Length;
    private static bool IsFree(int[][] plan, int x, int y) => IsInside(plan, x, y) && plan[y][x] == 0;

    /// <summary>Moves one piece of a line away from the others, over any pieces between.</summary>
    private static bool Move(int[][] plan, List<(int X, int Y)> line, int distance, List<(int X, int Y)> moved)
    {
        if (distance <= 0)
            return false;
        foreach (var (x, y) in line)
        {
            int kind = plan[y][x];
            var free = _ways.Where(way => IsFree(plan, x + distance * way.X, y + distance * way.Y) && plan[y + way.Y][x + way.X] != kind).ToList();
            if (free.Count == 0)
                continue;
            var way = free[Rng.Range(0, free.Count)];
            var to = (X: x + distance * way.X, Y: y + distance * way.Y);
            (plan[y][x], plan[to.Y][to.X]) = (0, kind);
            moved.Add(to);
            return true;
        }
        return false;
    }
}
