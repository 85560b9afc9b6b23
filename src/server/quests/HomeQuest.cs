using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Counts what players do at home for the quest about their first room. It looks at what stands there and what was built, so nobody has to do
/// anything twice.
/// </summary>
[ServerPart]
internal sealed class HomeQuest
{
    private const string LittleLighthouse = "53200";
    private const int Place = 0, Build = 1;

    private readonly Homes _homes;
    private readonly Items _items;
    private readonly PlayerQuests _quests;

    public HomeQuest(Homes homes, Items items, PlayerQuests quests)
    {
        (_homes, _items, _quests) = (homes, items, quests);
        quests.Opened += Check;
    }

    /// <summary>Called when something in a player's home has changed.</summary>
    public void Check(Player player)
    {
        if (_quests.ObjectiveOf(player, PlayerQuests.LightOfYourOwn, RecievedQuestCommandMessage.PrimaryKey) is not { } objective
            || _homes.Of(player.Uuid) is not { } home)
            return;
        if (objective == Place && home.Placements.Values.Any(static thing => thing.DefId == LittleLighthouse))
            Count(player, objective++);
        if (objective == Build && (home.BoughtStage > 0 || _items.Of(player.Uuid, ItemType.Vazozor).Exists(HasJob)))
            Count(player, objective);
    }

    private void Count(Player player, int objective) =>
        _quests.Count(player, PlayerQuests.LightOfYourOwn, RecievedQuestCommandMessage.PrimaryKey, objective, task: 0);

    private static bool HasJob(Item worker) => worker.Components[Homes.Worker] is JsonObject job && (long?)job["endWorkTime"] > 0;
}
