using System.Text.Json;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// The server's side of match-3. It plays the player's moves itself, corrects clients that have another board, and gives the prizes. Each
/// game is stored after every move, so it outlives a lost connection and the server.
/// </summary>
[ServerPart]
internal sealed class Match3Games : IDisposable
{
    /// <summary>Players may move so much sooner than the server expects. In seconds.</summary>
    private const float Tolerance = 0.5f;

    /// <summary>
    /// In seconds. Wrong moves so soon after a correction are not corrected again: the client made them before it heard of the correction.
    /// </summary>
    private const float TimeOfCorrection = 1;

    private static readonly TimeSpan _interval = TimeSpan.FromSeconds(0.5);

    /// <summary>A player's game while the player is in its level.</summary>
    private sealed class Seat(Match3Facts facts, string level)
    {
        public Match3Facts Facts { get; } = facts;
        public string Level { get; } = level;
        public Match3Round? Round { get; set; }

        /// <summary>When the player has made the last move, and how many seconds they see it from then on.</summary>
        public (Moment Begin, double Seconds) Move { get; set; }

        /// <summary>When the player has certainly seen the last move to its end, however late the server has heard of it.</summary>
        public long End { get; set; }

        /// <summary>Something has happened that the player hears of at the <see cref="End"/>.</summary>
        public bool HasNews { get; set; }
        public long? CorrectedAt { get; set; }
    }

    private readonly Dictionary<string, Seat> _seats = [];
    private readonly Turns _turns;
    private readonly UserVars _variables;
    private readonly RoundPrizes _prizes;
    private readonly Goods _goods;
    private readonly Season _season;
    private readonly Players _players;
    private readonly Store _store;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;
    private readonly ILogger<Match3Games> _log;

    public Match3Games(Minigames games, UserVars variables, RoundPrizes prizes, Goods goods, Season season, Shops shops,
        Players players, Rooms rooms, Store store, Turns turns, TimeProvider time, ILogger<Match3Games> log)
    {
        (_turns, _variables, _prizes, _goods, _season, _players, _store, _time, _log) =
            (turns, variables, prizes, goods, season, players, store, time, log);
        games.Received += Handle;
        shops.IsUseful = (player, offer) => !player.Content.Match3.Values.Any(game => game.Retries.Contains(offer)) || CanGoOn(player, offer);
        shops.Bought += GoOn;
        rooms.Joined += player => _seats.Remove(player.Uuid);
        rooms.Entered += Restore;
        players.Left += player => _seats.Remove(player.Uuid);
        _ticker = new Ticker(turns, time, log, _interval, () => turns.ForEach(_seats, TellNews, static seat => $"The game of {seat.Key}"));
    }

    public void Dispose() => _ticker.Dispose();

    private Seat? SeatOf(Player player, Room? room)
    {
        if (room is null || !player.Content.Match3.TryGetValue(room.LevelDefId, out var game))
            return null;
        if (_seats.TryGetValue(player.Uuid, out var seat))
            return seat;
        string? saved = _store.First("SELECT state FROM saved_games WHERE owner = ? AND level = ?", static row => row.GetString(0),
            player.Uuid, room.LevelDefId);
        return _seats[player.Uuid] = new Seat(game, room.LevelDefId) { Round = saved is null ? null : Read(player, game, saved) };
    }

    private Match3Round? Read(Player player, Match3Facts game, string saved)
    {
        try
        {
            return Match3Round.Read(game, saved);
        }
        catch (Exception problem) when (problem is JsonException or FormatException)
        {
            _log.LogWarning("The saved board of {Player} can't be read any more, so a new one begins: {Problem}", player.Name, problem.Message);
            return null;
        }
    }

    private void Handle(Player player, Room room, string[] words)
    {
        if (SeatOf(player, room) is not { } seat)
            return;
        switch (words[0])
        {
            case Match3Commands.StartGame when words.Length == 1:
                Start(player, seat);
                break;
            case Match3Commands.ContinueGame when words.Length == 1:
                Continue(player, seat);
                break;
            case Match3Commands.Move when seat.Round is { } round && Minigames.Read(words, static data => new Match3MoveRequest(data)) is { } move:
                Answer(player, seat, () => round.TryMove(move, out float seconds) ? seconds : null);
                break;
            case Match3Commands.DizzyBird
                when seat.Round is { } round && Minigames.Read(words, static data => new Match3DizzyBirdRequest(data)) is { } shuffle:
                Answer(player, seat, () => round.TryScramble(shuffle.Checksum, out float seconds) ? seconds : null);
                break;
            case Match3Commands.RedeemPiece when Minigames.Read(words, static data => new Match3RedeemPieceRequest(data)) is { } piece:
                TellNews(player, seat);
                Redeem(player, seat, piece.Puzzle, piece.Piece);
                break;
        }
    }

    private double SecondsUntil(long time) => (time - _time.GetTimestamp()) / (double)_time.TimestampFrequency;

    private void Start(Player player, Seat seat)
    {
        if (seat.Round is { } last)
            Reward(player, seat, last);
        foreach (string pack in seat.Facts.Retries.Take(1))
        {
            string retry = player.Content.Things[pack].Yields[0].Item;
            if (_goods.CountOf(player.Uuid, retry) is > 0 and var count)
                _goods.Take(player, retry, count);
        }
        seat.Round = Match3Round.Begin(seat.Facts);
        (seat.Move, seat.End) = (default, _time.GetTimestamp());
        Save(player, seat);
        TellStart(player, seat.Round, seat.Round.Objectives);
    }

    private static void TellStart(Player player, Match3Round round, List<Match3LevelObjectiveTrackingInfo> objectives) =>
        Minigames.Tell(player, new Match3GameStartMessage(round.Board.GameBoardGuid, round.FirstChecksum, objectives));

    private void Continue(Player player, Seat seat)
    {
        if (seat.Round is not { IsOver: false } round)
        {
            Start(player, seat);
            return;
        }
        TellStart(player, round, []);
        Correct(player, seat);
    }

    /// <summary>
    /// Stores a move that was possible, and otherwise brings the client back to the server's board. Nobody can move before the last move has been
    /// shown.
    /// </summary>
    /// <param name="play">Makes the move. Returns how many seconds the player sees it, and null if it is not possible.</param>
    private void Answer(Player player, Seat seat, Func<float?> play)
    {
        var now = player.Clock.Take();
        double left = seat.Move.Seconds > 0 ? Math.Max(0, seat.Move.Seconds - player.Clock.Measure(seat.Move.Begin, now)) : 0;
        if (left < Tolerance && play() is { } needed)
        {
            // The time since the last move has counted now. It must not count for this move, too.
            seat.Move = (player.Clock.At(now.Own), left + needed);
            seat.End = _time.GetTimestamp() + (long)(seat.Move.Seconds * _time.TimestampFrequency);
            (seat.HasNews, seat.CorrectedAt) = (true, null);
            Save(player, seat);
        }
        else if (seat.CorrectedAt is not { } last || SecondsUntil(last) < -TimeOfCorrection)
        {
            Correct(player, seat);
        }
    }

    /// <summary>Sends the server's state of the game, which replaces that of the client.</summary>
    private void Correct(Player player, Seat seat)
    {
        var round = seat.Round!;
        if (Reward(player, seat, round))
            round.BeginLevel();
        seat.HasNews = round.IsLevelComplete;
        round.ForgetTimes();
        Save(player, seat);
        seat.CorrectedAt = _time.GetTimestamp();
        Minigames.Tell(player, new Match3SyncClientMessage(round.Board.MoveCount, round.CurrentLevelIndex, round.Score, round.Powerup,
            round.Board.Serialize(), round.Objectives, round.Prizes));
    }

    /// <summary>A client whose connection was lost may have missed an answer, or the server a move. Clients without a game ignore this.</summary>
    private void Restore(Player player, Room room)
    {
        if (SeatOf(player, room) is { Round.IsOver: false } seat)
            Correct(player, seat);
    }

    /// <summary>Tells a player of what the last moves have led to, as soon as they have seen these to the end.</summary>
    private void TellNews(KeyValuePair<string, Seat> seat)
    {
        if (!seat.Value.HasNews || SecondsUntil(seat.Value.End) > 0 || _players.Find(seat.Key) is not { } player)
            return;
        // The player waits for these news. After a new connection, the game goes on as it was stored.
        _turns.IfTakenBack(() => player.Session.End("The game could not be stored."));
        TellNews(player, seat.Value);
    }

    private void TellNews(Player player, Seat seat)
    {
        if (seat.Round is not { } round)
            return;
        if (Reward(player, seat, round))
        {
            Minigames.Tell(player, new Match3GoToLevelMessage(round.CurrentLevelIndex, round.Objectives));
            float needed = round.BeginLevel();
            seat.Move = seat.Move with { Seconds = seat.Move.Seconds + needed };
            seat.End = Math.Max(seat.End, _time.GetTimestamp()) + (long)(needed * _time.TimestampFrequency);
        }
        Save(player, seat);
        // A board without a move is shuffled when the level begins. That can complete the level at once.
        seat.HasNews = round.IsLevelComplete;
    }

    /// <summary>Stores what the player has achieved. For a completed level, gives the prize and prepares the next one.</summary>
    /// <returns>Whether a level was completed.</returns>
    private bool Reward(Player player, Seat seat, Match3Round round)
    {
        StoreCounts(player, seat, round.Counts);
        if (!round.IsLevelComplete)
            return false;
        if (seat.Facts.RewardOf(round.CurrentLevelIndex) is { } reward)
            round.AddPrizes(Give(player, seat, Match3Rules.LEVEL_PRIZE_LIST_INDEX, reward));
        _season.Count(player, AchievementActionType.CompleteLevel, tags: AchievementTag.Game);
        round.GoToNextLevel();
        return true;
    }

    /// <summary>Gives what one of the game's tables of loot yields. Without a table there is no prize.</summary>
    private List<MinigamePrizeMessage> Give(Player player, Seat seat, int list, int index) =>
        player.Content.GamePrizes.GetValueOrDefault(seat.Level)?.ElementAtOrDefault(list)?.ElementAtOrDefault(index) is { } table
            ? _prizes.Give(player, table, list, index, comesOnce: list == Match3Rules.PUZZLE_PRIZE_LIST_INDEX) : [];

    private void Save(Player player, Seat seat)
    {
        _store.Run("INSERT INTO saved_games (owner, level, state) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET state = excluded.state",
            player.Uuid, seat.Level, seat.Round!.Write());
        // The client offers to continue a game only if there is one.
        int level = seat.Round.IsOver ? 0 : seat.Round.CurrentLevelIndex + 1;
        if (_variables.Get(player.Uuid, seat.Facts.SavedGameUserVarDefId) != level)
            _variables.Set(player, seat.Facts.SavedGameUserVarDefId, level);
    }

    /// <summary>Adds what the player has achieved to the counts over all games, and keeps the best of all single games.</summary>
    private void StoreCounts(Player player, Seat seat, Match3Counts counts)
    {
        if (counts.New.Count == 0)
            return;
        var facts = seat.Facts;
        string variable = facts.PersistentAchievementDataUserVarDefId;
        var known = _variables.GetAll(player.Uuid, variable);
        long Known(Match3AchievementType count) => known.GetValueOrDefault(facts.IndexOf(count));
        _variables.Set(player, variable,
        [
            .. counts.New.Select(count => new UserVarChange(facts.IndexOf(count.Key), Known(count.Key) + count.Value, 0)),
            .. counts.Game.Where(count => count.Value > Known(count.Key))
                .Select(count => new UserVarChange(facts.IndexOf(count.Key), count.Value, 0)),
        ]);
        _season.Count(player, AchievementActionType.Score, counts.New.GetValueOrDefault(Match3AchievementType.TotalScore), thing: seat.Level,
            tags: AchievementTag.Game);
        counts.New.Clear();
    }

    /// <summary>Places a piece of a puzzle that the player has earned. The last piece brings a prize.</summary>
    private void Redeem(Player player, Seat seat, int puzzle, int piece)
    {
        var facts = seat.Facts;
        if (facts.AchievementPuzzles.ElementAtOrDefault(puzzle)?.Achievements is not { } pieces || pieces.ElementAtOrDefault(piece) is not { } earned
            || _variables.GetAll(player.Uuid, facts.PersistentAchievementDataUserVarDefId).GetValueOrDefault(facts.IndexOf(earned.AchievementType))
                < earned.Threshold)
            return;
        string variable = facts.PuzzlePieceRedemptionStatusUserVarDefId;
        int first = puzzle * Match3Rules.PiecesOfPuzzle;
        var placed = _variables.GetAll(player.Uuid, variable);
        if (placed.GetValueOrDefault(first + piece) == 1)
            return;
        _variables.Set(player, variable, 1, first + piece);
        if (Enumerable.Range(0, pieces.Count).Any(other => other != piece && placed.GetValueOrDefault(first + other) != 1))
            return;
        _variables.Set(player, facts.PuzzleRedemptionStatusUserVarDefId, 1, puzzle);
        Give(player, seat, Match3Rules.PUZZLE_PRIZE_LIST_INDEX, puzzle);
    }

    /// <summary>
    /// Whether a pack gives the player another try now. Each try needs the next pack of the list, or a later one, which costs more.
    /// </summary>
    private bool CanGoOn(Player player, string pack) =>
        SeatOf(player, player.Room) is { Round: { IsOver: true } round } seat && seat.Facts.Retries.IndexOf(pack) >= round.Retries;

    /// <summary>Lets a player go on who has bought another try.</summary>
    private void GoOn(Player player, string pack)
    {
        // The shop has asked already. The player may also have bought something else.
        if (!CanGoOn(player, pack) || SeatOf(player, player.Room) is not { Round: { } round } seat)
            return;
        round.Retry();
        Correct(player, seat);
    }
}
