/// <summary>A place on a board of the builders' yard.</summary>
public readonly record struct BuildersFollyCell(int Column, int Row)
{
    public bool IsBeside(BuildersFollyCell other) => Math.Abs(Column - other.Column) + Math.Abs(Row - other.Row) == 1;
}

/// <summary>
/// The stations and paths that a player has laid for the workers. The client sends them with its results, so that the server can check these.
/// </summary>
public sealed class BuildersFollyPlan
{
    public const string Command = "plan";

    private const string StationMark = "s", PathMark = "p";

    /// <summary>The least seconds that a worker needs for one cell, if the player lets them hurry.</summary>
    private const float ShortestStep = 0.25f;

    /// <param name="Kind">The station's place in the game's list.</param>
    /// <param name="Option">Which of several products it makes.</param>
    /// <param name="Dye">The number of the colour that a dyer uses.</param>
    public sealed record Station(int Kind, int Option, int Dye, List<BuildersFollyCell> Cells);

    public List<Station> Stations { get; } = [];

    /// <summary>The way of each worker. It begins in a cell of a material or station, and ends in one of a station or cart.</summary>
    public List<List<BuildersFollyCell>> Paths { get; } = [];

    /// <summary>
    /// The least seconds that the longest path takes. Its first and last cells lie in materials and stations, so nobody walks them.
    /// </summary>
    public float ShortestRun => Paths.Count == 0 ? 0 : ShortestStep * Math.Max(1, Paths.Max(static path => path.Count) - 3);

    public string[] Write() =>
    [
        Command,
        .. Stations.Select(static station => Join(StationMark, [station.Kind, station.Option, station.Dye], station.Cells)),
        .. Paths.Select(static path => Join(PathMark, [], path)),
    ];

    private static string Join(string mark, int[] numbers, List<BuildersFollyCell> cells) => string.Join(',',
        [mark, .. numbers.Select(static number => $"{number}"), .. cells.Select(static cell => $"{cell.Column},{cell.Row}")]);

    /// <returns>Null if the words are no plan.</returns>
    public static BuildersFollyPlan? Read(ReadOnlySpan<string> words)
    {
        var plan = new BuildersFollyPlan();
        foreach (string word in words)
        {
            string[] parts = word.Split(',');
            int[] numbers = new int[parts.Length - 1];
            for (int i = 0; i < numbers.Length; i++)
            {
                if (!int.TryParse(parts[i + 1], out numbers[i]))
                    return null;
            }
            if (parts[0] == StationMark && numbers.Length >= 3 && numbers.Length % 2 == 1)
                plan.Stations.Add(new Station(numbers[0], numbers[1], numbers[2], Cells(numbers[3..])));
            else if (parts[0] == PathMark && numbers.Length % 2 == 0)
                plan.Paths.Add(Cells(numbers));
            else
                return null;
        }
        return plan;
    }

    private static List<BuildersFollyCell> Cells(int[] numbers) =>
        [.. numbers.Chunk(2).Select(static cell => new BuildersFollyCell(cell[0], cell[1]))];
}
