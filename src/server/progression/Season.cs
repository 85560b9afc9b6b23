using System.Globalization;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Keeps how far each player is in the season. What they do counts for challenges, these bring points, and points fill the tiers. Each
/// challenge and each tier gives its reward once, whatever clients report or repeat.
/// </summary>
[ServerPart]
internal sealed class Season
{
    private const int WeeksPerSeason = SeasonRules.Weeks, DaysPerWeek = 7;
    private const string StarFragments = CraftableItemDefDefines.CURRENCY_STARFRAGMENT;

    /// <summary>Says what the gift for a tier is for. Players may see it some minutes later.</summary>
    private static readonly int _reason = int.Parse(LocalizationDefDefines.GIFT_FORTIER, CultureInfo.InvariantCulture);

    private readonly Store _store;
    private readonly Items _items;
    private readonly Goods _goods;
    private readonly StoredGifts _gifts;
    private readonly Homes _homes;
    private readonly Rooms _rooms;
    private readonly TimeProvider _time;
    private readonly DateTime _firstDay;
    private readonly WorldFacts _facts;

    public Season(Store store, Items items, Goods goods, StoredGifts gifts, Homes homes, Players players, Rooms rooms, WorldFacts facts,
        ServerOptions options, TimeProvider time)
    {
        (_store, _items, _goods, _gifts, _homes, _rooms, _time, _firstDay, _facts) =
            (store, items, goods, gifts, homes, rooms, time, options.FirstSeason, facts);
        players.Came += player => ShowPass(player.Uuid, Begin(player).Number);
        rooms.Entered += Visit;
        rooms.DayBegan += (player, _) => CountDay(player);
    }

    /// <summary>Null if the content has no season.</summary>
    internal SeasonFacts? Facts => _facts.Season;

    /// <summary>The number of the running season, and its week from 1 to 6.</summary>
    internal (int Number, int Week) Now
    {
        get
        {
            int week = (int)Math.Max(0, (_time.GetUtcNow().UtcDateTime - _firstDay).TotalDays / DaysPerWeek);
            return (week / WeeksPerSeason, week % WeeksPerSeason + 1);
        }
    }

    internal DateTime EndOf(int season) => _firstDay.AddDays((season + 1) * WeeksPerSeason * DaysPerWeek);

    /// <summary>
    /// The season and week that a player's client shows. New seasons appear at the next login, and new weeks when the client asks for the
    /// season again.
    /// </summary>
    internal (int Number, int Week) Begin(Player player) => player.Season ??= Now;

    /// <summary>The client asks for the season, and will show the challenges of the current week.</summary>
    /// <returns>The number of the season.</returns>
    internal int BeginWeek(Player player)
    {
        int season = Begin(player).Number;
        if (Now is var now && now.Number == season)
            player.Season = now;
        return season;
    }

    /// <summary>Gives the player the item of this season's pass if they have bought it, and takes away those of other seasons.</summary>
    private void ShowPass(string owner, int season)
    {
        var passes = _items.Of(owner, ItemType.SeasonPass);
        string? current = ProgressOf(owner, season).HasPass ? Facts?.Id : null;
        // If an author has replaced the season, its pass takes the old one's place. Players who have paid shouldn't have to buy it again.
        passes.FindAll(pass => pass.DefId != current).ForEach(_items.Remove);
        if (current is not null && !passes.Exists(pass => pass.DefId == current))
            _goods.Give(owner, current, 1);
    }

    /// <summary>All points of a player in a season, and whether they have its pass.</summary>
    internal (int Points, bool HasPass) ProgressOf(string owner, int season) => _store.First(
        "SELECT points, has_pass FROM seasons WHERE owner = ? AND number = ?", static row => (row.GetInt32(0), row.GetBoolean(1)), owner, season);

    internal int CountOf(string owner, int season, ChallengeFacts challenge) => _store.First(
        "SELECT count, target FROM challenges WHERE owner = ? AND season = ? AND def = ?",
        row => Progress(row.GetInt32(0), row.GetInt32(1), challenge), owner, season, challenge.Id);

    /// <summary>
    /// The content can change what a challenge asks for. Players who got its points have still done it. All others still have to do something for it.
    /// </summary>
    /// <param name="target">What the challenge asked for when the player last did something for it. 0 if nobody knows.</param>
    private static int Progress(int count, int target, ChallengeFacts challenge) =>
        target == 0 ? count : count >= target ? Math.Max(count, challenge.Target) : Math.Min(count, challenge.Target - 1);

    private void CountDay(Player player) => Count(player, AchievementActionType.Login,
        key: $"{DateOnly.FromDateTime(_time.GetUtcNow().UtcDateTime).DayNumber}");

    private void Visit(Player player, Room room)
    {
        if (player.IsReady)
            return;
        CountDay(player);
        CountFormerFinds(player);
        if (_rooms.IsLand(room))
            Count(player, AchievementActionType.Visit, key: room.LevelDefId, tags: AchievementTag.Expanse);
        else if (room.HomeOwner is not null && room.HomeOwner != player.Uuid)
            Count(player, AchievementActionType.Visit, key: room.HomeOwner, tags: AchievementTag.Sanctuary);
    }

    /// <summary>
    /// Some things exist only once for each player, but their challenges come back each season. Players who have fewer of them left than a
    /// challenge needs begin it with what they have found or built before.
    /// </summary>
    private void CountFormerFinds(Player player)
    {
        if (Facts is null)
            return;
        var (season, week) = Begin(player);
        foreach (var challenge in Facts.Challenges.Where(challenge => challenge.Week <= week))
        {
            // New content can ask for less than the player had done already.
            if (_store.Run("UPDATE challenges SET target = ? WHERE owner = ? AND season = ? AND def = ? AND count >= ? AND count < target",
                challenge.Target, player.Uuid, season, challenge.Id, challenge.Target) > 0)
                Complete(player, season, challenge);
            // Whoever wears what a challenge asks for needn't take it off first.
            bool isWorn = challenge.Action == AchievementActionType.Equip && challenge.Things.Exists(Looks.ClothesOf(player.Look).Contains);
            if ((isWorn ? (0, challenge.Target) : FindsFor(player.Uuid, challenge)) is not var (left, former))
                continue;
            int missing = Math.Min(challenge.Target - left, former) - CountOf(player.Uuid, season, challenge);
            if (missing > 0)
                Count(player, season, challenge, missing, key: "");
        }
        // A tier may need fewer points than before.
        GiveRewards(player, season);
    }

    /// <summary>
    /// How many things a player can still find or build for a challenge, and how many they have. Null if there is no end to them.
    /// </summary>
    private (int Left, int Former)? FindsFor(string owner, ChallengeFacts challenge) => challenge.Action switch
    {
        AchievementActionType.GainItem when challenge.Tags.Contains(AchievementTag.Inspiration) =>
            FindsAmong(owner, ItemType.Inspiration, _facts.Riddles.Values.SelectMany(static riddle => riddle.Sketches).Distinct(), challenge),
        AchievementActionType.GainItem when challenge.Tags.Contains(AchievementTag.Enigma) =>
            FindsAmong(owner, ItemType.Enigma, _facts.Riddles.Keys, challenge),
        AchievementActionType.SanctuaryExpand when _homes.Of(owner) is { } home => (home.RoomsLeft, home.BoughtStage),
        AchievementActionType.SanctuaryUpgrade when _homes.Of(owner) is { } home => (home.EnlargementsLeft, home.BoughtLargeRooms.Sum()),
        _ => null,
    };

    private (int Left, int Former) FindsAmong(string owner, ItemType type, IEnumerable<string> all, ChallengeFacts challenge)
    {
        string[] owned = [.. _items.Of(owner, type).Select(static item => item.DefId).Where(challenge.IsAbout)];
        return (all.Where(challenge.IsAbout).Except(owned).Count(), owned.Length);
    }

    [Command(XtCmd.QuestActorTriggered)]
    public void Talk(Player player, TalkMessage request)
    {
        if (_facts.Characters.Contains(request.CharacterDefId))
            Count(player, AchievementActionType.Talk, key: request.CharacterDefId);
    }

    /// <summary>Counts for all open challenges what a player has done.</summary>
    /// <param name="thing">The definition of what it was done with.</param>
    /// <param name="key">Several actions with the same key count once, such as visits to one land.</param>
    public void Count(Player player, AchievementActionType action, int amount = 1, string thing = "", string key = "",
        params AchievementTag[] tags) => Count(player, action, [(thing, amount)], key, tags);

    /// <param name="things">The definitions and the numbers of the things with which it was done.</param>
    public void Count(Player player, AchievementActionType action, List<(string Thing, int Count)> things, string key = "",
        params AchievementTag[] tags)
    {
        if (Facts is null)
            return;
        var (season, week) = Begin(player);
        foreach (var challenge in Facts.Challenges)
        {
            if (challenge.Week <= week && challenge.CountOf(action, things, tags) is > 0 and var amount)
                Count(player, season, challenge, amount, key);
        }
    }

    /// <summary>Counts the sketches among the things that a player has found.</summary>
    public void CountSketches(Player player, IEnumerable<Item> found)
    {
        foreach (var sketch in found.Where(static item => item.Type == ItemType.Inspiration))
            Count(player, AchievementActionType.GainItem, thing: sketch.DefId, key: sketch.DefId, tags: AchievementTag.Inspiration);
    }

    private void Count(Player player, int season, ChallengeFacts challenge, int amount, string key)
    {
        // Players who are still online after the end of their season get no more points in it.
        if (_time.GetUtcNow().UtcDateTime >= EndOf(season))
            return;
        var (before, keys) = _store.First("SELECT count, target, keys FROM challenges WHERE owner = ? AND season = ? AND def = ?",
            row => (Progress(row.GetInt32(0), row.GetInt32(1), challenge), row.GetString(2)), player.Uuid, season, challenge.Id);
        string[] known = (keys ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (before >= challenge.Target || key.Length > 0 && known.Contains(key))
            return;
        int count = (int)Math.Min(challenge.Target, challenge.Operation == AchievementOperation.Set ? amount : (long)before + amount);
        if (count <= before)
            return;
        _store.Run("""
            INSERT INTO challenges (owner, season, def, count, keys, target) VALUES (?, ?, ?, ?, ?, ?)
            ON CONFLICT DO UPDATE SET count = excluded.count, keys = excluded.keys, target = excluded.target
            """, player.Uuid, season, challenge.Id, count, key.Length > 0 ? string.Join(' ', known.Append(key)) : keys ?? "", challenge.Target);
        if (count < challenge.Target)
        {
            player.Send(XtCmd.SeasonPassChallengeUpdate, new SeasonPassChallengeUpdateResponse(count, challenge.Id, challenge.Id, challenge.Target));
            return;
        }
        Complete(player, season, challenge);
    }

    private void Complete(Player player, int season, ChallengeFacts challenge)
    {
        player.Send(XtCmd.SeasonPassChallengeComplete, new SeasonPassChallengeCompleteResponse(challenge.Points, challenge.Id, challenge.Id));
        AddPoints(player, season, challenge.Points);
    }

    /// <summary>Finishes nearly the first open challenge for gathering, and fills the player's tier so far that its points complete it.</summary>
    internal void BringNearTier(Player player)
    {
        var (season, _) = Begin(player);
        var challenge = Facts!.Challenges.Find(open => open.Action == AchievementActionType.GainItem && open.Tags.Contains(AchievementTag.Harvest)
            && CountOf(player.Uuid, season, open) < open.Target)!;
        Count(player, AchievementActionType.GainItem, challenge.Target - 1 - CountOf(player.Uuid, season, challenge), tags: AchievementTag.Harvest);
        int points = ProgressOf(player.Uuid, season).Points, before = 0;
        int next = Facts.Tiers.Select(tier => before += tier.Points).First(end => end > points);
        AddPoints(player, season, next - 1 - points);
    }

    private void AddPoints(Player player, int season, int points)
    {
        _store.Run("""
            INSERT INTO seasons (owner, number, points) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET points = points + excluded.points
            """, player.Uuid, season, points);
        GiveRewards(player, season);
    }

    /// <summary>Gives the player the rewards of all filled tiers that they have not had yet.</summary>
    private void GiveRewards(Player player, int season)
    {
        var (left, hasPass) = ProgressOf(player.Uuid, season);
        var gifts = new List<Item>();
        foreach (var tier in Facts!.Tiers)
        {
            left -= tier.Points;
            if (left < 0)
                break;
            if ((tier.IsFree || hasPass)
                && _store.Run("INSERT OR IGNORE INTO tiers (owner, season, def) VALUES (?, ?, ?)", player.Uuid, season, tier.Id) > 0)
                gifts.Add(_gifts.Add(player.Uuid, tier.Reward, GiftFromType.SeasonPassTier, _reason));
        }
        StoredGifts.Push(player, gifts);
    }

    /// <summary>The player has bought the season's pass. It also gives the rewards of the tiers that are filled already.</summary>
    public void AddPass(Player player)
    {
        if (Facts is null)
            return;
        var (season, _) = Begin(player);
        // Players who are still online after the end of their season have bought the pass for the next one.
        int bought = Math.Max(season, Now.Number);
        _store.Run("INSERT INTO seasons (owner, number, has_pass) VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET has_pass = 1", player.Uuid, bought);
        if (bought == season)
            GiveRewards(player, season);
    }

    [Command(XtCmd.SeasonPassPurchaseTier)]
    public void BuyTiers(Player player, SeasonPassPurchaseTierRequest request) =>
        player.Send(XtCmd.SeasonPassPurchaseTier, new SeasonPassPurchaseTierResponse(SellTiers(player, request)));

    /// <returns>False if this is not possible, or costs something else than the player has seen. Nothing has changed then.</returns>
    private bool SellTiers(Player player, SeasonPassPurchaseTierRequest request)
    {
        var (season, _) = Begin(player);
        var (points, hasPass) = ProgressOf(player.Uuid, season);
        if (Facts is null || !hasPass || request.SeasonDefId != Facts.Id || _time.GetUtcNow().UtcDateTime >= EndOf(season)
            || Facts.Tiers.ElementAtOrDefault(request.Tier - 1)?.Id != request.TierDefId)
            return false;
        int missing = Facts.Tiers.Take(request.Tier).Sum(static tier => tier.Points) - points;
        int price = missing * Facts.PointPrice;
        if (missing <= 0 || request.AuraPoints != missing || request.StarFragments != price || _goods.CountOf(player.Uuid, StarFragments) < price)
            return false;
        _goods.Take(player, StarFragments, price);
        AddPoints(player, season, missing);
        return true;
    }
}
