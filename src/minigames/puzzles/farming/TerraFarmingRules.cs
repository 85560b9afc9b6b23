using EBlockGroupType = World_Challenge.Casual_Game.Terra_Farming.TerrafarmingBlockGroup.EBlockGroupType;
using EDirections = World_Challenge.Casual_Game.Terra_Farming.TerrafarmingBlockGroup.EDirections;

namespace World_Challenge.Casual_Game.Terra_Farming;

/// <summary>
/// The rules of terra farming. Blocks of one element that touch are a group. A block that joins a group scores the values of all its cells. A full
/// meter brings a collector, which takes in the group that it is placed at.
/// </summary>
public sealed class TerraFarmingRules
{
    public const int Elements = 3;

    private static readonly int[] _lines = [4, 5, 6, 7, 6, 5, 4];

    /// <summary>The way to the neighbour at each side, in places of <see cref="TerraCell"/>.</summary>
    private static readonly (int Across, int Up)[] _sides = [(0, -2), (1, -1), (1, 1), (0, 2), (-1, 1), (-1, -1)];

    /// <summary>The ways from the first block to the second, and from there to the third.</summary>
    private static readonly EDirections[][] _shapes =
    [
        [], [EDirections.VERTICAL_DOWN], [EDirections.SLANT_UP], [EDirections.SLANT_DOWN],
        [EDirections.VERTICAL_UP, EDirections.VERTICAL_UP], [EDirections.SLANT_UP, EDirections.SLANT_UP],
        [EDirections.SLANT_DOWN, EDirections.SLANT_DOWN], [EDirections.SLANT_UP, EDirections.SLANT_DOWN],
        [EDirections.SLANT_DOWN, EDirections.SLANT_UP], [EDirections.VERTICAL_UP, EDirections.SLANT_UP],
        [EDirections.SLANT_DOWN, EDirections.VERTICAL_DOWN], [EDirections.VERTICAL_DOWN, EDirections.SLANT_DOWN],
        [EDirections.SLANT_UP, EDirections.VERTICAL_UP], [EDirections.VERTICAL_UP, EDirections.SLANT_DOWN],
        [EDirections.SLANT_UP, EDirections.VERTICAL_DOWN],
    ];

    private sealed record Group(int Element, List<TerraCell> Cells);

    private readonly Dictionary<(int, int), TerraCell> _byPlace;
    private readonly List<Group> _groups = [];
    private readonly Queue<int> _collectors = new();
    private readonly IReadOnlyList<int> _thresholds;

    /// <param name="thresholds">How full a meter gets before it brings its first collector, its second and so on. The last one stays.</param>
    public TerraFarmingRules(IReadOnlyList<int> thresholds)
    {
        _thresholds = thresholds;
        Cells = [.. _lines.SelectMany((length, row) => Enumerable.Range(0, length).Select(column => new TerraCell(row, column)))];
        _byPlace = Cells.ToDictionary(static cell => cell.Place);
    }

    /// <summary>All 37 cells, line by line.</summary>
    public IReadOnlyList<TerraCell> Cells { get; }

    /// <summary>What is in the meter of each element.</summary>
    public int[] Scores { get; } = new int[Elements];

    /// <summary>How many collectors each element has brought.</summary>
    public int[] Levels { get; } = new int[Elements];
    public int TotalScore { get; private set; }

    public int ThresholdOf(int element) => _thresholds[Math.Min(Levels[element], _thresholds.Count - 1)];

    /// <summary>The side of one cell that faces another, or -1 if they don't touch. 0 is down, and the others follow counter-clockwise.</summary>
    public static int SideTowards(TerraCell from, TerraCell to) =>
        Array.IndexOf(_sides, (to.Place.Across - from.Place.Across, to.Place.Up - from.Place.Up));

    /// <summary>The places of a shape's blocks, relative to the first one.</summary>
    public static List<(int Across, int Up)> PlacesOf(EBlockGroupType shape)
    {
        List<(int Across, int Up)> places = [(0, 0)];
        foreach (var direction in _shapes[shape - EBlockGroupType.SINGLE])
        {
            var (across, up) = StepOf(direction);
            places.Add((places[^1].Across + across, places[^1].Up + up));
        }
        return places;
    }

    public static (int Across, int Up) StepOf(EDirections direction) => direction switch
    {
        EDirections.VERTICAL_UP => (0, 2),
        EDirections.VERTICAL_DOWN => (0, -2),
        EDirections.SLANT_UP => (1, 1),
        _ => (1, -1),
    };

    /// <summary>The cells of a shape whose first block lies on a cell. Null if one of them is not on the board.</summary>
    public List<TerraCell>? CellsOf(EBlockGroupType shape, TerraCell first)
    {
        var cells = new List<TerraCell>();
        foreach (var (across, up) in PlacesOf(shape))
        {
            if (!_byPlace.TryGetValue((first.Place.Across + across, first.Place.Up + up), out var cell))
                return null;
            cells.Add(cell);
        }
        return cells;
    }

    /// <summary>Whether a shape fits anywhere on the free cells.</summary>
    public bool Fits(EBlockGroupType shape) => Cells.Any(first => CellsOf(shape, first) is { } cells && cells.TrueForAll(static cell => cell.IsFree));

    /// <summary>Puts blocks on free cells, and counts what they bring.</summary>
    /// <param name="blocks">The cells and the elements, the first block first.</param>
    /// <param name="isCollector">The only block is a collector.</param>
    public TerraTurn Place(IReadOnlyList<(TerraCell Cell, int Element)> blocks, bool isCollector)
    {
        var turn = new TerraTurn();
        for (int i = blocks.Count - 1; i >= 0; i--)
        {
            var (cell, element) = blocks[i];
            (cell.IsOccupied, cell.Element, cell.Value) = (true, element, 1);
            if (Join(cell) is not { } group)
                _groups.Add(new Group(element, [cell]));
            else if (isCollector)
                Harvest(cell, group, turn);
            else
            {
                turn.Matched++;
                turn.Scores[element] += group.Cells.Sum(static one => one.Value);
                turn.Scored.Add((element, Ripple(blocks[0].Cell, group.Cells)));
            }
        }
        if (!isCollector)
            Count(turn);
        return turn;
    }

    /// <summary>Adds a cell to the groups of its element that it touches. They become one.</summary>
    private Group? Join(TerraCell cell)
    {
        Group? joined = null;
        for (int i = 0; i < _groups.Count; i++)
        {
            var group = _groups[i];
            if (group.Element != cell.Element || !group.Cells.Exists(other => SideTowards(cell, other) >= 0))
                continue;
            if (joined is null)
            {
                joined = group;
                continue;
            }
            joined.Cells.AddRange(Enumerable.Reverse(group.Cells));
            _groups.RemoveAt(i--);
        }
        joined?.Cells.Add(cell);
        return joined;
    }

    /// <summary>How many steps each cell of a group is away from the first block. That far its effect is delayed.</summary>
    private static List<(TerraCell Cell, int Delay)> Ripple(TerraCell first, List<TerraCell> cells)
    {
        var found = new List<(TerraCell Cell, int Delay)> { (first, 0) };
        for (int i = 0; i < found.Count; i++)
        {
            var (from, delay) = found[i];
            found.AddRange(cells.Where(cell => SideTowards(from, cell) >= 0 && !found.Exists(known => known.Cell == cell))
                .Select(cell => (cell, delay + 1)).ToList());
        }
        return [.. cells.Select(cell => (cell, found.Find(known => known.Cell == cell).Delay))];
    }

    private void Harvest(TerraCell collector, Group group, TerraTurn turn)
    {
        turn.Harvested.AddRange(Ripple(collector, group.Cells).Where(one => one.Cell != collector));
        collector.Value = turn.Harvested.Sum(static one => one.Cell.Value);
        foreach (var (cell, _) in turn.Harvested)
            cell.IsHarvested = true;
        group.Cells.RemoveAll(cell => cell != collector);
    }

    /// <summary>The block of a harvested cell has left, so another one can be placed there.</summary>
    public static void Clear(TerraCell cell) => (cell.IsOccupied, cell.IsHarvested, cell.Value) = (false, false, 1);

    private void Count(TerraTurn turn)
    {
        turn.Multiplier = turn.Matched switch { 3 => 4, 2 => 2, _ => 1 };
        for (int element = Elements - 1; element >= 0; element--)
        {
            if (turn.Scores[element] == 0)
                continue;
            int score = turn.Scores[element] *= turn.Multiplier;
            TotalScore += score;
            Scores[element] += score;
            int threshold = ThresholdOf(element);
            if (Scores[element] < threshold)
                continue;
            Scores[element] -= threshold;
            Levels[element]++;
            turn.HasEarned[element] = true;
            _collectors.Enqueue(element);
        }
    }

    /// <summary>The element of the collector that is dealt next, or -1 if none waits.</summary>
    public int TakeCollector() => _collectors.TryDequeue(out int element) ? element : -1;
}

/// <summary>What a placement has brought.</summary>
public sealed class TerraTurn
{
    /// <summary>The number of blocks that have joined a group.</summary>
    public int Matched { get; set; }
    public int Multiplier { get; set; } = 1;
    public int[] Scores { get; } = new int[TerraFarmingRules.Elements];

    /// <summary>The elements whose meter was filled.</summary>
    public bool[] HasEarned { get; } = new bool[TerraFarmingRules.Elements];

    /// <summary>The groups that were joined: their cells, and how many steps each is away from the first block.</summary>
    public List<(int Element, List<(TerraCell Cell, int Delay)> Cells)> Scored { get; } = [];

    /// <summary>What a collector has taken in.</summary>
    public List<(TerraCell Cell, int Delay)> Harvested { get; } = [];
}
