using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

// Quests of events, such as weekends. Players can do them once each time that the event comes.
internal sealed partial class PlayerQuests
{
    /// <summary>Begins the quest of an event, if the player hasn't begun it since the event has come.</summary>
    /// <returns>False if the event isn't on now.</returns>
    private bool Renew(Player player, string quest, Period days)
    {
        if (!days.Contains(time.GetUtcNow().UtcDateTime))
            return false;
        if (items.FindByDef(player.Uuid, ItemType.Quest, quest) is not { } item)
        {
            Items.Tell(player, Add(player.Uuid, quest)!);
            return true;
        }
        bool isNew = ReadAny(player.Uuid, quest) is not { } last || !IsSameEvent(days, last.Began);
        if (isNew)
            Save(player.Uuid, quest, Beginning());
        // A wrong date may have ended the quest before the event was over.
        if (isNew || !IsOpen(item) && !IsOver(player.Uuid, quest))
            Open(player, item, true);
        return true;
    }

    /// <summary>
    /// Ends the quest of an event that is over. When the event comes again, players choose anew whether they want to do it.
    /// </summary>
    internal void EndWithEvent(Player player, string quest, Period days)
    {
        if (items.FindByDef(player.Uuid, ItemType.Quest, quest) is not { } item || !IsOpen(item)
            || ReadAny(player.Uuid, quest) is { } last && IsSameEvent(days, last.Began))
            return;
        Open(player, item, false);
    }

    private void Open(Player player, Item quest, bool isOpen)
    {
        quest.Components[Component]!["open"] = isOpen;
        items.Save(quest);
        Items.Tell(player, quest);
    }

    /// <summary>Whether the player has begun the quest of an event since the event has come, and needn't begin it again.</summary>
    private bool IsBegun(string owner, string quest, Period days) => ReadAny(owner, quest) is { } last && IsSameEvent(days, last.Began)
        && (Read(owner, quest) is not null || IsOver(owner, quest));

    private bool IsOver(string owner, string quest) =>
        ReadAny(owner, quest)?.Lists.GetValueOrDefault(Main) is { } now && TargetsOf(quest, Main, now.Objective) is not { Count: > 0 };

    /// <summary>Whether the event has gone on without a pause since a moment.</summary>
    /// <param name="days">The days of the event.</param>
    /// <param name="since">In milliseconds since 1970.</param>
    internal bool IsSameEvent(Period days, long since) =>
        days.HasLasted(DateTimeOffset.FromUnixTimeMilliseconds(since).UtcDateTime, time.GetUtcNow().UtcDateTime);
}
