using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// The quests that follow each other in the quest log. The next one begins when the last one ends. Some belong to a land: players who leave
/// it before the end begin anew.
/// </summary>
[ServerPart]
internal sealed class QuestLog
{
    /// <summary>The list of the quests. The item that remembers what a player has finished has the same definition.</summary>
    private const string List = ListDefDefines.QUESTLOG;
    private const string Component = "SocialExpanseLinearGenericQuestsCompletion", Done = "completedQuests";

    /// <summary>Marks the item that stands for what a player has found in a land.</summary>
    private const string LandProgress = "SocialExpanseGroupLinearObjectsProgress";

    private readonly WorldFacts _facts;
    private readonly PlayerQuests _quests;
    private readonly Items _items;

    public QuestLog(WorldFacts facts, PlayerQuests quests, Items items, Rooms rooms)
    {
        (_facts, _quests, _items) = (facts, quests, items);
        quests.Finished += GoOn;
        rooms.Entered += RestartOthers;
        rooms.Joined += GiveMissing;
    }

    /// <summary>Players can be called away from the end of a quest, before the next one has begun.</summary>
    private void GiveMissing(Player player)
    {
        if (!player.IsReturning && _quests.MissesHomeQuest(player.Uuid))
            _quests.Begin(player, PlayerQuests.LightOfYourOwn);
    }

    /// <summary>
    /// Brings a player's log up to date, because quests may have joined it since the last login. Clients ask for the item themselves.
    /// </summary>
    public void GiveTo(string owner)
    {
        string[] finished = [.. _facts.Quests.Where(quest => quest.Value.IsInLog && _quests.HasFinished(owner, quest.Key))
            .Select(static quest => quest.Key)];
        Note(owner, finished);
        foreach (string next in finished.Select(quest => _facts.Quests[quest].Next).Where(static next => next.Length > 0))
        {
            if (_items.FindByDef(owner, ItemType.Quest, next) is null)
                _quests.Add(owner, next);
        }
        foreach (string land in _facts.Quests.Values.Select(static quest => quest.Land).Where(static land => land.Length > 0).Distinct())
            PrepareLand(owner, land);
    }

    private void PrepareLand(string owner, string land)
    {
        if (_items.FindByDef(owner, ItemType.RoomScript, land) is not { } item)
            _items.Add(owner, ItemType.RoomScript, land, new JsonObject { [LandProgress] = new JsonObject() });
        else if (!item.Components.ContainsKey(LandProgress))
        {
            item.Components[LandProgress] = new JsonObject();
            _items.Save(item);
        }
    }

    private Item Note(string owner, params ReadOnlySpan<string> finished)
    {
        var item = _items.FindByDef(owner, ItemType.LinearQuestCompletion, List)
            ?? _items.Add(owner, ItemType.LinearQuestCompletion, List, new JsonObject { [Component] = new JsonObject { [Done] = new JsonArray() } });
        var done = item.Components[Component]![Done]!.AsArray();
        int before = done.Count;
        foreach (string quest in finished)
        {
            if (!done.Any(known => (string?)known == quest))
                done.Add(quest);
        }
        if (done.Count > before)
            _items.Save(item);
        return item;
    }

    private void GoOn(Player player, string quest)
    {
        if (_facts.Quests[quest] is not { IsInLog: true } finished)
            return;
        Items.Tell(player, Note(player.Uuid, quest));
        if (finished.Next.Length > 0)
            _quests.Begin(player, finished.Next);
    }

    private void RestartOthers(Player player, Room room)
    {
        foreach (var (id, quest) in _facts.Quests)
        {
            if (quest.Land.Length > 0 && quest.Land != room.LevelDefId)
                _quests.Restart(player, id);
        }
    }
}
