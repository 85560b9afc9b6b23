using System.Collections;

/// <summary>Cells without repetition, in the order in which they were added. The rules rely on that order.</summary>
public class GameBoardCells : IReadOnlyList<GameBoardCell>
{
    private readonly List<GameBoardCell> _cells = [];

    public int Count => _cells.Count;
    public GameBoardCell this[int index] => _cells[index];
    public IEnumerator<GameBoardCell> GetEnumerator() => _cells.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public bool Contains(GameBoardCell cell) => _cells.Contains(cell);
    public bool Overlaps(GameBoardCells other) => _cells.Exists(other.Contains);

    internal void Add(IEnumerable<GameBoardCell> cells)
    {
        foreach (var cell in cells)
        {
            if (!_cells.Contains(cell))
                _cells.Add(cell);
        }
    }
}

/// <summary>A booster that a match makes, with the cells of its shape.</summary>
public sealed class BoosterMatch : GameBoardCells
{
    public required BoosterType Type { get; init; }
}

/// <summary>A shape that was found in a match.</summary>
public sealed class BoosterShapeFound : GameBoardCells
{
    public required BoosterShapeData Shape { get; init; }
}

/// <summary>Tiles that leave the board together: runs of equal tiles that touch, or a booster that the player has moved.</summary>
public sealed class GameBoardMatch : GameBoardCells
{
    private readonly List<BoosterShapeFound> _foundBoosterShapes = [];
    private readonly List<(GameBoardCell At, BoosterMatch Booster)> _boosters = [];

    internal GameBoardMatch(IReadOnlyList<GameBoardCell> cells, bool canCombine = true, bool canShapeMatch = true)
    {
        (CanCombine, CanShapeMatch) = (canCombine, canShapeMatch);
        Add(cells);
        PrimaryCell = cells[0];
        if (!cells.All(cell => cell.X == cells[0].X) && !cells.All(cell => cell.Y == cells[0].Y))
            return;
        foreach (var cell in cells)
        {
            if ((cell.Tile?.LastMoveTime ?? 0) >= (PrimaryCell.Tile?.LastMoveTime ?? 0))
                PrimaryCell = cell;
        }
    }

    /// <summary>
    /// The centre of the match. In a straight run it is the tile that has moved last, and otherwise the cell from which the run was found.
    /// Boosters appear as near to it as their shapes allow.
    /// </summary>
    public GameBoardCell PrimaryCell { get; }

    /// <summary>The boosters that come of this match, with the cells that get them.</summary>
    public IReadOnlyList<(GameBoardCell At, BoosterMatch Booster)> Boosters => _boosters;

    /// <summary>Whether the match may be joined with others after the search.</summary>
    internal bool CanCombine { get; }
    internal bool CanShapeMatch { get; }

    internal void CombineMatches(GameBoardMatch other)
    {
        if (Overlaps(other))
            Add(other);
    }

    /// <summary>Looks for a shape in the match, beginning at the primary cell. A match can hold several.</summary>
    internal void FindBoosterShapeMatch(GameBoard board, BoosterShapeData shape)
    {
        // Most matches are too small for any shape.
        if (Array.TrueForAll(shape.Variations, variation => variation.Length > Count))
            return;
        foreach (var anchor in this.OrderBy(cell => Square(cell.X - PrimaryCell.X) + Square(cell.Y - PrimaryCell.Y)).ToList())
        {
            foreach (var variation in shape.Variations)
            {
                GameBoardCell?[] cells = [.. variation.Select(offset => board.GetCell(anchor.X + offset.X, anchor.Y + offset.Y))];
                if (!Array.TrueForAll(cells, cell => cell is not null && Contains(cell)))
                    continue;
                var found = new BoosterShapeFound { Shape = shape };
                found.Add(cells!);
                if (!IsFree(found))
                    continue;
                _foundBoosterShapes.Add(found);
                AddBooster(anchor, shape.BoosterType, found);
            }
        }
    }

    private static int Square(int number) => number * number;

    /// <summary>Two places of the same shape may share no cell. Different shapes may, but not two cells in a line.</summary>
    private bool IsFree(BoosterShapeFound found)
    {
        var shared = new GameBoardCells();
        foreach (var known in _foundBoosterShapes)
        {
            if (known.Shape == found.Shape && known.Overlaps(found))
                return false;
            shared.Add(known.Where(found.Contains));
        }
        return !AnyCellSameRowOrColumn(shared);
    }

    private static bool AnyCellSameRowOrColumn(GameBoardCells cells) =>
        cells.Any(one => cells.Any(other => one != other && (one.X == other.X || one.Y == other.Y)));

    /// <summary>If the cell has a booster already, the new one goes to the next free cell of the match in its row or column.</summary>
    private void AddBooster(GameBoardCell atCell, BoosterType boosterType, BoosterShapeFound cells)
    {
        bool IsTaken(GameBoardCell cell) => _boosters.Exists(known => known.At == cell);
        var place = !IsTaken(atCell) ? atCell
            : this.FirstOrDefault(cell => !IsTaken(cell) && atCell.GetCellConnection(Match3CellConnection.RowAndColumn).Contains(cell));
        if (place is null)
            return;
        var booster = new BoosterMatch { Type = boosterType };
        booster.Add(cells);
        _boosters.Add((place, booster));
    }
}
