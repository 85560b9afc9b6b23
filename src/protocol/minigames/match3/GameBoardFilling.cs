using MimicJava;

/// <summary>
/// Brings tiles onto the board. The order of the draws is part of the rules: client and server must draw the same numbers for the same things.
/// </summary>
internal sealed class GameBoardFilling(GameBoard board)
{
    // Whatever is placed in a level draws from a seed of its own. The words are fixed: client and server must agree.
    private const string EggSeed = "NEST", SpecialOrderSeed = "ORCHARDGUEST";

    private readonly List<int> _order = [];
    private readonly List<int> _columnDelays = [];
    private GameBoardSetup Setup => board.Setup;

    /// <summary>The kinds that the level allows, in a random order. Changed by the next call.</summary>
    public List<int> GetRandomSpawnOrder()
    {
        _order.Clear();
        for (int i = 0; i < Setup.SpawnTiles.Length; i++)
        {
            if (board.Watcher.CurrentLevelIndex >= Setup.SpawnTiles[i].FirstLevel - 1)
                _order.Add(i);
        }
        _order.JavaShuffle(board.Random);
        return _order;
    }

    /// <summary>Fills an empty board without making a match.</summary>
    public void Fill()
    {
        foreach (var cell in board.Cells)
        {
            foreach (int index in GetRandomSpawnOrder())
            {
                var kind = Setup.SpawnTiles[index];
                if (IsRun(cell, kind, 1, 0) || IsRun(cell, kind, 0, 1))
                    continue;
                board.PutTile(new GameBoardTile(kind), cell);
                break;
            }
        }
    }

    private bool IsRun(GameBoardCell cell, GameBoardTileKind kind, int x, int y) =>
        board.GetCell(cell.X - x, cell.Y - y)?.Tile?.Kind == kind && board.GetCell(cell.X - 2 * x, cell.Y - 2 * y)?.Tile?.Kind == kind;

    /// <summary>Lets all tiles fall, and fills the columns from above.</summary>
    /// <returns>The seconds until the last tile has landed.</returns>
    public float DropAndSpawnTiles()
    {
        _columnDelays.Clear();
        _columnDelays.AddRange([0, 1, 2, 3]);
        _columnDelays.JavaShuffle(board.Random);
        float end = 0;
        for (int x = 0; x < Setup.Width; x++)
        {
            float delay = _columnDelays[x % _columnDelays.Count] * Setup.DropDelayBetweenTiles;
            int empty = 0, moved = 0;
            for (int y = 0; y < Setup.Height; y++)
            {
                var cell = board.GetCell(x, y)!;
                if (cell.Tile is not { } tile)
                {
                    empty++;
                }
                else if (empty > 0)
                {
                    cell.Tile = null;
                    end = MathF.Max(end, Drop(tile, board.GetCell(x, y - empty)!, empty, delay + Setup.DropDelayBetweenTiles * moved++));
                }
            }
            for (int i = 0; i < empty; i++)
            {
                var target = board.GetCell(x, Setup.Height - empty + i)!;
                var tile = new GameBoardTile(Setup.SpawnTiles[GetRandomSpawnOrder()[0]]);
                board.Watcher.OnTileCreated(tile, target, cellsAbove: empty);
                end = MathF.Max(end, Drop(tile, target, empty, delay + Setup.DropDelayBetweenTiles * moved++));
            }
        }
        return end;
    }

    private float Drop(GameBoardTile tile, GameBoardCell cell, int cells, float delay)
    {
        float duration = Setup.TileDropSpeed * (MathF.Log(cells) + 1);
        board.SetMoved(tile, cell, duration, delay);
        tile.View?.DropToCell(cell, duration, delay);
        return duration + delay;
    }

    public void CreateEggTiles(int count) => Place(count, EggSeed, tile => board.AddHealth(tile, 1));

    public void CreateSpecialOrderTiles(int count) => Place(count, SpecialOrderSeed, tile =>
    {
        tile.Kind = Setup.SpecialOrder;
        tile.View?.ChangeToSpecialOrderTileType();
    });

    /// <summary>Changes ordinary tiles, row by row from the top. Rows that are not needed draw no numbers.</summary>
    private void Place(int count, string seed, Action<GameBoardTile> change)
    {
        board.Reseed($"{board.Watcher.CurrentLevelIndex}{seed}");
        for (int y = Setup.Height - 1; y >= 0 && count > 0; y--)
        {
            GameBoardCell[] row = [.. board.GetCell(0, y)!.GetCellConnection(Match3CellConnection.Row)];
            row.JavaShuffle(board.Random);
            foreach (var cell in row)
            {
                if (count > 0 && cell.Tile is { IsBoosted: false, Health: 0 } tile && tile.Kind != Setup.SpecialOrder)
                {
                    change(tile);
                    count--;
                }
            }
        }
    }
}
