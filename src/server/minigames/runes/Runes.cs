using Server;

namespace Tamsel.Server;

/// <summary>
/// Runs the rune tables: chooses the pieces, keeps the boards, and gives prizes. Clients play with the same rules, but only the server's
/// board counts.
/// </summary>
[ServerPart]
internal sealed class Runes
{
    /// <summary>The number of games a day in which levels bring prizes. Further ones are only for fun. Games without a prize don't count.</summary>
    private const int GamesWithPrizesPerDay = 40;
    private const string GamesWithPrizes = "runes";

    /// <summary>From these scores on, a game is worth the second or third prize of its level.</summary>
    private const int GoodScore = 500, GreatScore = 2000;

    private sealed class Game(RuneTable table, string level)
    {
        public RuneTable Table { get; } = table;
        public string Level { get; } = level;

        /// <summary>What each element brings with its next level.</summary>
        public Dictionary<RuneType, (string Item, int Count)> Prizes { get; } = [];

        public bool HasBroughtPrize { get; set; }
    }

    private readonly Dictionary<string, Game> _games = [];
    private readonly Turns _turns;
    private readonly WorldFacts _facts;
    private readonly Goods _goods;
    private readonly Loot _loot;
    private readonly RoundPrizes _prizes;
    private readonly UserVars _variables;
    private readonly Season _season;
    private readonly DailyCounts _counts;

    public Runes(Turns turns, WorldFacts facts, Goods goods, Loot loot, RoundPrizes prizes, UserVars variables, Season season, Minigames games,
        Rooms rooms, Players players, DailyCounts counts)
    {
        (_turns, _facts, _goods, _loot, _prizes, _variables, _season, _counts) =
            (turns, facts, goods, loot, prizes, variables, season, counts);
        games.Received += Handle;
        rooms.Joined += player => End(player, isOver: false);
        players.Left += player => End(player, isOver: false);
    }

    private void Handle(Player player, Room room, string[] words)
    {
        if (!_facts.Runes.TryGetValue(room.LevelDefId, out var facts))
            return;
        if (words is [RunesCommands.StartGame])
            Begin(player, room.LevelDefId, facts);
        else if (!_games.TryGetValue(player.Uuid, out var game))
            return;
        else if (words[0] == RunesCommands.RotateTile
            && Minigames.Read(words, static data => new RunesRotateTileRequest(data)) is { Slot: >= 0 } turn)
            game.Table.Find(turn.Slot)?.Turn();
        else if (words[0] == RunesCommands.PlaceTile && Minigames.Read(words, static data => new RunesPlaceTileRequest(data)) is { } placement)
            Place(player, facts, game, placement.Slot, placement.Coord);
    }

    private void Begin(Player player, string level, RunesFacts facts)
    {
        End(player, isOver: false);
        var table = new RuneTable(facts.LevelRewards.Select(static reward => reward.LevelThreshold));
        table.Begin();
        var game = _games[player.Uuid] = new Game(table, level);
        Minigames.Tell(player, new RunesGameStartMessage(table.Pieces));
        if (_counts.Of(player.Uuid, GamesWithPrizes) >= GamesWithPrizesPerDay)
            return;
        foreach (var element in RuneTypes.Elements)
            ChoosePrize(player, facts, game, element);
    }

    private void Place(Player player, RunesFacts facts, Game game, int slot, HexCoord pivot)
    {
        var (table, board) = (game.Table, game.Table.Board);
        if (table.Place(slot, pivot) is not { } full)
        {
            Minigames.Tell(player, new RunesPlaceTileMessage());
            return;
        }
        Minigames.Tell(player, new RunesPlaceTileMessage(slot, pivot, board));
        // Stored at once, because players may leave in any way.
        if (board.Score > _variables.Get(player.Uuid, facts.ScoreUserVarDefId))
            _variables.Set(player, facts.ScoreUserVarDefId, board.Score);
        foreach (var element in full)
            GivePrize(player, facts, game, element);
        if (table.TryGiveBomb())
            Minigames.Tell(player, new RunesSpawnRuneGroupMessage(RuneRules.BombSlot, table.Bomb!));
        if (slot != RuneRules.BombSlot)
            Minigames.Tell(player, new RunesSpawnRuneGroupMessage(slot, table.Pieces[slot]));
        if (!table.IsOver)
            return;
        End(player, isOver: true);
        Minigames.Tell(player, new RunesGameOverMessage());
    }

    private void ChoosePrize(Player player, RunesFacts facts, Game game, RuneType element)
    {
        int level = Math.Min(game.Table.Board.Levels.LevelOf(element), facts.LevelRewards.Count - 1);
        if (level < 0 || _loot.Draw(player, facts.LevelRewards[level].LootOf(element)).FirstOrDefault() is not { Item: not null } prize)
            return;
        game.Prizes[element] = prize;
        Tell(player, element, prize, isGiven: false);
    }

    private void GivePrize(Player player, RunesFacts facts, Game game, RuneType element)
    {
        if (!game.Prizes.Remove(element, out var prize))
            return;
        // Players may begin a game as often as they like until they like its pieces.
        if (!game.HasBroughtPrize)
            _counts.Add(player.Uuid, GamesWithPrizes);
        game.HasBroughtPrize = true;
        Items.Tell(player, [.. _goods.GiveFound(player.Uuid, prize.Item, prize.Count)]);
        Tell(player, element, prize, isGiven: true);
        ChoosePrize(player, facts, game, element);
    }

    private static void Tell(Player player, RuneType element, (string Item, int Count) prize, bool isGiven) =>
        player.Send(XtCmd.MinigamePrize, new MinigamePrizeMessage(prize.Item, prize.Count, isGiven, element - RuneType.Flame, 0));

    /// <summary>Ends the player's game, if there is one.</summary>
    /// <param name="isOver">False if the player has left. Only a good game is worth something then.</param>
    private void End(Player player, bool isOver)
    {
        if (!_games.Remove(player.Uuid, out var game))
            return;
        _turns.IfTakenBack(() => _games[player.Uuid] = game);
        int score = game.Table.Board.Score, prize = score >= GreatScore ? 2 : score >= GoodScore ? 1 : 0;
        _season.Count(player, AchievementActionType.Score, score, thing: game.Level, tags: AchievementTag.Game);
        if (isOver || prize > 0)
        {
            foreach (string table in _facts.GamePrizes.GetValueOrDefault(game.Level)?.ElementAtOrDefault(prize) ?? [])
                _prizes.Give(player, table);
        }
    }
}
