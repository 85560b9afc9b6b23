using System.Globalization;
using MimicJava;

/// <summary>
/// The board of the match-3 game: swaps, matches, boosters, falling tiles and points. It knows neither pictures nor the network. Client and
/// server play every move on a board of their own, which come to the same result.
/// </summary>
public sealed class GameBoard
{
    private const string ScrambleSeed = "WHIRLWIND";
    private const float ScrambleTime = 0.66f;

    /// <summary>How often a level without a move is shuffled. If everything is eggs, shuffling never helps.</summary>
    private const int MostScrambles = 20;

    /// <summary>Seconds from the last removed tile until the others fall. With new boosters, they wait for the first part to appear.</summary>
    private const float PauseBeforeDrop = 0.33f, PauseBeforeBoosters = 0.15f;

    private readonly GameBoardCell[] _cells;
    private readonly GameBoardFilling _filling;
    private readonly GameBoardSearch _search;
    private readonly GameBoardBoosters _boosters;
    private readonly List<GameBoardMove> _availableMoves = [];

    /// <summary>The board's id in its usual form. All seeds begin with it.</summary>
    private string _seedText = "";

    /// <summary>The player has moved since the board has last been ready.</summary>
    private bool _isMove;

    /// <summary>How often the tiles may still be shuffled, if the level that begins has no move. During a level, it is 0.</summary>
    private int _scramblesLeft;

    public GameBoard(GameBoardSetup setup, IGameBoardWatcher watcher)
    {
        (Setup, Watcher) = (setup, watcher);
        _cells = [.. Enumerable.Range(0, setup.Width * setup.Height).Select(i => new GameBoardCell(i % setup.Width, i / setup.Width))];
        foreach (var cell in _cells)
            cell.Connect(this);
        (_filling, _search, _boosters) = (new GameBoardFilling(this), new GameBoardSearch(this), new GameBoardBoosters(this));
    }

    public GameBoardSetup Setup { get; }
    public GameBoardClock Clock { get; } = new();
    public JavaRandom Random { get; } = new(0);
    internal IGameBoardWatcher Watcher { get; }

    /// <summary>All cells, row by row from the lowest.</summary>
    public IReadOnlyList<GameBoardCell> Cells => _cells;

    /// <summary>Null outside the board.</summary>
    public GameBoardCell? GetCell(int x, int y) => (uint)x < Setup.Width && (uint)y < Setup.Height ? _cells[y * Setup.Width + x] : null;

    public GameBoardState BoardState { get; private set; }

    /// <summary>The board's id as the server has written it.</summary>
    public string GameBoardGuid { get; private set; } = "";

    /// <summary>The moves since the game has begun.</summary>
    public int MoveCount { get; private set; }

    /// <summary>The matches that the current move has made so far. Each brings more points than the one before.</summary>
    public int TurnMatchCount { get; private set; }

    public GameBoardMove? CurrentMove { get; private set; }

    /// <summary>What the player can do. The first move serves as a hint.</summary>
    public IReadOnlyList<GameBoardMove> AvailableMoves => _availableMoves;

    /// <summary>Builds the board that belongs to an id. The game begins with <see cref="BeginLevel"/>.</summary>
    /// <exception cref="FormatException">This is no id. The old board is still there.</exception>
    public void InitializeGameBoard(string gameBoardGuid)
    {
        string seedText = Guid.Parse(gameBoardGuid).ToString("D");
        Clear();
        (GameBoardGuid, _seedText, MoveCount) = (gameBoardGuid, seedText, 0);
        Reseed("");
        _filling.Fill();
        SetBoardState(GameBoardState.Init);
    }

    /// <summary>Replaces the tiles by those that the server has sent.</summary>
    /// <exception cref="FormatException">This is no board of this size. The old tiles are still there.</exception>
    public void ResetBoardFromSerializedString(int inMoveCount, string inSerializedGameBoardString)
    {
        var tiles = GameBoardBytes.Read(this, inSerializedGameBoardString);
        SetBoardFromTiles(tiles, inMoveCount, Random.Seed);
    }

    /// <summary>Puts other tiles onto the board, and goes on with them.</summary>
    /// <param name="tiles">Row by row from the lowest.</param>
    /// <param name="seed">The state of the generator.</param>
    public void SetBoardFromTiles(IReadOnlyList<GameBoardTile> tiles, int moveCount, long seed)
    {
        Clear();
        Random.SetSeed(seed, false);
        MoveCount = moveCount;
        for (int i = 0; i < _cells.Length; i++)
            PutTile(tiles[i], _cells[i]);
        SetBoardState(GameBoardState.Ready);
    }

    private void Clear()
    {
        Clock.Clear();
        (_isMove, _scramblesLeft) = (false, 0);
        foreach (var cell in _cells)
            cell.Tile = null;
        Watcher.OnBoardCleared();
    }

    /// <summary>The tiles as a text, for <see cref="ResetBoardFromSerializedString"/>.</summary>
    public string Serialize() => GameBoardBytes.Write(this);

    /// <summary>Identifies the board in its current state.</summary>
    public int CalculateBoardChecksum() => CalculateBoardChecksum(MoveCount);

    /// <param name="moveCount">A client counts its move before it calculates the checksum.</param>
    public int CalculateBoardChecksum(int moveCount) =>
        string.Create(CultureInfo.InvariantCulture, $"{Serialize()}{GameBoardGuid}{moveCount}").JavaHashCode();

    internal void Reseed(string more) => Random.SetSeed((_seedText + more).JavaHashCode(), true);

    public void SetBoardState(GameBoardState state)
    {
        BoardState = state;
        switch (state)
        {
            case GameBoardState.Ready:
                TurnMatchCount = 0;
                FindMoves();
                if (_availableMoves.Count > 0)
                {
                    _scramblesLeft = 0;
                    Watcher.OnReady();
                }
                else if (_scramblesLeft > 0)
                {
                    _scramblesLeft--;
                    Clock.Start(Scramble());
                }
                else
                {
                    SetBoardState(GameBoardState.OutOfMoves);
                }
                break;
            case GameBoardState.Matching when _search.CheckBoardForMatches(_boosters.CreatedForMove):
                Clock.Start(RemoveGameBoardMatches());
                break;
            case GameBoardState.Matching:
                SetBoardState(GameBoardState.Waiting);
                break;
            case GameBoardState.Dropping:
                Clock.Start(Drop());
                break;
            case GameBoardState.Waiting or GameBoardState.OutOfMoves:
                bool isMove = _isMove;
                _isMove = false;
                Watcher.OnGameBoardMoveComplete(isMove);
                break;
        }
    }

    /// <summary>The game goes on after a move.</summary>
    public void ReadyForNextMove()
    {
        if (BoardState == GameBoardState.Waiting)
            SetBoardState(GameBoardState.Ready);
    }

    /// <summary>Turns tiles into eggs. Call <see cref="BeginLevel"/> when everything is placed.</summary>
    public void CreateEggTiles(int count) => _filling.CreateEggTiles(count);

    /// <summary>Turns tiles into things that must reach the ground.</summary>
    public void CreateSpecialOrderTiles(int count) => _filling.CreateSpecialOrderTiles(count);

    /// <summary>Goes on after the tiles of a level were placed. If they have left no move, everything is shuffled until there is one.</summary>
    public void BeginLevel()
    {
        FindMoves();
        if (_availableMoves.Count == 0)
        {
            _scramblesLeft = MostScrambles - 1;
            ScrambleTiles();
        }
        else
        {
            SetBoardState(GameBoardState.Ready);
        }
    }

    private void FindMoves()
    {
        _availableMoves.Clear();
        CurrentMove = null;
        foreach (var cell in _cells)
        {
            if (!cell.CanBeSwapped)
                continue;
            if (CanActivateInPlace(cell))
                _availableMoves.Add(new GameBoardMove(cell, null));
            if (CanSwap(cell, cell.East))
                _availableMoves.Add(new GameBoardMove(cell, cell.East));
            if (CanSwap(cell, cell.North))
                _availableMoves.Add(new GameBoardMove(cell, cell.North));
        }
    }

    /// <summary>Colour bombs need a second tile.</summary>
    private bool CanActivateInPlace(GameBoardCell cell) => cell.Tile is { IsBoosted: true } tile && tile.Kind != Setup.ColorBomb;

    private bool CanSwap(GameBoardCell cell, GameBoardCell? other) => other is { CanBeSwapped: true }
        && (cell.Tile!.IsBoosted || other.Tile!.IsBoosted || GameBoardSearch.WillSwapMakeMatch(cell, other));

    /// <summary>The player drags a tile towards a neighbour.</summary>
    public void MoveCellTile(GameBoardCell cell, int x, int y)
    {
        if (BoardState != GameBoardState.Ready || !cell.CanBeSwapped || GetCell(cell.X + x, cell.Y + y) is not { Tile: not null } other)
            return;
        var move = new GameBoardMove(cell, other);
        if (_availableMoves.Contains(move))
            DoMove(move);
        else
            Clock.Start(RefuseMove(move));
    }

    /// <summary>The player taps a booster.</summary>
    public void ActivateCellInPlace(GameBoardCell cell)
    {
        if (BoardState == GameBoardState.Ready && cell.CanBeSwapped && CanActivateInPlace(cell))
            DoMove(new GameBoardMove(cell, null));
    }

    private IEnumerator<GameBoardClock.Wait> RefuseMove(GameBoardMove move)
    {
        SetBoardState(GameBoardState.Swapping);
        Watcher.OnSwapping();
        Watcher.OnMoveRefused(move);
        yield return Clock.Seconds(2 * Setup.TileSwapSpeed);
        SetBoardState(GameBoardState.Ready);
    }

    /// <summary>Plays one of the <see cref="AvailableMoves"/>. The order of its cells matters.</summary>
    public void DoMove(GameBoardMove move)
    {
        MoveCount++;
        Reseed(string.Create(CultureInfo.InvariantCulture, $"{MoveCount}{move.Cell1}{move.Cell2}"));
        bool combines = move.Cell1.Tile!.IsBoosted && move.Cell2?.Tile!.IsBoosted == true;
        CurrentMove = move = new GameBoardMove(move.Cell1, move.Cell2) { MoveCombinesBoosters = combines };
        (TurnMatchCount, _isMove) = (0, true);
        Watcher.SendGameBoardMove(move);
        if (move.Cell2 is null)
            SetBoardState(GameBoardState.Matching);
        else
            Clock.Start(combines ? _boosters.Combine(move.Cell1, move.Cell2) : Swap(move.Cell1, move.Cell2));
    }

    private IEnumerator<GameBoardClock.Wait> Swap(GameBoardCell one, GameBoardCell other)
    {
        var (first, second) = (one.Tile!, other.Tile!);
        MoveTile(first, other, Setup.TileSwapSpeed);
        MoveTile(second, one, Setup.TileSwapSpeed);
        SetBoardState(GameBoardState.Swapping);
        Watcher.OnSwapping();
        yield return Clock.Seconds(Setup.TileSwapSpeed);
        SetBoardState(GameBoardState.Matching);
    }

    internal void MoveTile(GameBoardTile tile, GameBoardCell cell, float duration)
    {
        SetMoved(tile, cell, duration, 0);
        tile.View?.MoveToCell(cell, duration);
    }

    internal void SetMoved(GameBoardTile tile, GameBoardCell cell, float duration, float delay)
    {
        cell.Tile = tile;
        // Boosters appear on the tile with the highest time, so the sum must be rounded alike on all machines.
        tile.LastMoveTime = MoveCount + MoveCount + duration + delay;
    }

    /// <summary>The dizzy bird shuffles all tiles. That is no move.</summary>
    public void ScrambleTiles()
    {
        Reseed(string.Create(CultureInfo.InvariantCulture, $"{MoveCount}{ScrambleSeed}"));
        Clock.Start(Scramble());
    }

    private IEnumerator<GameBoardClock.Wait> Scramble()
    {
        SetBoardState(GameBoardState.Swapping);
        GameBoardCell[] columns = [.. _cells.OrderBy(static cell => cell.X)];
        GameBoardTile[] tiles = [.. columns.Select(static cell => cell.Tile).OfType<GameBoardTile>()];
        tiles.JavaShuffle(Random);
        for (int i = 0; i < columns.Length; i++)
        {
            columns[i].Tile = null;
            if (i < tiles.Length)
                MoveTile(tiles[i], columns[i], ScrambleTime);
        }
        Watcher.OnScramble();
        yield return Clock.Seconds(ScrambleTime);
        SetBoardState(GameBoardState.Matching);
    }

    private IEnumerator<GameBoardClock.Wait> RemoveGameBoardMatches()
    {
        _boosters.Begin();
        var removals = new List<GameBoardClock.Run>();
        foreach (var match in _search.Matches)
        {
            TurnMatchCount++;
            if (match.CanShapeMatch)
            {
                foreach (var shape in Setup.BoosterShapes)
                    match.FindBoosterShapeMatch(this, shape);
            }
            _boosters.Prepare(match);
            Watcher.OnMatchMade(match);
            bool isRun = match.Count > 2;
            if (isRun)
            {
                int points = (match.Boosters.Count + 1) * TurnMatchCount * Setup.BaseMatch3Score;
                Watcher.OnPointsShown(points, match.PrimaryCell, match.PrimaryCell.Tile, isMatch: true);
                Watcher.OnScored(points);
            }
            removals.Add(Clock.Start(RemoveCellsInMatch(match, isRun)));
        }
        yield return GameBoardClock.Ends(removals);

        bool hasExploded = _boosters.HasActivated;
        yield return GameBoardClock.Ends([Clock.Start(_boosters.GoOff())]);
        float pause = !hasExploded && _boosters.HasNew ? PauseBeforeBoosters : 0;
        yield return Clock.Seconds(pause);
        _boosters.PlaceNew();
        CurrentMove = null;
        yield return Clock.Seconds(PauseBeforeDrop - pause);
        SetBoardState(GameBoardState.Dropping);
    }

    /// <summary>Removes one tile each frame. Boosters go off afterwards.</summary>
    private IEnumerator<GameBoardClock.Wait> RemoveCellsInMatch(GameBoardMatch match, bool attackNeighbors)
    {
        foreach (var cell in match)
        {
            if (cell.Tile is { IsBoosted: true } tile)
                _boosters.Queue(cell, tile);
            OnCellMatched(cell, attackNeighbors);
            yield return Clock.Frames(1);
        }
    }

    /// <summary>A match or booster hits a cell. An egg there loses a shell. Any other tile leaves the cell.</summary>
    internal void OnCellMatched(GameBoardCell cell, bool attackNeighbors = false, bool clearedByPeacock = false)
    {
        if (cell.Tile is not { } tile)
            return;
        tile.View?.OnTileMatched(clearedByPeacock);
        if (tile.Health > 0)
        {
            AddHealth(tile, -1);
            return;
        }
        cell.Tile = null;
        if (!tile.IsBoosted)
            Watcher.OnTileRemoved(tile.Kind);
        if (!attackNeighbors)
            return;
        foreach (var neighbor in cell.GetCellConnection(Match3CellConnection.CardinalNeighbors))
        {
            if (neighbor.Tile is { Health: > 0 } egg)
                AddHealth(egg, -1);
        }
    }

    internal void AddHealth(GameBoardTile tile, int amount)
    {
        int before = tile.Health;
        tile.Health = Math.Max(0, before + amount);
        tile.View?.OnHealthChanged(before);
        if (before > 0 && tile.Health == 0)
            Watcher.OnBlockerRemoved(tile.Kind);
    }

    internal void PutTile(GameBoardTile tile, GameBoardCell cell)
    {
        cell.Tile = tile;
        Watcher.OnTileCreated(tile, cell, cellsAbove: 0);
    }

    /// <summary>Lets the tiles fall, and fills the board from above. Things that reach the lowest row leave it, and the others fall again.</summary>
    private IEnumerator<GameBoardClock.Wait> Drop()
    {
        yield return Clock.Seconds(_filling.DropAndSpawnTiles());
        SetBoardState(RemoveSpecialOrderTiles() ? GameBoardState.Dropping : GameBoardState.Matching);
    }

    private bool RemoveSpecialOrderTiles()
    {
        bool isAny = false;
        foreach (var cell in _cells[0].GetCellConnection(Match3CellConnection.Row))
        {
            if (cell.Tile?.Kind != Setup.SpecialOrder)
                continue;
            isAny = true;
            OnCellMatched(cell);
            Watcher.OnSpecialOrderTileRemoved();
        }
        return isAny;
    }
}
