/// <summary>Looks for tiles that leave the board: runs of three or more equal ones, and boosters that the player has moved.</summary>
internal sealed class GameBoardSearch(GameBoard board)
{
    /// <summary>
    /// Reused by each search, so a reader of Matches sees its content change with the next call.
    /// </summary>
    private readonly List<GameBoardMatch> _matches = [];

    public IReadOnlyList<GameBoardMatch> Matches => _matches;

    /// <param name="boostersCreatedForMove">Boosters that have come of joining others. The first match takes them.</param>
    public bool CheckBoardForMatches(List<GameBoardCell> boostersCreatedForMove)
    {
        _matches.Clear();
        if (board.CurrentMove is { MoveCombinesBoosters: true } joined)
        {
            // Without canCombine the match stays out of MergeFirstPair, but AddRun can still add
            // an overlapping run to it.
            AddMoved(joined.Cell2!, boostersCreatedForMove, canCombine: false);
        }
        else if (board.CurrentMove is { } move)
        {
            // Moved boosters come before the runs, so a run that touches one joins its match
            // instead of starting another.
            if (move.Cell1.Tile is { IsBoosted: true })
                AddMoved(move.Cell1, boostersCreatedForMove);
            if (move.Cell2?.Tile is { IsBoosted: true })
                AddMoved(move.Cell2, boostersCreatedForMove);
        }

        var delayed = new List<GameBoardCell>();
        // Each cell of a run finds that run again. Three equal tiles give three runs, which AddRun
        // folds into one match of three cells.
        foreach (var cell in board.Cells)
        {
            if (cell.Tile is not { } tile || tile.Kind == board.Setup.ColorBomb)
                continue;
            if (tile.Booster.IsDelayed())
                delayed.Add(cell);
            else if (FindMatch(cell) is { } run)
                AddRun(new GameBoardMatch(run));
        }
        // Twin troubles go off a second time when nothing else happens.
        if (_matches.Count == 0)
            _matches.AddRange(delayed.Select(static cell => new GameBoardMatch([cell])));
        MergeFirstPair();
        return _matches.Count > 0;
    }

    private void AddMoved(GameBoardCell cell, List<GameBoardCell> boostersCreatedForMove, bool canCombine = true)
    {
        // The primary cell is settled here from the moved cell alone, so the boosters added next
        // can't shift it. Clearing their list leaves nothing for a second moved booster.
        var match = new GameBoardMatch([cell], canCombine, canShapeMatch: canCombine);
        match.Add(boostersCreatedForMove);
        boostersCreatedForMove.Clear();
        _matches.Add(match);
    }

    private void AddRun(GameBoardMatch run)
    {
        // Only the first overlapping match takes the run. If the run links two matches, they now
        // share cells, and MergeFirstPair can join them.
        if (_matches.Find(run.Overlaps) is { } known)
            known.CombineMatches(run);
        else
            _matches.Add(run);
    }

    /// <summary>Joins two matches that have grown into each other. Others that overlap stay matches of their own.</summary>
    private void MergeFirstPair()
    {
        for (int i = 0; i < _matches.Count; i++)
        {
            for (int j = i + 1; j < _matches.Count; j++)
            {
                if (!_matches[i].CanCombine || !_matches[j].CanCombine || !_matches[i].Overlaps(_matches[j]))
                    continue;
                _matches[i].CombineMatches(_matches[j]);
                // Removing shifts the later indices, which does no harm because the method returns
                // at once.
                _matches.RemoveAt(j);
                return;
            }
        }
    }

    /// <summary>The tiles with which a tile forms a run. Null if there are fewer than three with it.</summary>
    private static List<GameBoardCell>? FindMatch(GameBoardCell cell)
    {
        if (!IsInRun(cell, out bool isVertical, out bool isHorizontal))
            return null;
        // The cell goes first because GameBoardMatch takes the first one as the centre of a bent
        // run. Only a direction with a full run adds cells: a single equal tile above a horizontal
        // run stays out.
        List<GameBoardCell> run = [cell];
        if (isVertical)
            AddEqual(cell, Match3CellConnection.North, Match3CellConnection.South, run);
        if (isHorizontal)
            AddEqual(cell, Match3CellConnection.East, Match3CellConnection.West, run);
        return run;
    }

    private static bool IsInRun(GameBoardCell cell, out bool isVertical, out bool isHorizontal)
    {
        (isVertical, isHorizontal) = (false, false);
        if (cell.Tile is not { CanMatch: true } tile || tile.Booster.IsDelayed())
            return false;
        // The cell itself isn't counted, so two others make three. One equal tile to the north and
        // one to the south are enough: 1 + 1 = 2.
        isVertical = CountEqual(cell, tile.Kind, Match3CellConnection.North) + CountEqual(cell, tile.Kind, Match3CellConnection.South) >= 2;
        isHorizontal = CountEqual(cell, tile.Kind, Match3CellConnection.East) + CountEqual(cell, tile.Kind, Match3CellConnection.West) >= 2;
        return isVertical || isHorizontal;
    }

    private static int CountEqual(GameBoardCell cell, GameBoardTileKind kind, Match3CellConnection direction)
    {
        int count = 0;
        foreach (var other in cell.Line(direction))
        {
            // An empty cell, an egg or another kind ends the count, so equal tiles behind a gap
            // don't belong to the run.
            if (other.Tile is not { CanMatch: true } tile || tile.Kind != kind)
                break;
            count++;
        }
        return count;
    }

    private static void AddEqual(GameBoardCell cell, Match3CellConnection one, Match3CellConnection other, List<GameBoardCell> run)
    {
        // Line runs from near to far, so its first cells are just the ones counted. The tile can't
        // be null here, as IsInRun has checked it.
        run.AddRange(cell.Line(one)[..CountEqual(cell, cell.Tile!.Kind, one)]);
        run.AddRange(cell.Line(other)[..CountEqual(cell, cell.Tile.Kind, other)]);
    }

    /// <summary>
    /// Tries the swap on the real cells and takes it back before returning, so nothing else may
    /// read the board in between. Testing these two cells is enough, because a new run must contain
    /// one of them. Boosters that would go off by being moved don't count here.
    /// </summary>
    public static bool WillSwapMakeMatch(GameBoardCell cell1, GameBoardCell cell2)
    {
        (cell1.Tile, cell2.Tile) = (cell2.Tile, cell1.Tile);
        bool isMatch = IsInRun(cell1, out _, out _) || IsInRun(cell2, out _, out _);
        (cell1.Tile, cell2.Tile) = (cell2.Tile, cell1.Tile);
        return isMatch;
    }
}
