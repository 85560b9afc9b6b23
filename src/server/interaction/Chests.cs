using Server;

namespace Tamsel.Server;

/// <summary>Gives players what is in the chests that they open.</summary>
[ServerPart]
internal sealed class Chests(Loot loot, Experience experience, Season season)
{
    /// <summary>The kinds of chests, as scripts number them. Those of metal have a lock.</summary>
    private static readonly Dictionary<string, AchievementTag?> _metals = new()
    {
        ["3"] = null, ["7"] = AchievementTag.Bronze, ["8"] = AchievementTag.Silver, ["9"] = AchievementTag.Gold,
    };

    public static bool IsChest(string kind) => _metals.ContainsKey(kind);
    public static bool HasLock(string kind) => _metals.GetValueOrDefault(kind) is not null;

    /// <param name="table">The definition of the loot that is inside.</param>
    public void Open(Player player, string kind, string table)
    {
        loot.Give(player, table);
        experience.Reward(player, AchievementActionType.Complete, tags: AchievementTag.Chest);
        if (_metals[kind] is { } metal)
            season.Count(player, AchievementActionType.Complete, tags: [AchievementTag.Chest, metal]);
    }
}
