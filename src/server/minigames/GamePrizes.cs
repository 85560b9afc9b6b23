using Server;

namespace Tamsel.Server;

/// <summary>
/// Gives likes to players who have won a quick game, and to all others what they have collected in it. Games run on the clients, so the server
/// pays only for games that it has seen begin, only what is possible in their time, and only until the day has brought enough.
/// </summary>
[ServerPart]
internal sealed class GamePrizes(
    Items items, Goods goods, Loot loot, WorldFacts facts, Experience experience, Season season, DailyCounts counts,
    BegunGames games, LostAnswers answers, Toboggan toboggan)
{
    private const string Worth = "worthOfGames", Wins = "wins";
    private const int WinsWithExperiencePerDay = 25, Gold = 3;

    /// <summary>Once a day's prizes are worth this many likes, no more come. The game that reaches this is still paid in full.</summary>
    private const int WorthPerDay = 450;

    /// <summary>What a prize without a price counts for that.</summary>
    private const int WorthOfUnpriced = 18;

    private static readonly AmountFacts _nothing = new(Goods.Likes, 0);

    /// <summary>
    /// The tier of a game that the player has won. 0 for games without tiers. -1 if the player has not begun this game, or has not had the
    /// time to win it.
    /// </summary>
    /// <param name="seconds">How long the game has lasted. Null if the player has not begun it.</param>
    private int TierOf(Player player, MinigameProgressRequest request, float? seconds)
    {
        if (seconds is not { } known)
            return -1;
        if (request.LevelDefId == TobogganRules.Level)
            return toboggan.TierOf(player, request, known);
        if (!player.Content.QuickGames.TryGetValue(request.LevelDefId, out var game) || known < game.ShortestWin)
            return -1;
        return game.HasTiers ? Math.Clamp(request.Tier, 0, Gold) : 0;
    }

    /// <summary>Whoever gets no more likes today hears so at once. The game doesn't promise any then.</summary>
    [Command(XtCmd.MinigameStart)]
    public void Begin(Player player, MinigameStartRequest request)
    {
        var start = games.Begin(player, request.GameDefId);
        if (!HasPrizesLeft(player))
            player.Send(XtCmd.MinigamePrize, MinigamePrizeMessage.Of(start.Own, Goods.Likes, 0));
    }

    [Command(XtCmd.MinigameProgress)]
    public void Pay(Player player, MinigameProgressRequest request)
    {
        if (request.Begin is { } begin && answers.Of(player, begin) is { Count: > 0 } told)
        {
            foreach (var (thing, count) in told)
                player.Send(XtCmd.MinigamePrize, MinigamePrizeMessage.Of(begin, thing, count));
            return;
        }
        // Each game counts only once.
        float? seconds = games.End(player, request.LevelDefId, request.Begin);
        var game = player.Content.QuickGames.GetValueOrDefault(request.LevelDefId);
        if (request.LevelProgress == MinigameProgressRequest.NotWon)
        {
            PayCollected(player, request, game, seconds);
            return;
        }
        int tier = TierOf(player, request, seconds);
        if (request.IsForFun)
        {
            CountForSeason(player, tier);
            Tell(player, Goods.Likes, 0, request.Begin);
            return;
        }
        var collected = game?.Collected(request.DeltaScore, ValueOf(game.Embers, tier), seconds ?? 0);
        bool isPaid = Pay(player, tier, PrizesOf(player, request.LevelDefId), collected, request.Begin);
        if (isPaid && request.LevelDefId != TobogganRules.Level)
            GiveFinds(player, request);
    }

    /// <summary>Players keep what they have collected in a game that they have not won.</summary>
    private void PayCollected(Player player, MinigameProgressRequest request, QuickGameFacts? game, float? seconds)
    {
        var collected = game?.Collected(request.DeltaScore, game.Embers.LastOrDefault(), seconds ?? 0) ?? _nothing;
        bool hasFinds = game is { Embers.Count: > 0 } && seconds >= game.ShortestWin && request.TotalScore != 0;
        if (collected.Count == 0 && !hasFinds)
            Tell(player, Goods.Likes, MinigamePrizeMessage.NotCounted, request.Begin);
        else if (!HasPrizesLeft(player))
            Tell(player, Goods.Likes, 0, request.Begin);
        else
        {
            Give(player, 0, collected, request.Begin);
            if (hasFinds)
                GiveFinds(player, request);
        }
    }

    private bool HasPrizesLeft(Player player) => counts.Of(player.Uuid, Worth) < WorthPerDay;

    /// <summary>Gives likes and what the player has collected.</summary>
    private void Give(Player player, int likes, AmountFacts collected, long? game)
    {
        if (collected.Item == Goods.Likes)
            (likes, collected) = (likes + collected.Count, _nothing);
        if (likes > 0)
            Give(player, Goods.Likes, likes, game);
        else
            Tell(player, Goods.Likes, MinigamePrizeMessage.NotCounted, game);
        if (collected.Count > 0)
            Give(player, collected.Item, collected.Count, game);
    }

    /// <param name="count">Of likes also 0, if the player gets no more today, or <see cref="MinigamePrizeMessage.NotCounted"/>.</param>
    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>. Null if the client hasn't named the game, and can't ask again.</param>
    private void Tell(Player player, string thing, int count, long? game)
    {
        if (game is { } name)
            answers.Note(player, name, thing, count);
        player.Send(XtCmd.MinigamePrize, MinigamePrizeMessage.Of(game, thing, count));
    }

    /// <summary>The likes for bronze, silver and gold in a game, or a single number.</summary>
    private IReadOnlyList<int> PrizesOf(Player player, string game) => game == TobogganRules.Level ? TobogganRules.Likes
        : player.Content.QuickGames.GetValueOrDefault(game)?.Likes ?? [];

    /// <param name="values">For bronze, silver and gold, or a single number.</param>
    private static int ValueOf(IReadOnlyList<int> values, int tier) => values.Take(Math.Max(1, tier)).LastOrDefault();

    /// <summary>All wins count for the season's tasks, also those that bring no likes.</summary>
    private void CountForSeason(Player player, int tier)
    {
        if (tier >= 0)
            season.Count(player, AchievementActionType.Complete, tags: TagsOf(tier));
    }

    private static AchievementTag[] TagsOf(int tier) => tier >= Gold ? [AchievementTag.Game, AchievementTag.Gold] : [AchievementTag.Game];

    /// <param name="tier">See <see cref="TierOf"/>. The caller has checked that the player has won.</param>
    /// <param name="prizes">The likes for bronze, silver and gold, or a single number.</param>
    /// <param name="collected">What the player has collected in the game besides.</param>
    /// <param name="game">As for <see cref="Tell"/>.</param>
    /// <returns>False if the player gets nothing.</returns>
    internal bool Pay(Player player, int tier, IReadOnlyList<int> prizes, AmountFacts? collected = null, long? game = null)
    {
        CountForSeason(player, tier);
        if (tier < 0 || !HasPrizesLeft(player))
        {
            Tell(player, Goods.Likes, tier < 0 ? MinigamePrizeMessage.NotCounted : 0, game);
            return false;
        }
        Give(player, ValueOf(prizes, tier), collected ?? _nothing, game);
        if (counts.Of(player.Uuid, Wins) < WinsWithExperiencePerDay)
        {
            counts.Add(player.Uuid, Wins);
            experience.Reward(player, AchievementActionType.Complete, tags: TagsOf(tier));
        }
        return true;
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
        counts.Add(player.Uuid, Worth, count * (facts.Things[thing].Worth is > 0 and var worth ? worth : WorthOfUnpriced));
        Items.Tell(player, [.. given]);
        season.CountSketches(player, given);
        Tell(player, thing, count, game);
    }
}
