using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Interaction.Tests;

/// <summary>Objects in a level whose state all players share.</summary>
public class HarvestTests : WorldTest
{
    [Fact]
    public void Berries_that_somebody_picks_are_gone_for_all_and_grow_again()
    {
        Arrive();
        var berries = Objects.Find("Berries")!;
        var info = berries.Get<NetworkedObjectInfo>()!;
        Until(() => ReferenceEquals(WorldObjectManager.GetByObjectId("island_berries"), info));
        Assert.True(berries.Active);

        var guest = Visitor();
        Move(guest, berries.Transform.Position + Vector3.UnitX, 0);
        Run(3);
        Assert.Equal("2", Harvest(guest, seconds: 1.5f));
        Until(() => !berries.Active);
        // Nobody picks them twice.
        Assert.Equal("0", Harvest(guest, seconds: 1.5f));

        Server.Services.GetRequiredService<Turns>()
            .Take(() => Server.Services.GetRequiredService<Rooms>().All.Single().Things.Single(thing => thing.Id == "island_berries").Recover(57));
        Until(() => berries.Active);
        Assert.False(berries.Get<Interactable>()!.isSnoozing);
    }

    [Fact]
    public void The_server_gives_finds_only_to_players_who_are_there_and_take_their_time()
    {
        StartGame();
        var guest = Visitor();
        var place = Objects.Find("Berries").OrNull()?.Transform.Position ?? new Vector3(-8.9f, 2.1f, -0.6f);
        guest.Send(XtCmd.WorldObjectActionFinish, "island_berries", "0");
        Assert.Equal("0", Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
        Move(guest, place + 50 * Vector3.UnitX, 0);
        Run(20);
        Assert.Equal("0", Harvest(guest, seconds: 2));
        Move(guest, place, 0);
        Assert.Equal("0", Harvest(guest, seconds: 1.5f));
        Assert.Equal("0", Harvest(guest, seconds: 0.5f));
        Assert.Null(guest.Take(XtCmd.ItemListResponse));
        Run(5);
        Assert.Equal("2", Harvest(guest, seconds: 1.5f));
        Expect(guest, XtCmd.ItemListResponse);
        Assert.Equal(1, Expect(guest, XtCmd.XPUpdate).Skip(1).ReadInt());
    }

    /// <returns>The state of the bush: "0" if the server refuses, "2" if it is used up now.</returns>
    private protected string Harvest(Guest guest, float seconds)
    {
        guest.Send(XtCmd.WorldObjectActionStart, "island_berries");
        Expect(guest, XtCmd.WorldObjectActionStart);
        Run(seconds);
        guest.Send(XtCmd.WorldObjectActionFinish, "island_berries", "0");
        return Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1];
    }
}
