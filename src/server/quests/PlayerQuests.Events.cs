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
        var now = time.GetUtcNow();
        if (!days.Contains(now.UtcDateTime))
            return false;
        var item = items.FindByDef(player.Uuid, ItemType.Quest, quest);
        if (item is not null && ReadAny(player.Uuid, quest) is { } last && IsSameEvent(days, last.Began))
            return true;
        if (item is null)
            item = Add(player.Uuid, quest)!;
        else
        {
            item.Components[Component]!["open"] = true;
            items.Save(item);
        }
        Save(player.Uuid, quest, new QuestProgress { Lists = { [Main] = new ListProgress() }, Began = now.ToUnixTimeMilliseconds() });
        Items.Tell(player, item);
        return true;
    }

    /// <summary>Whether the event has gone on without a pause since a moment.</summary>
    /// <param name="days">The days of the event.</param>
    /// <param name="since">In milliseconds since 1970.</param>
    internal bool IsSameEvent(Period days, long since) =>
        days.HasLasted(DateTimeOffset.FromUnixTimeMilliseconds(since).UtcDateTime, time.GetUtcNow().UtcDateTime);
}
