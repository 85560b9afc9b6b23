using System.Text.Json;

namespace Tamsel.Server;

/// <summary>A player's game of match-3. The server plays every move on this board, and so knows the points without asking the client.</summary>
internal sealed class Match3Round : IGameBoardWatcher
{
    /// <summary>What is stored of a game.</summary>
    /// <param name="Times">When the tiles have moved last. That decides where boosters appear.</param>
    /// <param name="Objectives">Type, target and current value of each.</param>
    /// <param name="Prizes">Games that were stored by older versions have none.</param>
    private sealed record State(string Id, int MoveCount, string Board, float[] Times, int Level, int Score, int Powerup, int[][] Objectives,
        bool IsOver, bool IsLevelComplete, int Retries, Match3Counts Counts, Dictionary<string, int>? Prizes = null);

    private static readonly JsonSerializerOptions _strict = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    private readonly Match3Facts _facts;

    /// <summary>True while a stored board is read. Its points and its outcome are already known.</summary>
    private bool _isLoading;

    private readonly Dictionary<string, int> _prizes;

    private Match3Round(Match3Facts facts, Match3Counts counts, Dictionary<string, int> prizes)
    {
        (_facts, Counts, _prizes) = (facts, counts, prizes);
        Board = new GameBoard(GameBoardSetup.Orchard, this);
    }

    public GameBoard Board { get; }
    public int CurrentLevelIndex { get; private set; }
    public int Score { get; private set; }

    /// <summary>Points on the meter of the dizzy bird.</summary>
    public int Powerup { get; private set; }
    public List<Match3LevelObjectiveTrackingInfo> Objectives { get; private set; } = [];
    public Match3Counts Counts { get; }

    /// <summary>What the levels of this game have brought until now: the items, and how many of each.</summary>
    public IReadOnlyDictionary<string, int> Prizes => _prizes;

    public bool IsOver { get; private set; }

    /// <summary>The player waits for the next level.</summary>
    public bool IsLevelComplete { get; private set; }

    /// <summary>How often the player has gone on after the end of this game.</summary>
    public int Retries { get; private set; }

    /// <summary>The checksum of the board before the first move. The client compares it with that of its own board.</summary>
    public int FirstChecksum { get; private set; }

    public static Match3Round Begin(Match3Facts facts)
    {
        var round = new Match3Round(facts, new Match3Counts(), []);
        round.Board.InitializeGameBoard($"{Guid.NewGuid()}");
        round.PlaceLevel(0);
        round.FirstChecksum = round.Board.CalculateBoardChecksum();
        round.Board.BeginLevel();
        round.Finish();
        return round;
    }

    /// <exception cref="JsonException">Parts are missing.</exception>
    /// <exception cref="FormatException">The board has another size or unknown tiles.</exception>
    public static Match3Round Read(Match3Facts facts, string text)
    {
        var state = JsonSerializer.Deserialize<State>(text, _strict) ?? throw new JsonException("The text is empty.");
        var round = new Match3Round(facts, state.Counts, state.Prizes ?? [])
        {
            Score = state.Score, Powerup = state.Powerup, Retries = state.Retries, IsOver = state.IsOver, IsLevelComplete = state.IsLevelComplete,
            Objectives = [.. state.Objectives.Select(static known =>
                new Match3LevelObjectiveTrackingInfo(new((Match3LevelObjectiveType)known[0], known[1]), known[2]))],
        };
        // The client builds the board as it was in the first level, before it hears how far the game is.
        round.Board.InitializeGameBoard(state.Id);
        round.FirstChecksum = round.Board.CalculateBoardChecksum();
        round.CurrentLevelIndex = state.Level;
        round._isLoading = true;
        round.Board.ResetBoardFromSerializedString(state.MoveCount, state.Board);
        round._isLoading = false;
        foreach (var (cell, time) in round.Board.Cells.Zip(state.Times))
            cell.Tile!.LastMoveTime = time;
        return round;
    }

    public string Write() => JsonSerializer.Serialize(new State(Board.GameBoardGuid, Board.MoveCount, Board.Serialize(),
        [.. Board.Cells.Select(static cell => cell.Tile!.LastMoveTime)], CurrentLevelIndex, Score, Powerup,
        [.. Objectives.Select(static tracked => new[] { (int)tracked.objective.objectiveType, tracked.objective.value, tracked.currentValue })],
        IsOver, IsLevelComplete, Retries, Counts, _prizes));

    /// <summary>Plays a move, if the rules allow it.</summary>
    /// <param name="request">The move. Its checksum shows whether the client has the same board.</param>
    /// <param name="seconds">How long the client needs to show the move.</param>
    /// <returns>False if the client's board is another one, or the move is not possible.</returns>
    public bool TryMove(Match3MoveRequest request, out float seconds)
    {
        seconds = 0;
        var other = Board.GetCell(request.X2, request.Y2);
        if (!CanPlay || request.Checksum != Board.CalculateBoardChecksum(Board.MoveCount + 1)
            || Board.GetCell(request.X1, request.Y1) is not { } cell
            || other is null && (request.X2, request.Y2) != (Match3MoveRequest.None, Match3MoveRequest.None))
            return false;
        var move = new GameBoardMove(cell, other);
        if (!Board.AvailableMoves.Contains(move))
            return false;
        Board.DoMove(move);
        seconds = Finish();
        return true;
    }

    /// <summary>Lets the dizzy bird shuffle the tiles, if it is ready.</summary>
    public bool TryScramble(int checksum, out float seconds)
    {
        seconds = 0;
        if (!(CanPlay || IsOutOfMoves) || Powerup < Match3Rules.PowerupMax
            || checksum != Board.CalculateBoardChecksum())
            return false;
        Powerup = 0;
        Board.ScrambleTiles();
        seconds = Finish();
        return true;
    }

    private bool CanPlay => !IsOver && !IsLevelComplete && Board.BoardState == GameBoardState.Ready;
    private bool IsOutOfMoves => !IsOver && !IsLevelComplete && Board.BoardState == GameBoardState.OutOfMoves;

    /// <summary>Runs the board until it has settled.</summary>
    /// <returns>The seconds that this takes for the player.</returns>
    private float Finish()
    {
        long start = Board.Clock.Frame;
        while (Board.BoardState is GameBoardState.Swapping or GameBoardState.Matching or GameBoardState.Dropping)
            Board.Clock.Tick();
        return (Board.Clock.Frame - start) * GameBoardClock.FrameTime;
    }

    public void AddPrizes(List<MinigamePrizeMessage> given)
    {
        foreach (var prize in given)
            _prizes[prize.ItemDefId] = _prizes.GetValueOrDefault(prize.ItemDefId) + prize.ItemCount;
    }

    public void GoToNextLevel()
    {
        IsLevelComplete = false;
        PlaceLevel(CurrentLevelIndex + 1);
    }

    private void PlaceLevel(int index)
    {
        CurrentLevelIndex = index;
        Objectives = _facts.CreateObjectives(index + 1, Board.Setup.Width, RandomNumbers.Shared);
        foreach (var (type, value) in Objectives.Select(static tracked => tracked.objective))
        {
            if (type == Match3LevelObjectiveType.RemoveBlockers)
                Board.CreateEggTiles(value);
            else if (type == Match3LevelObjectiveType.SpecialOrder)
                Board.CreateSpecialOrderTiles(value);
        }
    }

    /// <summary>Begins the level that was placed.</summary>
    /// <returns>The seconds that the player needs until the first move. Only a level without a move takes any.</returns>
    public float BeginLevel()
    {
        Board.BeginLevel();
        return Finish();
    }

    /// <summary>The player goes on after the end, with some more moves. If there was none left, the tiles are shuffled.</summary>
    public void Retry()
    {
        IsOver = false;
        Retries++;
        foreach (var tracked in Objectives)
        {
            if (tracked.objective.objectiveType == Match3LevelObjectiveType.Moves)
                tracked.currentValue = Math.Min(tracked.currentValue, Math.Max(0, tracked.objective.value - Match3Rules.MovesForRetry));
        }
        BeginLevel();
    }

    /// <summary>A client that reads the board from a message doesn't know when the tiles have moved.</summary>
    public void ForgetTimes()
    {
        foreach (var cell in Board.Cells)
            cell.Tile!.LastMoveTime = 0;
    }

    void IGameBoardWatcher.OnGameBoardMoveComplete(bool isMove)
    {
        if (_isLoading)
            return;
        if (isMove && Objectives.Find(static tracked => tracked.objective.objectiveType == Match3LevelObjectiveType.Moves) is { } moves)
            moves.currentValue++;
        switch (Match3Rules.Decide(Objectives, Board.BoardState == GameBoardState.OutOfMoves, Powerup))
        {
            case Match3Outcome.LevelComplete:
                IsLevelComplete = true;
                Counts.AddLevel(Objectives);
                break;
            case Match3Outcome.GameOver:
                IsOver = true;
                Board.SetBoardState(GameBoardState.Done);
                break;
            case Match3Outcome.NextMove:
                Board.ReadyForNextMove();
                break;
        }
    }

    void IGameBoardWatcher.OnScored(int points)
    {
        Score += points;
        Counts.Add(Match3AchievementType.TotalScore, points);
        Count(Match3LevelObjectiveType.Score, points);
    }

    private void Count(Match3LevelObjectiveType type, int amount = 1)
    {
        foreach (var tracked in Objectives)
        {
            if (tracked.objective.objectiveType == type)
                tracked.currentValue += amount;
        }
    }

    void IGameBoardWatcher.OnBoosterRemoved(GameBoardTileKind kind, BoosterType type)
    {
        if (Powerup >= Match3Rules.PowerupMax)
            return;
        Powerup += _facts.PowerupIncrement;
        if (Powerup >= Match3Rules.PowerupMax)
            Counts.Add(Match3AchievementType.HatchPowerups);
    }

    void IGameBoardWatcher.OnBlockerRemoved(GameBoardTileKind kind) => Count(Match3LevelObjectiveType.RemoveBlockers);
    void IGameBoardWatcher.OnSpecialOrderTileRemoved() => Count(Match3LevelObjectiveType.SpecialOrder);
    void IGameBoardWatcher.OnTileRemoved(GameBoardTileKind kind) => Counts.AddRemoved(kind);
    void IGameBoardWatcher.OnClearedWithPeacock(GameBoardTileKind kind) => Counts.AddHitByPeacock(kind);
    void IGameBoardWatcher.OnBoosterAdded(GameBoardTile tile) => Counts.AddMade(tile.Booster);
    void IGameBoardWatcher.OnBoosterCombo(BoosterType combo) => Counts.AddCombo(combo);
}
