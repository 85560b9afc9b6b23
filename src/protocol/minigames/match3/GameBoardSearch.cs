/// <summary>Looks for tiles that leave the board: runs of three or more equal ones, and boosters that the player has moved.</summary>
internal sealed class GameBoardSearch(GameBoard board)
{
    private readonly List<GameBoardMatch> _matches = [];

    public IReadOnlyList<GameBoardMatch> Matches => _matches;

    /// <param name="boostersCreatedForMove">Boosters that have come of joining others. The first match takes them.</param>
    public bool CheckBoardForMatches(List<GameBoardCell> boostersCreatedForMove)
    {
        _matches.Clear();
        if (board.CurrentMove is { MoveCombinesBoosters: true } joined)
        {
            AddMoved(joined.Cell2!, boostersCreatedForMove, canCombine: false);
        }
        else if (board.CurrentMove is { } move)
        {
            if (move.Cell1.Tile is { IsBoosted: true })
                AddMoved(move.Cell1, boostersCreatedForMove);
            if (move.Cell2?.Tile is { IsBoosted: true })
                AddMoved(move.Cell2, boostersCreatedForMove);
        }

        var delayed = new List<GameBoardCell>();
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
        var match = new GameBoardMatch([cell], canCombine, canShapeMatch: canCombine);
        match.Add(boostersCreatedForMove);
        boostersCreatedForMove.Clear();
        _matches.Add(match);
    }

    private void AddRun(GameBoardMatch run)
    {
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
                _matches.RemoveAt(j);
                return;
            }
        }
    }

    /// <summary>The tiles with which a tile forms a run. Null if there are fewer than three with it.</summary>
    private static List<GameBoardCell>? FindMatch(GameBoardCell cell)
    {
        if (cell.Tile is not { CanMatch: true } tile || tile.Booster.IsDelayed())
            return null;
        List<GameBoardCell> vertical = [.. Equal(cell, tile.Kind, Match3CellConnection.North), .. Equal(cell, tile.Kind, Match3CellConnection.South)];
        List<GameBoardCell> horizontal = [.. Equal(cell, tile.Kind, Match3CellConnection.East), .. Equal(cell, tile.Kind, Match3CellConnection.West)];
        if (vertical.Count < 2 && horizontal.Count < 2)
            return null;
        return [cell, .. vertical.Count < 2 ? [] : vertical, .. horizontal.Count < 2 ? [] : horizontal];
    }

    private static IEnumerable<GameBoardCell> Equal(GameBoardCell cell, GameBoardTileKind kind, Match3CellConnection direction) =>
        cell.GetCellConnection(direction).TakeWhile(other => other.Tile is { CanMatch: true } tile && tile.Kind == kind);

    public bool WillSwapMakeMatch(GameBoardCell cell1, GameBoardCell cell2)
    {
        (cell1.Tile, cell2.Tile) = (cell2.Tile, cell1.Tile);
        bool isMatch = FindMatch(cell1) is not null || FindMatch(cell2) is not null;
        (cell1.Tile, cell2.Tile) = (cell2.Tile, cell1.Tile);
        return isMatch;
    }
}
