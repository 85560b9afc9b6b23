using System.Globalization;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Counts the quests that players can do once a day in a land. An object of the level stands for each quest, and says how much there is to
/// do. What players do for it happens at objects that have the quest's id as their name. Each of them counts once a day.
/// </summary>
[ServerPart]
internal sealed class DailyQuests
{
    private const string Component = "DailyQuestInteractable", Quests = "dailyQuests";
    private const int Reward = 12;

    /// <summary>The state of an object that has counted today.</summary>
    private const int Counted = 1;

    /// <summary>Any age tells the client that the player had done this before they came. In seconds.</summary>
    private const float Earlier = 1;

    private static readonly string _quest = $"{Thing.DailyQuest}";

    private readonly OwnFinds _finds;
    private readonly Acorns _acorns;
    private readonly Items _items;
    private readonly Goods _goods;
    private readonly Experience _experience;
    private readonly Season _season;
    private readonly TimeProvider _time;

    /// <summary>The scripts must hear of new players first, because they load what the level has.</summary>
    public DailyQuests(QuestScripts scripts, Rooms rooms, OwnFinds finds, Acorns acorns, Items items, Goods goods, Experience experience,
        Season season, TimeProvider time)
    {
        (_finds, _acorns, _items, _goods, _experience, _season, _time) = (finds, acorns, items, goods, experience, season, time);
        scripts.Reported += Count;
        rooms.Entered += ShowCounted;
    }

    /// <summary>Players who come back on the same day shouldn't try what has counted already. Characters know how much they have done.</summary>
    private void ShowCounted(Player player, Room room)
    {
        if (room.Script is not { } script)
            return;
        foreach (var thing in script.Objects.Values)
        {
            if (QuestOf(script, thing) is { } quest && !IsDone(player, quest.uuid) && IsDone(player, thing.uuid))
                player.Send(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = thing.uuid, Value = Counted });
        }
        foreach (var quest in script.Objects.Values.Where(thing => thing.type == _quest && !IsDone(player, thing.uuid)))
        {
            if (CountFor(player, script, quest) is > 0 and var done)
            {
                player.Send(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SET_STATE)
                {
                    ObjectId = quest.uuid, Value = done, Age = Earlier,
                });
            }
        }
    }

    /// <summary>How much a player has done for a quest today.</summary>
    private int CountFor(Player player, RoomScript script, CompileNetworkObjectInfo quest) =>
        script.Objects.Values.Count(thing => thing.name == quest.uuid && thing != quest && IsDone(player, thing.uuid));

    private static CompileNetworkObjectInfo? QuestOf(RoomScript script, CompileNetworkObjectInfo thing) =>
        script.Objects.GetValueOrDefault(thing.name) is { } quest && quest.type == _quest ? quest : null;

    /// <summary>The state of the quest's object tells the player how much they have done now.</summary>
    private void Count(Player player, Room room, CompileNetworkObjectInfo thing)
    {
        if (QuestOf(room.Script!, thing) is not { } quest || IsDone(player, quest.uuid)
            || !_acorns.MayFind(room, thing) || !_finds.TryEmpty(player.Uuid, thing.uuid))
            return;
        int done = CountFor(player, room.Script!, quest);
        player.Send(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = quest.uuid, Value = done });
        if (done >= int.Parse(quest.local, CultureInfo.InvariantCulture))
            Finish(player, room, quest.uuid);
    }

    private bool IsDone(Player player, string id) => _finds.SecondsLeft(player.Uuid, id) > 0;

    private void Finish(Player player, Room room, string quest)
    {
        _finds.TryEmpty(player.Uuid, quest);
        var item = _items.FindByDef(player.Uuid, ItemType.RoomScript, room.LevelDefId)
            ?? _items.Add(player.Uuid, ItemType.RoomScript, room.LevelDefId, []);
        if (item.Components[Component] is not JsonObject known)
            item.Components[Component] = known = new JsonObject { [Quests] = new JsonObject() };
        known[Quests]![quest] = new JsonObject { ["lastCompletionTime"] = _time.GetUtcNow().ToUnixTimeMilliseconds() };
        _items.Save(item);
        Items.Tell(player, [item, .. _goods.Give(player.Uuid, Goods.Likes, Reward)]);
        _experience.Reward(player, AchievementActionType.Complete, thing: quest, tags: AchievementTag.Challenge);
        _season.Count(player, AchievementActionType.Complete, thing: quest, tags: AchievementTag.Quest);
    }
}
