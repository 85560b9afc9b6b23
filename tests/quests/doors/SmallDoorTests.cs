/*
 * Checks the quest of the small doors from two sides. One test works on the server alone and
 * compares what the player owns before and after the quest. The other travels to a land, feels the
 * ground around the door with rays and compares the knocks it wants with the sounds in the
 * landmark's graph.
 */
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
            // The account may own clothing already, so only the difference counts.
            int before = Clothes();
            Part<PlayerQuests>().Begin(player, Doors);
            Part<PlayerQuests>().Give(player, Doors, -1, 1);
            Assert.Equal(1, Clothes() - before);
            Assert.NotNull(Part<Tamsel.Server.Items>().FindByDef(player.Uuid, ItemType.Vazozor, Worker));
        });
    }

    /// <param name="landmark">What sounds as often as one has to knock at the small door of its land.</param>
    [Theory, InlineData(LevelDefDefines.MARKETPORT, "ClockTower"), InlineData(LevelDefDefines.EMBERCOAST, "PeakStones")]
    public void The_landmark_tells_how_often_to_knock(string land, string landmark)
    {
        Arrive();
        Travel(land);
        // Nothing stands before it.
        var door = Objects.Find("SmallDoor")!.Transform;
        // Looks down at a point 0.4 in front of the door. The ground there must be less than 0.25
        // above it, or something blocks the way.
        Assert.True(Physics.Cast(new Ray(door.Position + door.Forward * 0.4f + Vector3.UnitY, -Vector3.UnitY), out var mat, 3,
            ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore) && mat.Point.Y < door.Position.Y + 0.25f);
        // Behind it is the wall or root into which it leads.
        Assert.True(Physics.Cast(new Ray(door.Position - door.Forward * 0.3f + 12 * Vector3.UnitY, -Vector3.UnitY), out var wall, 14,
            ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore) && wall.Point.Y > door.Position.Y + 0.2f);
        int strokes = All(Objects.Find(landmark)!.Get<GraphOwner>()!.Steps!).Count(static step => step is PlayTamselAudioNode);
        Assert.Equal(Objects.Find("SmallDoor")!.GetInChildren<SmallDoor>()!.knocks, strokes);

        // Gives the node itself and then everything below it, at any depth. A node without
        // children gives only itself.
        static IEnumerable<GraphNode> All(GraphNode node) => node.Children.SelectMany(All).Prepend(node);
    }
}
