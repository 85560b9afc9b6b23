/*
 * Lets an owner decorate in the running game, against a server that the test can reach as well,
 * and compares the scene with what the server has stored. BeginToDecorate gives furniture, enters
 * the house and opens the window. Then Place, Drag and Drop or calls to the controller change the
 * home, and Save closes the window and waits for the answer. Saving and travelling can replace
 * objects in the scene, so Home and Placed look them up anew at each use. Time has to pass between
 * the steps, because models, camera and answers need frames to arrive.
 */
using System.Diagnostics;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Sanctuary.Tests;

/// <summary>Owners furnish their homes with the mouse, save them and find everything again.</summary>
public class DecoratingTests : WorldTest
{
    private const string Table = "Furniture_MossTable", Lamp = "Furniture_Candle", Chair = "Furniture_BarrelStool", Paper = "Wallpaper_Waves";

    /// <summary>
    /// This is read anew at each use, so after a journey it means the controller of the new home. A
    /// test that has to watch the old one go must keep it in a variable, as the last test does. It
    /// may be used only while the player is in a home.
    /// </summary>
    private static SanctuaryController Home => SanctuaryController.instance!;

    /// <summary>Goes home with some furniture, into the house, and opens the window for decorating.</summary>
    private void BeginToDecorate()
    {
        Arrive();
        foreach (string thing in new[] { Table, Lamp, Chair, Paper })
            Give(CraftableItemChartData.GetDefWithDefName(thing)!.defID);
        // The furniture must be in the bag by now, because Mine looks there and takes for granted
        // that it finds something. Give has waited for that.
        EnterHome();
        OpenWindow();
    }

    private void EnterHome()
    {
        // Nobody waits for this request itself. Its success shows in the controller, which has to
        // be initialized before GoToInterior can be called on it.
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        Until(static () => SanctuaryController.instance.OrNull() is { hasInitialized: true }, 20);
        UntilIn(LevelDefDefines.SANCTUARY);
        Home.GoToInterior();
        Until(static () => Home.isInterior);
    }

    private void OpenWindow()
    {
        UI_Window_SanctuaryDecorate.OpenWindow();
        // Both conditions are needed: the state says that edits are accepted, the mode that the
        // camera belongs to the editor. The second after that lets the view come to rest, because
        // Drag computes its points on the screen from the camera once and would miss if it still
        // moved.
        Until(static () => Home.currentState == SanctuaryController.EState.Edit && PlayerCamera.instance!.Mode == PlayerCameraMode.SanctuaryEdit);
        Run(1);
    }

    /// <summary>Closes the window, and waits until the server has saved the home.</summary>
    private void Save()
    {
        // An answer with a false status leaves this false, so a refusal doesn't end the wait. If
        // no later attempt succeeds within 10 seconds, the wait fails.
        bool isSaved = false;
        void Hear(DenStateUpdateResponse answer) => isSaved = answer.status;
        // The listener has to be there before the window closes, because closing sends the changes
        // and an early answer would be missed.
        CoreMessageManager.AddListener<DenStateUpdateResponse>(Hear);
        UI_Window_SanctuaryDecorate.CloseWindow();
        Until(() => isSaved, 10);
        CoreMessageManager.RemoveListener<DenStateUpdateResponse>(Hear);
        // Objects that the server has confirmed may take the place of the new ones after the
        // answer. This second lets that happen, so callers should fetch things with Placed again
        // afterwards.
        Run(1);
    }

    private void Give(string defId, int count = 1)
    {
        OnServer(player => Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, defId, count)]));
        // This waits for one item of the kind, not for the whole count. If the player already has
        // one, it ends at once, so tests that need a certain number wait for it themselves.
        Until(() => UserManager.Me!.Inventory.GetItemByDefId(defId) is not null);
    }

    /// <summary>
    /// This is the server's own record, not the client's copy. Use it inside OnServer, as
    /// SavedPlaces does, and while the player is logged in, because it goes by the UUID of the
    /// connection.
    /// </summary>
    private Tamsel.Server.Home SavedHome => Part<Homes>().Of(NetworkManager.UUID!)!;

    private Dictionary<string, Placement> SavedPlaces => OnServer(() => SavedHome.Placements);

    /// <summary>
    /// With several equal things in the bag, this gives whichever the inventory finds first. Tests
    /// with more than one of a kind therefore go by the ids of the items.
    /// </summary>
    private static Item Mine(string name) => UserManager.Me!.Inventory.GetItemByDefId(CraftableItemChartData.GetDefWithDefName(name)!.defID)!;

    /// <summary>
    /// The list can still hold objects that have been destroyed, so Exists comes first. The
    /// comparison goes by the inventory id: an equal thing with another id doesn't count. Null
    /// means that the thing isn't in the home, or is still loading.
    /// </summary>
    private static SanctuaryObjectBase? Placed(string name) =>
        Home.sanctuaryObjectsInScene.Find(it => it.Exists() && it.inventoryId == Mine(name).Id);

    private SanctuaryObjectBase Place(string name)
    {
        // This is what a click in the list does, so the home itself chooses the place. The model
        // loads over several frames, and the object is in the scene only after that. The new thing
        // is then also the selected one.
        Home.SpawnFromUI(Mine(name), inWasDragged: false);
        Until(() => Placed(name).Exists());
        Run(0.5f);
        return Placed(name)!;
    }

    private static Vector2 OnScreen(Vector3 place)
    {
        // The third value is the distance from the camera, which the mouse has no use for.
        var point = Home.cachedCamera!.WorldToScreen(place);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Holds a button over an object, and moves the mouse.</summary>
    private static void Drag(SanctuaryObjectBase it, Vector2 by, MouseButton button = MouseButton.Left)
    {
        // The press begins at the middle of the collider, not at the object's origin, which may
        // lie on the floor. The frames before the press let the game notice what is below the
        // pointer.
        var from = OnScreen(it.meshColliderCenter);
        Hand.PointAt(from);
        Frames(2);
        Hand.Hold(button);
        Run(0.3f);
        // The pointer moves in ten steps, as a hand does: a way of 100 pixels goes to 10, 20 and
        // so on up to 100. The button is still held at the end, so that a test can look at the
        // state in the middle of a drag. Drop must follow.
        for (int i = 1; i <= 10; i++)
        {
            Hand.PointAt(from + by * i / 10);
            Frames(2);
        }
    }

    private static void Drop(MouseButton button = MouseButton.Left)
    {
        Hand.LetGo(button);
        Run(0.4f);
    }

    /// <summary>
    /// Drag wants the way of the pointer, not its goal. If the origin is seen at (400, 300) and the
    /// goal at (500, 250), the way is (100, -50), and it can begin at any point of the object. It
    /// holds good only as long as the camera stands still.
    /// </summary>
    private static Vector2 Way(SanctuaryObjectBase it, Vector3 to) => OnScreen(to) - OnScreen(it.Transform.Position);

    [Fact]
    public void A_gamepad_moves_and_turns_furniture()
    {
        // The gamepad has to be connected before the window opens, and is taken up after that,
        // when there is something to point at.
        ConnectGamepad();
        BeginToDecorate();
        TakeUpGamepad();
        var chair = Place(Chair);
        // Place leaves the chair selected. Without this line, the drag could work on the selection
        // and wouldn't show that the stick's pointer finds the chair.
        Home.currentSanctuaryObject = null;
        var (place, yaw) = (chair.Transform.Position, chair.Transform.Angles.Y);
        Drag(PadButton.RightShoulder);
        Assert.InRange(Vector3.Distance(place, chair.Transform.Position), 0.5f, 10);
        // DeltaAngle compares directions across the full turn: from 359 to 1 degree it is 2, where
        // a plain difference would be 358. The right shoulder button must move without turning,
        // and the left one below must turn without moving.
        Assert.Equal(0, Maths.DeltaAngle(yaw, chair.Transform.Angles.Y), 0.1f);
        place = chair.Transform.Position;
        Drag(PadButton.LeftShoulder);
        Assert.Equal(0, Vector3.Distance(place, chair.Transform.Position), 0.1f);
        Assert.InRange(MathF.Abs(Maths.DeltaAngle(yaw, chair.Transform.Angles.Y)), 5, 180);

        // Within this test, this takes the place of the Drag with the mouse. It lets the button go
        // itself, so no Drop follows.
        void Drag(PadButton button)
        {
            var from = OnScreen(chair.meshColliderCenter);
            PointWithStick(from);
            Hand.Hold(button);
            Run(0.3f);
            PointWithStick(from + new Vector2(150, 0));
            Hand.LetGo(button);
            Run(0.5f);
        }
    }

    [Fact]
    public void Dyed_things_change_in_the_room_at_once()
    {
        const string coral = "42151";
        BeginToDecorate();
        Place(Chair);
        Home.SpawnFromUI(Mine(Paper), inWasDragged: false);
        // The things are saved before they are dyed. The home isn't entered again afterwards, so
        // the colour has to reach the objects that already stand in the room.
        Save();
        var color = BaseDef.GetDefComponent<ColorDefComponent>(coral)!.color.ToVector4();
        Dye(Chair);
        Until(() => Shows(Placed(Chair)!.model!.GetInChildren<MeshVisual>()), what: "a coral chair");
        Dye(Paper);
        Until(() => Home.currentRoom!.allWalls.Exists(wall => Shows(wall.Get<MeshVisual>())), what: "coral walls");

        void Dye(string thing) => Assert.True(Await(InventoryXtHandler.RequestDyeItem(
            Mine(thing).Id, [UserManager.Me!.Inventory.GetItemByDefId(coral)!.Id], [0], []))!.Success);

        // The part, its material or the value may not be there yet while a model is loading. Then
        // null is compared with the colour, which is false, and Until simply goes on waiting.
        bool Shows(MeshVisual? part) => (part.OrNull()?.Material).OrNull()?.GetVector("_ColorID1HSV") == color;
    }

    /// <summary>Otherwise owners could move the first furniture, and not put it back.</summary>
    [Fact]
    public void The_first_furniture_fits_where_new_homes_have_it()
    {
        BeginToDecorate();
        var things = Home.sanctuaryObjectsInScene.FindAll(static thing => !thing.isRoomMaterial);
        // These two checks make sure that the furniture has something on a wall and something on
        // another piece. Otherwise the check of all things could pass without these harder cases.
        Assert.Contains(things, static thing => thing.isWallObject);
        Assert.Contains(things, static thing => thing.sanctuaryObjectParent.Exists());
        Assert.All(things, static thing =>
            Assert.True(thing.DoesFit(out var obstacle), $"{thing.defName}: {thing.fit} {obstacle.OrNull()?.defName}"));
    }

    [Fact]
    public void Creatures_walk_through_carpets_with_their_paws_on_top()
    {
        const string rug = "Furniture_Rug";
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(rug)!.defID);
        var place = Place(rug).Transform.Position;
        Save();
        var creature = Avatar_Local.instance!.Transform;
        var paws = creature.SceneObject.GetInChildren<GroundPlanter>()!;
        // The lowest foot counts, measured from the height of the carpet's origin. The value
        // includes whatever distance the model's feet have from the ground, so it means something
        // only in comparison.
        float PawsAboveFloor() => paws.Legs.Min(static leg => leg.Foot!.Position.Y) - place.Y;

        creature.Position = place + new Vector3(2, 0.3f, 0);
        Run(2);
        // First comes the bare floor, 2 metres beside the carpet, as the measure for the second
        // value. If the paws are 0.01 above it there and 0.06 on the carpet, the difference of
        // 0.05 lies within the limits. The creature's own position must stay at the floor's height
        // meanwhile, because the body walks through the carpet.
        float onFloor = PawsAboveFloor();
        creature.Position = place + new Vector3(0, 0.3f, 0);
        Run(2);
        Assert.Equal(place.Y, creature.Position.Y, 0.03f);
        Assert.InRange(PawsAboveFloor() - onFloor, 0.03f, 0.08f);
    }

    [Fact]
    public void A_room_with_only_its_first_coverings_is_empty()
    {
        BeginToDecorate();
        foreach (var thing in Home.sanctuaryObjectsInScene.FindAll(static it => !it.isRoomMaterial))
            Home.RemoveSanctuaryObject(thing);
        // The room still has objects after everything was removed, namely its first coverings. The
        // next line shows that these don't count as furnishing, and the wallpaper after it that a
        // chosen covering does.
        Assert.True(Home.sanctuaryObjectsInScene.Exists(static it => it.GetRoomIndex() == Home.currentRoom!.roomIndex));
        Assert.False(Home.SanctuaryObjectExistsInRoom(Home.currentRoom));
        Home.SpawnFromUI(Mine(Paper), inWasDragged: false);
        Until(static () => Home.SanctuaryObjectExistsInRoom(Home.currentRoom));
    }

    [Fact]
    public void Keys_select_nothing_in_the_folded_panel()
    {
        BeginToDecorate();
        var panel = CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.FindBelow("SidePanel")!;
        var tab = panel.FindBelow("TabWalls")!.Get<Widget>()!;
        // The tab has to be usable before the panel is folded, or the check below would prove
        // nothing about folding.
        Assert.True(tab.CanBeUsed);
        Press("SidePanel/Handle");
        Run(1);
        // In the folded panel, the handle must be the one widget left that keys can reach. If it
        // weren't usable either, nobody could unfold the panel with the keys.
        Assert.Equal(["Handle"], panel.GetAllInChildren<Widget>().Where(static widget => widget.CanBeUsed).Select(static widget => widget.Name));
        Press("SidePanel/Handle");
        Run(1);
        Assert.True(tab.CanBeUsed);
    }

    [Fact]
    public void The_first_coverings_of_rooms_leave_room_for_furniture()
    {
        BeginToDecorate();
        var list = CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.GetInChildren<UI_LazyItemList_SanctuaryDecoration>()!;
        list.CategoryIndex = 1;
        Run(1);
        // The player's own wallpaper comes before the two coverings that the room has had from the
        // start.
        Assert.Equal([Paper, "Flooring_Boards", "Wallpaper_Plaster"], Rows());

        var (paper, chair) = (Home.currentRoom!.wallpaperBase!, Place(Chair));
        // The wallpaper must be tried first. The chair's warning stays in the queue, and Warns
        // would find it there and report it for the wallpaper, too.
        Assert.False(Warns(paper));
        Assert.True(Warns(chair));

        // Gifts can't be traded either, but they are listed wherever they are.
        const string Gift = "Wallpaper_Leaves";
        OnServer(player =>
        {
            var gift = Part<Goods>().Give(player.Uuid, CraftableItemChartData.GetDefWithDefName(Gift)!.defID, 1)[0];
            // The gift loses this before the client hears of it, so it arrives as a thing that
            // can't be traded, like the first coverings of a room.
            gift.Components.Remove(ItemComponents.Tradable);
            Tamsel.Server.Items.Tell(player, gift);
        });
        Until(() => Rows().Contains(Gift));
        Home.SpawnFromUI(Mine(Gift), inWasDragged: false);
        Until(static () => Home.ItemIsEquipped(Mine(Gift)));
        // Outside, the first floor of the room leaves the list, because it is still in use there.
        // The gift is in use as well and must stay listed.
        Home.GoToExterior();
        // The covering that the gift has replaced is in the chest now, and stands at the end.
        Until(() => Rows() is [Gift or Paper, Gift or Paper, "Wallpaper_Plaster"], what: "a list without the coverings of the room");

        // The rows are sorted by where they are seen, from top to bottom and then by X. The order
        // of the objects in the scene may be another one.
        string[] Rows() => [.. list.SceneObject.GetAllInChildren<UI_LazyListItem_SanctuaryDecoration>()
            .OrderByDescending(static row => row.Transform.Position.Y).ThenBy(static row => row.Transform.Position.X)
            .Select(static row => row.Data!.Def!.defName)];

        static bool Warns(SanctuaryObjectBase thing)
        {
            // Filling the list of active things with as many entries as the limit allows saves
            // placing real furniture. Whether the warning comes then depends on whether this kind
            // of thing counts.
            Home.activeSanctuaryObjectBases.AddRange(Enumerable.Repeat(thing, Home.placementLimit));
            Home.CheckLimitReached();
            return CoreWindowManager.IsQueued(nameof(UI_Window_OkPopup));
        }
    }

    [Fact]
    public void Equal_things_keep_their_places_in_the_list_when_one_is_clicked()
    {
        BeginToDecorate();
        Give(Mine(Chair).defID!, 24);
        var list = CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.GetInChildren<UI_LazyItemList_SanctuaryDecoration>()!;
        // The search leaves the stools in the list, so that the third row surely is one of them.
        list.CurrentSearchString = Mine(Chair).GetDefComponent<LocalizedNameDefComponent>()!.LocalizedNameUnstyled;
        Run(1);
        string[] before = [.. Rows().Select(static row => row.Data!.Id)];
        Rows()[2].Button!.Click();
        // The wait goes by the id of the clicked row. With 25 equal stools, the kind alone
        // wouldn't tell whether the right one has appeared.
        Until(() => Home.sanctuaryObjectsInScene.Exists(it => it.Exists() && it.inventoryId == before[2]), what: "the third stool in the room");
        Run(1);
        // The order of the ids must be the same as before the click. If the used stool moved to
        // another row, the next click at the same spot would hit a different one.
        Assert.Equal(before, Rows().Select(static row => row.Data!.Id));

        UI_LazyListItem_SanctuaryDecoration[] Rows() => [.. list.SceneObject.GetAllInChildren<UI_LazyListItem_SanctuaryDecoration>()
            .OrderByDescending(static row => row.Transform.Position.Y).ThenBy(static row => row.Transform.Position.X)];
    }

    [Fact]
    public void Things_leave_a_place_that_is_out_of_sight_only_after_a_question()
    {
        BeginToDecorate();
        Place(Chair);
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        var list = CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.GetInChildren<UI_LazyItemList_SanctuaryDecoration>()!;
        list.CurrentSearchString = Mine(Chair).GetDefComponent<LocalizedNameDefComponent>()!.LocalizedNameUnstyled;
        Run(1);
        ClickAndAnswer("NoButton");
        // Rooms have an index from 0 on, and the garden has -1. After "No" the chair must still be
        // in its room, after "Yes" it must be outside.
        Assert.True(Placed(Chair)!.GetRoomIndex() >= 0);
        ClickAndAnswer("YesButton");
        Until(() => Placed(Chair).OrNull()?.GetRoomIndex() == -1, what: "the chair in the garden");

        // The same row is clicked both times, and just the answer differs. Press needs the
        // question to be there already as the click returns.
        void ClickAndAnswer(string button)
        {
            list.SceneObject.GetInChildren<UI_LazyListItem_SanctuaryDecoration>()!.Button!.Click();
            Press($"{nameof(UI_Window_YesNoPopup)}/{button}");
            Run(1);
        }
    }

    [Fact]
    public void Furniture_stays_where_its_owner_has_put_it()
    {
        BeginToDecorate();
        var room = Home.currentRoom!.Transform.Position;
        var table = Place(Table);
        // Way is computed while the camera rests and the table stands at its first place. The goal
        // lies 2 metres along X and 1 along Z from the middle of the room.
        Drag(table, Way(table, room + new Vector3(-2, 0, 1)));
        Drop();
        Assert.True(Vector3.Distance(table.Transform.Position, room + new Vector3(-2, 0, 1)) < 0.1f, $"{table.Transform.Position}");

        // A lamp goes onto the table, and moves with it.
        var lamp = Place(Lamp);
        // The goal is the top of the table: its origin plus the height of its collider. The lamp
        // then has the table as its parent.
        Drag(lamp, Way(lamp, table.Transform.Position + new Vector3(0, table.meshColliderSize.Y, 0)));
        Drop();
        Assert.Same(table, lamp.sanctuaryObjectParent);
        // The distance between the two is kept before the table moves. Comparing it afterwards, to
        // within a centimetre, shows that the lamp went along, wherever the table has stopped.
        var above = lamp.Transform.Position - table.Transform.Position;
        Drag(table, new Vector2(0, -40));
        Drop();
        Assert.True(Vector3.Distance(above, lamp.Transform.Position - table.Transform.Position) < 0.01f);

        // The right button turns. A chair stops at the table.
        var chair = Place(Chair);
        Drag(chair, new Vector2(60, 0), MouseButton.Right);
        Drop(MouseButton.Right);
        Assert.Equal(120, chair.Transform.Angles.Y, 1f);
        Drag(chair, Way(chair, table.Transform.Position));
        // The button is still held here. The chair has been pulled towards the middle of the
        // table, so the home must name the table as the obstacle. After the drop the chair has to
        // stand beside it, where it fits.
        Assert.Equal((SanctuaryFit.InTheWay, table), (Home.wantedFit, Home.obstacle));
        Drop();
        Assert.True(chair.DoesFit(out _));
        Assert.InRange(Vector3.Distance(chair.Transform.Position, table.Transform.Position), 0.3f, 2.4f);

        Home.SpawnFromUI(Mine(Paper), inWasDragged: false);
        Until(static () => Home.currentRoom!.wallpaperBase.OrNull()?.inventoryId == Mine(Paper).Id);
        Home.SetRoomIdFromUI("Nook");
        // The poses are kept by name and not by object, because Save and the journey put other
        // objects in the place of these.
        var places = new[] { Table, Lamp, Chair }.ToDictionary(static name => name, static name => Placed(name)!.Transform.Pose);
        Save();
        CheckPlaces();

        // The first check sees the home that was just saved, the second one a home that was built
        // anew from what the server has stored.
        Travel(Island);
        EnterHome();
        // The lamp counts as arrived only when it has its parent again. Objects load one after
        // another, and the lamp can't stand on a table that isn't there.
        Until(static () => Placed(Lamp).OrNull()?.sanctuaryObjectParent.Exists() == true && Placed(Chair).Exists());
        CheckPlaces();
        Until(static () => Home.currentRoom!.wallpaperBase.OrNull()?.inventoryId == Mine(Paper).Id);
        Assert.Equal("Nook", Home.GetRoomIdForUI());

        void CheckPlaces()
        {
            foreach (var (name, pose) in places)
            {
                Assert.True(Vector3.Distance(pose.Position, Placed(name)!.Transform.Position) < 0.01f, name);
                Assert.True(Rotations.Angle(pose.Rotation, Placed(name)!.Transform.Rotation) < 0.1f, name);
            }
        }
    }

    /// <summary>Below its shade, this lamp is so thin that the pointer misses it.</summary>
    [Fact]
    public void Selected_furniture_can_also_be_dragged_by_its_gaps()
    {
        const string Thin = "Furniture_MothLamp";
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(Thin)!.defID);
        var lamp = Place(Thin);
        // If the press missed the lamp, the drag would move the view instead. So the test checks
        // both: the lamp has moved, and the camera hasn't.
        var (before, view) = (lamp.Transform.Position, Home.cachedCamera!.Transform.Position);
        Drag(lamp, new Vector2(-100, -50));
        Drop();
        Assert.InRange(Vector3.Distance(before, lamp.Transform.Position), 0.5f, 3);
        Assert.Equal(view, Home.cachedCamera!.Transform.Position);
    }

    /// <summary>On slow machines, the pointer moves far in the last frame of a drag.</summary>
    [Fact]
    public void Furniture_stands_where_its_owner_lets_it_go()
    {
        BeginToDecorate();
        var table = Place(Table);
        var goal = Home.currentRoom!.Transform.Position + new Vector3(-2, 0, 1);
        var way = Way(table, goal);
        // Half of the way goes in small steps. The other half is a single jump, and no frame runs
        // between it and the release, so the table gets there only if the release itself takes up
        // the pointer's last position.
        Drag(table, way / 2);
        Hand.PointAt(Mouse.Position + way / 2);
        Drop();
        Assert.True(Vector3.Distance(table.Transform.Position, goal) < 0.1f, $"{table.Transform.Position}");
    }

    [Fact]
    public void A_thing_that_is_dropped_before_it_has_loaded_goes_where_it_was_dropped()
    {
        BeginToDecorate();
        var table = Place(Table);
        var top = OnScreen(table.Transform.Position + new Vector3(0, table.meshColliderSize.Y, 0));
        DragOutOfList(Lamp);
        Hand.PointAt(top);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        // The pointer goes 150 pixels away after the release and before the lamp has loaded. A
        // lamp that followed the pointer as it appears would miss the table, so it must have kept
        // the place of the release.
        Hand.PointAt(top + new Vector2(0, 150));
        Until(() => Placed(Lamp).Exists());
        Run(1);
        var lamp = Placed(Lamp)!;
        Assert.True(ReferenceEquals(table, lamp.sanctuaryObjectParent),
            $"The lamp is at {lamp.Transform.Position}, the table at {table.Transform.Position}: {Home.wantedFit}, {Home.obstacle}");
        Assert.True(lamp.DoesFit(out _));
    }

    private static void DragOutOfList(string thing) => DragOutOfList(Mine(thing));

    /// <summary>
    /// The button is still held when this returns, and the thing may not have loaded yet. The
    /// caller moves the pointer and lets go.
    /// </summary>
    private static void DragOutOfList(Item thing)
    {
        // The press begins beside the rows of the list: it moves neither the view nor one of them.
        Hand.PointAt(new Vector2(6, 300));
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Home.SpawnFromUI(thing, inWasDragged: true);
    }

    /// <summary>On slow frames, the mouse leaves the list in the same frame in which it presses a row.</summary>
    [Theory, InlineData(2), InlineData(0)]
    public void Things_that_are_dragged_out_quickly_stand_where_each_was_dropped(int framesOfPress)
    {
        BeginToDecorate();
        var middle = Home.currentRoom!.Transform.Position;
        Vector3 left = middle + new Vector3(-2, 0, -1), right = middle + new Vector3(2, 0, -1);
        // In the list of everything, the table is below the window's edge.
        Objects.All<UI_LazyItemList_SanctuaryDecoration>()[0].CategoryIndex = (int)SanctuaryItemCategory.Furniture;
        Run(1);
        // The second drag begins without waiting for the table, so both things can be loading at
        // once, and each must keep its own place of release.
        DragRow(Table, OnScreen(left));
        DragRow(Chair, OnScreen(right));
        Until(() => Placed(Table).Exists() && Placed(Chair).Exists());
        Run(1);
        Assert.Equal(0, Vector3.Distance(left, Placed(Table)!.Transform.Position), 0.1f);
        Assert.Equal(0, Vector3.Distance(right, Placed(Chair)!.Transform.Position), 0.1f);

        void DragRow(string name, Vector2 to)
        {
            var row = Objects.All<UI_LazyListItem_SanctuaryDecoration>().Find(row => row.Data == Mine(name))!.Rect;
            // The pointer needs the middle of the row on the screen. For the interface, the world
            // position serves as that directly, without the camera of the home.
            var middle = row.ToWorld(new Vector3(row.Area.Center, 0));
            Hand.PointAt(new Vector2(middle.X, middle.Y));
            Frames(2);
            Hand.Hold(MouseButton.Left);
            // With 0, the pointer is over the row at the press but already over the room in the
            // next frame that the game sees. With 2, the row has had time to notice the press.
            Frames(framesOfPress);
            Hand.PointAt(to);
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Frames(2);
        }
    }

    /// <summary>Players may hold the button until the thing has loaded, or only click with an unsteady hand.</summary>
    [Theory, InlineData(true, false), InlineData(false, false), InlineData(true, true), InlineData(false, true)]
    public void A_thing_that_was_dropped_outside_the_view_stays_in_the_middle_of_the_room(bool isHeld, bool isOutsideWindow)
    {
        BeginToDecorate();
        DragOutOfList(Lamp);
        // Without this, the pointer stays beside the list, where the press began. That isn't a
        // place in the room either. Here it goes 200 pixels past the right edge of the window.
        if (isOutsideWindow)
            Hand.PointAt(new Vector2(Screen.Width + 200, Screen.Height / 2));
        // If the button is held, the lamp appears during the drag. Otherwise the release comes
        // first, and the lamp appears when nothing is dragged any more.
        if (isHeld)
        {
            Until(() => Placed(Lamp).Exists());
            Run(0.5f);
        }
        Hand.LetGo(MouseButton.Left);
        Until(() => Placed(Lamp).Exists());
        Run(1);
        var place = Placed(Lamp)!.Transform.Position;
        Assert.InRange(Vector3.Distance(place, Home.currentRoom!.Transform.Position), 0, 3);
        // The pointer now goes to a button and presses it. A lamp that still hung on the pointer
        // would move with it, so its place must be exactly the same afterwards.
        Press("ZoomInButton");
        Run(1);
        Assert.Equal(place, Placed(Lamp)!.Transform.Position);
    }

    [Fact]
    public void A_picture_that_is_dropped_where_it_does_not_fit_still_hangs_on_a_wall()
    {
        const string Leaf = "Furniture_PressedLeaf";
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(Leaf)!.defID);
        DragOutOfList(Leaf);
        // Too close to the ceiling, on the wall to the right. New pictures appear on the wall at the back.
        Hand.PointAt(OnScreen(Home.currentRoom!.Transform.Position + new Vector3(5, 3.3f, 2)));
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Until(static () => Placed(Leaf).Exists());
        Run(1);
        var (place, up) = (Placed(Leaf)!.Transform.Position, Placed(Leaf)!.Transform.Up);
        // The picture's up axis points away from the wall. The ray starts 0.1 metres in front of
        // it and is 0.2 long, so it reaches 0.1 behind the picture's origin. It hits something
        // only if a surface is that close.
        Assert.True(Physics.Cast(new Ray(place + up * 0.1f, -up), out _, 0.2f, SanctuaryManager.sanctuaryLayer), $"{place}");
    }

    [Fact]
    public void Pictures_stay_hidden_with_their_wall_when_the_home_is_saved()
    {
        const string Leaf = "Furniture_PressedLeaf";
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(Leaf)!.defID);
        var picture = Place(Leaf);
        Assert.True(IsShown());
        // The owner turns the view until they look from behind that wall.
        CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(Vector3.Zero));
        // The message before this one marks the start of the turn, and this one reports how far
        // the mouse has come since then. Together they are what a drag with the mouse would send.
        CoreMessageManager.SendMessage(new SanctuaryRotationMessage(new Vector3(1000, 0, 0), Vector3.Zero));
        Until(static () => !IsShown(), what: "the view without the wall");
        // The button "Save look" does this. The server's own object then takes the place of the new one.
        Home.SaveChanges();
        // A different object with the same id is the sign that the server's version has arrived.
        // Checking earlier would still see the old picture, which is hidden already.
        Until(() => Placed(Leaf).Exists() && !ReferenceEquals(picture, Placed(Leaf)), what: "the saved picture");
        Run(0.5f);
        Assert.False(IsShown());

        // One enabled part is enough for the picture to count as shown. Inactive objects are
        // searched, too, so that the answer depends on the visuals themselves.
        static bool IsShown() => Placed(Leaf)!.GetAllInChildren<Visual>(inactive: true).Exists(static visual => visual.Enabled);
    }

    [Fact]
    public void New_things_in_the_garden_stand_in_front_of_the_house()
    {
        BeginToDecorate();
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        // The camera is still on its way.
        Assert.True(Place(Table).DoesFit(out _));
        // The table was placed while the camera was moving. It goes away again, so that the chair
        // after it is placed with the camera at rest and an empty spot in front.
        Home.RemoveFromUI(Mine(Table));
        Run(2);
        var chair = Place(Chair);
        Assert.True(chair.DoesFit(out _));
        // The front of the house has negative Z: the place behind the house, further below, is at
        // 9. So the range from -14 to -6 means in front of it, and the next check means near the
        // middle of the screen's height.
        Assert.InRange(chair.Transform.Position.Z, -14, -6);
        Run(1);
        Assert.InRange(OnScreen(chair.Transform.Position).Y / Screen.Size.Y, 0.3f, 0.7f);

        // Its model has simpler forms for the distance.
        const string Lighthouse = "Furniture_LittleLighthouse";
        Give(CraftableItemChartData.GetDefWithDefName(Lighthouse)!.defID);
        var lighthouse = Place(Lighthouse);
        Run(1);
        // It is enough that one of the visuals is seen, because the forms for the distance aren't
        // drawn at the same time as the detailed one.
        Assert.Contains(lighthouse.GetAllInChildren<Visual>(), static visual => visual.IsSeen);

        // On the roof, the pointer neither finds things behind the house nor takes them there.
        var (before, behind) = (chair.Transform.Position, chair.Transform.Position with { X = 0, Z = 9 });
        // The point is covered by the house. A drag to it must leave the chair where it was, so
        // its position is compared exactly.
        Home.MoveObjectToScreenPosition(chair, OnScreen(behind));
        Assert.Equal(before, chair.Transform.Position);
        // MovePosition takes the chair there without asking the pointer. Then the chair stands
        // behind the house, and pointing at it through the roof must find nothing.
        chair.MovePosition(behind);
        Frames(2);
        Assert.Null(Home.GetSanctuaryObjectAtScreenPosition(new(OnScreen(chair.meshColliderCenter), 0), out _, false));
    }

    /// <summary>The ground around the house belongs to the house, and its hill hides some of it.</summary>
    [Theory, InlineData("dropped before it has loaded"), InlineData("dragged out slowly"), InlineData("in the garden before")]
    public void Furniture_that_is_dropped_at_the_house_goes_to_the_nearest_free_place(string how)
    {
        BeginToDecorate();
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        Run(2);
        (Vector2, float)[] drops = [(new(0.62f, 0.2f), 0.5f), (new(0.92f, 0.3f), 6.8f), (new(0.3f, 0.4f), -9.3f), (new(0.8f, 0.5f), 3.5f)];
        // Each pair has a point as a share of the screen, and the X where the chair should end,
        // give or take 1.5 metres. The point (0.92, 0.3) on a screen of 1000 by 500 pixels is
        // (920, 150), and the chair belongs near X 6.8.
        foreach (var (point, x) in drops)
        {
            var place = Screen.Size * point;
            if (how == "in the garden before")
            {
                var chair = Placed(Chair).OrNull() ?? Place(Chair);
                // The last drop may have moved the view, and the points are meant for the usual
                // one. Without the reset, the same point would lie over another part of the
                // garden.
                Home.sanctuaryCamera!.ResetPosition();
                Run(1);
                Drag(chair, place - OnScreen(chair.meshColliderCenter));
            }
            else
            {
                Home.RemoveFromUI(Mine(Chair));
                Run(0.5f);
                DragOutOfList(Chair);
                Hand.PointAt(place);
                Frames(2);
                // In the remaining case, the button goes up after two frames, and the place has to
                // be found for a chair that comes later.
                if (how == "dragged out slowly")
                {
                    Until(static () => Placed(Chair).Exists());
                    Run(0.5f);
                }
            }
            Hand.LetGo(MouseButton.Left);
            Until(static () => Placed(Chair).Exists());
            Run(1);
            var found = Placed(Chair)!;
            Assert.True(MathF.Abs(found.Transform.Position.X - x) < 1.5f && found.DoesFit(out _), $"{point}: {found.Transform.Position}");
            // The chair's middle must be inside the view: X and Y are shares of the screen between
            // 0 and 1, and Z above 0 means in front of the camera.
            var seen = Home.cachedCamera!.WorldToViewport(found.meshColliderCenter);
            Assert.True(seen is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, $"{seen}");
            // The pointer must find the chair close to its foot, 0.3 metres above the ground. If
            // the hill hid that part, something else or nothing would be found.
            var foot = OnScreen(found.Transform.Position + Vector3.UnitY * 0.3f);
            Assert.Same(found, Home.GetSanctuaryObjectAtScreenPosition(new(foot, 0), out _, false));
        }
    }

    /// <summary>Beside a room, there is nothing but darkness.</summary>
    [Fact]
    public void The_view_stays_over_the_room()
    {
        BeginToDecorate();
        var room = Home.currentRoom!.Transform.Position;
        // The same long drag is tried at two zoom levels. At the usual one the view gets at most 2
        // metres from the middle, after ZoomCamera(-100) it gets 3 to 5.
        Assert.InRange(Pan(), 0, 2);
        Home.sanctuaryCamera!.ZoomCamera(-100);
        Assert.InRange(Pan(), 3, 5);
        Home.sanctuaryCamera!.ZoomCamera(100);
        Run(1);
        // No drag follows the last zoom. The view has to come back to the middle by itself,
        // because the wider picture would show the darkness beside the room.
        Assert.Equal(0, Home.cachedCamera!.Transform.Position.X - room.X, 0.1f);

        float Pan()
        {
            // The way of 2000 pixels is meant to be longer than any limit, so the result is the
            // limit itself.
            CoreMessageManager.SendMessage(new SanctuaryPositionMessage(Vector3.Zero, new Vector3(2000, 0, 0)));
            Run(1);
            return Home.cachedCamera!.Transform.Position.X - room.X;
        }
    }

    [Fact]
    public void Only_the_shop_shows_creatures_while_the_owner_decorates()
    {
        BeginToDecorate();
        Assert.False(ShowsCreatures());
        Press("UI_Window_SanctuaryDecorate/ShopButton");
        Until(ShowsCreatures, what: "the keeper");
        CoreWindowManager.CloseWindow<UI_Window_Shop_Furniture>();
        Until(static () => !ShowsCreatures(), what: "the home without creatures");
        UI_Window_SanctuaryDecorate.CloseWindow();
        Until(ShowsCreatures);

        // The layers of a camera are bits. The result is zero just when the camera draws none of
        // the layers of creatures.
        static bool ShowsCreatures() => (PlayerCamera.instance!.CachedCamera!.Layers & GetLayer.Actor(true)) != 0;
    }

    [Fact]
    public void A_drag_in_the_shop_does_not_move_the_home_behind_it()
    {
        BeginToDecorate();
        var chair = Place(Chair);
        var foot = OnScreen(chair.Transform.Position);
        float height = Home.cachedCamera!.Transform.Position.Y;
        Press("UI_Window_SanctuaryDecorate/ShopButton");
        Until(static () => PlayerCamera.instance!.Mode == PlayerCameraMode.Shop);
        Run(1);
        // The test needs a point that no part of the interface covers. It tries nine heights from
        // a tenth to nine tenths of the screen, at three quarters of its width, and asks the game
        // after two frames whether the pointer touches the interface. First throws if there is no
        // such point.
        var stage = Enumerable.Range(1, 9).Select(static i => Screen.Size * new Vector2(0.75f, i / 10f)).First(static point =>
        {
            Hand.PointAt(point);
            Frames(2);
            return !TamselInputManager.instance!.IsTouchingUI;
        });
        foreach (var button in new[] { MouseButton.Left, MouseButton.Right })
        {
            Hand.PointAt(stage);
            Frames(2);
            Hand.Hold(button);
            Run(0.3f);
            Hand.PointAt(stage - new Vector2(100, 0));
            Frames(5);
            Hand.LetGo(button);
            Frames(2);
        }
        // The drags on the stage must have changed neither the selection nor, as the checks below
        // show, the view or the chair.
        Assert.Same(chair, Home.currentSanctuaryObject);
        CoreWindowManager.CloseWindow<UI_Window_Shop_Furniture>();
        Until(static () => PlayerCamera.instance!.Mode == PlayerCameraMode.SanctuaryEdit);
        Frames(2);
        // The camera is back at once. The shop's stage is far below the home.
        Assert.Equal(height, Home.cachedCamera!.Transform.Position.Y, 1f);
        Run(2);
        // After two more seconds, the chair's foot must be seen within 3 pixels of where it was
        // before the shop. This covers both a moved chair and a moved camera.
        Assert.True(Vector2.Distance(foot, OnScreen(chair.Transform.Position)) < 3, $"{foot} {OnScreen(chair.Transform.Position)}");
    }

    [Fact]
    public void All_furniture_has_a_model()
    {
        Arrive();
        var things = CraftableItemChartData.GetDefsWithComponent<SanctuaryItemGetModelDefComponent>();
        // The check below passes for an empty list, so there must be something in it.
        Assert.NotEmpty(things);
        Assert.DoesNotContain(things, static def => ModelLoader.FindModel(def.GetComponent<BundleIDDefComponent>()!.BundleID) is null);
    }

    [Fact]
    public void Closing_the_program_saves_what_was_changed()
    {
        BeginToDecorate();
        Place(Chair);
        // Both ids are read now, because the client may no longer know them once the program has
        // closed.
        string chair = Mine(Chair).Id, owner = NetworkManager.UUID!;
        Press("UI_Window_SanctuaryDecorate/RoomName");
        Hand.Type("Nook");
        // The typed name must reach the home before the program stops, and that takes a frame.
        Frames();
        CloseProgram(owner, chair);
        Assert.Contains("Nook", OnServer(() => $"{Part<Homes>().Of(owner)!.House.Components["House"]}"));
    }

    /// <summary>Closes the program, and checks that the server has saved a thing of the home then.</summary>
    private void CloseProgram(string owner, string thing)
    {
        long start = Stopwatch.GetTimestamp();
        GameLoop.Stop();
        // The game waits for the server's answer, but no longer than two seconds.
        bool hasGivenUp = Stopwatch.GetElapsedTime(start).TotalSeconds >= 2;
        // If the game stopped in less than 2 seconds, it had its answer, and the thing must be
        // stored already: a time of 0 still tests the condition once. If it gave up waiting, the
        // server may yet be working, and gets 30 seconds.
        Assert.True(SpinWait.SpinUntil(() => OnServer(() => Part<Homes>().Of(owner)!.Placements.ContainsKey(thing)),
            TimeSpan.FromSeconds(hasGivenUp ? 30 : 0)));
    }

    [Fact]
    public void Closing_the_program_just_after_leaving_saves_what_still_waited_for_an_answer()
    {
        // The link stands between the game and the server and can hold back what passes. The
        // address must be changed before the game connects, so this comes before BeginToDecorate.
        using var link = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = link.Port };
        BeginToDecorate();
        PlaceWhileHeld(link);
        string chair = Mine(Chair).Id, owner = NetworkManager.UUID!;
        // The level changes while the first changes are still unanswered and the second ones
        // haven't been sent. The home's objects are gone after that, so whatever is saved can't
        // come from the scene.
        RoomManager.instance!.LoadLevel(Island);
        Until(static () => !SanctuaryController.instance.Exists(), what: "the end of the home");
        link.IsHeld = false;
        CloseProgram(owner, chair);
    }

    [Fact]
    public void Going_back_keeps_earlier_changes_that_the_server_has_not_saved_yet()
    {
        using var link = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = link.Port };
        BeginToDecorate();
        PlaceWhileHeld(link);
        OpenWindow();
        Place(Lamp);
        // The way back leads to the home as it was when the window opened for the third time. The
        // table and the chair belong to it, although the server has confirmed neither at this
        // point.
        Home.UndoChanges();
        link.IsHeld = false;
        Until(static () => !Placed(Lamp).Exists(), what: "the way back");
        Save();
        // Table and chair come from the two earlier visits to the window and must be stored. The
        // lamp came after that and must not be.
        Assert.Equal((true, true, false), (IsSaved(Table), IsSaved(Chair), IsSaved(Lamp)));

        bool IsSaved(string thing) => SavedPlaces.ContainsKey(Mine(thing).Id);
    }

    /// <summary>Holds the line, and decorates twice. The second changes wait until the server has answered to the first ones.</summary>
    private void PlaceWhileHeld(SlowLink link)
    {
        link.IsHeld = true;
        Place(Table);
        // Save can't be used here: it waits for the server's answer, and none comes through while
        // the line is held. The line is still held when this method returns, and the caller has to
        // open it.
        UI_Window_SanctuaryDecorate.CloseWindow();
        Run(0.5f);
        OpenWindow();
        Place(Chair);
        UI_Window_SanctuaryDecorate.CloseWindow();
        Run(0.5f);
    }

    [Fact]
    public void The_home_is_saved_while_the_owner_is_away_from_the_game_and_can_still_go_back()
    {
        BeginToDecorate();
        Place(Chair);
        // The server ends the connection of players who do nothing.
        KeepAlive.instance!.FitTo(30);
        // The window is still open, so this isn't the usual saving at the end of decorating. The
        // next line checks that the owner can go on.
        Until(() => SavedPlaces.ContainsKey(Mine(Chair).Id), 20, "the saved chair");
        Assert.Equal(SanctuaryController.EState.Edit, Home.currentState);
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !CoreWindowManager.IsPopupInFront);
        // The server already has the chair. The way back must still lead to the home before
        // decorating, and the next saving must take the chair out of the store again.
        Home.UndoChanges();
        Save();
        Assert.DoesNotContain(Mine(Chair).Id, SavedPlaces.Keys);
    }

    [Fact]
    public void The_tools_make_room_for_a_notification()
    {
        BeginToDecorate();
        // The corners come back in an array of four. The test takes the Y of number 2 as the upper
        // edge and that of number 0 as the lower one.
        static Vector3[] Corners<T>(string name) where T : UI_Window
        {
            var corners = new Vector3[4];
            ((Rect)CoreWindowManager.GetWindow<T>()!.SceneObject.FindBelow(name)!.Transform).GetCorners(corners);
            return corners;
        }
        static bool IsToldOfNews() => CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().Exists();
        // A notification that is still open from the arrival would have moved the tools already,
        // and the height measured below would be the wrong one to return to.
        Until(static () => !IsToldOfNews(), 20, "the end of earlier notifications");
        Run(0.5f);
        float top = Corners<UI_Window_SanctuaryDecorate>("Strip")[2].Y;
        NotificationManager.instance!.AddSystemNotification(new Notification("Saffron is online", null));
        Until(IsToldOfNews);
        Run(1);
        // The upper edge of the tools must not be above the lower edge of the notification, so the
        // two don't overlap.
        Assert.InRange(Corners<UI_Window_SanctuaryDecorate>("Strip")[2].Y, 0, Corners<UI_Window_SystemNotifications>("Panel")[0].Y);
        Until(static () => !IsToldOfNews(), 20, "the end of the notification");
        Run(0.5f);
        Assert.Equal(top, Corners<UI_Window_SanctuaryDecorate>("Strip")[2].Y, 0.1f);
    }

    [Fact]
    public void A_thing_that_was_taken_apart_does_not_keep_the_others_from_being_saved()
    {
        BeginToDecorate();
        Place(Table);
        // The id is kept, because the item leaves the bag and Mine could no longer find it.
        string chair = Place(Chair).inventoryId;
        InventoryXtHandler.RequestUncraftItem(chair, 1);
        Until(() => UserManager.Me!.Inventory.GetById(chair) is null);
        Run(0.5f);
        Assert.DoesNotContain(Home.sanctuaryObjectsInScene, it => it.Exists() && it.inventoryId == chair);
        // Save waits for an answer that says yes. If the home still sent the chair that no longer
        // exists and the server refused everything because of it, the wait would fail.
        Save();
    }

    /// <summary>Owners may stay in the home, or leave before the next attempt.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Changes_that_the_server_has_refused_are_saved_later(bool leaves)
    {
        BeginToDecorate();
        Place(Table);
        // When this returns, the server has refused the changes once and still has no homes. They
        // come back only after the owner has left or stayed, so the first refusal can't be mended
        // before that.
        var homes = SaveWithoutHomes();
        if (leaves)
            RoomManager.instance!.LoadLevel(Island);
        BringBack(homes);
        Until(() => SavedPlaces.ContainsKey(Mine(Table).Id), 20, "the next attempt");
    }

    /// <summary>The server never hears of the changes. The game notices late that the connection is dead.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Changes_that_were_lost_with_the_connection_are_saved_after_the_return(bool leaves)
    {
        using var link = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = link.Port };
        BeginToDecorate();
        Place(Table);
        // The link now loses what is sent, and neither side is told. The address is set back at
        // once, so that the game's next connection goes straight to the server and not into the
        // dead link.
        link.IsSilent = true;
        ServerAddress.Current = Server.Address;
        UI_Window_SanctuaryDecorate.CloseWindow();
        Run(4);
        // Seconds later the changes are still nowhere, so the program has to have a text about the
        // loss for somebody who wants to close it.
        Assert.NotEqual("", WindowClosing.Loss);
        if (leaves)
            RoomManager.instance!.LoadLevel(Island);
        // This can take long, because the game first has to notice the dead connection, log in
        // again and send once more.
        Until(() => SavedPlaces.ContainsKey(Mine(Table).Id), 60, "the saved table");
        Run(1);
        Assert.Equal(("", false), (WindowClosing.Loss, CoreWindowManager.IsPopupInFront));
    }

    [Fact]
    public void Changes_that_the_server_could_not_store_are_saved_after_the_game_has_started_over()
    {
        BeginToDecorate();
        Place(Table);
        // The ids are read before the game starts over. In between nobody is logged in, and
        // SavedPlaces and Mine would have nothing to go by.
        string table = Mine(Table).Id, owner = NetworkManager.UUID!;
        SetWritable(false);
        UI_Window_SanctuaryDecorate.CloseWindow();
        Until(static () => UI_Reset.resetPopup, what: "the reason");
        // The store must accept changes again before the button starts the game anew, because the
        // next attempt to save comes after that.
        SetWritable(true);
        UI_Reset.instance!.BtnClicked_Button();
        UntilIn(Island);
        Until(() => OnServer(() => Part<Homes>().Of(owner)!.Placements.ContainsKey(table)), 60, "the saved table");
        Run(1);
        Assert.Equal("", WindowClosing.Loss);
        // The server's failure was caused on purpose, so the test names it here as expected.
        ExpectErrors(nameof(SplashError.SERVER_OUT_OF_SPACE));

        // With query_only set to 1, SQLite refuses to change the database but still answers
        // queries. So the server goes on working and fails just where it stores something.
        void SetWritable(bool isWritable) => OnServer(() => Part<Store>().Run($"PRAGMA query_only = {(isWritable ? 0 : 1)}"));
    }

    [Fact]
    public void Players_know_that_the_server_does_not_save_their_home()
    {
        BeginToDecorate();
        Place(Table);
        // A change that simply hasn't been sent yet is no loss to warn of. The text must appear
        // after the refusal and vanish again once the home is saved.
        Assert.Equal("", WindowClosing.Loss);
        var homes = SaveWithoutHomes();
        Until(static () => CoreWindowManager.IsPopupInFront, 30, "a message");
        Assert.NotEqual("", WindowClosing.Loss);
        Press("UI_Window_OkPopup/OkButton");
        BringBack(homes);
        // The window has to be open again, because Save works by closing it.
        OpenWindow();
        Save();
        Assert.Contains(Mine(Table).Id, SavedPlaces.Keys);
        Assert.Equal("", WindowClosing.Loss);
    }

    [Fact]
    public void A_mistake_of_the_server_refuses_the_changes_at_once()
    {
        BeginToDecorate();
        Place(Table);
        string table = Mine(Table).defID!;
        // The cast reaches the dictionary behind the server's read-only view. The entry for the
        // table becomes null for a while, which makes the saving fail with an error instead of an
        // orderly refusal.
        var facts = (Dictionary<string, FurnitureFacts>)Part<WorldFacts>().Furniture;
        var known = facts[table];
        OnServer(() => facts[table] = null!);
        // There are three states: null for no answer yet, false for a refusal, true for success.
        // With a plain bool, the wait for the refusal would end before any answer.
        bool? isSaved = null;
        CoreMessageManager.AddListener<DenStateUpdateResponse>(answer => isSaved = answer.status);
        UI_Window_SanctuaryDecorate.CloseWindow();
        Until(() => isSaved == false, 2, "the refusal");
        ExpectError("Saving the home");
        OnServer(() => facts[table] = known);
        // Nobody does anything between the refusal and this. The game has to try again by itself
        // once the entry is back.
        Until(() => isSaved == true, what: "the next try");
    }

    /// <summary>Closes the window while the server has no homes in its content, so that it refuses to save one.</summary>
    private Dictionary<string, HomeFacts> SaveWithoutHomes()
    {
        // The homes are copied before the dictionary is emptied, because a mere reference to it
        // would be empty afterwards, too. The caller gets the copy and has to hand it to
        // BringBack, or no home can be saved in the rest of the test.
        var homes = OnServer(() =>
        {
            var all = (Dictionary<string, HomeFacts>)Part<WorldFacts>().Homes;
            var taken = all.ToDictionary();
            all.Clear();
            return taken;
        });
        bool isRefused = false;
        void Hear(DenStateUpdateResponse answer) => isRefused = !answer.status;
        // The listener comes before the closing, as in Save. Here the wait ends with an answer
        // whose status is false.
        CoreMessageManager.AddListener<DenStateUpdateResponse>(Hear);
        UI_Window_SanctuaryDecorate.CloseWindow();
        Until(() => isRefused);
        CoreMessageManager.RemoveListener<DenStateUpdateResponse>(Hear);
        return homes;
    }

    /// <summary>
    /// This fills the same dictionary again, since the server goes on using that one.
    /// </summary>
    private void BringBack(Dictionary<string, HomeFacts> homes) => OnServer(() =>
    {
        foreach (var (kind, home) in homes)
            ((Dictionary<string, HomeFacts>)Part<WorldFacts>().Homes)[kind] = home;
    });

    [Fact]
    public void A_thing_that_the_server_finds_inside_another_one_goes_back_into_the_bag()
    {
        BeginToDecorate();
        string def = Mine(Chair).defID!;
        Give(def);
        // The player had a chair before, so Give didn't wait for the second one.
        Until(() => UserManager.Me!.Inventory.GetItemCount(def) >= 2);
        string[] chairs = [.. UserManager.Me!.Inventory.GetItemsByDefId(def).Select(static chair => chair.Id)];
        foreach (string chair in chairs)
        {
            Home.SpawnFromUI(UserManager.Me!.Inventory.GetById(chair)!, inWasDragged: false);
            Until(() => Find(chair).Exists());
        }
        Run(0.5f);
        // MovePosition puts the second chair into the first one without looking for a free place,
        // as a drop would. UpdateObject then passes the new position on, so that it is part of
        // what Save sends.
        Find(chairs[1])!.MovePosition(Find(chairs[0])!.Transform.Position);
        Find(chairs[1])!.UpdateObject(false);
        Place(Table);
        Save();
        Until(() => !Find(chairs[1]).Exists(), what: "the chair's end");
        // Refusing one chair must not cost the others their places: the first chair and the table
        // are stored. The owner is told by the popup that is closed next.
        Assert.True(SavedPlaces.ContainsKey(chairs[0]) && SavedPlaces.ContainsKey(Mine(Table).Id));
        Press("UI_Window_OkPopup/OkButton");

        static SanctuaryObjectBase? Find(string id) => Home.sanctuaryObjectsInScene.Find(it => it.Exists() && it.inventoryId == id);
    }

    [Fact]
    public void A_lost_connection_takes_nothing_back_that_the_owner_has_changed()
    {
        BeginToDecorate();
        var room = Home.currentRoom!.Transform.Position;
        var chair = Place(Chair);
        Drag(chair, Way(chair, room + new Vector3(-2, 0, 1)));
        Drop();
        Place(Lamp);
        Save();
        OpenWindow();
        // After the window has opened again, there are three changes that the server doesn't know:
        // the chair stands elsewhere, the lamp is gone, and the room has a name.
        Drag(Placed(Chair)!, Way(Placed(Chair)!, room + new Vector3(2, 0, 1)));
        Drop();
        var place = Placed(Chair)!.Transform.Position;
        Home.RemoveFromUI(Mine(Lamp));
        Home.SetRoomIdFromUI("Nook");
        Run(0.5f);

        ContinueServer();
        // The loss has to be seen first. Otherwise the wait for the return would end at once, with
        // the old connection still counting as logged in.
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        Until(static () => NetworkManager.IsLoggedIn && NetworkManager.RoomID >= 0, what: "the return");
        Run(5);
        // The server's version of the home comes with the return, and has the chair at its old
        // place and the lamp. None of it may replace what the owner has changed, so the position
        // is compared exactly.
        Assert.Equal((place, false, "Nook"), (Placed(Chair)!.Transform.Position, Placed(Lamp).Exists(), Home.GetRoomIdForUI()));
        Save();
        Assert.Equal((true, false), (SavedPlaces.ContainsKey(Mine(Chair).Id), SavedPlaces.ContainsKey(Mine(Lamp).Id)));
    }

    [Fact]
    public void A_room_can_get_its_first_name_back_and_has_it_in_all_languages()
    {
        BeginToDecorate();
        string first = Home.GetRoomIdForUI();
        Home.SetRoomIdFromUI("Kitchen");
        Save();
        OpenWindow();
        Home.SetRoomIdFromUI(first);
        Save();
        // The stored text is read directly, without the game's own way of showing names.
        string stored = OnServer(() => SavedHome.House.Components["House"]!["roomData"]!.ToJsonString());
        Assert.Contains(first, stored);
        Assert.DoesNotContain("Kitchen", stored);
        GlobalSettingsManager.instance!.language = Language.German;
        // The given name equals the usual one, so it must not count as the owner's own. That is
        // why GetOwnName is empty, and why the room is called "Zimmer A" in German instead of
        // keeping the name from before.
        Assert.Equal(("Zimmer A", "Zimmer B", ""), (Home.GetRoomIdForUI(0), Home.GetRoomIdForUI(1), Home.GetOwnName(0)));
        Assert.Equal("Zimmer A", UserManager.Me!.ActiveSanctuaryLookItem!.NameOfRoomWith(Mine("Flooring_Boards")));
    }

    [Fact]
    public void Pictures_stay_on_the_wall_when_the_house_grows()
    {
        const string Chart = "Furniture_SeaChart", Leaf = "Furniture_PressedLeaf", Porthole = "Furniture_Porthole";
        Arrive();
        Give(CraftableItemChartData.GetDefWithDefName(Chart)!.defID);
        Give(CraftableItemChartData.GetDefWithDefName(Leaf)!.defID);
        Give(CraftableItemChartData.GetDefWithDefName(Porthole)!.defID);
        EnterHome();
        // The first picture hangs beside the door to the next room, the second one where that door will be, the third one partly so.
        var room = Home.currentRoom!;
        Hang(Chart, "wall", new Vector3(-2.5f, 1.5f, -4.95f));
        Hang(Leaf, "doorBlock", new Vector3(0, 1.5f, 0.05f));
        Hang(Porthole, "wall", new Vector3(1, 1.5f, -4.95f));
        // No window is open in this test, so the changes are sent by a direct call.
        Home.SaveChanges();
        Until(() => SavedPlaces.ContainsKey(Mine(Leaf).Id));
        var creature = Avatar_Local.instance!.Transform.Position;

        OnServer(() =>
        {
            var home = SavedHome;
            home.Stage = home.BoughtStage = 1;
            // The first room becomes large and the others stay as they are: with four rooms, this
            // gives [1, 0, 0, 0].
            int[] large = [1, .. new int[home.LargeRooms.Length - 1]];
            home.LargeRooms = home.BoughtLargeRooms = large;
            Part<Tamsel.Server.Items>().Save(home.House);
            Part<Tamsel.Server.Items>().Save(home.Class);
            Tamsel.Server.Items.Tell(Part<Players>().Find(NetworkManager.UUID!)!, home.House, home.Class);
            // The player stands in the house while it changes. Rebuild makes the running visit
            // take up the new state, which telling the client about the items alone doesn't show
            // to be enough.
            Part<HomeVisits>().Rebuild(NetworkManager.UUID!);
        });
        // The old room must be gone before anything else counts. The other conditions could
        // already be true in the old house.
        Until(() => !room.Exists() && Home.OrNull() is { hasInitialized: true } && Placed(Chart).Exists(), 30, "the new house");
        Assert.Equal((1, 1), (Home.expansionIdx, Home.enlargedAreas[0]));
        Until(static () => Home.currentRoom.OrNull() is { entry: true }, what: "the player in the same room");
        Assert.InRange(Vector3.Distance(creature, Avatar_Local.instance!.Transform.Position), 0, 0.1f);
        Until(() => !SavedPlaces.ContainsKey(Mine(Leaf).Id), what: "the picture from the doorway");
        // The server's store is what counts here. The pictures at the new door must leave it,
        // while the chart beside the door keeps its place.
        Until(() => !SavedPlaces.ContainsKey(Mine(Porthole).Id), what: "the picture that reached into the doorway");
        Assert.False(Placed(Leaf).Exists());
        var picture = Placed(Chart)!.Transform.Position;
        var wall = Placed(Chart)!.onSurface!;
        // The ray goes from the picture against the wall's forward direction, into the wall, and
        // may be 0.2 metres long. The next check makes sure that it meets the very surface that
        // the picture belongs to.
        Assert.True(Physics.Cast(new Ray(picture, -wall.Transform.Forward), out var hit, 0.2f, SanctuaryManager.sanctuaryLayer), $"{picture}");
        Assert.Same(wall, hit.Collider.GetInParents<SanctuarySurface>());

        void Hang(string name, string surface, Vector3 place)
        {
            // Several walls have the same name, so the path decides which side of the room is
            // meant.
            var on = room.sanctuarySurfaces.Find(it => it.Name == surface && it.Transform.Path.Contains("/left/"))!;
            // The picture's up axis has to point out of the wall, so the wall's forward direction
            // is given as up, and the picture looks down along it.
            var rotation = Rotations.Look(-Vector3.UnitY, on.Transform.Forward);
            // The update is written straight into the list of changes. The home doesn't check
            // whether the picture fits, and so one can hang where a door will be.
            Home.updateItems.Add(new UpdateItem(Mine(name).Id) { gridId = on.GetIndex(), position = place, rotation = rotation });
        }
    }

    [Fact]
    public void Owners_can_go_back_to_the_saved_home()
    {
        BeginToDecorate();
        var table = Place(Table);
        Place(Lamp);
        Drag(Placed(Lamp)!, Way(Placed(Lamp)!, table.Transform.Position + new Vector3(0, table.meshColliderSize.Y, 0)));
        Drop();
        Assert.Same(table, Placed(Lamp)!.sanctuaryObjectParent);
        Save();
        // Saving has replaced both objects. The new lamp must stand on the new table, and not hold
        // on to the old one, which no longer exists.
        Assert.Same(Placed(Table), Placed(Lamp)!.sanctuaryObjectParent);
        Assert.False(table.Exists());
        OpenWindow();
        var before = Placed(Table)!.Transform.Position;
        var lampBefore = Placed(Lamp)!.Transform.Position;

        // The lamp goes away with the table. Something new comes.
        Home.RemoveFromUI(Mine(Table));
        Run(0.5f);
        // Removing the table alone takes the lamp along. Both have to come back below, with the
        // lamp on the table.
        Assert.False(Placed(Table).Exists() || Placed(Lamp).Exists());
        Place(Chair);
        Home.UndoChanges();
        Until(static () => Placed(Table).Exists() && Placed(Lamp).OrNull()?.sanctuaryObjectParent.Exists() == true && !Placed(Chair).Exists());
        Assert.True(Vector3.Distance(before, Placed(Table)!.Transform.Position) < 0.01f);
        Assert.True(Vector3.Distance(lampBefore, Placed(Lamp)!.Transform.Position) < 0.01f);
        // Things that are back must not stay on the list of removals, or the next saving would
        // take them away after all.
        Assert.Empty(Home.removeItems);
    }

    [Fact]
    public void Saving_a_look_leaves_the_way_back_open()
    {
        BeginToDecorate();
        var moved = Home.sanctuaryObjectsInScene.Find(static it => it.defName == "Furniture_Toadstool")!;
        var before = moved.Transform.Position;
        Drag(moved, new Vector2(-40, -60));
        Drop();
        // The drag must really have moved the piece, or its return below would prove nothing.
        Assert.True(Vector3.Distance(before, moved.Transform.Position) > 0.2f);
        Place(Chair);
        // The piece to remove must be a saved thing, no covering, and not the one that was moved,
        // so that the way back has three different changes to undo: moved, added and removed.
        var taken = Home.sanctuaryObjectsInScene.Find(it => it.Id.Length > 0 && !it.isRoomMaterial && !ReferenceEquals(it, moved))!.item!;
        Home.RemoveFromUI(taken);
        bool isSaved = false;
        void Hear(DenStateUpdateResponse answer) => isSaved = answer.status;
        CoreMessageManager.AddListener<DenStateUpdateResponse>(Hear);
        // The button "Save look" does this before its window opens.
        Home.SaveChanges();
        Until(() => isSaved, 10);
        CoreMessageManager.RemoveListener<DenStateUpdateResponse>(Hear);
        Run(1);
        Assert.Contains(Mine(Chair).Id, SavedPlaces.Keys);
        // The saved chair is a new object. The selection has to pass over to it, or the owner's
        // next step would go to an object that is gone.
        Assert.Equal((SanctuaryFit.Fits, Mine(Chair).Id), (Home.wantedFit, Home.currentSanctuaryObject!.inventoryId));

        Home.UndoChanges();
        Until(() => !Placed(Chair).Exists() && Home.ItemIsEquipped(taken));
        Assert.True(Vector3.Distance(before, moved.Transform.Position) < 0.01f);
        Save();
        // The removed piece was saved as removed and then brought back. It must be in the scene
        // exactly once, not as the old object and a new one.
        Assert.Single(Objects.All<SanctuaryObjectBase>(), it => it.inventoryId == taken.Id);
        Assert.DoesNotContain(Mine(Chair).Id, SavedPlaces.Keys);
        // The stored position is relative to the surface on which the piece stands, so it is
        // compared with the local position and not with the one in the world.
        Assert.True(MathF.Abs(SavedPlaces[moved.inventoryId].Spot.Position.X - moved.localSurfacePosition.X) < 0.01f);
    }

    [Fact]
    public void Owners_can_close_the_window_while_they_go_back()
    {
        BeginToDecorate();
        Place(Chair);
        var taken = Home.sanctuaryObjectsInScene.Find(static it => it.Id.Length > 0 && !it.isRoomMaterial)!.item!;
        Home.RemoveFromUI(taken);
        // The answers are counted because two are expected: one to the first saving, and one to
        // the home as it was before. Stopping at the first would look at a state that is still to
        // be undone.
        int answers = 0;
        void Hear(DenStateUpdateResponse answer) => answers++;
        CoreMessageManager.AddListener<DenStateUpdateResponse>(Hear);
        // The game runs no frame until the window has closed, so the server's answer arrives after that.
        Home.SaveChanges();
        Home.UndoChanges();
        UI_Window_SanctuaryDecorate.CloseWindow();
        // The window has closed although the way back is still waiting. The home must finish it
        // without the editor.
        Assert.Equal(SanctuaryController.EState.None, Home.currentState);
        Until(() => answers == 2, what: "the home as it was before");
        CoreMessageManager.RemoveListener<DenStateUpdateResponse>(Hear);
        Run(1);
        Assert.DoesNotContain(Mine(Chair).Id, SavedPlaces.Keys);
        Assert.Contains(taken.Id, SavedPlaces.Keys);
        Assert.False(Placed(Chair).Exists());
        Assert.Single(Objects.All<SanctuaryObjectBase>(), it => it.inventoryId == taken.Id);
    }

    [Fact]
    public void A_tap_within_one_frame_does_not_hold_the_view()
    {
        BeginToDecorate();
        float moved = 0;
        // The lengths of all movements are added up, so that a movement back and forth can't
        // cancel itself out.
        CoreMessageManager.AddListener<SanctuaryPositionMessage>(message => moved += message.mouseDelta.Length());
        Hand.PointAt(OnScreen(Home.currentRoom!.Transform.Position));
        Frames(2);
        // No frame runs between press and release, so the game sees both at once. If it noticed
        // just the press, the view would count as held, and the pointer's way to the next press
        // would move it.
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        // The next press is on the interface.
        Hand.PointAt(new Vector2(200, Screen.Height / 2));
        Hand.Hold(MouseButton.Left);
        Frames(3);
        Assert.Equal(0, moved);
    }

    [Fact]
    public void The_window_shows_the_light_to_which_the_owner_goes_back()
    {
        BeginToDecorate();
        string before = Home.GetLightColor()!.defID;
        Press($"{nameof(UI_Window_SanctuaryDecorate)}/TabLight");
        Run(0.5f);
        List<UI_LazyListItem_SanctuaryLight> Cells() => Objects.All<UI_LazyListItem_SanctuaryLight>();
        // The list may have cells without data, which show nothing, so these are passed over. The
        // light must also differ from the current one, or going back would change nothing.
        Cells().Find(cell => cell.Data is { } light && light.defID != before)!.ClickItem();
        Assert.NotEqual(before, Home.GetLightColor()!.defID);
        Home.UndoChanges();
        Run(0.5f);
        Assert.Equal(before, Home.GetLightColor()!.defID);
        // The light itself is back already. This checks the window: the cell that is marked must
        // be the one of that light.
        Assert.Equal(before, Cells().Find(static cell => cell.Data is not null && cell.Button!.IsOn)!.Data!.defID);
    }

    [Fact]
    public void A_room_whose_light_was_removed_has_its_first_one()
    {
        BeginToDecorate();
        // No light has this id, so the room's entry leads to nothing, as after the removal of a
        // light from the content.
        Home.GetServerRoomData(0).color = "gone";
        Assert.Equal(CraftableItemDefDefines.INTERIOR_WARM, Home.GetLightColor()?.defID);
    }

    [Fact]
    public void A_look_that_is_kept_while_decorating_has_the_latest_changes()
    {
        BeginToDecorate();
        // First the look gets its name, with the table in it. Then it is saved again under that name, with the chair.
        foreach (string thing in (string[])[Table, Chair])
        {
            Press("UI_Window_SanctuaryDecorate/TabLooks");
            Run(0.5f);
            // It is still loading when the owner presses the button.
            Home.SpawnFromUI(Mine(thing), inWasDragged: false);
            Press("UI_Window_SanctuaryDecorate/SaveLookButton");
            Until(static () => CoreWindowManager.GetWindow<UI_Window_SaveSanctuaryLook>().OrNull() is { IsOpen: true });
            Run(0.5f);
            Press("UI_Window_SaveSanctuaryLook/HomeLookCell");
            Run(0.5f);
            if (thing == Table)
                Hand.Type("Winter");
            // What was typed must reach the window before its button is pressed.
            Frames();
            Press("UI_Window_SaveSanctuaryLook/SaveButton");
            Until(static () => !CoreWindowManager.GetWindow<UI_Window_SaveSanctuaryLook>().Exists(), what: "the saved look");
        }
        // The look is found by the typed name on the server. It must hold both pieces, although
        // each was still loading when the button for saving was pressed.
        var kept = OnServer(() => Part<Tamsel.Server.Items>().Of(NetworkManager.UUID!, ItemType.SanctuaryLook)
            .Find(static look => (string?)look.Components["Name"]?["name"] == "Winter")!);
        Assert.All([Table, Chair], thing => Assert.Contains(Mine(thing).Id, Tamsel.Server.Home.PlacementsOf(kept).Keys));
    }

    /// <summary>Call this before the player goes home.</summary>
    private void BuildSecondRoom() => OnServer(player =>
    {
        // Both stages are raised, the one that is in use and the one that was bought. The house
        // and its class are then stored and sent to the client, which builds the rooms from them
        // when the player enters.
        var home = SavedHome;
        home.Stage = home.BoughtStage = 1;
        Part<Tamsel.Server.Items>().Save(home.House);
        Part<Tamsel.Server.Items>().Save(home.Class);
        Tamsel.Server.Items.Tell(player, home.House, home.Class);
    });

    [Fact]
    public void Nobody_arrives_inside_the_furniture_behind_a_door()
    {
        Arrive();
        Give(CraftableItemChartData.GetDefWithDefName(Table)!.defID);
        BuildSecondRoom();
        EnterHome();
        OpenWindow();
        Home.GoToRoomLeft();
        Until(static () => Home.GetCurrentRoomIndex() == 1);
        // This is the point where somebody arrives who comes through the left door. The table is
        // put right onto it, at its own height.
        var arrival = Home.currentRoom!.GetSpawnToRoomL!.Pose;
        var table = Place(Table);
        table.MovePosition(arrival.Position with { Y = table.Transform.Position.Y });
        // The place is allowed, so it's not the furniture that has to give way but the creature
        // that arrives.
        Assert.True(table.DoesFit(out _));
        table.AssumeGoodPlace();
        table.ExternalUpdateObject(false);
        // The owner goes into the room that they have furnished.
        Save();
        // The first check is for the end of decorating, when the owner's creature comes into the
        // room. The second one is for the way through the door.
        AssertBeside();
        // This is what the door of the room sends.
        CoreMessageManager.SendMessage(new SanctuaryTeleportMessage(arrival.Position, arrival.Rotation));
        Run(2);
        AssertBeside();

        static void AssertBeside()
        {
            var table = Placed(Table)!.meshColliderBounds;
            // The creature's height is replaced by that of the table's middle. So the check looks
            // at X and Z alone, and a creature on top of the table counts as inside, too.
            Assert.False(table.Contains(Avatar_Local.instance!.Transform.Position with { Y = table.Center.Y }));
        }
    }

    [Fact]
    public void The_arrows_lead_to_the_right_rooms_after_the_view_has_turned_back()
    {
        Arrive();
        BuildSecondRoom();
        EnterHome();
        OpenWindow();
        // A long drag with the right mouse button sends this. It turns the view by 100 degrees.
        CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(Vector3.Zero));
        CoreMessageManager.SendMessage(new SanctuaryRotationMessage(new Vector3(600, 0, 0), Vector3.Zero));
        Press($"{nameof(UI_Window_SanctuaryDecorate)}/ResetButton");
        Press($"{nameof(UI_Window_SanctuaryDecorate)}/RoomLeft");
        // The second room has index 1. An arrow that still went by the turned view would lead
        // elsewhere, and the wait would fail.
        Until(static () => Home.GetCurrentRoomIndex() == 1);
    }

    [Fact]
    public void A_wallpaper_from_another_room_goes_back_there()
    {
        Arrive();
        Give(CraftableItemChartData.GetDefWithDefName(Paper)!.defID);
        BuildSecondRoom();
        EnterHome();
        OpenWindow();
        // The wallpaper is saved in room 0 and then moved to room 1 without saving. It's the same
        // item both times, so the way back has to take it from one room to the other.
        Cover(0);
        Save();
        OpenWindow();
        Home.GoToRoomLeft();
        Until(static () => Home.GetCurrentRoomIndex() == 1);
        Home.RemoveFromUI(Mine(Paper));
        Cover(1);
        Home.UndoChanges();
        Until(() => Has(0), what: "the wallpaper in its old room");

        void Cover(int room)
        {
            Home.SpawnFromUI(Mine(Paper), inWasDragged: false);
            Until(() => Has(room));
        }
        // The id is compared and not the kind, because it matters where this very item is.
        static bool Has(int room) => Home.GetRoomIndex(room)!.wallpaperBase.OrNull()?.inventoryId == Mine(Paper).Id;
    }

    [Fact]
    public void New_things_in_the_garden_find_room_beside_others()
    {
        BeginToDecorate();
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        Run(2);
        var chair = Place(Chair);
        var place = Home.exteriorSafeSpawnObject!.GetClosestSafeSpawn(chair.Transform.Position)!.Position;
        // The chair takes the free place that is nearest to it, and the view is turned towards
        // that. So the table can't simply appear there, and has to find another place.
        chair.MovePosition(place with { Y = chair.Transform.Position.Y });
        // The view meets the ground a little behind its middle.
        Home.sanctuaryCamera!.Show(place - Vector3.UnitZ * 1.3f);
        Run(2);
        Assert.True(Place(Table).DoesFit(out _));
    }

    /// <summary>Clicks in the list until nothing more fits, and then drags one more piece onto the others.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_full_home_takes_nothing_more_and_is_saved_as_it_was_seen(bool isInterior)
    {
        BeginToDecorate();
        if (!isInterior)
        {
            Home.GoToExterior();
            Until(static () => !Home.isInterior);
            // The whole garden has room for hundreds.
            Objects.Find("SanctuaryDecorationGround")!.Transform.LocalScale = new Vector3(9, 0.02f, 30);
            Run(2);
        }
        // The first furniture goes away, so that the number of tables depends on the room alone.
        Home.RemoveAllSanctuaryObjectsInRoom();
        Give(Mine(Table).defID!, 80);
        Item[] tables = [];
        // The player had one table before, so 80 more make 81. Give returns before all of them are
        // there, hence this wait, which also fills the array.
        Until(() => (tables = [.. UserManager.Me!.Inventory.GetItemsByDefId(Mine(Table).defID!)]).Length == 81);
        Run(0.5f);
        int count = 0;
        // The attempt that brings up the message is counted, too: if 30 tables fit, the 31st fails
        // and count is 31. With at most 70, the last three tables are surely still unused below.
        for (; !IsFull(); count++)
        {
            var table = tables[count];
            Home.SpawnFromUI(table, inWasDragged: false);
            Until(() => Home.ItemIsEquipped(table) || IsFull());
        }
        Assert.InRange(count, 20, 70);
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !IsFull());

        var last = tables[^1];
        DragOutOfList(last);
        Hand.PointAt(OnScreen(Placed().First().meshColliderCenter));
        // During the drag, the table counts as part of the home, although there's no room for it.
        // It must go back into the list with the release.
        Until(() => Home.ItemIsEquipped(last));
        Run(0.5f);
        Hand.LetGo(MouseButton.Left);
        Run(0.5f);
        Assert.Equal((true, false), (IsFull(), Home.ItemIsEquipped(last)));
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !IsFull());

        // Two more, the second before the first has appeared.
        foreach (var next in tables[^3..^1])
        {
            DragOutOfList(next);
            Hand.PointAt(OnScreen(Placed().First().meshColliderCenter));
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Frames(2);
        }
        Until(IsFull, what: "the reason why they are back in the list");
        Run(0.5f);
        // Both pieces were released before they had loaded. Neither may stay in the home, and the
        // owner gets the reason.
        Assert.DoesNotContain(tables[^3..^1], Home.ItemIsEquipped);
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !IsFull());

        Assert.All(Placed(), static it => Assert.True(it.DoesFit(out _), $"{it.Name} at {it.Transform.Position}"));
        // The ids lead to the places, because the tables are all alike and are new objects after
        // the journey.
        var places = Placed().ToDictionary(static it => it.inventoryId, static it => it.Transform.Position);
        Save();
        Travel(Island);
        EnterHome();
        Until(() => Placed().Count() == places.Count);
        Assert.All(Placed(), it => Assert.Equal(0, Vector3.Distance(places[it.inventoryId], it.Transform.Position), 0.01f));

        static bool IsFull() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists();
        // The comparison of the index comes first, and its result is compared with isInterior: an
        // index of 0 or more counts in the house, and -1 counts in the garden.
        IEnumerable<SanctuaryObjectBase> Placed() => Home.sanctuaryObjectsInScene.Where(it => it.Exists() && !it.isRoomMaterial
            && it.GetRoomIndex() >= 0 == isInterior && it.defName == Table);
    }

    /// <summary>The lid is round. A finger holds the candle at its top, and so points at the floor behind the chest.</summary>
    [Theory, InlineData("Furniture_SeaChest", true), InlineData("Furniture_SeaChest", false), InlineData("Furniture_MossShelf", false)]
    public void Small_things_stand_upright_with_their_whole_foot_on_the_furniture(string name, bool isFinger)
    {
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(name)!.defID);
        var (below, lamp) = (Place(name), Place(Lamp));
        var size = below.meshColliderSize;
        // These are shares of the furniture's width, measured from its middle. With a width of 1
        // metre, 0.48 lies 2 centimetres from the edge, where the lamp's foot can't stand
        // completely.
        foreach (float aside in (float[])[-0.45f, 0, 0.3f, 0.48f])
        {
            var edge = below.meshColliderCenter + new Vector3(size.X * aside, size.Y / 2, -size.Z * 0.4f);
            if (isFinger)
            {
                // With a finger, the pointer is 150 pixels away from the place where the candle's
                // foot should go. The move is given directly, because the two points differ.
                Home.currentSanctuaryObject = lamp;
                Hand.PointAt(OnScreen(edge) + new Vector2(0, 150));
                Frames(2);
                Home.MoveObjectToScreenPosition(lamp, OnScreen(edge));
            }
            else
            {
                Drag(lamp, Way(lamp, edge));
                Drop();
            }
            Assert.Same(below, lamp.sanctuaryObjectParent);
            Assert.Equal(1, lamp.Transform.Up.Y, 0.001f);
            // The distance from the middle plus 30 percent of the lamp's size must stay below half
            // of the furniture's size. On a width of 1 metre, a lamp 0.2 wide may be less than
            // 0.44 from the middle, so the home has to draw in the one aimed at 0.48.
            var over = Vector3.Abs(lamp.Transform.Position - below.meshColliderCenter) + lamp.meshColliderSize * 0.3f;
            Assert.True(over.X < size.X / 2 && over.Z < size.Z / 2, $"{over} {size}");
        }
    }

    [Fact]
    public void A_bed_with_low_feet_fits_where_it_appears_in_the_garden()
    {
        const string bed = "Furniture_MossBed";
        BeginToDecorate();
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        Run(2);
        // New players have one in the house.
        Home.RemoveFromUI(Mine(bed));
        // The bed isn't dragged after it has appeared. The home's own choice of the place has to
        // fit.
        Assert.True(Place(bed).DoesFit(out _));
    }

    [Fact]
    public void What_stands_on_a_table_at_the_wall_belongs_to_the_floor()
    {
        BeginToDecorate();
        var table = Place(Table);
        // The goal is close to a wall, so that a surface behind the table could be taken for the
        // one that the lamp belongs to.
        Drag(table, Way(table, Home.currentRoom!.Transform.Position + new Vector3(3.2f, 0, 4.2f)));
        Drop();
        var lamp = Place(Lamp);
        Drag(lamp, Way(lamp, table.Transform.Position + new Vector3(0, table.meshColliderSize.Y, 0)));
        Drop();
        Assert.Same(table, lamp.sanctuaryObjectParent);
        // The lamp stands on the table and the table on the floor. So the lamp must have the floor
        // as its surface, and not the wall behind it.
        Assert.Same(table.onSurface, lamp.onSurface);
    }

    [Fact]
    public void Small_things_in_the_garden_do_not_appear_inside_a_table()
    {
        BeginToDecorate();
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        Run(2);
        var table = Place(Table);
        // The view meets the ground a little behind its middle.
        Home.sanctuaryCamera!.Show(table.Transform.Position - Vector3.UnitZ * 1.3f);
        Run(2);
        // The view leads right to the table, so the lamp would appear there if the home didn't
        // look for a place that is free.
        Assert.True(Place(Lamp).HasFreePlace(out _));
    }

    /// <summary>The stool is a hollow barrel, and a candle has room in it.</summary>
    [Fact]
    public void Small_things_do_not_appear_inside_a_barrel()
    {
        BeginToDecorate();
        Home.RemoveAllSanctuaryObjectsInRoom();
        Run(0.5f);
        var barrel = Place(Chair);
        // A candle in the hollow touches nothing, so a check whether it fits would pass. The boxes
        // around the two overlap in that case, and that's what counts.
        Assert.False(barrel.meshColliderBounds.Intersects(Place(Lamp).meshColliderBounds));
    }

    [Fact]
    public void Furniture_that_was_dragged_into_the_home_is_no_longer_new()
    {
        BeginToDecorate();
        // The lamp must count as new at first, or the check at the end would pass without the
        // drag.
        Assert.True(InventoryHelperManager.instance!.ItemIsUnread(Mine(Lamp)));
        DragOutOfList(Lamp);
        Hand.LetGo(MouseButton.Left);
        Until(() => Placed(Lamp).Exists());
        Assert.False(InventoryHelperManager.instance.ItemIsUnread(Mine(Lamp)));
    }

    [Fact]
    public void Nothing_in_the_garden_can_stand_on_the_worker()
    {
        BeginToDecorate();
        Home.GoToExterior();
        Until(static () => !Home.isInterior);
        Run(2);
        var chair = Place(Chair);
        // The height is the chair's own, so that the two meet on the ground. Moved 2.5 metres
        // aside, the chair fits again, which shows that the worker is the obstacle.
        var worker = Objects.First<SanctuaryVazozorShop>()!.Transform.Position with { Y = chair.Transform.Position.Y };
        chair.MovePosition(worker);
        Assert.False(chair.DoesFit(out _));
        chair.MovePosition(worker - Vector3.UnitX * 2.5f);
        Assert.True(chair.DoesFit(out _));
    }

    [Fact]
    public void A_finger_scrolls_the_furniture_and_takes_pieces_out_to_the_side()
    {
        BeginToDecorate();
        var list = CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.GetInChildren<UI_LazyItemList_SanctuaryDecoration>()!;
        list.CurrentSearchString = Mine(Lamp).GetDefComponent<LocalizedNameDefComponent>()!.LocalizedNameUnstyled;
        Run(1);
        TouchTrial.IsOn = true;
        // A finger that moves up scrolls the list: the cell follows by more than 5, and no lamp
        // comes out. The same gesture to the side must take the lamp out instead.
        Assert.True(Swipe(new Vector2(0, 60)) > 5);
        Assert.False(Placed(Lamp).Exists());
        Swipe(new Vector2(600, 0));
        Until(static () => Placed(Lamp).Exists(), what: "the lamp");

        // Returns how far the cell has moved up with the finger.
        float Swipe(Vector2 by)
        {
            var cell = list.SceneObject.GetInChildren<UI_LazyListItem_SanctuaryDecoration>()!.Rect;
            var middle = cell.ToWorld(new Vector3(cell.Area.Center, 0));
            float before = cell.Position.Y;
            Hand.PointAt(new Vector2(middle.X, middle.Y));
            Frames(2);
            Hand.Hold(MouseButton.Left);
            Frames(3);
            Hand.PointAt(new Vector2(middle.X, middle.Y) + by);
            Frames(3);
            // This is measured while the finger is still down, because the list may move on or
            // back after the release.
            float moved = cell.Position.Y - before;
            Hand.LetGo(MouseButton.Left);
            Run(1);
            return moved;
        }
    }

    [Fact]
    public void The_rooms_of_another_home_add_each_covering_only_once_to_the_list()
    {
        Arrive();
        string harbour = OnServer(player =>
        {
            var burrow = SavedHome;
            // The first home gets more rooms, and Cover gives them their coverings. So the bag
            // holds several equal floors and wallpapers before the second home brings its own.
            burrow.Stage = burrow.BoughtStage = 3;
            Part<Tamsel.Server.Items>().Save(burrow.House);
            Part<Tamsel.Server.Items>().Save(burrow.Class);
            var given = new List<Tamsel.Server.Item>();
            Part<Homes>().Cover(burrow, given);
            Tamsel.Server.Items.Tell(player, [.. given]);
            // The purchase needs likes, so the player gets plenty of them first.
            Part<Goods>().Give(player.Uuid, Goods.Likes, 6000);
            Part<Expansions>().Buy(player, new SanctuaryItemRequest(CraftableItemChartData.GetDefWithDefName("Home_Harbour")!.defID));
            return Part<Tamsel.Server.Items>().Of(player.Uuid, ItemType.SanctuaryLook)
                .Find(other => other.Components.ContainsKey(Homes.Primary) && other.Id != burrow.Look.Id)!.Id;
        });
        Assert.True(Await(SanctuaryXtHandler.RequestSanctuarySwitch(harbour)) is { Success: true });
        EnterHome();
        OpenWindow();
        var list = CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.GetInChildren<UI_LazyItemList_SanctuaryDecoration>()!;
        list.CategoryIndex = 1;
        Run(1);
        // Each kind of covering must have one row, however many rooms of the two homes have it.
        Assert.Equal(["Flooring_Boards", "Flooring_Planks", "Wallpaper_Plaster", "Wallpaper_Waves"],
            list.SceneObject.GetAllInChildren<UI_LazyListItem_SanctuaryDecoration>().Select(static row => row.Data!.Def!.defName).Order());
    }

    [Fact]
    public void A_new_carpet_goes_under_the_furniture()
    {
        const string rug = "Furniture_Rug";
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(rug)!.defID);
        // New homes have one in the middle, and carpets don't lie on each other.
        Home.RemoveFromUI(Mine("Furniture_BraidedRug"));
        var table = Place(Table).Transform.Position;
        // The table stands where new things appear. The carpet must come to the same place, within
        // 0.1 metres, so the table can't count as an obstacle for it.
        Assert.True(Vector3.Distance(table, Place(rug).Transform.Position) < 0.1f);
    }

    [Fact]
    public void The_bag_tells_equal_floors_apart_by_their_rooms()
    {
        Arrive();
        OnServer(player =>
        {
            var home = SavedHome;
            home.Stage = home.BoughtStage = 1;
            // The list begins with the house and its class, which are stored here. Cover then adds
            // the coverings of the new room, and all of them go to the client together.
            var given = new List<Tamsel.Server.Item> { home.House, home.Class };
            given.ForEach(Part<Tamsel.Server.Items>().Save);
            Part<Homes>().Cover(home, given);
            Tamsel.Server.Items.Tell(player, [.. given]);
        });
        string floor = CraftableItemChartData.GetDefWithDefName("Flooring_Boards")!.defID;
        Until(() => UserManager.Me!.Inventory.GetItemsByDefId(floor).Count == 2);
        Run(1);
        var home = UserManager.Me!.ActiveSanctuaryLookItem!;
        string[] rooms = [.. UserManager.Me.Inventory.GetItemsByDefId(floor).Select(home.NameOfRoomWith).Distinct()];
        // There are two floors of the same kind, and they must lead to two different names. An
        // empty name would differ from the other as well, but tell the player nothing.
        Assert.Equal((2, false), (rooms.Length, rooms.Contains("")));
    }

    [Fact]
    public void Two_fingers_move_the_camera_but_no_furniture()
    {
        Arrive();
        Give(CraftableItemChartData.GetDefWithDefName(Chair)!.defID);
        EnterHome();
        TouchTrial.IsOn = true;
        OpenWindow();
        var chair = Place(Chair);
        var place = chair.Transform.Position;
        var first = OnScreen(chair.meshColliderCenter);
        // The first finger is on the chair and the second one 80 pixels beside it. With one
        // finger, the same touch would begin to drag the chair.
        var second = first + new Vector2(80, 0);
        Devices.Send(InputEvent.TouchDown(0, first));
        Devices.Send(InputEvent.TouchDown(1, second));
        Frames(2);
        Devices.Send(InputEvent.TouchMove(1, second + new Vector2(30, 0)));
        Frames(2);
        // Nobody lifts both fingers at the same moment.
        Devices.Send(InputEvent.TouchUp(0));
        Frames(2);
        // One finger is left, and it moves on. This must not turn into a drag of the selected
        // chair, so the chair's place is compared at the end.
        Devices.Send(InputEvent.TouchMove(1, second + new Vector2(50, 0)));
        Frames(2);
        Devices.Send(InputEvent.TouchUp(1));
        Run(0.5f);
        Assert.Equal(0, Vector3.Distance(place, chair.Transform.Position), 0.01f);
    }

    [Fact]
    public void A_thing_that_loads_after_the_end_of_decorating_is_saved()
    {
        BeginToDecorate();
        Home.SpawnFromUI(Mine(Chair), inWasDragged: false);
        UI_Window_SanctuaryDecorate.CloseWindow();
        // The window closes before the chair is there, so an answer to that closing might not
        // include it. The wait therefore looks for the chair among the stored places and not for
        // an answer.
        Until(() => SavedPlaces.ContainsKey(Mine(Chair).Id), 10);
    }

    [Fact]
    public void Going_back_brings_no_covering_that_was_only_chosen_for_a_moment()
    {
        const string Last = "Wallpaper_Berries";
        BeginToDecorate();
        Give(CraftableItemChartData.GetDefWithDefName(Last)!.defID);
        // The owner chooses another one before the first has loaded.
        Home.SpawnFromUI(Mine(Paper), inWasDragged: false);
        Home.SpawnFromUI(Mine(Last), inWasDragged: false);
        Until(static () => Home.currentRoom!.wallpaperBase.OrNull()?.defName == Last, what: "the second wallpaper");
        Save();
        OpenWindow();
        Home.UndoChanges();
        Run(1);
        // The first wallpaper was replaced before it had appeared, so it was never part of a saved
        // home. After going back, the room must have the second one, and the server must still
        // have it stored.
        Assert.Equal(Last, Home.currentRoom!.wallpaperBase!.defName);
        Assert.Contains(Mine(Last).Id, SavedPlaces.Keys);
    }

    /// <summary>The journey saves the home. The server's answer comes while the owner already counts as a visitor.</summary>
    [Fact]
    public void Owners_can_leave_for_another_home_while_they_decorate()
    {
        BeginToDecorate();
        Place(Chair);
        // The controller is kept here, because Home will mean the friend's home after the journey,
        // and the wait below has to see the end of this one.
        var home = Home;
        SanctuaryXtHandler.GoToSanctuary(OnServer(() => Part<Accounts>().ByEmail(SeedAccounts.Friend)!.Uuid)).FireAndForget();
        // Nobody closes the window in this test. The chair can get into the store only because the
        // departure saves the home.
        Until(() => SavedPlaces.ContainsKey(Mine(Chair).Id), 10);
        Until(() => !home.Exists(), what: "the departure");
        UntilIn(LevelDefDefines.SANCTUARY);
    }
}
