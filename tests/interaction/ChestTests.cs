using Microsoft.Extensions.DependencyInjection;
using Tamsel.Server;

namespace Tamsel.Interaction.Tests;

/// <summary>The locked chest in Fernhollow, as the server sees it.</summary>
public class ChestTests : WorldTest
{
    private const int Treasure = 13, Trigger = 4;
    private const string Lockpicks = "8372";

    private T Part<T>() where T : class => Server.Services.GetRequiredService<T>();

    [Fact]
    public void Broken_picks_are_gone_and_an_open_chest_pays_once()
    {
        StartGame();
        var guest = Enter(SeedAccounts.Friend);
        guest.Send(XtCmd.RoomJoin, LevelDefDefines.FERNHOLLOW, "0");
        Assert.True(Expect(guest, XtCmd.RoomJoin).ReadSuccess());
        guest.Send(XtCmd.WorldReady, "", "");
        Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        var room = Part<Rooms>().All.Single();
        string uuid = room.Players.Single().Uuid;
        string chest = room.Things.Single(thing => thing.Type == Treasure).Id, usedPick = room.Things.Single(thing => thing.Type == Trigger).Id;
        int before = Count();

        // Nobody loses picks from afar.
        Finish(usedPick);
        Move(guest, new Vector3(-36.5f, 2, 8), 0);
        Assert.Equal(before, Count());
        Run(60);
        Finish(usedPick);
        Finish(usedPick);
        Until(() => Count() == before - 2);

        foreach (string state in new[] { "2", "0" })
        {
            guest.Send(XtCmd.WorldObjectActionStart, chest);
            Expect(guest, XtCmd.WorldObjectActionStart);
            Run(2);
            Finish(chest);
            Assert.Equal(state, Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
        }

        int Count()
        {
            int count = 0;
            Part<Turns>().Take(() => count = Part<Goods>().CountOf(uuid, Lockpicks));
            return count;
        }

        void Finish(string id) => guest.Send(XtCmd.WorldObjectActionFinish, id, "0");
    }
}
