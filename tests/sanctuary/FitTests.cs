/*
 * Tests the verdict on whether a piece of furniture fits at a place, and which object is blamed if
 * it doesn't. Begin lays a floor and sets the switches of the SanctuaryManager, Place puts cubes
 * on it, and Test runs DoesFit and returns the verdict with the obstacle's name. Most cases move
 * one thing by a few tenths and ask again, so the positions are chosen against the edges of the
 * cubes and the floor. The switches belong to the shared manager instance, and Use rewrites all of
 * them at each call.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>Whether furniture may stand where its owner wants to have it.</summary>
public class FitTests : GameTest
{
    /// <summary>
    /// Use looks for these names inside its text, so none of them may be contained in another.
    /// </summary>
    private static readonly string[] _switches =
    [
        nameof(SanctuaryManager.forceWallItemsToWall), nameof(SanctuaryManager.forceGroundItemsToGround),
        nameof(SanctuaryManager.enableStaticObjects), nameof(SanctuaryManager.allowOverlappingItems),
    ];

    private void Begin()
    {
        StartGame();
        var floor = new SceneObject("Floor") { Layer = Layers.Index("Sanctuary") };
        // The floor reaches 5 to each side, and its top is at 0.01. A cube of size 1 at height
        // 0.52 ends at 0.02, just above it.
        floor.Add<BoxCollider>(static box => box.Size = new Vector3(10, 0.02f, 10));
        floor.Add<SanctuarySurface>();
        Use("");
    }

    private static void Use(string switches)
    {
        // A switch that isn't named in the text is turned off, so a call replaces the earlier
        // choice. Several names can be joined without a separator.
        foreach (string name in _switches)
            typeof(SanctuaryManager).GetProperty(name)!.SetValue(SanctuaryManager.instance, switches.Contains(name));
    }

    private static SanctuaryObjectBase Place(string name, Vector3 at, float size = 1, bool canStack = false, bool canStackOn = false,
        bool hangs = false, bool isHouse = false)
    {
        var it = new SceneObject(name).Add<SanctuaryObjectBase>();
        it.MovePosition(at);
        it.Transform.LocalScale = new Vector3(size);
        it.meshCollider = new SceneObject("MeshCollider", it.SceneObject).Add<MeshCollider>(static shape => shape.Mesh = Mesh.Cube);
        // The house gets no item definition. That is all that sets it apart from furniture here.
        if (!isHouse)
            it.SetSanctuaryItemDefComponent(new SanctuaryItemDefComponent { canStack = canStack, canStackOn = canStackOn, isWallObject = hangs });
        return it;
    }

    private static (SanctuaryFit Fit, string Obstacle) Test(SanctuaryObjectBase it, Vector3? normal = null)
    {
        it.DoesFit(normal ?? Vector3.UnitY);
        // DoesFit leaves its findings on the object itself. An obstacle that is no sanctuary
        // object gives an empty name, just like no obstacle.
        return (it.fit, it.hitSanctuaryObject.OrNull()?.Name ?? "");
    }

    [Fact]
    public void Things_need_a_floor_and_room()
    {
        Begin();
        var sofa = Place("Sofa", new(0, 0.52f, 0));
        Assert.Equal((SanctuaryFit.Fits, ""), Test(sofa));

        // An edge hangs over the end of the floor.
        sofa.MovePosition(new(4.7f, 0.52f, 0));
        // The sofa reaches from 4.2 to 5.2, but the floor ends at 5.
        Assert.Equal((SanctuaryFit.NoSurface, ""), Test(sofa));

        Place("Chair", new(0, 0.52f, 0));
        sofa.MovePosition(new(0.8f, 0.52f, 0));
        // The middles are 0.8 apart and each cube needs 0.5, so they overlap by 0.2. At 1.05 there
        // is a gap of 0.05.
        Assert.Equal((SanctuaryFit.InTheWay, "Chair"), Test(sofa));
        sofa.MovePosition(new(1.05f, 0.52f, 0));
        Assert.Equal((SanctuaryFit.Fits, ""), Test(sofa));
        // Turned, its corner reaches into the chair.
        sofa.MoveRotation(Rotations.FromAngles(0, 45, 0));
        Assert.Equal((SanctuaryFit.InTheWay, "Chair"), Test(sofa));
        Use(nameof(SanctuaryManager.allowOverlappingItems));
        Assert.Equal((SanctuaryFit.Fits, ""), Test(sofa));
    }

    [Fact]
    public void Small_things_stand_on_tables_and_move_with_them()
    {
        Begin();
        var table = Place("Table", new(0, 0.52f, 0), canStackOn: true);
        var lamp = Place("Lamp", new(0, 1.1f, 0), size: 0.3f, canStack: true);
        // The lamp's bottom is at 0.95 and the table's top at 1.02. This small overlap is accepted
        // because the lamp can stack and the table can be stacked on.
        Assert.Equal((SanctuaryFit.Fits, ""), Test(lamp));
        // From the table's side the lamp is an obstacle until it becomes the table's child.
        // Without that, a laid table could not be moved.
        Assert.Equal((SanctuaryFit.InTheWay, "Lamp"), Test(table));
        lamp.SetSanctuaryObjectParent(table);
        Assert.Equal((SanctuaryFit.Fits, ""), Test(table));

        // A chair beside the table is in the way of a lamp on the floor.
        lamp.SetSanctuaryObjectParent(null);
        Place("Chair", new(1.4f, 0.52f, 0));
        // The lamp covers 0.65 to 0.95. The chair begins at 0.9 and the table ends at 0.5, so only
        // the chair can be named.
        lamp.MovePosition(new(0.8f, 0.17f, 0));
        Assert.Equal((SanctuaryFit.InTheWay, "Chair"), Test(lamp));
        // The table can hold the lamp only on its top.
        lamp.MovePosition(new(0.5f, 0.17f, 0));
        Assert.Equal((SanctuaryFit.InTheWay, "Table"), Test(lamp));
    }

    [Fact]
    public void Pictures_hang_and_tables_stand_if_the_home_says_so()
    {
        Begin();
        var picture = Place("Picture", new(0, 0.52f, 0), hangs: true);
        var sofa = Place("Sofa", new(3, 0.52f, 0));
        // This is the normal of a surface tilted 60 degrees from the floor, or 30 degrees from a
        // wall. With both rules on, a sofa may still stand on it, but a picture may not hang
        // there.
        var slope = new Vector3(0, 0.5f, 0.866f);
        // Without the two switches, a picture may lie on the floor and a sofa may stick to a wall.
        Assert.True(picture.CanBePlaced(Vector3.UnitY) && sofa.CanBePlaced(Vector3.UnitZ));
        Use(nameof(SanctuaryManager.forceWallItemsToWall) + nameof(SanctuaryManager.forceGroundItemsToGround));
        Assert.Equal((SanctuaryFit.NeedsWall, ""), Test(picture));
        Assert.Equal((SanctuaryFit.NeedsFloor, ""), Test(sofa, Vector3.UnitZ));
        Assert.True(picture.CanBePlaced(Vector3.UnitZ) && sofa.CanBePlaced(slope) && !picture.CanBePlaced(slope));
    }

    [Fact]
    public void The_house_and_loose_things_block_and_creatures_step_aside()
    {
        Begin();
        Use(nameof(SanctuaryManager.enableStaticObjects));
        var sofa = Place("Sofa", new(0, 0.52f, 0));
        var ball = new SceneObject("Ball");
        ball.Add<SphereCollider>();
        // A kinematic body isn't moved by gravity or pushes, so the ball stays inside the sofa
        // until it is switched off.
        ball.Add<RigidBody>(static body => body.IsKinematic = true);
        // The ball blocks although it is no SanctuaryObjectBase, which is why the name is empty.
        Assert.Equal((SanctuaryFit.InTheWay, ""), Test(sofa));
        ball.SetActive(false);
        Assert.Equal((SanctuaryFit.Fits, ""), Test(sofa));

        // The house is named even if something else is nearer.
        Place("House", new(0, 0.52f, 0), isHouse: true);
        Place("Chair", new(0, 0.52f, 0));
        Assert.Equal((SanctuaryFit.InTheWay, "House"), Test(sofa));
    }

    [Fact]
    public void Nothing_stands_on_the_ground_below_the_house()
    {
        Begin();
        var sofa = Place("Sofa", new(0, 0.52f, 0));
        var ground = new SceneObject("Ground");
        // The box is a trigger and still counts. It reaches 1.5 to each side and up to 0.05, above
        // the sofa's bottom at 0.02. At 3, the sofa begins at 2.5 and is clear of it.
        ground.Add<BoxCollider>(static box => (box.Size, box.IsTrigger) = (new Vector3(3, 0.1f, 3), true));
        ground.Add<SanctuaryObjectBase>();
        Assert.Equal((SanctuaryFit.InTheWay, "Ground"), Test(sofa));
        sofa.MovePosition(new(3, 0.52f, 0));
        Assert.Equal((SanctuaryFit.Fits, ""), Test(sofa));
    }

    [Fact]
    public void What_does_not_fit_goes_back_where_it_did()
    {
        Begin();
        var sofa = Place("Sofa", new(0, 0.52f, 0));
        var shelf = Place("Shelf", new(3, 0.52f, 0));
        shelf.MoveRotation(Rotations.FromAngles(0, 90, 0));
        // These calls are made while the sofa fits, so they return its present place and turn,
        // which the later calls have to give back.
        var (place, turn) = (sofa.GetLastGoodPosition(Vector3.UnitY), sofa.GetLastGoodRotation(Vector3.UnitY));
        sofa.MovePosition(shelf.Transform.Position);
        sofa.MoveRotation(Rotations.FromAngles(0, 30, 0));
        Assert.Equal((place, turn), (sofa.GetLastGoodPosition(Vector3.UnitY), sofa.GetLastGoodRotation(Vector3.UnitY)));
        // The search for the last good place also leaves behind what was in the way.
        Assert.Same(shelf, sofa.hitSanctuaryObject);
        sofa.MovePosition(new(-3, 0.52f, 0));
        sofa.RefreshLastGoodPosition();
        // Refreshing takes over the new place only. The good turn stays the earlier one, although
        // 30 degrees were set last.
        Assert.Equal((new Vector3(-3, 0.52f, 0), turn), (sofa.lastGoodPosition, sofa.lastGoodRotation));
    }
}
