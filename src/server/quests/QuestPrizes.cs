using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Gives what players get at the end of quests that no talk ends, and takes what they have brought for the lighthouse.</summary>
[ServerPart]
internal sealed class QuestPrizes
{
    private const string SmallDoors = QuestDefDefines.QUEST_SMALLDOORS, Tack = CraftableItemDefDefines.WORKER_TACK;
    private const string LampOil = CraftableItemDefDefines.INGREDIENT_LAMPOIL;

    private readonly Items _items;
    private readonly Goods _goods;
    private readonly Gifts _gifts;
    private readonly WorldFacts _facts;

    public QuestPrizes(PlayerQuests quests, Items items, Goods goods, Gifts gifts, WorldFacts facts)
    {
        (_items, _goods, _gifts, _facts) = (items, goods, gifts, facts);
        quests.Finished += Give;
    }

    private void Give(Player player, string quest)
    {
        if (quest == SmallDoors && _items.FindByDef(player.Uuid, ItemType.Vazozor, Tack) is null)
            Items.Tell(player, _items.Add(player.Uuid, ItemType.Vazozor, Tack, new JsonObject { [Homes.Worker] = Homes.Job(0, null) }));
        // Some have sold their oil before they come back to Wick. The lamp burns all the same.
        if (quest == PlayerQuests.DarkLighthouse && _goods.CountOf(player.Uuid, LampOil) > 0)
            _goods.Take(player, LampOil, 1);
        if (_facts.Quests[quest].End is { } end)
            _gifts.Give(player, end.Again.Length > 0 && HasAll(player, end.First) ? end.Again : end.First, GiftFromType.Quest);
    }

    /// <summary>Whether the player already has all clothes and other things of the loot that are not counted.</summary>
    private bool HasAll(Player player, string loot) => _facts.Loot[loot].Choices.TrueForAll(choice =>
        _facts.Things.GetValueOrDefault(choice.ItemDefID) is not { IsCounted: false } thing
        || _items.FindByDef(player.Uuid, thing.Type, choice.ItemDefID) is not null);
}
