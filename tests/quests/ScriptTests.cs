using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Quests.Tests;

/// <summary>What the game server runs for the objects of a level, as their graphs say.</summary>
public class ScriptTests : WorldTest
{
    [Fact]
    public void A_tin_that_somebody_opens_is_open_for_all_and_gives_its_likes_once()
    {
        Arrive();
        var tin = Objects.Find("BiscuitTin")!.Get<NetworkedObjectInfo>()!;
        var hinge = tin.SceneObject.FindBelow("Hinge")!.Transform;
        Until(() => ReferenceEquals(WorldObjectManager.GetByObjectId(tin.uuid), tin));
        var guest = Visitor();
        Move(guest, tin.Transform.Position + Vector3.UnitX, 0);
        Run(3);
        int before = Likes();

        Assert.Equal("2", Open(guest, tin.uuid));
        Until(() => tin.State == 1 && hinge.Angles.X != 0);
        Assert.Equal(before + 5, Likes());
        Assert.Equal("0", Open(guest, tin.uuid));
        Assert.Equal(before + 5, Likes());

        // Players who come later see it open, until the sea brings a new one.
        var later = Visitor(SeedAccounts.New);
        var told = Expect(later, XtCmd.QuestCommand);
        Assert.Equal(["1", tin.uuid, "1"], told.Data[^3..]);
        Server.Services.GetRequiredService<Turns>().Take(() =>
        {
            var room = Server.Services.GetRequiredService<Rooms>().All.Single();
            Assert.False(room.Things.Single(thing => thing.Id == tin.uuid).Recover(590));
        });
        Until(() => tin.State == 0);
        Assert.Equal("2", Open(guest, tin.uuid));
    }

    private string Open(Guest guest, string tin)
    {
        guest.Send(XtCmd.WorldObjectActionStart, tin);
        Expect(guest, XtCmd.WorldObjectActionStart);
        Run(1);
        guest.Send(XtCmd.WorldObjectActionFinish, tin, "0");
        return Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1];
    }

    private int Likes()
    {
        var services = Server.Services;
        return services.GetRequiredService<Turns>().Take(() =>
        {
            string friend = services.GetRequiredService<Players>().All.Single(player => player.Name == "Friend").Uuid;
            return services.GetRequiredService<Items>().FindByDef(friend, ItemType.Currency, "2327")?.Quantity ?? 0;
        });
    }
}
