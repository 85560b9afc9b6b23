using Server;

namespace Tamsel.Server;

/// <summary>
/// Gives likes to players who have won a quick game. Games run on the clients, so the server pays only for games that it has seen begin,
/// that have lasted as long as a win takes, and a limited number of times a day.
/// </summary>
[ServerPart]
internal sealed class GamePrizes(
    Items items, Goods goods, Loot loot, WorldFacts facts, Experience experience, Season season, DailyCounts counts,
    BegunGames games, LostAnswers answers, Toboggan toboggan)
{
    private const string Games = "games", GamesForFun = "gamesForFun";
    private const int PaidGamesPerDay = 25, Gold = 3;

    /// <summary>Games that bring more likes than this count as several of the day's games.</summary>
    private const int LikesOfAGame = 18;

    /// <summary>
    /// The tier of a game that the player has won. 0 for games without tiers. -1 if the player has not begun this game, or has not had the
    /// time to win it. Each game counts only once.
    /// </summary>
    private int TierOf(Player player, MinigameProgressRequest request)
    {
        string id = request.LevelDefId;
        if (games.End(player, id, request.Begin) is not { } seconds)
            return -1;
        if (id == TobogganRules.Level)
            return toboggan.TierOf(player, request, seconds);
        if (!player.Content.QuickGames.TryGetValue(id, out var game) || seconds < game.ShortestWin)
            return -1;
        return game.HasTiers ? Math.Clamp(request.Tier, 0, Gold) : 0;
    }

    /// <summary>Whoever gets no more likes today hears so at once. The game doesn't promise any then.</summary>
    [Command(XtCmd.MinigameStart)]
    public void Begin(Player player, MinigameStartRequest request)
    {
        var start = games.Begin(player, request.GameDefId);
        if (!HasPaidGames(player))
            player.Send(XtCmd.MinigamePrize, MinigamePrizeMessage.Of(start.Own, Goods.Likes, 0));
    }

    [Command(XtCmd.MinigameProgress)]
    public void Pay(Player player, MinigameProgressRequest request)
    {
        if (request.Begin is { } begin && answers.Of(player, begin) is { } told)
        {
            Tell(player, told, begin);
            return;
        }
        if (request.LevelProgress == MinigameProgressRequest.NotWon)
        {
            PayCollected(player, request);
            return;
        }
        int tier = TierOf(player, request);
        if (request.IsForFun)
        {
            CountForSeason(player, tier);
            Tell(player, 0, request.Begin);
            return;
        }
        int embers = Math.Clamp(request.DeltaScore, 0, ValueOf(player.Content.QuickGames.GetValueOrDefault(request.LevelDefId)?.Embers ?? [], tier));
        bool isPaid = Pay(player, tier, PrizesOf(player, request.LevelDefId), embers, request.Begin);
        if (isPaid && request.LevelDefId != TobogganRules.Level)
            GiveFinds(player, request);
    }

    /// <summary>Players keep what they have collected in a game that they have not won.</summary>
    private void PayCollected(Player player, MinigameProgressRequest request)
    {
        if (games.End(player, request.LevelDefId, request.Begin) is not { } seconds
            || player.Content.QuickGames.GetValueOrDefault(request.LevelDefId) is not { Embers.Count: > 0 } game)
        {
            Tell(player, MinigamePrizeMessage.NotCounted, request.Begin);
            return;
        }
        if (!HasPaidGames(player))
        {
            Tell(player, 0, request.Begin);
            return;
        }
        // In less time than a win takes, players find less.
        float share = Math.Min(seconds / game.ShortestWin, 1);
        int embers = Math.Clamp(request.DeltaScore, 0, (int)(game.Embers[^1] * share));
        bool hasFinds = share == 1 && request.TotalScore != 0;
        // A game that brings nothing isn't one of the day's paid games.
        if (embers > 0 || hasFinds)
            GiveLikes(player, embers);
        Tell(player, embers > 0 ? embers : MinigamePrizeMessage.NotCounted, request.Begin);
        if (hasFinds)
            GiveFinds(player, request);
    }

    private bool HasPaidGames(Player player) => counts.Of(player.Uuid, Games) < PaidGamesPerDay;

    private void GiveLikes(Player player, int likes)
    {
        int counted = 0;
        do
            counts.Add(player.Uuid, Games);
        while ((counted += LikesOfAGame) < likes);
        if (likes > 0)
            Items.Tell(player, items.Give(player.Uuid, ItemType.Currency, Goods.Likes, likes));
    }

    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>. Null if the client hasn't named the game, and can't ask again.</param>
    private void Tell(Player player, int likes, long? game)
    {
        if (game is { } name)
            answers.Note(player, name, likes);
        player.Send(XtCmd.MinigamePrize, MinigamePrizeMessage.Of(game, Goods.Likes, likes));
    }

    /// <summary>The likes for bronze, silver and gold in a game, or a single number.</summary>
    private IReadOnlyList<int> PrizesOf(Player player, string game) => game == TobogganRules.Level ? TobogganRules.Likes
        : player.Content.QuickGames.GetValueOrDefault(game)?.Likes ?? [];

    /// <param name="values">For bronze, silver and gold, or a single number.</param>
    private static int ValueOf(IReadOnlyList<int> values, int tier) => values.Take(Math.Max(1, tier)).LastOrDefault();

    /// <summary>A game that brings no likes counts for the season's tasks, as often a day as those that bring some.</summary>
    private void CountForSeason(Player player, int tier)
    {
        if (tier >= 0 && counts.Of(player.Uuid, GamesForFun) < PaidGamesPerDay)
        {
            counts.Add(player.Uuid, GamesForFun);
            season.Count(player, AchievementActionType.Complete, tags: TagsOf(tier));
        }
    }

    private static AchievementTag[] TagsOf(int tier) => tier >= Gold ? [AchievementTag.Game, AchievementTag.Gold] : [AchievementTag.Game];

    /// <param name="tier">See <see cref="TierOf"/>. The caller has checked that the player has won.</param>
    /// <param name="prizes">The likes for bronze, silver and gold, or a single number.</param>
    /// <param name="embers">What the player has collected in the game. Each is worth a like.</param>
    /// <param name="game">As for <see cref="Tell"/>.</param>
    /// <returns>False if the player gets nothing.</returns>
    internal bool Pay(Player player, int tier, IReadOnlyList<int> prizes, int embers = 0, long? game = null)
    {
        bool isPaid = tier >= 0 && HasPaidGames(player);
        int likes = isPaid ? ValueOf(prizes, tier) + embers : tier < 0 ? MinigamePrizeMessage.NotCounted : 0;
        if (isPaid)
        {
            GiveLikes(player, likes);
            experience.Reward(player, AchievementActionType.Complete, tags: TagsOf(tier));
            season.Count(player, AchievementActionType.Complete, tags: TagsOf(tier));
        }
        else
            CountForSeason(player, tier);
        Tell(player, likes, game);
        return isPaid;
    }

    /// <summary>
    /// Gives what the player has found in the game, each thing once. Only games whose definitions list finds have any. If a find has several
    /// tables of loot, each replaces the one before it for players who own that already.
    /// </summary>
    private void GiveFinds(Player player, MinigameProgressRequest request)
    {
        var finds = player.Content.GamePrizes.GetValueOrDefault(request.LevelDefId) ?? [];
        foreach (var tables in finds.Where((_, i) => (request.TotalScore >> i & 1) != 0))
        {
            var drawn = tables.Select(table => loot.Draw(player, table).ToList()).ToList();
            var found = drawn.Find(things => !things.Exists(thing => Owns(player, thing.Item))) ?? drawn.LastOrDefault() ?? [];
            foreach (var (thing, count) in found)
                Give(player, thing, count, request.Begin);
        }
    }

    private bool Owns(Player player, string thing) => items.FindByDef(player.Uuid, facts.Things[thing].Type, thing) is { Quantity: > 0 };

    private void Give(Player player, string thing, int count, long? game)
    {
        var given = goods.GiveFound(player.Uuid, thing, count);
        if (given.Count == 0)
            return;
        Items.Tell(player, [.. given]);
        season.CountSketches(player, given);
        player.Send(XtCmd.MinigamePrize, MinigamePrizeMessage.Of(game, thing, count));
    }
}
