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
        guest.Send(XtCmd.WorldObjectActionFinish, "island_berries", "0");
        Until(() => !berries.Active);
        Assert.Equal(["island_berries", "31", "2"], Expect(guest, XtCmd.WorldObjectActionFinish).Data[2..]);
        // Nobody picks them twice.
        guest.Send(XtCmd.WorldObjectActionFinish, "island_berries", "0");
        Run(0.5f);
        Assert.Null(guest.Take(XtCmd.WorldObjectActionFinish));

        Server.Services.GetRequiredService<Turns>()
            .Take(() => Server.Services.GetRequiredService<Rooms>().All.Single().Things.Single(thing => thing.Id == "island_berries").Recover(57));
        Until(() => berries.Active);
        Assert.False(berries.Get<Interactable>()!.isSnoozing);
    }
}
