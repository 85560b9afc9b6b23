/// <summary>
/// The board in the scene. The rules are those of <see cref="GameBoard"/>, which the server plays as well. This class gives them the time,
/// the player's moves and a view of each tile, and passes on what happens.
/// </summary>
public class Match3GameBoard : BehaviourBase, IGameBoardWatcher
{
    public Match3Grid grid;
    public Match3GridCamera gridCamera;
    public Match3GridMask? gridMask;
    public Match3Tile tilePrefab;
    public Match3Effects effects;
    public Match3DebugUtils? match3DebugUtils;

    /// <summary>The looks of the ordinary kinds.</summary>
    public List<Match3TileType> spawnTiles = [];
    public Match3TileType colorBombTileType;

    /// <summary>The looks of the things that must reach the ground. They count as one kind.</summary>
    public List<Match3TileType> specialOrderTiles = [];

    private readonly List<Match3Tile> _tiles = [];
    private GameBoard _board = null!;
    private float _time;

    private static Match3Game? Game => Match3Game.instance;

    /// <summary>The board as the rules know it.</summary>
    public GameBoard Board => _board;
    public GameBoardState BoardState => _board.BoardState;
    public int CurrentLevelIndex => Game.OrNull()?.CurrentLevelIndex ?? 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        _board = new GameBoard(GameBoardSetup.Orchard, this);
        grid.BuildGrid(_board);
        gridCamera.SetTargetGrid(grid);
        gridMask.OrNull()?.UpdateMask();
    }

    protected override void OnUpdate()
    {
        _time += Clock.DeltaTime;
        for (; _time >= GameBoardClock.FrameTime; _time -= GameBoardClock.FrameTime)
            _board.Clock.Tick();
    }

    /// <summary>Builds a new board.</summary>
    /// <param name="gameBoardGuid">The id by which the server knows the board. Without one, it is any board.</param>
    public void InitializeGameBoard(string? gameBoardGuid = null) => _board.InitializeGameBoard(gameBoardGuid ?? $"{Guid.NewGuid()}");

    public void MoveCellTile(Match3Cell cell, Vector2 direction) => _board.MoveCellTile(cell.cell, (int)direction.X, (int)direction.Y);
    public void ActivateCellInPlace(Match3Cell cell) => _board.ActivateCellInPlace(cell.cell);

    /// <summary>Shows the player a move. If it is a tap on a booster, only that tile moves.</summary>
    public void ShowHint()
    {
        if (BoardState != GameBoardState.Ready || _board.AvailableMoves is not [var move, ..])
            return;
        bool isUpright = move.Cell2 is null || move.Cell1.X == move.Cell2.X;
        (move.Cell1.Tile?.View as Match3Tile)?.ShowHint(isUpright);
        (move.Cell2?.Tile?.View as Match3Tile)?.ShowHint(isUpright);
    }

    public Match3TileType TypeOf(GameBoardTileKind kind) => kind == _board.Setup.ColorBomb ? colorBombTileType
        : kind == _board.Setup.SpecialOrder ? specialOrderTiles.GetRandom()! : spawnTiles.Find(type => type.typeValueOnServer == kind.Value)!;

    void IGameBoardWatcher.SendGameBoardMove(GameBoardMove inMove)
    {
        Match3Tile.EndHint();
        match3DebugUtils.OrNull()?.PushBoardState(_board);
        Game.OrNull()?.SendGameBoardMove(inMove);
    }

    void IGameBoardWatcher.OnGameBoardMoveComplete(bool isMove)
    {
        // The server's board replaces the one that the move has led to, and the move is counted in it.
        if (Game.OrNull() is { WaitingSyncClient: true } game)
            game.HandleSyncClient();
        else
            Game.OrNull()?.OnGameBoardMoveComplete(isMove);
    }

    void IGameBoardWatcher.OnBoardCleared()
    {
        foreach (var tile in _tiles)
            tile.OrNull()?.SceneObject.Destroy();
        _tiles.Clear();
    }

    void IGameBoardWatcher.OnTileCreated(GameBoardTile tile, GameBoardCell cell, int cellsAbove)
    {
        var view = tilePrefab.SceneObject.Copy(grid.SceneObject, active: true).Get<Match3Tile>()!;
        view.Transform.LocalPosition = grid.GridPosToLocalPos(cell.X, cell.Y + cellsAbove);
        tile.View = view;
        _tiles.Add(view);
        view.Setup(tile, this);
    }

    void IGameBoardWatcher.OnReady()
    {
        // The server's board has arrived while the client refused a move.
        if (Game.OrNull() is { WaitingSyncClient: true } game)
        {
            game.HandleSyncClient();
            return;
        }
        // Removed tiles shrink and destroy themselves. None may stay behind.
        foreach (var tile in _tiles)
        {
            if (tile.Exists() && !_board.Cells.Any(cell => cell.Tile == tile.Tile))
                tile.SceneObject.Destroy();
        }
        _tiles.RemoveAll(tile => !tile.Exists());
    }

    /// <summary>Eggs don't move: the other tile bumps into them.</summary>
    void IGameBoardWatcher.OnMoveRefused(GameBoardMove move)
    {
        const float Bump = 0.4f;
        var (one, other) = (move.Cell1, move.Cell2!);
        float duration = _board.Setup.TileSwapSpeed;
        var way = grid.GridPosToLocalPos(other.X, other.Y) - grid.GridPosToLocalPos(one.X, one.Y);
        float share = one.CanBeSwapped && other.CanBeSwapped ? 1 : Bump;
        if (one.CanBeSwapped)
            (one.Tile!.View as Match3Tile)?.MoveBlocked(way * share, duration);
        if (other.CanBeSwapped)
            (other.Tile!.View as Match3Tile)?.MoveBlocked(way * -share, duration);
        if (share == 1)
            this.DoAfterWait(duration, Match3Audio.PlaySwapBack);
    }

    void IGameBoardWatcher.OnSwapping() => Match3Audio.PlaySwapping();
    void IGameBoardWatcher.OnMatchMade(GameBoardMatch match) => Match3Audio.PlayMatchMade();
    void IGameBoardWatcher.OnBoostersCombined() => Match3Audio.PlayBoosterCombined();

    void IGameBoardWatcher.OnScramble()
    {
        Match3Tile.EndHint();
        Match3Audio.PlayDizzyPowerupUsed();
    }

    void IGameBoardWatcher.OnExplosion()
    {
        Tweens.Kill(gridCamera.Transform, complete: true);
        gridCamera.Transform.ShakePosition(new Vector3(0.09f, 0.09f, 0), 0.5f, vibrato: 12);
    }

    void IGameBoardWatcher.OnScored(int points)
    {
        if (Game.OrNull() is { } game)
            game.playerScore.Value += points;
    }

    void IGameBoardWatcher.OnPointsShown(int points, GameBoardCell cell, GameBoardTile? tile, bool isMatch) =>
        Game.OrNull()?.ui.ShowScoreFlashup(points, tile is null ? Color.White : TypeOf(tile.Kind).tileBaseColor, isMatch,
            (tile?.View as Match3Tile).OrNull()?.Center ?? grid.GridPosToWorldPos(cell.X, cell.Y));

    void IGameBoardWatcher.OnBoosterRemoved(GameBoardTileKind kind, BoosterType type) => Game.OrNull()?.OnBoosterActivated();

    void IGameBoardWatcher.OnBoosterCombo(BoosterType combo)
    {
        if (combo == BoosterType.Combo_DoubleColorBomb)
            Game.OrNull()?.ui.OnBoosterComboActivated_DoublePeacock();
    }

    void IGameBoardWatcher.OnBlockerRemoved(GameBoardTileKind kind) => Game.OrNull()?.levelTracker.OnObjectiveUpdated_BlockerRemoved();

    void IGameBoardWatcher.OnSpecialOrderTileRemoved()
    {
        Match3Audio.PlaySpecialItemRemoved();
        Game.OrNull()?.levelTracker.OnObjectiveUpdated_SpecialOrderRemoved();
    }

    void IGameBoardWatcher.OnBoosterDiscarded(BoosterType type, GameBoardCell cell) =>
        Dbg.LogWarning($"Match3 Error: Could not find a cell position for booster {type} at {cell}. Discarding booster...");
}
