namespace Tamsel.Server;

// Parts of "world.json"; see WorldFacts.

/// <summary>A level that players reach by experience.</summary>
/// <param name="Required">The experience that the next level needs.</param>
/// <param name="Reward">What players get for reaching this level. Null for the first one.</param>
internal sealed record ExperienceLevelFacts(int Required, AmountFacts? Reward);

/// <summary>A gift that waits for players.</summary>
/// <param name="Name">Never changes: the store keeps it with each gift.</param>
/// <param name="Why">The text that tells the player what the gift is for.</param>
/// <param name="From">The first day of a feast, such as "12-18". Empty for arrivals.</param>
/// <param name="To">The last day.</param>
internal sealed record OccasionFacts(string Name, AmountFacts Gives, int Why, string From, string To);

/// <param name="Id">The season's definition. Players who have this item get the rewards of all tiers.</param>
/// <param name="PointPrice">How many star fragments a missing point costs.</param>
/// <param name="Tiers">In their order.</param>
internal sealed record SeasonFacts(string Id, int PointPrice, List<TierFacts> Tiers, List<ChallengeFacts> Challenges);

/// <param name="Points">The points that fill this tier.</param>
/// <param name="IsFree">False if its reward is only for players with the season's pass.</param>
internal sealed record TierFacts(string Id, int Points, bool IsFree, AmountFacts Reward);

/// <summary>Something that players do, for which they get something.</summary>
/// <param name="Things">If there are any, only actions with one of these definitions count.</param>
/// <param name="Tags">Only actions with all of these tags count.</param>
internal abstract record AchievementFacts(AchievementActionType Action, List<string> Things, List<AchievementTag> Tags)
{
    public bool IsAbout(string thing) => Things.Count == 0 || Things.Contains(thing);

    /// <summary>How often a deed counts. If a player gathers berries and feathers, for example, a challenge may want only the feathers.</summary>
    public int CountOf(AchievementActionType action, List<(string Thing, int Count)> things, AchievementTag[] tags) =>
        Action != action || !Tags.TrueForAll(tags.Contains) ? 0
            : things.Where(known => IsAbout(known.Thing)).Sum(static known => known.Count);
}

/// <param name="Gives">The experience that players get for the action.</param>
/// <param name="ForEach">Whether the experience is multiplied by the number of things, for example of gathered berries.</param>
/// <param name="When">The days on which they get it. Null for always.</param>
/// <param name="Rest">After how many seconds they get it again. 0 if they get it each time.</param>
internal sealed record ExperienceFacts(string Id, int Gives, bool ForEach, Period? When, int Rest, AchievementActionType Action, List<string> Things,
    List<AchievementTag> Tags) : AchievementFacts(Action, Things, Tags);

/// <summary>A challenge of the season. Each player can complete it once, and gets points for it.</summary>
/// <param name="Week">In which week of the season it appears. The first one has number 1.</param>
/// <param name="Points">The points that the player gets for it.</param>
/// <param name="Target">How often the player must do the task of the challenge.</param>
internal sealed record ChallengeFacts(string Id, int Week, int Points, AchievementActionType Action, int Target, AchievementOperation Operation,
    List<string> Things, List<AchievementTag> Tags) : AchievementFacts(Action, Things, Tags);
