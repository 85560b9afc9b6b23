/*
 * Builds a small house of three floors from a plan of characters and checks how its rooms are
 * numbered, joined, opened and covered. Build turns the plan into layout data by way of Cell,
 * makes two room models with Model and Part, and hands it all to a SanctuaryController, whose
 * rooms the tests then examine. One further test needs no house: it asks at which stages an object
 * with markers is shown.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>The rooms of a house: their numbers, what connects them, and what covers them.</summary>
public class RoomTests : GameTest
{
    private static readonly string[] _sides = ["Entry", "Front", "Back", "Left", "Right"];
    private static readonly string[] _stairs =
    [
        "StairsL", "StairsR", "StairsPortalL", "StairsPortalR", "StairsSpawnL", "StairsSpawnR", "FloorNoStairs", "StairsFloorL", "StairsFloorR",
        "BothStairs", "WallNoStairs",
    ];

    /// <summary>The floors from the lowest up, each with its rows from the back to the front: the stage at which a room opens.</summary>
    private static readonly string[][] _plan = [["...", ".9."], ["345", "102"], ["...", "768"]];

    /// <summary>
    /// Returns a controller whose rooms exist. The wait makes sure that it is the current instance
    /// before it gets the layout. A stage runs from 0, with only the entry open, to 9, with the
    /// whole plan open.
    /// </summary>
    private SanctuaryController Build(int stage)
    {
        StartGame();
        var home = new SceneObject("Home").Add<SanctuaryController>();
        Until(() => ReferenceEquals(SanctuaryController.instance, home));
        var layout = new SanctuaryLayoutData { Name = "Layout" };
        layout.interiorInfo.rooms = [Model("Small")];
        layout.interiorInfo.roomsUpgraded = [Model("Large")];
        foreach (string[] rows in _plan)
        {
            var floor = new SanctuaryLayoutData.Floor();
            for (int column = 0; column < 3; column++)
            {
                // The layout goes by columns, then by rows from the front, so the rows are turned
                // round: column 0 of the middle floor gives '1' and then '3'. The query is lazy
                // and reads the loop's variable, so it must be run, as the next line does, before
                // the column moves on.
                var cells = rows.Reverse().Select(row => new SanctuaryLayoutData.RoomZ { roomData = Cell(row[column]) });
                floor.roomsX.Add(new() { roomsZ = [.. cells] });
            }
            layout.floors.Add(floor);
        }
        // The 1 at index 2 picks the model Large for room 2; rooms beyond the end of this list
        // stay small.
        home.InitializeSanctuary(layout, stage, stage, [0, 0, 1], [], []);
        return home;
    }

    /// <summary>
    /// A digit gives the stage itself, so '7' - '0' is 7, and '0' also marks the entry. A dot makes
    /// a cell without a room: of the plan's 18 cells, 10 become rooms.
    /// </summary>
    private static SanctuaryLayoutData.RoomData Cell(char stage) => new()
    {
        roomType = stage switch
        {
            '.' => SanctuaryLayoutData.ERoomType.NOTUSED,
            '0' => SanctuaryLayoutData.ERoomType.ENTRY,
            _ => SanctuaryLayoutData.ERoomType.BASIC,
        },
        stageOpen = stage == '.' ? 0 : stage - '0',
    };

    private static SceneObject Model(string name)
    {
        var model = new SceneObject(name);
        var main = new SceneObject("Main", model);
        Part("Floor", main);
        foreach (string side in _sides)
        {
            var parent = new SceneObject(side, model);
            foreach (string part in new[] { "DoorWall", "DoorBlock", "DoorTrim", "DoorPortal", "DoorSpawn" })
                Part(part, parent);
            foreach (string part in side == "Entry" ? _stairs : [])
                Part(part, parent);
        }
        return model;
    }

    /// <summary>
    /// Every part starts with a material called Plaster, by which the test of coverings recognises
    /// a wall that was left alone.
    /// </summary>
    private static void Part(string name, SceneObject parent)
    {
        var part = new SceneObject(name, parent);
        part.Add<MeshVisual>(static visual => (visual.Mesh, visual.Material) = (Mesh.Cube, new Material { Name = "Plaster" }));
        part.Add<BoxCollider>();
    }

    private static string Describe(SanctuaryIndoorRoom? room) => room.Exists() ? $"{room.roomIndex}" : "-";

    [Fact]
    public void Rooms_have_fixed_numbers_and_know_their_neighbours()
    {
        var rooms = Build(0).sanctuaryInterior!.indoorRooms;
        Assert.Equal("0 1 2 3 4 5 6 7 8 9", string.Join(' ', rooms.Select(static room => room.roomIndex).Order()));
        Assert.Equal("ENTRY1*1*0", rooms.Find(static room => room.entry)!.Name);
        // Left, right, front, back, up and down. Only the entry room has stairs.
        string[] expected = ["1 2 - 4 6 9", "- 0 - 3 - -", "0 - - 5 - -", "- 4 1 - - -", "3 5 0 - - -", "4 - 2 - - -", "7 8 - - - 0", "- 6 - - - -",
            "6 - - - - -", "- - - - 0 -"];
        // In this plan a room's number equals its digit, so the expected lines can be read off the
        // plan: room 3 lies behind room 1 and left of room 4, which gives "- 4 1 - - -".
        Assert.Equal(expected, rooms.OrderBy(static room => room.roomIndex).Select(static room => string.Join(' ',
            new[] { room.toRoomL, room.toRoomR, room.toRoomF, room.toRoomB, room.toUpstairs, room.toDownstairs }.Select(Describe))));
        // Only the third room is enlarged.
        Assert.Equal("2", string.Join(' ', rooms.Where(static room => room.SceneObject.FindBelow("Large").Exists()).Select(Describe)));
    }

    /// <summary>
    /// The expected values follow from the entry's neighbours: doors to rooms 1, 2 and 4, stairs up
    /// to room 6 and down to room 9. At stage 6 all but the way down is open, which makes five
    /// places to stand: the house's door, three inner doors and one flight of stairs.
    /// </summary>
    [Theory]
    [InlineData(0, "", "FloorNoStairs WallNoStairs")]
    [InlineData(2, "Left Right", "FloorNoStairs WallNoStairs")]
    [InlineData(6, "Back Left Right", "StairsL StairsPortalL StairsFloorL WallNoStairs")]
    [InlineData(9, "Back Left Right", "StairsL StairsR StairsPortalL StairsPortalR BothStairs")]
    public void Doors_and_stairs_open_as_the_house_grows(int stage, string openDoors, string stairs)
    {
        var home = Build(stage);
        var entry = home.GetRoomIndex(0)!;
        var sides = new[] { entry.backData, entry.leftData, entry.rightData };
        Assert.Equal(openDoors, string.Join(' ', sides.Where(static side => side.portal!.SceneObject.Active).Select(static side => side.main!.Name)));
        // At each side either the passage or the wall that closes it is active, but not both.
        Assert.All(sides, static side => Assert.NotEqual(side.portal!.SceneObject.Active, side.doorBlockerObject!.SceneObject.Active));
        var shown = _stairs.Where(name => !name.StartsWith("StairsSpawn") && entry.SceneObject.FindBelow(name)!.Active);
        Assert.Equal(stairs.Split(' ').Order(), shown.Order());
        // The house's door is always open, and takes the place of the front.
        Assert.True(entry.entryData.portal!.SceneObject.Active && !entry.frontData.main!.SceneObject.Active);
        // One can stand at each open door.
        Assert.Equal(1 + openDoors.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length + (stage >= 6 ? 1 : 0) + (stage >= 9 ? 1 : 0),
            entry.GetSafeSpawns().Count);
    }

    [Fact]
    public void Things_find_their_surface_and_creatures_walk_on_it()
    {
        var home = Build(9);
        var room = home.GetRoomIndex(2)!;
        Assert.Equal(Enumerable.Range(3000, room.sanctuarySurfaces.Count), room.sanctuarySurfaces.Select(static surface => surface.GetIndex()));
        var floor = room.mainFloor!;
        Assert.Same(room, home.GetRoomIndex(floor.Get<SanctuarySurface>()));
        Assert.Equal(Layers.Index("Sanctuary"), floor.SceneObject.Layer);
        // The ray starts 2 above the floor and reaches 1 below it. It asks for another layer than
        // the floor's own, so a collider on that layer has to be there too.
        Assert.True(Physics.Cast(new Ray(floor.Position + Vector3.UnitY * 2, -Vector3.UnitY), out _, 3, Layers.Mask("PlayerAndCameraCollision"),
            TriggerRule.Ignore));
    }

    [Fact]
    public void A_covering_replaces_the_one_before_it()
    {
        var home = Build(9);
        var (room, other) = (home.GetRoomIndex(3)!, home.GetRoomIndex(4)!);
        var heard = new List<string>();
        CoreMessageManager.AddListener<SanctuaryRemoveMessage>(message => heard.Add($"-{message.itemId}"));
        CoreMessageManager.AddListener<SanctuaryAddMessage>(message => heard.Add($"+{message.itemId}"));
        var wall = room.leftData.doorBlockerObject!.Get<MeshVisual>()!;
        // Only the first of these three slots may change with the wallpaper.
        wall.SetMaterials([new Material { Name = "Plaster" }, new Material { Name = "TrimA" }, new Material { Name = "Fader" }]);
        foreach (string name in new[] { "Trimmed", "Stars" })
        {
            var item = new SceneObject(name).Add<SanctuaryObjectBase>();
            item.Id = name;
            home.SetIndoorMaterial(SanctuaryItemCategory.Wallpaper, new Material { Name = name }, item, 3);
        }
        // The first entry is a minus sign and the id -1: a removal is announced even when no
        // covering was there. After that the old item goes before the new one comes.
        Assert.Equal(["--1", "+Trimmed", "-Trimmed", "+Stars"], heard);
        Assert.Equal(["Stars", "TrimA", "Fader"], Enumerable.Range(0, 3).Select(slot => wall.GetMaterial(slot)!.Name));
        Assert.Equal("Plaster", other.leftData.doorBlockerObject!.Get<MeshVisual>()!.Material!.Name);
        Frames(2);
        Assert.False(Objects.Find("Trimmed").Exists());
    }

    /// <summary>
    /// A marker's number counts stages from 1, so off2 hides the object from stage 1 on. With off1
    /// and on3 it is shown at stage 2, hidden at 3 and 4, and shown again from 5. An on without an
    /// off hides nothing, so on2 gives the same as no marker.
    /// </summary>
    [Theory]
    [InlineData("", "1111111111")]
    [InlineData("off2", "1000000000")]
    [InlineData("off1 on3", "0010011111")]
    [InlineData("on2", "1111111111")]
    public void Parts_of_the_house_come_and_go_as_it_grows(string markers, string expected)
    {
        var locator = new SceneObject("Window1");
        foreach (string marker in markers.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            _ = new SceneObject(marker, locator);
        Assert.Equal(expected, string.Concat(Enumerable.Range(0, 10).Select(stage =>
            SanctuaryHouseGetModelDefComponent.GetLocatorEnabled(locator.Transform, stage) ? '1' : '0')));
    }
}
