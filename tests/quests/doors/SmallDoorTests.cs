namespace Tamsel.Stories.Tests;

public class SmallDoorTests : WorldTest
{
    [Fact]
    public void Whoever_finds_all_small_doors_gets_a_worker_and_clothing()
    {
        const string Doors = "53827", Worker = "52203";
        StartGame();
        Visitor(SeedAccounts.Ready);
        OnServer(() =>
        {
            var player = Part<Players>().All.Single();
            int Clothes() => Part<Tamsel.Server.Items>().Of(player.Uuid, ItemType.Clothing).Count;
            int before = Clothes();
            Part<PlayerQuests>().Begin(player, Doors);
            Part<PlayerQuests>().Give(player, Doors, -1, 1);
            Assert.Equal(1, Clothes() - before);
            Assert.NotNull(Part<Tamsel.Server.Items>().FindByDef(player.Uuid, ItemType.Vazozor, Worker));
        });
    }
}
