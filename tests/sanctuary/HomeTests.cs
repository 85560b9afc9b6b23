/*
 * Plays the game itself: the player goes to homes, through rooms and windows, and the tests look
 * at the scene that results. Arrive brings the player into the world, a request through
 * SanctuaryXtHandler starts the journey, and UntilIn waits until the home is reached. Tests let
 * time pass with Frames, Run or one of the Until methods, so a check has to come after enough of
 * it. Tests with two players call Visit, where a friend owns the home over a plain connection;
 * Save sends the friend's updates, and Shown finds what the player's game made of them.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Sanctuary.Tests;

/// <summary>Players go to their homes and through their houses.</summary>
public class HomeTests : WorldTest
{
    private const int Floor = 1000;

    /// <summary>
    /// Looked up on each access and meant for use after UntilIn, when the home is loaded.
    /// </summary>
    private static SanctuaryController Home => SanctuaryController.instance!;
    private static Transform Creature => Avatar_Local.instance!.Transform;

    /// <summary>
    /// One walk from the garden to the entry room and back. Each part starts where the one before
    /// it ended, so their order matters.
    /// </summary>
    [Fact]
    public void The_owner_goes_through_the_house()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Assert.True(Home.hasInitialized && SanctuaryManager.mySanctuary && !Home.isInterior);
        Assert.Equal("My home", Home.sanctuaryName);
        Frames(30);
        Assert.True(Avatar_Local.instance!.IsGrounded, $"{Creature.Position}");

        // Confetti falls when the workers hand over a new room.
        var confetti = Objects.Find("RoomIsReady")!.Find("Paper")!;
        Assert.False(confetti.Active);
        // Hands the answer to the handler directly, as if the server had sent it. No worker and no
        // new room are involved.
        SanctuaryXtHandler.OnUpgradeComplete(new HandleSanctuaryUpgradeComplete(true));
        Assert.True(confetti.Active);

        // Through the door of the house, and out again.
        Creature.Position = Home.portalToInterior!.Transform.Position;
        // Standing on the portal is enough to go through it; the room changes in the frames that
        // follow.
        Until(() => Home.currentRoom.OrNull() is { entry: true }, what: "the entry room");
        Frames(60);
        Assert.True(Avatar_Local.instance.IsGrounded);
        Assert.Equal(PlayerCameraMode.SanctuaryInterior, PlayerCamera.instance!.Mode);
        // Whoever runs towards the camera goes on in the garden, instead of back through the door.
        Devices.Send(InputEvent.KeyDown(Key.S));
        Frames(2);
        // The key is still down while the creature is put on the way out, so it keeps running
        // while the camera changes.
        Creature.Position = Home.currentRoom!.entryData.portal!.Position;
        Until(() => !Home.isInterior, what: "the garden");
        // Time enough for a creature that turned round to reach the door and go in again.
        Frames(180);
        Assert.False(Home.isInterior);
        Assert.Equal(PlayerCameraMode.WorldExterior, PlayerCamera.instance.Mode);
        // Taken while the key is down. A distance above 5 shows that the creature ran on and
        // didn't stop where it came out.
        var (door, place) = (Home.portalToInterior!.Transform.Position, Creature.Position);
        Devices.Send(InputEvent.KeyUp(Key.S));
        Frames(10);
        Assert.True(Vector3.Distance(door, place) > 5, $"{Vector3.Distance(door, place)}");
        // A new press leads towards the camera again.
        Devices.Send(InputEvent.KeyDown(Key.S));
        Frames(10);
        // Both directions have length 1, so a product below -0.5 means an angle of more than 120
        // degrees: the creature runs against the view, towards the camera.
        Assert.True(Vector3.Dot(Creature.Forward, PlayerCamera.instance.CachedCamera!.Transform.Forward) < -0.5f);
        Devices.Send(InputEvent.KeyUp(Key.S));
    }

    [Fact]
    public void A_drag_turns_the_decorating_view_as_far_at_every_frame_rate()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        var view = Objects.First<SanctuaryCamera>()!;
        float usual = Drag(60);
        // The first drag is the measure for the others. The range makes sure that the view turned
        // at all, since drags that do nothing would agree with each other too.
        Assert.InRange(MathF.Abs(usual), 20, 90);
        foreach (int rate in new[] { 15, 240 })
            Assert.Equal(usual, Drag(rate), 0.1f);

        // A drag lasts one second at any rate: as many frames as the rate, each 1/rate seconds
        // long, while the pointer goes from x 100 to 400. That is 5 a frame at 60, 20 at 15 and
        // 1.25 at 240. Returns how far the view turned.
        float Drag(int rate)
        {
            float before = view.DesiredRotation.Y;
            // Sets where the pointer starts, as the drag before it ended at x 400.
            CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(new Vector3(100, 600, 0)));
            for (int frame = 1; frame <= rate; frame++)
            {
                Frame(1f / rate);
                CoreMessageManager.SendMessage(new SanctuaryRotationMessage(new Vector3(100 + 300f * frame / rate, 600, 0), Vector3.Zero));
            }
            return view.DesiredRotation.Y - before;
        }
    }

    [Fact]
    public void Owners_make_it_night_in_garden_and_rooms()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // The light is measured as that of the day below, so the home gets a few frames first.
        Frames(3);
        static float Light() => Atmosphere.Current.SkyLight.G;
        var (lit, day) = (new[] { Home.activeSanctuaryObjectBaseHouse!, Home.activeSanctuaryObjectBaseIsland! }, Light());
        Assert.All(lit, static part => Assert.False(part.GetInChildren<Light>().Exists()));
        // The interior of the greenhouse may come later than the home, so the test waits for it
        // before it looks for the panes.
        Until(static () => SanctuaryGreenHouse.instance.OrNull()?.interior.Exists() == true, what: "the greenhouse");
        var panes = SanctuaryGreenHouse.instance!.interior!.Transform.FindChildByName("NightGroup")!.SceneObject;
        Assert.False(panes.ActiveSelf);
        Home.GoToNightTime();
        Assert.True(panes.ActiveSelf);
        // Compares the green part of the sky light: night must be at least 30 percent darker than
        // the day measured in the same garden.
        Assert.True(Light() < day * 0.7f);
        Assert.All(lit, static part => Assert.True(part.GetInChildren<Light>().Exists()));

        Creature.Position = Home.portalToInterior!.Transform.Position;
        Until(() => Home.isInterior, what: "the entry room");
        Frames(3);
        // Indoors the order is reversed. The player comes in at night, so night is measured first
        // and the day after the change.
        float night = Light();
        Home.GoToDayTime();
        Assert.True(night < Light() * 0.7f);
    }

    /// <summary>
    /// The tint is one global value for all things, so the bag and the room share it. It must be
    /// one while the bag is open and return to the value of the room afterwards.
    /// </summary>
    [Fact]
    public void Things_in_the_bag_have_their_true_colours_also_in_a_dim_room()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Creature.Position = Home.portalToInterior!.Transform.Position;
        Until(() => Home.isInterior, what: "the entry room");
        Run(1);
        Home.ChangeLightIntensity(0.5f);
        Frames(2);
        Assert.Equal(0.5f, Tint.W);

        UI_Window_Inventory.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true }, what: "the bag");
        Assert.Equal(Vector4.One, Tint);
        UI_Window_Inventory.CloseWindow();
        // The stage may outlast the window, so the test waits for the end of the stage.
        Until(static () => !UI_Stage_3DItem.instance.Exists(), what: "the room");
        Frames(2);
        Assert.Equal(0.5f, Tint.W);
    }

    /// <summary>What the colours of all things are multiplied by.</summary>
    private static Vector4 Tint => Shader.GetGlobal("_Vk_Global_Ambient_Mult_Color");

    /// <summary>
    /// Two ways out of the window with a plan that isn't bought yet: the back button keeps the plan
    /// without a question, and the close button asks first.
    /// </summary>
    [Fact]
    public void The_back_button_keeps_the_plan_of_the_house()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        var window = Open();
        // Rooms are built one after another. Players who look at a later one read which room comes first.
        var obstacle = window.SceneObject.FindBelow("Obstacle")!;
        // Rooms count from 0, so index 1 is Room B and 3 is two rooms after it. Room B comes next
        // here, so the obstacle shows for 3 and not for 1.
        window.SetRoomSelection(3);
        Assert.Equal((true, "Room B comes first."), (obstacle.Active, obstacle.Get<KxTextLabel>()!.Text));
        window.SetRoomSelection(1);
        Assert.False(obstacle.Active);
        Assert.Equal("Build Room B", window.SceneObject.FindBelow("Offer")!.Get<KxTextLabel>()!.Text);
        // Makes the plan that the back button has to keep.
        Home.SetPurchaseRoom(1);
        window.BackButtonPressed();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>().Exists());
        Assert.False(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        // The first window is gone, so an Apply button that can be pressed in the new one shows
        // that the plan outlived it.
        Assert.True(Open().SceneObject.FindBelow("ApplyButton")!.Get<TamselButton>()!.Interactable);
        // The close button would throw the plan away.
        Press("UI_Window_Shop_SanctuaryExpansions/CloseButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // The answer that throws nothing away is selected, so a hasty key press keeps the plan.
        Assert.Equal("NoButton", Focus.Selected.OrNull()?.Name);

        UI_Window_Shop_SanctuaryExpansions Open()
        {
            UI_Window_Shop_SanctuaryExpansions.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>().OrNull() is { IsOpen: true });
            return CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>()!;
        }
    }

    [Fact]
    public void Creatures_walk_up_and_down_all_stairs()
    {
        Arrive();
        // Done before the journey, so that the house has its later rooms when the player arrives.
        // Save keeps the change on the server, and Tell makes it known to the player's game.
        OnServer(player =>
        {
            var home = Part<Homes>().Of(player.Uuid)!;
            home.Stage = home.BoughtStage = 9;
            Part<Tamsel.Server.Items>().Save(home.House);
            Part<Tamsel.Server.Items>().Save(home.Class);
            Tamsel.Server.Items.Tell(player, home.House, home.Class);
        });
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Home.GoToInterior();
        Until(() => Home.currentRoom.OrNull() is { entry: true }, what: "the entry room");
        // The stairs lie along the back of the hall: up to the left, and down to the right.
        foreach (var (side, room) in new[] { (1, 9), (-1, 0), (-1, 6), (1, 0) })
        {
            // The walks follow on one another: from the entry room to room 9, back to 0, to 6 and
            // back to 0. The pause lets the creature settle before the next start is worked out.
            Run(1.5f);
            // Measured from the room where the creature is now, which changes with each walk.
            var hall = Home.currentRoom!.Transform.Position + new Vector3(0, 0, -6.9f);
            // The condition never holds, so this walk goes on to its target, 0.7 to the side, from
            // where the next one leads along the stairs.
            WalkUntil(hall + Vector3.UnitX * side * 0.7f, () => false);
            // The target is 6 to the side, but the walk can end sooner, once the game counts the
            // creature as being in the next room.
            WalkUntil(hall + Vector3.UnitX * side * 6, () => Home.GetCurrentRoomIndex() == room);
            Run(1);
            Assert.True(Avatar_Local.instance!.IsGrounded, $"{Creature.Position}");
        }
    }

    /// <summary>
    /// One update takes the lamp off the table and removes the table. The game must go by the
    /// lamp's new parent, or the lamp would vanish with the table.
    /// </summary>
    [Fact]
    public void A_lamp_that_was_taken_off_a_table_stays_when_the_table_goes()
    {
        var owner = Visit();
        var (lamp, table) = (Give("Furniture_Candle"), Give("Furniture_MossTable"));
        Save(owner, [On(lamp, table, 1), On(table, "", 1)], []);
        Until(() => Shown(lamp).OrNull()?.sanctuaryObjectParent.Exists() == true, what: "the lamp on the table");

        Save(owner, [On(lamp, "", 3)], [new RemoveItem(table)]);
        Until(() => !Shown(table).Exists(), what: "the end of the table");
        // Gives a wrong removal time to happen; a check at once could pass too early.
        Run(1);
        Assert.True(Shown(lamp).Exists());
    }

    [Fact]
    public void A_lamp_stays_on_its_table_when_the_owner_moves_it()
    {
        var owner = Visit();
        var (lamp, table) = (Give("Furniture_Candle"), Give("Furniture_MossTable"));
        // The lamp was there first.
        Save(owner, [On(lamp, "", 1)], []);
        // The game knows the lamp already, and now it gets a parent that arrives in the same
        // update.
        Save(owner, [On(table, "", 1), On(lamp, table, 1)], []);
        Until(() => Shown(lamp).OrNull()?.sanctuaryObjectParent.Exists() == true, what: "the lamp on the table");
        // Both move by 2, from x 1 to 3. A lamp that followed its table and then moved by itself
        // as well would end up 2 beside it.
        Save(owner, [On(table, "", 3), On(lamp, table, 3)], []);
        // Info holds the place that the game was told. Where the things are drawn is checked half
        // a second later, through their transforms.
        Until(() => Shown(lamp)!.Info!.position.X == 3 && Shown(table)!.Info!.position.X == 3, what: "the new places");
        Run(0.5f);
        Assert.InRange(Vector3.Distance(Shown(lamp)!.Transform.Position, Shown(table)!.Transform.Position), 0, 0.01f);
    }

    [Fact]
    public void Guests_do_not_stand_in_new_furniture()
    {
        var owner = Visit();
        // The guest and the bed get the same place in the garden.
        var place = new Vector3(6, 0.1f, -12);
        Avatar_Local.instance!.Teleport(place, Quaternion.Identity);
        Run(0.5f);
        string bed = Give("Furniture_MossBed");
        Save(owner, [new UpdateItem(bed) { gridId = SanctuaryLimits.Garden, position = place }], []);
        // The bed can be there before its collider is. The time in which the guest has to get out
        // of the way starts when the collider exists.
        Until(() => Shown(bed).OrNull()?.meshCollider.Exists() == true, what: "the new bed");
        Run(1.5f);
        Assert.False(Shown(bed)!.Covers(Avatar_Local.instance.Transform.Position));
    }

    [Fact]
    public void What_was_built_in_the_last_home_can_be_taken_over_in_the_new_one()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        string worker = OnServer(player =>
        {
            var items = Part<Tamsel.Server.Items>();
            var found = items.Of(player.Uuid, ItemType.Vazozor).First();
            found.Components["Vazozor"]!["endWorkTime"] = 1;
            // The job names a home with another id than the one the player is in. An index of -1
            // enlarges no room, so this work is a new room.
            found.Components["Vazozor"]!["workParams"] =
                new JsonObject { ["classItemInvId"] = "another home", ["stage"] = 1, ["enlargedAreaIndex"] = -1 };
            items.Save(found);
            Tamsel.Server.Items.Tell(player, found);
            return found.Id;
        });
        // The count comes from the player's game, so this waits until the news from the server has
        // got there.
        Until(static () => VazozorController.instance.GetAllVazozorsFinished() == 1);
        string asked = "";
        // Registered before the button is pressed, so that the message can't be missed.
        CoreMessageManager.AddListener<SanctuaryUpgradeCompleteRequestedMessage>(message => asked = message.vazozorId);
        Press("UI_Window_SanctuaryHUD/BuildButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "the news");
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_OkPopup>()!.GetAllInChildren<KxTextLabel>(),
            static label => label.Text.StartsWith("It's in your other home", StringComparison.Ordinal));
        // The request goes out once the player has confirmed the news.
        Press("UI_Window_OkPopup/OkButton");
        Until(() => asked.Length > 0, what: "the request");
        Assert.Equal(worker, asked);
    }

    /// <summary>Goes to the home of a friend who is there, too.</summary>
    private Guest Visit()
    {
        Arrive();
        // The friend is a bare connection without a scene of its own. Tests need it to send the
        // owner's updates.
        var owner = Enter(SeedAccounts.Friend);
        SanctuaryXtHandler.GoToSanctuary(FriendId).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        return owner;
    }

    private string FriendId => OnServer(() => Part<Accounts>().ByEmail(SeedAccounts.Friend)!.Uuid);

    private string Give(string name)
    {
        // FriendId makes a call to the server itself, so it is read before the next OnServer and
        // not inside it.
        string friend = FriendId;
        return OnServer(() => Part<Goods>().Give(friend, CraftableItemChartData.GetDefWithDefName(name)!.defID, 1)[0].Id);
    }

    /// <summary>
    /// Gives null while the game doesn't have the thing, or if the object isn't of this type, so
    /// tests can poll it with Until.
    /// </summary>
    private static SanctuaryObjectBase? Shown(string thing) => WorldObjectManager.GetByObjectId(thing).OrNull() as SanctuaryObjectBase;

    /// <summary>
    /// The position is that in the room even for a thing with a parent: a lamp on a table at x 1
    /// gets x 1 too.
    /// </summary>
    private static UpdateItem On(string thing, string parent, float x) =>
        new(thing) { gridId = Floor, parentItemId = parent, position = new Vector3(x, 0, 2) };

    /// <summary>
    /// Returns without waiting for an answer, so callers use Until to see the update arrive in the
    /// player's game.
    /// </summary>
    private static void Save(Guest owner, UpdateItem[] updates, RemoveItem[] removals)
    {
        var fields = new XtWriter(XtCmd.SanctuaryStateUpdate);
        new DenStateUpdateRequest(updates, removals, null).Write(fields);
        owner.Send(XtCmd.SanctuaryStateUpdate, fields.Data);
    }

    /// <summary>
    /// When the house doesn't come, the game must give up after its wait, report an error, take the
    /// player back to the island and explain it in a window.
    /// </summary>
    [Fact]
    public void A_home_that_lacks_its_house_lets_the_player_go()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        // The house is lost on its way.
        Until(() => Objects.First<SanctuaryObjectBase>().OrNull() is { Info.type: SanctuaryType.House } house && Lose(house), what: "the house");
        // The game waits 40 seconds for it.
        UntilError("The home can't be shown: the house", 50);
        UntilIn(Island);
        ExpectError("The home can't be shown: the house");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "the explanation");

        // Returns true so that it fits into the condition of Until: the house is destroyed in the
        // same check that finds it, before the game can go on with it.
        bool Lose(SanctuaryObjectBase house)
        {
            house.SceneObject.Destroy();
            return true;
        }
    }

    [Fact]
    public void The_plan_shows_all_rooms_on_which_somebody_works()
    {
        Arrive();
        OnServer(player =>
        {
            string home = Part<Homes>().Of(player.Uuid)!.Class.Id;
            var workers = Part<Tamsel.Server.Items>().Of(player.Uuid, ItemType.Vazozor);
            // One makes the first room larger, the other builds the second.
            for (int i = 0; i < 2; i++)
            {
                // The end lies so far ahead that no work finishes during the test. i - 1 gives -1
                // for the first worker, who builds the room of stage 1, and 0 for the second, who
                // enlarges room 0.
                workers[i].Components["Vazozor"] = Homes.Job(long.MaxValue / 10_000,
                    new JsonObject { ["classItemInvId"] = home, ["stage"] = 1, ["enlargedAreaIndex"] = i - 1 });
                Part<Tamsel.Server.Items>().Save(workers[i]);
                Tamsel.Server.Items.Tell(player, workers[i]);
            }
        });
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        UI_Window_Shop_SanctuaryExpansions.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>().OrNull() is { IsOpen: true });
        // A tile has its sign whether somebody works there or not, so Active decides.
        Assert.Equal([0, 1], Objects.All<UI_SanctuaryExpansionRoomButton>()
            .Where(static tile => tile.SceneObject.FindBelow("Working")!.Active).Select(static tile => tile.roomIndex).Order());
    }

    /// <summary>
    /// The price is on the house, so the search follows houseDefID and passes over homes whose
    /// house costs nothing.
    /// </summary>
    private static SanctuaryClassDefComponent HomeForSale =>
        CraftableItemChartData.GetDefsWithComponent<SanctuaryClassDefComponent>().First(static home =>
            BaseDef.GetDef(home.serializedSanctuaryInfo.houseDefID)?.GetComponent<PurchaseableDefComponent>() is { Cost.Count: > 0 });

    /// <summary>Buys another home for the player and chooses it in its window. Returns its id. The player moves when the window closes.</summary>
    private string ChooseNewHome()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        OnServer(player => Part<Goods>().Give(player.Uuid, Goods.Likes, 6000));
        var home = HomeForSale;
        Assert.True(Await(SanctuaryXtHandler.RequestSanctuaryPurchase(home.defID)) is { Success: true });
        UI_Window_HouseCustomization.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_HouseCustomization>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_HouseCustomization>()!;
        window.ShowNewHome(home);
        // ChosenHome is set some time after ShowNewHome. It holds the id of the home's look, which
        // callers compare with ActiveSanctuaryLookItem.
        Until(() => window.ChosenHome is not null, what: "the new home on the stage");
        return window.ChosenHome!;
    }

    [Fact]
    public void Players_who_go_away_while_they_choose_a_home_move_into_it()
    {
        string chosen = ChooseNewHome();
        // Sent in place of closing the window: the choice must be carried out although the player
        // doesn't finish it.
        CoreMessageManager.SendMessage(new PlayerAwayMessage());
        Until(() => UserManager.Me!.ActiveSanctuaryLookItem?.item.Id == chosen, what: "the move");
        // The home is built anew.
        Run(1);
        UntilIn(LevelDefDefines.SANCTUARY);
    }

    [Fact]
    public void A_home_is_there_even_if_the_answer_to_its_purchase_was_lost()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        UI_Window_HouseCustomization.OpenWindow();
        Until(static () => Objects.All<UI_HouseOffer>().Any(), what: "the offer");
        // The offer follows what the player has.
        OnServer(player => Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, Goods.Likes, 6000)]));
        Press("UI_Window_HouseCustomization/BuyButton");
        OnServer(player =>
        {
            // The server can't answer before its turn ends, and then the connection is gone.
            Press("UI_Window_YesNoPopup/YesButton");
            // The blocker shows that the request is on its way. If the session ended sooner, there
            // would be no lost answer to test.
            Until(static () => UI_LoadingBlocker.instance.OrNull() is { IsVisible: true }, what: "the request");
            player.Session.End("Test");
            // Carries out the purchase on the server. The session has ended before it, so no
            // answer can reach the player.
            Part<Expansions>().Buy(player, new SanctuaryItemRequest(HomeForSale.defID));
        });
        // No answer will come, so the window has to find out by other means that the player has
        // the home now.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_HouseCustomization>()!.ChosenHome is not null, what: "the new home");
    }

    [Fact]
    public void Guests_stay_where_they_are_when_a_new_thing_is_not_solid()
    {
        var owner = Visit();
        var (paper, candle, table) = (Give("Wallpaper_Waves"), Give("Furniture_Candle"), Give("Furniture_MossTable"));
        // The table stands to the side, so that just the candle and the wallpaper could push the
        // guest away.
        Save(owner, [On(table, "", 3)], []);
        Until(() => Shown(table).OrNull()?.touchCollider.Exists() == true, what: "the table");
        Avatar_Local.instance!.Teleport(Home.GetRoomIndex(0)!.Transform.Position + Vector3.UnitY * 0.1f, Quaternion.Identity);
        Until(static () => Home.isInterior, what: "the room");
        Run(0.5f);
        // Read when the guest has had time to come to rest, since it may differ by 0.1 at most in
        // the end.
        var place = Creature.Position;

        // Both are in the middle of the room, where the guest stands.
        Save(owner, [new UpdateItem(paper) { state = -1 }, new UpdateItem(candle) { gridId = Floor, parentItemId = table }], []);
        Until(() => Home.GetRoomIndex(0)!.wallpaperBase.OrNull()?.Id == paper, what: "the new wallpaper");
        Until(() => Shown(candle).OrNull()?.sanctuaryObjectParent.Exists() == true, what: "the candle on the table");
        // Starts after both things are shown, so that a push would have time to happen before the
        // check.
        Run(1);
        Assert.InRange(Vector3.Distance(place, Creature.Position), 0, 0.1f);
    }

    [Fact]
    public void Nobody_reads_of_a_failed_move_in_their_new_home()
    {
        string chosen = ChooseNewHome();
        OnServer(player =>
        {
            // The server can't answer before its turn ends, and then the connection is gone.
            UI_Window_HouseCustomization.CloseWindow();
            // The move starts when the window closes. Half a second lets the request go out while
            // the server is still held in its turn.
            Run(0.5f);
            player.Session.End("Test");
            // The switch is made after the session has ended, so it succeeds on the server but the
            // player gets no answer.
            Part<HomeLooks>().Switch(player, new SanctuaryItemRequest(chosen));
        });
        Until(() => UserManager.Me!.ActiveSanctuaryLookItem?.item.Id == chosen, what: "the new home");
        // The game waits ten seconds for the answer.
        Run(12);
        UntilIn(LevelDefDefines.SANCTUARY);
        const string Problem = nameof(UI_Window_OkErrorPopup);
        // Also looks in the queue and at windows that are loading, since a popup that isn't open
        // yet could still appear.
        Assert.False(CoreWindowManager.IsQueued(Problem) || CoreWindowManager.ExistsOrIsLoading(Problem));
    }
}
