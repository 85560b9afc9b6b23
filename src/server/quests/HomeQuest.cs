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
    private const string LittleLighthouse = CraftableItemDefDefines.FURNITURE_LITTLELIGHTHOUSE;
    private const int Main = RecievedQuestCommandMessage.PrimaryKey;

    /// <summary>The texts of the tasks tell which is which: authors can remove one, or change their order.</summary>
    private const string Place = LocalizationDefDefines.HOMEQUEST_LIGHTTASK, Build = LocalizationDefDefines.HOMEQUEST_ROOMTASK;

    private static readonly string[] _known = [Place, Build];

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
        if (_quests.ObjectiveOf(player, PlayerQuests.LightOfYourOwn, Main) is null || _homes.Of(player.Uuid) is not { } home)
            return;
        // The next objective may be done already, too.
        for (int last = -1; _quests.ObjectiveOf(player, PlayerQuests.LightOfYourOwn, Main) is { } objective && objective > last; last = objective)
        {
            foreach (var (task, text) in (_quests.Find(PlayerQuests.LightOfYourOwn, Main, objective)?.Tasks ?? []).Index())
            {
                // An author can have written a new text for the same task.
                if (HasDone(home, _known.Contains(text) ? text : _known.ElementAtOrDefault(objective)))
                    _quests.Count(player, PlayerQuests.LightOfYourOwn, Main, objective, task);
            }
        }
    }

    private bool HasDone(Home home, string? task) => task switch
    {
        Place => home.Placements.Values.Any(static thing => thing.DefId == LittleLighthouse),
        Build => home.BoughtStage > 0 || _items.Of(home.Owner, ItemType.Vazozor).Exists(HasJob),
        _ => false,
    };

    private static bool HasJob(Item worker) => worker.Components[Homes.Worker] is JsonObject job && (long?)job["endWorkTime"] > 0;
}
