/*
 * Plays a guest in another player's home, with the game client and the server running in one test
 * so that both sides can be checked. A visit goes through SanctuaryXtHandler.GoToSanctuary, and
 * UntilIn then waits for the level to be reached. Changes on the owner's side are made either
 * directly on server parts inside OnServer or as packets over the owner's own connection, which is
 * what Save does. Their effects reach the client some frames later, so tests poll with Until
 * before they assert. A rebuild replaces the SanctuaryController, so a reference taken earlier
 * serves only to see the old house end, and the instance must be read again afterwards.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Sanctuary.Tests;

public class HomeVisitTests : WorldTest
{
    /// <summary>
    /// Looked up anew at each access, so a wait that spans a lost connection sees the player the
    /// server holds now, not the one from before.
    /// </summary>
    private Player? Me => Part<Players>().Find(NetworkManager.UUID!);

    /// <summary>
    /// Writes the privacy setting straight into the server's items, so the owner needs no
    /// connection for it.
    /// </summary>
    private void CloseHome(string owner)
    {
        var closed = new JsonObject { ["UserVar"] = new JsonObject { ["values"] = new JsonObject { ["0"] = (int)Audience.NoOne } } };
        OnServer(() => Part<Tamsel.Server.Items>().Add(owner, ItemType.UserVar, HomeVisits.Privacy, closed));
    }

    [Fact]
    public void A_visitor_sees_the_house_and_its_owners_name()
    {
        Arrive();
        // Only the uuid from the login answer is needed. The owner does not enter the world here.
        string owner = (string)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["uuid"]!;
        Await(UserManager.GetUserInfoAsync(owner));
        SanctuaryXtHandler.GoToSanctuary(owner).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // One's own home and a friend's home are the same level, so reaching SANCTUARY alone does
        // not prove that this is a visit.
        Assert.False(SanctuaryManager.mySanctuary);
        var home = SanctuaryController.instance!;
        Assert.Equal("Friend's home", home.sanctuaryName);
        Assert.StartsWith("Home_", ScreenShotHandler.GetScreenShotFileName());
        Assert.Equal(10, home.sanctuaryInterior!.indoorRooms.Count);
        var floor = home.GetRoomIndex(0)!.mainFloor!.SceneObject;
        // The surface is looked up by the names of the floor's parent and the floor itself, joined
        // by a space, so renaming either node changes which steps are heard.
        var steps = WorldSurfaceChartData.instance!.GetMatchingSurfaceDef($"{floor.Parent!.Name} {floor.Name}", WorldSurfaceType.Normal);
        Assert.EndsWith("StepWood", steps!.bundle.bundlePath);
        Assert.True(home.activeSanctuaryObjectBaseHouse!.models.Count > 0);

        // The owner's new room is ready. Guests stay where they are.
        Avatar_Local.instance!.Teleport(new Vector3(6, 0.1f, -12), Quaternion.Identity);
        // The avatar was put down slightly above the ground. It settles before its place is
        // recorded for the comparison after the rebuild.
        Frames(30);
        var place = Avatar_Local.instance.Transform.Position;
        OnServer(() => Part<HomeVisits>().Rebuild(owner));
        // The level is SANCTUARY before and after. Without waiting for the old house to end, the
        // next line would pass at once on that old house.
        Until(() => !home.Exists(), what: "the end of the old house");
        UntilIn(LevelDefDefines.SANCTUARY);
        Assert.InRange(Vector3.Distance(place, Avatar_Local.instance.Transform.Position), 0, 0.2f);
    }

    [Fact]
    public void Guests_see_the_light_and_the_walls_as_the_owner_has_them()
    {
        const string Paper = "Wallpaper_Waves";
        Arrive();
        var owner = Enter(SeedAccounts.Friend);
        string id = OnServer(() => Part<Accounts>().ByEmail(SeedAccounts.Friend)!.Uuid);
        OnServer(() =>
        {
            var house = Part<Homes>().Of(id)!;
            house.Stage = house.BoughtStage = 1;
            Part<Tamsel.Server.Items>().Save(house.House);
            Part<Tamsel.Server.Items>().Save(house.Class);
        });
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        var home = SanctuaryController.instance!;
        // Only one roll is given, and its item id is followed through both rooms below.
        string paper = OnServer(() => Part<Goods>().Give(id, CraftableItemChartData.GetDefWithDefName(Paper)!.defID, 1)[0].Id);

        Save(owner, new DenStateUpdateRequest([new UpdateItem(paper) { state = -1 }], null,
            [FieldJson.Write(new RoomData { brightness = 0.25f, color = SanctuaryLightDefComponent.DEFID_DEFAULT_INTERIOR })]));
        // Exact comparison works because 0.25 is a power of two and survives the conversion to
        // text and back unchanged.
        Until(() => home.GetServerRoomData(0).brightness == 0.25f, what: "the new light");
        Until(() => home.GetRoomIndex(0)!.wallpaperBase.OrNull()?.Id == paper, what: "the new wallpaper");
        // The same item goes to room 1, so room 0 has to fall back to its default wallpaper. A
        // copy left behind in room 0 would fail the second wait.
        Save(owner, new DenStateUpdateRequest([new UpdateItem(paper) { gridId = 1, state = -1 }], null, null));
        Until(() => home.GetRoomIndex(1)!.wallpaperBase.OrNull()?.Id == paper, what: "the wallpaper in the other room");
        Until(() => home.GetRoomIndex(0)!.wallpaperBase.OrNull() is { isDefault: true }, what: "the first wallpaper there");

        OnServer("Friend", player => Part<Decorating>().PutAway(player, paper));
        Until(() => home.GetRoomIndex(1)!.wallpaperBase.OrNull() is { isDefault: true }, what: "the first wallpaper");

        // A guest who is just leaving still hears of this home. That must not concern their own.
        int journeys = 0;
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(_ => journeys++);
        // Not awaited, so the owner's save below is sent while this journey is still under way.
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        Save(owner, new DenStateUpdateRequest(null, null,
            [FieldJson.Write(new RoomData { color = SanctuaryLightDefComponent.DEFID_DEFAULT_INTERIOR })]));
        Until(() => !home.Exists(), what: "the departure");
        UntilIn(LevelDefDefines.SANCTUARY);
        // Leaves time for an unwanted second journey to begin. Counting right after the arrival
        // could miss it.
        Run(3);
        Assert.Equal(1, journeys);
    }

    /// <summary>
    /// Sends the request as the owner's client would, and returns without waiting for the server.
    /// Callers must poll for the effect.
    /// </summary>
    private static void Save(Guest owner, DenStateUpdateRequest request)
    {
        var fields = new XtWriter(XtCmd.SanctuaryStateUpdate);
        request.Write(fields);
        owner.Send(XtCmd.SanctuaryStateUpdate, fields.Data);
    }

    /// <summary>Owners don't see their guests while they decorate. Below the floor, there is nothing for 200 m.</summary>
    [Theory]
    [InlineData("Furniture_Bookcase", 0)]
    [InlineData("Furniture_Bookcase", 0.2f)]
    [InlineData("Furniture_Armchair", 0)]
    public void Guests_come_out_of_furniture_that_the_owner_moves_onto_them(string name, float aside)
    {
        Arrive();
        var owner = Enter(SeedAccounts.Friend);
        string id = OnServer("Friend", static player => player.Uuid);
        string thing = OnServer(() => Part<Goods>().Give(id, CraftableItemChartData.GetDefWithDefName(name)!.defID, 1)[0].Id);
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        var floor = SanctuaryController.instance!.GetRoomIndex(0)!.mainFloor!;
        var guest = Avatar_Local.instance!;
        // The furniture first stands well away from the guest, so that the second Put moves an
        // existing object instead of creating one on top of them.
        var moved = Put(new Vector3(-3, 0, 3));
        guest.Teleport(floor.ToWorld(new Vector3(0.1f, 0, 0.1f)), Quaternion.Identity);
        Run(1);
        // The guest stands at z = 0.1 on the floor. With aside 0 the furniture's origin is 0.1 to
        // one side of them, with 0.2 it is 0.1 to the other, so the way out is tried from both
        // sides.
        Put(new Vector3(0, 0, aside));
        // Checks the height every 0.1 s for 2 s, so that a short drop or jump is noticed even if
        // the guest ends at the right height. Moving sideways is allowed.
        for (int i = 0; i < 20; i++)
        {
            Run(0.1f);
            Assert.Equal(floor.Position.Y, guest.Transform.Position.Y, 0.1f);
        }
        Assert.False(moved.Covers(guest.Transform.Position));

        // Places the one piece of furniture as the owner and waits until the guest's client shows
        // it there. The collider alone is not enough: at the second call the object already
        // exists, so only its distance to the new place, under 1 cm in the floor's own
        // coordinates, tells that the move has arrived.
        SanctuaryObjectBase Put(Vector3 place)
        {
            var update = new UpdateItem(thing)
            {
                gridId = floor.Get<SanctuarySurface>()!.GetIndex(), position = place, rotation = Quaternion.Identity,
            };
            Save(owner, new DenStateUpdateRequest([update], null, null));
            SanctuaryObjectBase? it = null;
            Until(() => (it = WorldObjectManager.GetByObjectId(thing) as SanctuaryObjectBase).OrNull()?.meshCollider.Exists() == true
                && Vector3.Distance(floor.ToLocal(it!.Transform.Position), place) < 0.01f, what: "the furniture");
            return it!;
        }
    }

    /// <summary>The owner takes the room away, makes it smaller, or moves into the other house.</summary>
    [Theory]
    [InlineData(6, 0, false, 0)]
    [InlineData(6, 6, false, 6.5f)]
    [InlineData(0, 0, false, -6.5f)]
    [InlineData(6, 0, true, 0)]
    public void Nobody_falls_when_the_room_around_them_goes(int room, int last, bool movesOut, float aside)
    {
        Arrive();
        string id = OnServer(() => Part<Accounts>().ByEmail(SeedAccounts.Friend)!.Uuid);
        // Starts with stage 6 and large rooms, so that the later Build can take rooms away or
        // shrink them.
        Build(6, 1);
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        var home = SanctuaryController.instance!;
        // The offset runs along x from the room's origin. In the row 6, 6, 6.5 the room itself
        // stays, but the guest stands far out in it when its size goes from 1 to 0.
        Avatar_Local.instance!.Teleport(home.GetRoomIndex(room)!.Transform.Position + new Vector3(aside, 0.05f, 0), Quaternion.Identity);
        Run(1);
        // Makes sure that the guest really is in the room that is about to change. Otherwise the
        // rest would prove nothing.
        Assert.Equal(room, home.GetCurrentRoomIndex());

        // This only stores the new state. The Rebuild below brings it to the guests, after the
        // move if there is one, so that they go through one change.
        Build(last, 0);
        OnServer(() =>
        {
            if (movesOut)
                MoveOut();
            Part<HomeVisits>().Rebuild(id);
        });
        Until(() => !home.Exists(), what: "the end of the old house");
        UntilIn(LevelDefDefines.SANCTUARY);
        home = SanctuaryController.instance!;
        Run(1);
        // After a move to the other house the guest is expected in no room at all. In the other
        // cases they must be in one, and it must not be locked.
        Assert.Equal(movesOut, !home.currentRoom.Exists());
        Assert.False(home.currentRoom.OrNull()?.locked == true);
        var place = Avatar_Local.instance!.Transform.Position;
        // Someone falling would leave the 5 cm range within these two seconds.
        Run(2);
        Assert.InRange(Vector3.Distance(place, Avatar_Local.instance.Transform.Position), 0, 0.05f);

        void Build(int stage, int size) => OnServer(() =>
        {
            var house = Part<Homes>().Of(id)!;
            house.Stage = house.BoughtStage = stage;
            // Keeps the number of entries and gives each the same size, so the list still matches
            // the house's rooms.
            house.LargeRooms = house.BoughtLargeRooms = [.. house.LargeRooms.Select(_ => size)];
            Part<Tamsel.Server.Items>().Save(house.House);
            Part<Tamsel.Server.Items>().Save(house.Class);
        });

        void MoveOut()
        {
            var present = Part<Homes>().Of(id)!;
            // Picks a home whose house differs from the present one, since moving into the same
            // house would not test anything.
            var other = Part<WorldFacts>().Homes.Values.First(other => other.House != present.House.DefId);
            Part<Tamsel.Server.Items>().Add(id, ItemType.House, other.House, []);
            Part<Homes>().GiveTo(id);
            // Searched only after GiveTo, because by then the look of the new home must be among
            // the items. The result is used without a null check.
            var look = Part<Tamsel.Server.Items>().Of(id, ItemType.SanctuaryLook)
                .Find(item => item.DefId == other.Look && item.Components.ContainsKey(Homes.Primary))!;
            Part<Accounts>().MoveInto(id, look.Id);
        }
    }

    /// <summary>The friend may have closed the home to others meanwhile.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_visitor_whose_connection_was_lost_is_not_taken_to_their_own_home(bool isStillOpen)
    {
        Arrive();
        string owner = (string)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["uuid"]!;
        SanctuaryXtHandler.GoToSanctuary(owner).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // The home is closed before the connection goes, so the guest's return already meets the
        // new setting.
        if (!isStillOpen)
            CloseHome(owner);
        ContinueServer();
        // The loss must be seen first. Until then the player may still have their old room, and
        // the wait for the return would pass too early.
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        Until(() => Me?.Room is not null, what: "the return");
        UntilIn(isStillOpen ? LevelDefDefines.SANCTUARY : Island);
        // If the home is still open, the guest is back in the friend's home. If not, they are on
        // the island, in a room without a home owner.
        Assert.Equal(isStillOpen ? owner : null, Me!.Room!.HomeOwner);
        Assert.False(SanctuaryManager.mySanctuary);
        if (isStillOpen)
            return;
        string reason = LocalizationChartData.GetString(LocalizationDefDefines.CONNECTION_PLACEUNREACHABLE);
        Until(() => Objects.All<KxTextLabel>().Exists(label => label.Text == reason), what: "the reason");
        // The refused return also reports these two errors, so they are declared as expected.
        ExpectError("FAIL");
        ExpectError(reason);
    }

    [Fact]
    public void Guests_go_and_hear_why_when_the_owner_closes_the_home()
    {
        Arrive();
        var owner = Enter(SeedAccounts.Friend);
        string id = OnServer(() => Part<Accounts>().ByEmail(SeedAccounts.Friend)!.Uuid);
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // Goes over the owner's connection, unlike CloseHome, so the server handles the change
        // while a guest is inside.
        owner.Send(XtCmd.UserVarSet, HomeVisits.Privacy, $"{(int)Audience.NoOne}", "0", "0");
        UntilIn(Island);
        // The window has to be open before its text is checked, because the assertion below looks
        // only once.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "the reason");
        string reason = LocalizationChartData.GetString(HomeVisits.Goodbye);
        Assert.Contains(Objects.All<KxTextLabel>(), label => label.Text == reason);
    }

    [Fact]
    public void A_guest_who_may_not_stay_goes_back_to_the_last_land_also_after_a_lost_connection()
    {
        // The level the guest visits before the home, and the one they must be sent back to.
        const string Port = "1825";
        StartGame();
        string owner = OnServer(() => Part<Accounts>().ByEmail(SeedAccounts.Friend)!.Uuid);
        var guest = Visitor(SeedAccounts.Ready, Port);
        OnServer(player => Part<Rooms>().JoinHome(player, owner));
        // Taken from the first login before the connection is replaced. The second login passes it
        // on, so that the guest returns to the same session.
        int session = (int)guest.Reply!["params"]!["sessionId"]!;
        var account = Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready)).Answer;
        ContinueServer();

        guest = Connect();
        guest.LogIn((string)account["uuid"]!, (string)account["auth_token"]!, session);
        Until(() => guest.Pump().Reply is not null, what: "the return");
        OnServer(player => Part<Rooms>().JoinHome(player, owner));
        // Storing the setting does not yet move anyone here. The Rebuild that follows makes the
        // server decide again who may stay.
        CloseHome(owner);
        OnServer(() => Part<HomeVisits>().Rebuild(owner));
        Assert.Equal(Port, OnServer(static player => player.Room!.LevelDefId));
    }

    /// <summary>Goes to the home of a friend who is there.</summary>
    private string VisitHost(out Guest host)
    {
        host = Enter(SeedAccounts.Friend);
        string id = OnServer("Friend", static player => player.Uuid);
        // The host has to be in their own home, and ready there, before the guest sets out. As a
        // bare connection, the host reports WorldReady by hand.
        OnServer("Friend", player => Part<Rooms>().JoinHome(player, id));
        host.Send(XtCmd.WorldReady, "", "");
        Expect(host, XtCmd.WorldObjectInfoAvatarLocal);
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        return id;
    }

    /// <summary>In the same place, each would see the other beside themselves, perhaps inside a bookcase.</summary>
    [Fact]
    public void Whoever_comes_through_a_door_stands_beside_those_who_are_there()
    {
        Arrive();
        VisitHost(out var host);
        var arrival = SanctuaryController.instance!.safeSpawnInterior!.Transform;
        Move(host, arrival.Position, 0);
        var friend = Other("Friend").Transform;
        // Waits until the guest's own client shows the host on the spot. Before that, the place
        // would still look free to it.
        Until(() => Vector3.Distance(friend.Position, arrival.Position) < 0.1f, what: "the host behind the door");
        CoreMessageManager.SendMessage(new SanctuaryTeleportMessage(arrival.Position, arrival.Rotation));
        Run(2);
        var place = Avatar_Local.instance!.Transform.Position;
        // At least 0.75 keeps the two from standing in each other, and at most 2 keeps the
        // newcomer near the door.
        Assert.InRange(Vector3.Distance(place, friend.Position), 0.75f, 2);
    }

    [Fact]
    public void Guests_still_find_their_host_after_furniture_has_gone()
    {
        Arrive();
        string id = VisitHost(out _);
        var friend = Other("Friend");
        // Needs a home with at least one piece of furniture placed.
        string thing = OnServer(() => Part<Homes>().Of(id)!.Placements.Keys.First());
        // Waits until the furniture has a User as well. Only then does its removal show whether
        // the lookup by user still leads to the avatar.
        Until(() => WorldObjectManager.GetByObjectId(thing).OrNull() is { User: not null }, what: "the furniture");
        OnServer("Friend", player => Part<Decorating>().PutAway(player, thing));
        Until(() => !WorldObjectManager.GetByObjectId(thing).Exists(), what: "its end");
        Assert.Same(friend, WorldObjectManager.GetByUserUUID(id));
    }

    [Fact]
    public void Guests_arrive_although_the_owner_saves_a_new_light_at_that_moment()
    {
        Arrive();
        Enter(SeedAccounts.Friend);
        string id = OnServer("Friend", static player => player.Uuid);
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        // The land has begun to appear, but the arrival is not complete. The new light is saved in
        // this gap.
        Until(static () => SanctuaryController.instance.OrNull() is { } home && home.mySanctuaryIsland.ChildCount > 0, what: "the home's land");
        OnServer("Friend", player => Part<Decorating>().Save(player, new DenStateUpdateRequest(null, null,
            [FieldJson.Write(new RoomData { brightness = 0.25f, color = SanctuaryLightDefComponent.DEFID_DEFAULT_INTERIOR })])));
        UntilIn(LevelDefDefines.SANCTUARY);
        // Arriving is not enough: the light saved on the way must not be lost either.
        Until(static () => SanctuaryController.instance!.GetServerRoomData(0).brightness == 0.25f, what: "the new light");
    }

    [Fact]
    public void Guests_read_that_a_home_is_full_and_never_come_into_a_second_one()
    {
        Arrive();
        Enter(SeedAccounts.Friend);
        string id = OnServer("Friend", static player => player.Uuid);
        var home = OnServer("Friend", player =>
        {
            Part<Rooms>().JoinHome(player, id);
            // Fills the room with the same player again and again, so the loop ends only because
            // repeated entries count towards the limit.
            while (!player.Room!.IsFull)
                player.Room.Add(player);
            return player.Room;
        });
        SanctuaryXtHandler.GoToSanctuary(id).FireAndForget();
        string reason = LocalizationChartData.GetString(LocalizationDefDefines.CONNECTION_PLACEFULL);
        Until(() => Objects.All<KxTextLabel>().Exists(label => label.Text == reason), what: "the reason");
        ExpectError("FAIL");
        ExpectError(reason);

        // The owner has built a room while the home was full, and everybody comes back into it.
        Assert.Same(home, OnServer(player =>
        {
            // Nobody has been taken out, so the home is still full. Joining must give the very
            // same room object, not a second room for the same owner.
            Part<Rooms>().JoinHome(player, id);
            return player.Room;
        }));
    }
}
