using System.Security.Cryptography;
using System.Text;
using Server;

namespace Tamsel.Server;

/// <summary>Hides some acorns each day, in other places than the day before. They belong to one of the <see cref="DailyQuests"/>.</summary>
[ServerPart]
internal sealed class Acorns
{
    /// <summary>The quest, which is also the name of the objects that can hold an acorn, and their kind in messages.</summary>
    private const string Quest = "Daily_Acorns";
    private const int Kind = 5;

    private readonly OwnFinds _finds;
    private readonly TimeProvider _time;

    /// <summary>The scripts must hear of new players first, because they load what the level has.</summary>
    public Acorns(QuestScripts scripts, Rooms rooms, OwnFinds finds, TimeProvider time)
    {
        (_finds, _time) = (finds, time);
        _ = scripts;
        rooms.Entered += Show;
        rooms.DayBegan += Show;
    }

    private List<string> HiddenIn(Room room)
    {
        if (room.Script is not { } script)
            return [];
        string day = $"{_time.GetUtcNow().UtcDateTime:yyyyMMdd}";
        return [.. script.Objects.Values.Where(static thing => thing.name == Quest && thing.uuid != Quest)
            .OrderBy(thing => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(day + thing.uuid))), StringComparer.Ordinal)
            .Select(static thing => thing.uuid).Take(script.HiddenAcorns)];
    }

    /// <summary>Whether there is an acorn today. True for all other things.</summary>
    public bool MayFind(Room room, CompileNetworkObjectInfo thing) => thing.name != Quest || HiddenIn(room).Contains(thing.uuid);

    private void Show(Player player, Room room)
    {
        var left = HiddenIn(room).FindAll(acorn => _finds.SecondsLeft(player.Uuid, acorn) == 0);
        if (left.Count > 0)
            player.Send(XtCmd.QuestSetupGroupObjects, new RecievedQuestSetupGroupObjects([.. left.Select(static acorn => (acorn, Kind))]));
    }
}
