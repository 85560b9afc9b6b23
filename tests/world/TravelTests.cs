/*
 * Plays journeys through the client, by gate, map, ring, boat or direct order of the server, and
 * checks where the player ends up and what is left on the screen. Most tests call Arrive, start a
 * journey, wait with UntilIn for the level and then measure the place with StandsAt. OnServer runs
 * code on the server's side, which lets a test move a player who has not asked for it. The
 * client's managers are static or single instances, so windows, loading state and position carry
 * over from one step of a test to the next.
 */
using Tamsel.Protocol;

namespace Tamsel.World.Tests;

/// <summary>Travelling between levels and between places in a level.</summary>
public class TravelTests : WorldTest
{
    private const string Port = "1825";

    [Fact]
    public void Through_the_gate_and_back()
    {
        Arrive();
        WalkThroughGate(to: Port);
        UntilIn(Port);
        StandsAt("port_gate_arrival");
        Other("Sorrel");
        // The town's clock shows the server's time. Its hour hand turns once a day.
        var now = CoreDateUtils.Now;
        // The hand may move on within the hour, hence a tolerance of one hour's 15 degrees: at
        // 13:50 a gliding hand stands at 207.5, while 13 * 15 is 195. DeltaAngle takes care of the
        // wrap at 360.
        Assert.InRange(MathF.Abs(Maths.DeltaAngle(Objects.Find("HourHand")!.Transform.LocalAngles.Z, now.Hour * 15)), 0, 15.1f);
        Assert.InRange(MathF.Abs(Maths.DeltaAngle(Objects.Find("MinuteHand")!.Transform.LocalAngles.Z, now.Minute * 6)), 0, 6.1f);

        WalkThroughGate(to: Island);
        UntilIn(Island);
        StandsAt("island_gate_arrival");
    }

    [Fact]
    public void The_tree_with_lights_stands_only_in_winter()
    {
        Arrive();
        foreach (var (day, stands) in new[] { (new DateOnly(2031, 1, 3), true), (new DateOnly(2031, 7, 3), false) })
        {
            // The date is set before the journey, so the port is entered with the season already
            // decided.
            SetDate(day);
            RoomManager.instance!.TeleportToLevel(Port, true, false, new() { level = Port, uniqueMapId = "port_square" });
            UntilIn(Port);
            Assert.Equal(stands, Objects.Find("WinterTree").Exists());
            // At other times, a parasol has its place.
            Until(() => Objects.Find("Parasol").Exists() != stands);
            // Going back to the island makes the second date begin with a fresh journey to the
            // port.
            RoomManager.instance!.TeleportToLevel(Island, true, false, null);
            UntilIn(Island);
        }
    }

    [Fact]
    public void Over_the_map_to_a_place()
    {
        Arrive();
        var rooms = RoomManager.instance!;
        int room = NetworkManager.RoomID;
        // Lifting the player into the air first makes the journey start from a fall, which must
        // not continue at the destination.
        Avatar_Local.instance!.Teleport(Avatar_Local.instance.Transform.Position + 10 * Vector3.UnitY, Quaternion.Identity);
        Run(0.2f);
        // Travelling within a level needs no loading screen.
        rooms.TeleportToLevel(Island, true, false, new() { level = Island, uniqueMapId = "island_west_ring", worldBlipType = EBlipType.Portal });
        Until(() => Avatar_Local.instance!.IsTransitionArriving);
        StandsAt("island_west_ring");
        float height = Avatar_Local.instance!.Transform.Position.Y;
        bool falls = false;
        Until(() =>
        {
            // The flag gathers the state over all polls, so a short fall is noticed even if it has
            // ended before movement is allowed again.
            falls |= Avatar_Local.instance!.AnimationInFalling;
            return !Avatar_Local.instance.MoverDontAllowMovement;
        });
        Assert.False(falls);
        Run(0.5f);
        Assert.Equal(height, Avatar_Local.instance!.Transform.Position.Y, 0.1f); // it stood on the ground from the beginning
        // An unchanged room id shows that the journey stayed in the same room.
        Assert.Equal(room, NetworkManager.RoomID);

        // A journey to an unknown level must not block the valid one that follows at once.
        rooms.TeleportToLevel("999", true, false, null);
        rooms.TeleportToLevel(Port, true, false, new() { level = Port, uniqueMapId = "port_square" });
        UntilIn(Port);
        StandsAt("port_square");
        Until(() => !Avatar_Local.instance!.MoverDontAllowMovement);
        // The player can move again, so the picture must be fully visible too.
        Assert.Equal(0, CameraFader.Current.Alpha);
    }

    [Fact]
    public void Who_changes_their_mind_while_a_level_loads_arrives_once_in_the_other()
    {
        Arrive();
        var rooms = RoomManager.instance!;
        int arrivals = 0;
        Action<IMessage> count = _ => arrivals++;
        // The listener is added after Arrive, so the first arrival on the island is not counted.
        CoreMessageManager.AddListener(CoreEventID.OnLoadingFinish, count);
        rooms.LoadLevel(Port);
        // The second request has to fall into the loading of the first. Without this wait, both
        // could be made before any loading has begun.
        Until(static () => CoreLoadingManager.IsLoading);
        rooms.LoadLevel(LevelDefDefines.FERNHOLLOW);
        UntilIn(LevelDefDefines.FERNHOLLOW);
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingFinish, count);
        Assert.Equal(1, arrivals);
        Assert.False(CoreLoadingManager.IsLoading);
    }

    [Fact]
    public void Players_are_asked_only_once_whether_to_leave_a_land_and_not_after_they_have_left()
    {
        Arrive();
        var rooms = RoomManager.instance!;
        rooms.LoadLevel(LevelDefDefines.FERNHOLLOW);
        UntilIn(LevelDefDefines.FERNHOLLOW);
        rooms.TeleportToLevel(Port, true, true, null);
        // The same request twice in a row must lead to a single question, so one press on No has
        // to be enough.
        rooms.TeleportToLevel(Port, true, true, null);
        Press("UI_Window_YesNoPopup/NoButton");
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
        // A second question could open with a delay. The extra second gives it time to show up
        // before the check.
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));

        rooms.TeleportToLevel(Island, true, true, null);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // The leader of their party takes the player elsewhere.
        rooms.LoadLevel(Port);
        UntilIn(Port);
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
        // If the abandoned question still had an effect, the player could be drawn to the island
        // in this second, and the level check below would fail.
        Run(1);
        Assert.Equal(Port, rooms.CurrentLevelDefID);
    }

    [Fact]
    public void Who_is_taken_elsewhere_while_shaping_a_creature_keeps_its_look()
    {
        const string star = "40462";
        Arrive();
        UI_Window_CreatureCustomization.OpenWindow();
        Until(static () => UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true } && UI_Stage_Avatar.EditedLook is not null);
        // The decal exists only in the edited look at this point. The last assertion looks for its
        // id in the player's active appearance.
        UI_Stage_Avatar.EditedLook!.AddDecal(CraftableItemChartData.GetDefWithDefID(star)!);
        // Cancelling with a changed look brings up the question whether to apply the changes. The
        // test leaves it unanswered and opens two more windows, so four are there when the player
        // is taken away.
        UI_Window_CreatureCustomization.Current!.BtnClicked_Cancel();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true });
        UI_Window_SelectDecal.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SelectDecal>().OrNull() is { IsOpen: true });
        UI_Window_DyeConfirmation.OpenWindow([], static _ => { });
        Until(static () => CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>().OrNull() is { IsOpen: true });
        // The server joins the player to the room directly, so the client learns of the journey
        // without having started it.
        OnServer(() => Part<Rooms>().Join(Part<Players>().Find(UserManager.Me!.UUID)!, new RoomJoinRequest(Port)));
        Until(static () => RoomManager.instance!.CurrentLevelDefID == Port);
        UntilIn(Port);
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>());
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_SelectDecal>());
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>());
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>());
        // The id is looked for in the written form of the appearance, so it does not matter in
        // which part of the look the decal is stored.
        Assert.Contains(star, FieldJson.Write(UserManager.Me!.ActiveAvatarAppearance!));
    }

    [Fact]
    public void Who_is_taken_elsewhere_sees_the_new_place_and_not_the_windows_of_before()
    {
        Arrive();
        string friend = OnServer(() => Part<People>().FindByName("Friend")!);
        Action[] open =
        [
            UI_Window_SeasonPassChallenges.OpenWindow, UI_Window_SeasonPass.OpenWindow, static () => UI_Window_AstralShop_v2.OpenWindow(false),
            UI_Window_Inspirations.OpenWindow, static () => UI_Window_Notifications.OpenWindow(), UI_Window_Decrees.OpenWindow,
            UI_Window_FindPlayer.OpenWindow, () => UI_Window_SendTradeRequest.OpenWindow(friend), UI_Window_AvatarActionWheel.OpenWindow,
        ];
        foreach (var one in open)
            one();
        // All nine windows must hold the input at the same time. Otherwise the empty list at the
        // end could also come from windows that never opened.
        Until(() => Held().Count() == open.Length, what: "all windows");
        OnServer(() => Part<Rooms>().Join(Part<Players>().Find(UserManager.Me!.UUID)!, new RoomJoinRequest(Port)));
        Until(static () => RoomManager.instance!.CurrentLevelDefID == Port);
        UntilIn(Port);
        Assert.Empty(Held());

        // The query runs anew on each call, so the same function serves for the count before the
        // journey and the check after it.
        static IEnumerable<string> Held() =>
            CoreWindowManager.Windows.Where(static window => window.IsHoldingInput).Select(static window => window.Name);
    }

    [Fact]
    public void Who_is_taken_away_from_home_takes_none_of_its_windows_along()
    {
        Arrive();
        // Each call makes its own trip home, since the one before it ended in the port.
        LeaveHomeWith<UI_Window_Shop_SanctuaryExpansions>(UI_Window_Shop_SanctuaryExpansions.OpenWindow);
        LeaveHomeWith<UI_Window_Shop_Furniture>(() =>
        {
            UI_Window_SanctuaryDecorate.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>().OrNull() is { IsOpen: true });
            Press("UI_Window_SanctuaryDecorate/ShopButton");
        });
        // The list of furniture no longer covers a part of the view.
        Assert.Equal(0, PlayerCamera.instance!.CachedCamera!.Viewport.Min.X);

        // Questions close with the windows that asked them.
        LeaveHomeWith<UI_Window_YesNoPopup>(() =>
        {
            // With a room chosen for purchase, closing the shop raises a question. The window
            // awaited here is that question, not the shop.
            SanctuaryController.instance!.SetPurchaseRoom(1);
            UI_Window_Shop_SanctuaryExpansions.OpenWindow();
            Press("UI_Window_Shop_SanctuaryExpansions/CloseButton");
        });
        LeaveHomeWith<UI_Window_YesNoPopup>(() =>
        {
            OnServer(player => Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, Goods.Likes, 6000)]));
            // The gift is made on the server. The client must know the new amount before the buy
            // button is pressed, or the question might not come.
            Until(static () => UserManager.Me!.Likes >= 6000, what: "the likes");
            UI_Window_HouseCustomization.OpenWindow();
            Press("UI_Window_HouseCustomization/BuyButton");
        });

        void LeaveHomeWith<T>(Action open) where T : UI_Window
        {
            // The request is not awaited. UntilIn is what tells that the home has been reached.
            SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
            UntilIn(LevelDefDefines.SANCTUARY);
            Run(1);
            open();
            // Waiting for the open window makes the null check at the end meaningful, as a window
            // that never opened would pass it as well.
            Until(static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });
            Run(0.5f);
            OnServer(() => Part<Rooms>().Join(Part<Players>().Find(UserManager.Me!.UUID)!, new RoomJoinRequest(Port)));
            Until(static () => RoomManager.instance!.CurrentLevelDefID == Port);
            UntilIn(Port);
            Run(1);
            Assert.Null(CoreWindowManager.GetWindow<T>());
        }
    }

    /// <summary>The server does this when the owner of a home changes the house, and when a party begins its quest.</summary>
    [Fact]
    public void Players_who_are_still_arriving_can_be_sent_to_another_room_of_the_level()
    {
        Arrive();
        var rooms = RoomManager.instance!;
        rooms.LoadLevel(Port);
        // UntilIn is left out on purpose of the test's timing: the level has loaded, but the
        // player may still be arriving when the server sends the next order.
        Until(() => rooms.CurrentLevelDefID == Port && rooms.IsLevelFinishedLoading);
        int first = NetworkManager.RoomID;
        OnServer(() => Part<Rooms>().Join(Part<Players>().Find(UserManager.Me!.UUID)!, new RoomJoinRequest(Port)));
        // The level stays the same, so only the room id tells that the second join has taken
        // effect.
        Until(() => NetworkManager.RoomID != first, what: "the other room");
        UntilIn(Port);
        // Finding Sorrel shows that the objects of the second room have reached the client.
        Other("Sorrel");
    }

    [Fact]
    public void From_ring_to_ring()
    {
        Arrive();
        var avatar = Avatar_Local.instance!;
        var ring = Objects.All<Teleporter>()[0].Transform.Position;
        avatar.Teleport(ring + new Vector3(0, 0, 2), Quaternion.Identity);
        Frames(5);
        // Up to 100 steps of 0.05 cover 5 units, enough for the 2 units to the ring. The loop ends
        // as soon as the teleport begins, so the player is not pushed any further.
        for (int i = 0; i < 100 && !Teleporter.teleporting; i++)
        {
            avatar.MoverCharController!.Move((ring - avatar.Transform.Position).Normalized() * 0.05f);
            Frames();
        }
        Until(() => Vector3.Distance(ring, avatar.Transform.Position) > 5, what: "the other ring");
        // The player has just changed places, and the screen must be entirely black at that moment
        // so that the jump is not seen.
        Assert.Equal(1, CoreWindowManager.GetWindow<UI_Window_Blackout>()!.SceneObject.GetInChildren<AlphaGroup>()!.Alpha);
        Until(() => !Teleporter.teleporting && !CoreWindowManager.GetWindow<UI_Window_Blackout>().Exists(), what: "the picture to come back");
        StandsAt("island_east_ring");
        Assert.True(TamselInputManager.instance!.ControlsEnabled);

        // On slow machines, the teleport ends before the black window has loaded. The screen must not stay black then.
        Teleporter.FadeToBlack(0.25f);
        Teleporter.FadeToGame(0.5f);
        // Two seconds are longer than both fades together, 0.25 and 0.5.
        Run(2);
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_Blackout>());
    }

    [Fact]
    public void Developers_can_start_inside_a_level()
    {
        // There is no Arrive here. The login is saved before the start, which leads straight into
        // the port instead of the island.
        DeveloperLogin.Save(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready));
        Runtime_FakeServer.Runtime_FakeServer_Init("port");
        UntilIn(Port);
        Assert.Equal("port", Scenes.Active.Name);
        Assert.Equal("Ready", Avatar_Local.instance!.ActorName);
        Other("Sorrel");

        // The server lets players take things only in the room in which it has put them.
        var sketch = Objects.All<Inspiration>().First();
        // The direction from the camera to the sketch, without height. Stepping back one unit
        // along it puts the player on the camera's side of the sketch, with the sketch ahead in
        // the view.
        var toSketch = (sketch.Transform.Position - PlayerCamera.instance!.CachedCamera!.Transform.Position) with { Y = 0 };
        Avatar_Local.instance.Teleport(sketch.Transform.Position - toSketch.Normalized() + Vector3.UnitY, Avatar_Local.instance.Transform.Rotation);
        var taken = sketch.Get<Interactable>();
        // The key works on the primary interactable, so the test waits until that is this very
        // sketch and not a neighbour.
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, taken), what: "the offer to take the sketch");
        // The server follows the player at the speed of a creature.
        Run(20);
        Hand.Hold(Key.E);
        Until(() => !sketch.SceneObject.Active, what: "the sketch in the bag");
        Hand.LetGo(Key.E);
    }

    [Fact]
    public void Players_who_run_towards_the_camera_stay_where_the_gate_leads()
    {
        Arrive();
        var gate = Objects.All<LevelGate>().Find(static gate => gate.toLevelID == Port && gate.type != LevelGateType.OpenMap)!;
        // The player keeps the rotation of the return point, while WalkThroughGate turns it by 180
        // degrees to face the gate. Here the gate lies behind, and running towards the camera
        // leads into it.
        Avatar_Local.instance!.Teleport(gate.returnSpawnPoint!.Position, gate.returnSpawnPoint.Rotation);
        TamselCamera.ForceSnapRecenter();
        Run(0.5f);
        Hand.Hold(Key.S);
        UntilIn(Port);
        // The key stays down through the arrival and for four more seconds, long enough to run
        // back into a gate if the direction were wrong.
        Run(4);
        Assert.Equal(Port, RoomManager.instance!.CurrentLevelDefID);
        Assert.Equal(ActorMoverState.MoveInWorld, Avatar_Local.instance!.MoverState);
        Hand.LetGo(Key.S);
    }

    /// <summary>
    /// Only starts the journey: it returns once the exit transition has begun, and the caller waits
    /// for the level with UntilIn. The current level must have a gate to the target that is not of
    /// type OpenMap and has a return point.
    /// </summary>
    private static void WalkThroughGate(string to)
    {
        var gate = Objects.All<LevelGate>().Find(gate => gate.toLevelID == to && gate.type != LevelGateType.OpenMap)!;
        var avatar = Avatar_Local.instance!;
        avatar.Teleport(gate.returnSpawnPoint!.Position, gate.returnSpawnPoint.Rotation * Rotations.FromAngles(0, 180, 0));
        // At most 120 steps of 0.05, or 6 units. The direction is computed anew each time, and the
        // loop stops when the gate takes over the movement.
        for (int i = 0; i < 120 && avatar.MoverState == ActorMoverState.MoveInWorld; i++)
        {
            avatar.MoverCharController!.Move((gate.Transform.Position - avatar.Transform.Position).Normalized() * 0.05f);
            Frames();
        }
        Assert.Equal(ActorMoverState.WorldExitTransition, avatar.MoverState);
    }

    /// <summary>
    /// Looks among the objects of the loaded level, so it is called after the arrival. The place
    /// must exist there, and a distance of up to 1.5 counts as standing at it.
    /// </summary>
    private static void StandsAt(string place)
    {
        var arrival = Objects.All<WorldMapLocation>().Find(location => location.uniqueMapId == place)!.Transform.Position;
        Assert.InRange(Vector3.Distance(arrival, Avatar_Local.instance!.Transform.Position), 0, 1.5f);
    }

    [Theory, InlineData(LevelDefDefines.FERNHOLLOW), InlineData(LevelDefDefines.EMBERCOAST)]
    public void The_floats_at_the_edge_of_a_land_lie_in_the_sea(string land)
    {
        Arrive();
        Travel(land);
        foreach (var floats in Objects.Find("Floats")!.GetAllInChildren<MeshVisual>())
        {
            // Six points spread evenly to both sides of the middle, in the floats' own
            // coordinates, so that one end lying on land is found too.
            foreach (float along in (float[])[-11.2f, -6.7f, -2.2f, 2.2f, 6.7f, 11.2f])
            {
                var buoy = floats.Transform.ToWorld(new Vector3(along, 0, 0));
                // The ray starts 20 above the buoy and reaches 10 below it. Water is added to the
                // mask so that the sea counts as a hit, and land or a rock above 0.3 would be hit
                // first and fail.
                Assert.True(Physics.Cast(new Ray(buoy + Vector3.UnitY * 20, -Vector3.UnitY), out var hit, 30,
                    ActorBase.COLLISION_LAYER_MASK | GetLayer.Water(true), TriggerRule.Ignore) && hit.Point.Y < 0.3f, $"{buoy}");
            }
        }
    }

    [Fact]
    public void The_map_leads_to_the_parlour_without_loading_the_port_anew()
    {
        Arrive();
        var rooms = RoomManager.instance!;
        rooms.LoadLevel(Port);
        UntilIn(Port);
        Run(1);
        rooms.TeleportToLevel(Port, true, false, rooms.CurrentLevelDef!.worldMapInfos.Single(static place => place.uniqueMapId == "port_parlor"));
        // Waits for either outcome, a loading level or an arrival within it, and the next line
        // tells which came. A wrong reload thus fails at once instead of by running out of time.
        Until(() => !rooms.IsLevelFinishedLoading || Avatar_Local.instance!.IsTransitionArriving);
        Assert.True(rooms.IsLevelFinishedLoading);
        StandsAt("port_parlor");
    }

    [Fact]
    public void In_the_port_nothing_stops_players_in_the_air_and_houses_stand_on_the_ground()
    {
        Arrive();
        Travel(Port);
        // The plate of the machine, and the rug in front of the cat.
        foreach (var (name, spot) in ((string, Vector3)[])[("Machine", Vector3.Zero), ("PongPongStand", new(-0.4f, 0, 0.9f))])
        {
            var place = Objects.Find(name)!.Transform.ToWorld(spot);
            // The first thing hit from above may lie at most 0.15 over the spot. Anything higher
            // would be an invisible obstacle or a collider that is too large.
            Assert.True(Below(place).Point.Y < place.Y + 0.15f, name);
        }
        foreach (var house in Objects.Find("Town")!.Children.Where(static it => it.Name == "House"))
        {
            foreach (float x in (float[])[-1.5f, 1.5f])
            {
                // Two points in front of the house, left and right, each raised 0.1 above the
                // ground found there. From so low, the ray towards the house would pass under one
                // that floats, and it must hit this house and not another.
                var front = Below(house.Transform.ToWorld(new Vector3(x, 0, 2.6f))).Point + Vector3.UnitY * 0.1f;
                Assert.True(Physics.Cast(new Ray(front, -house.Transform.Forward), out var wall, 1.3f, ActorBase.COLLISION_LAYER_MASK,
                    TriggerRule.Ignore) && wall.Collider.SceneObject.IsBelowOrSame(house), $"{front}");
            }
        }

        // Casts from 4 above the place to 4 below it and returns the first solid hit. Finding
        // nothing fails the test, so callers can use the point without a check.
        static CastHit Below(Vector3 place)
        {
            Assert.True(Physics.Cast(new Ray(place + Vector3.UnitY * 4, -Vector3.UnitY), out var hit, 8, ActorBase.COLLISION_LAYER_MASK,
                TriggerRule.Ignore));
            return hit;
        }
    }

    [Fact]
    public void Boats_land_at_the_water()
    {
        Arrive();
        foreach (var (boat, land, place) in new[] { ("Rowboat", Port, "port_quay"), ("RowBack", Island, "island_dock") })
        {
            Objects.Find(boat)!.Get<global::Interaction>()!.Interact();
            // The condition also acts: the answer is pressed only once the dialog waits for it,
            // and polling goes on until the press succeeds.
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true } && Hand.Press("Answer0"),
                what: "the question");
            UntilIn(land);
            StandsAt(place);
        }
    }

    /// <summary>The new land has loaded, and has begun its quest, before the server answers.</summary>
    [Fact]
    public void A_late_answer_to_a_journey_leaves_the_new_land_its_quest()
    {
        // The link stands between client and server, so its port must be in the address before
        // Arrive connects.
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        Travel(Port);
        Run(4);
        string? quest = QuestManager.instance!.PrimaryQuest?.DefId;
        // The quest of an undisturbed visit is the measure for the second one. It must not be
        // null, or two missing quests would count as equal at the end.
        Assert.NotNull(quest);
        Travel(Island);
        Run(4);
        // Held before the journey begins, so the answer to it cannot slip through. The six seconds
        // that follow let the land load while the answer is still outstanding.
        line.IsHeld = true;
        RoomManager.instance!.LoadLevel(Port);
        Run(6);
        line.IsHeld = false;
        UntilIn(Port);
        // Gives the late answer time to do its work, so that a quest lost because of it is
        // noticed.
        Run(4);
        Assert.Equal(quest, QuestManager.instance.PrimaryQuest?.DefId);
    }
}
