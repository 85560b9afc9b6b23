/*
 * Draws what a thing yields, puts it among the player's goods, then reports that same draw to
 * experience, season and quest scripts. Nothing here checks whether the player may take it:
 * Interactions.Finish does so before it calls.
 */
using Server;

namespace Tamsel.Server;

/// <summary>Gives players what they gather or dig up, and counts it for their experience, season and quests.</summary>
[ServerPart]
internal sealed class Harvest(Goods goods, QuestScripts scripts, Experience experience, Season season)
{
    public void Gather(Player player, Thing thing)
    {
        // The list fixes one random draw: it is read twice below, and a lazy sequence could draw
        // anew the second time.
        var gathered = thing.Find(RandomNumbers.Shared).ToList();
        Item[] found = [.. gathered.SelectMany(find => goods.GiveFound(player.Uuid, find.What.Item, find.Count))];
        if (found.Length == 0)
            return;
        Items.Tell(player, found);
        List<(string, int)> things = [.. gathered.Select(static find => (find.What.Item, find.Count))];
        var way = thing.IsDigSpot ? AchievementTag.Dig : AchievementTag.Harvest;
        experience.Reward(player, AchievementActionType.GainItem, things, way);
        season.CountSketches(player, found);
        if (found.Any(static item => item.Type == ItemType.Ingredient))
            season.Count(player, AchievementActionType.GainItem, things, tags: way);
        foreach (var item in found)
            scripts.Get(player, item.DefId);
    }
}
