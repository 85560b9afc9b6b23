/*
 * Tests rooms at the level of messages: guests send commands to the server and the tests read the
 * fields of what comes back. Each test starts the game, lets guests join through Arrive, and
 * announces WorldReady where it needs the objects of the room. Described then yields the object id
 * by which later update and delete messages are recognised. Fields are read in order, so each read
 * or skip decides what the next one returns.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.World.Tests;

public class RoomTests : NetTest
{
    private Guest Arrive(string email)
    {
        var player = Enter(email);
        player.Send(XtCmd.RoomJoin, "820", "0");
        var joined = Expect(player, XtCmd.RoomJoin);
        Assert.Equal((true, "820"), (joined.ReadSuccess(), joined.ReadDefId()));
        return player;
    }

    [Fact]
    public void Two_players_see_each_other_come_move_and_go()
    {
        StartGame();
        var first = Arrive(SeedAccounts.Ready);
        first.Send(XtCmd.WorldReady, "", "");
        Expect(first, XtCmd.WorldObjectInfoAvatarLocal);
        var second = Arrive(SeedAccounts.Friend);
        second.Send(XtCmd.WorldReady, "", "");

        Expect(second, XtCmd.WorldObjectInfoAvatarLocal);
        var seen = Described(second, "Ready");
        Described(first, "Friend");

        first.Send(XtCmd.WorldObjectUpdate, "2", "1", "2", "3", "0", "0", "0", "0", "0", "0", "1", "2.5");
        XtReader? move = null;
        // Updates of other objects, such as residents, may come first. Peeking leaves the id
        // unread, which is why Skip(1) follows.
        Until(() => (move = second.Take(XtCmd.WorldObjectUpdate)) is not null && move.PeekString() == seen);
        Assert.Equal("2", move!.Skip(1).ReadString());
        Assert.True(move.ReadLong() > 0);
        Assert.Equal(new Vector3(1, 2, 3), move.ReadVector3());

        first.Dispose();
        Assert.Equal(seen, Expect(second, XtCmd.WorldObjectDelete).ReadString());
    }

    [Fact]
    public void Residents_walk_their_rounds_and_unknown_levels_are_refused()
    {
        StartGame();
        var player = Arrive(SeedAccounts.Ready);
        player.Send(XtCmd.WorldReady, "", "");
        string resident = Described(player, "Bramble");
        var places = new HashSet<Vector3>();
        Until(() =>
        {
            // ReadString has already consumed the id here, so two more fields are skipped to reach
            // the position.
            if (player.Take(XtCmd.WorldObjectUpdate) is { } move && move.ReadString() == resident)
                places.Add(move.Skip(2).ReadVector3());
            // The set ignores repeated positions, so a resident who stands still never satisfies
            // this.
            return places.Count > 3;
        });
        Assert.All(places, place => Assert.InRange(place.Y, 0.5f, 3));

        player.Send(XtCmd.RoomJoin, "999", "0");
        Assert.False(Expect(player, XtCmd.RoomJoin).ReadSuccess());
    }

    [Fact]
    public void Levels_of_an_event_that_is_over_are_refused()
    {
        StartGame();
        var player = Arrive(SeedAccounts.Ready);
        Assert.True(Join(LevelDefDefines.MARKETPORT));
        Assert.True(Join(LevelDefDefines.FERNHOLLOW));
        // Both levels were joined before this change, so the refusal below comes from the dates.
        // The player is now in FERNHOLLOW, with MARKETPORT as the room before it.
        OnServer(() => Deliver(static world => world["levelDates"]![LevelDefDefines.MARKETPORT] =
            JsonNode.Parse("""{ "start": "2001-01-01", "end": "2001-01-02", "repeatMode": 1 }""")));
        // Whoever comes from there goes to the island instead.
        player.Send(XtCmd.RoomJoinPrevious);
        Assert.Contains(LevelDefDefines.CITYULMORA, Expect(player, XtCmd.RoomJoin).Data);
        Assert.False(Join(LevelDefDefines.MARKETPORT));
        Assert.True(Join(LevelDefDefines.FERNHOLLOW));

        bool Join(string level)
        {
            player.Send(XtCmd.RoomJoin, level, "0");
            return Expect(player, XtCmd.RoomJoin).ReadSuccess();
        }
    }

    /// <summary>The object id of a resident, taken from the message that announces the resident's name.</summary>
    private string Described(Guest watcher, string name)
    {
        XtReader? info = null;
        // The name is searched in the whole message, and this serves for players as well as
        // residents.
        Until(() => (info = watcher.Take(XtCmd.WorldObjectInfo)) is not null && info.Data.Contains(name));
        Assert.Equal("852", info!.At(3));
        return info.ReadString();
    }
}
