using System.Security.Cryptography;
using System.Text;
using Server;

namespace Tamsel.Server;

/// <summary>Hides some acorns each day, in other places than the day before. Whoever finds all of them gets a reward.</summary>
[ServerPart]
internal sealed class Acorns
{
    /// <summary>The name of the objects that can hold an acorn, and their kind in messages.</summary>
    private const string Place = "Acorn";
    private const int Kind = 5;
    private const int Reward = 40;

    private readonly OwnFinds _finds;
    private readonly Goods _goods;
    private readonly TimeProvider _time;

    /// <summary>The scripts must hear of new players first, because they load what the level has.</summary>
    public Acorns(QuestScripts scripts, Rooms rooms, OwnFinds finds, Goods goods, TimeProvider time)
    {
        (_finds, _goods, _time) = (finds, goods, time);
        scripts.Reported += Find;
        rooms.Entered += Show;
    }

    private List<string> HiddenIn(Room room)
    {
        if (room.Script is not { } script)
            return [];
        string day = $"{_time.GetUtcNow().UtcDateTime:yyyyMMdd}";
        return [.. script.Objects.Values.Where(static thing => thing.name == Place)
            .OrderBy(thing => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(day + thing.uuid))), StringComparer.Ordinal)
            .Select(static thing => thing.uuid).Take(script.HiddenAcorns)];
    }

    private bool IsThere(Player player, string acorn) => _finds.SecondsLeft(player.Uuid, acorn) == 0;

    private void Show(Player player, Room room)
    {
        var left = HiddenIn(room).FindAll(acorn => IsThere(player, acorn));
        if (left.Count > 0)
            player.Send(XtCmd.QuestSetupGroupObjects, new GroupObjectsMessage([.. left.Select(static acorn => (acorn, Kind))]));
    }

    /// <summary>The state of an acorn tells the player how many they have now.</summary>
    private void Find(Player player, Room room, CompileNetworkObjectInfo thing)
    {
        if (thing.name != Place)
            return;
        var hidden = HiddenIn(room);
        if (!hidden.Contains(thing.uuid) || !_finds.TryEmpty(player.Uuid, thing.uuid))
            return;
        int found = hidden.Count(acorn => !IsThere(player, acorn));
        player.Send(XtCmd.QuestCommand, new QuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = thing.uuid, Value = found });
        if (found == hidden.Count)
            Items.Tell(player, [.. _goods.Give(player.Uuid, Goods.Likes, Reward)]);
    }
}
