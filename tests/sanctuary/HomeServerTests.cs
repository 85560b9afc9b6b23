/*
 * Tests the server's rules for homes from outside: simulated guests send messages as the game
 * would, and the tests compare the answers, the news that other guests get and the state read
 * inside the server. Begin has to come first, because it starts the game and sets _owner, whose
 * home the helpers Home, Likes, Furniture and Go work on. AtHome then brings a guest into that
 * home, and Save, Build and Complete each send one request and wait for its answer through Ask.
 * Some tests also edit the dictionaries in WorldFacts, to play authors who change the game under
 * homes that exist already.
 */
using System.Text.Json.Nodes;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Sanctuary.Tests;

/// <summary>What the server keeps of players' homes, and what it refuses.</summary>
public class HomeServerTests : NetTest
{
    /// <summary>
    /// The surface id for the floor of the first room. The floor of the second is 2 * Floor, 2000,
    /// which the server accepts once that room is in use and rejects before.
    /// </summary>
    private const int Floor = 1000;
    private const string Rug = "42165", Coral = "42151";
    /// <summary>
    /// One entry per room, where 0 stands for the small size. Tests that enlarge the first room
    /// make a copy that starts with 1: [1, 0, 0, ...]. The array is shared, so it must not be
    /// changed.
    /// </summary>
    private static readonly int[] _small = new int[10];

    /// <summary>
    /// Set by Begin and read anew by the helpers on each use, so a test can point them at another
    /// home by changing it, as the one for residents does.
    /// </summary>
    private string _owner = "";

    /// <summary>
    /// Asks the server again on each access, so an assert after a request sees its effect.
    /// </summary>
    private Home Home => OnServer(() => Part<Homes>().Of(_owner)!);
    private int Likes => OnServer(() => Part<Goods>().CountOf(_owner, Goods.Likes));

    /// <summary>What the owner has in the chest.</summary>
    private List<string> Furniture =>
        OnServer(() => Part<HomeVisits>().FurnitureOf(_owner).Keys.Except(Part<Homes>().Of(_owner)!.Placements.Keys).ToList());

    /// <summary>
    /// The game must be running before the account's id can be looked up, and the other helpers
    /// need that id.
    /// </summary>
    private void Begin()
    {
        StartGame();
        _owner = Id(SeedAccounts.Ready);
    }

    private string Id(string email) => OnServer(() => Part<Accounts>().ByEmail(email)!.Uuid);

    private static void Send(Guest guest, XtCmd command, ServerMessage message)
    {
        var fields = new XtWriter(command);
        message.Write(fields);
        guest.Send(command, fields.Data);
    }

    /// <summary>
    /// The answer comes under the same command as the request. Expect waits for it, so the server
    /// has dealt with the request when this returns.
    /// </summary>
    private T Ask<T>(Guest guest, XtCmd command, ServerMessage request, Func<XtReader, T> read)
    {
        Send(guest, command, request);
        return read(Expect(guest, command));
    }

    /// <summary>
    /// Follows the steps of a game that loads a home: join, report that the world is ready, wait
    /// for the guest's own avatar. It fails when the join does, so a test that expects a refusal
    /// uses Go.
    /// </summary>
    private Guest AtHome(string email)
    {
        var guest = Enter(email);
        Assert.True(Go(guest).Success);
        Send(guest, XtCmd.WorldReady, new WorldReadyRequest(null, null));
        Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        return guest;
    }

    /// <summary>
    /// Returns the answer without judging it, so that callers can check a refusal as well as a
    /// success.
    /// </summary>
    private RoomJoinMessage Go(Guest guest)
    {
        Send(guest, XtCmd.SanctuaryJoin, new SanctuaryJoinRequest(_owner, isOwnFirstVisit: false));
        return new RoomJoinMessage(Expect(guest, XtCmd.RoomJoin));
    }

    /// <summary>
    /// Sends all things as one update, without removals or room data. The answer lists what was
    /// added and what can't stay.
    /// </summary>
    private DenStateUpdateResponse Save(Guest guest, params UpdateItem[] updates) => Ask(guest, XtCmd.SanctuaryStateUpdate,
        new DenStateUpdateRequest(updates, null, null), static answer => new DenStateUpdateResponse(answer));

    private static UpdateItem On(string item, int surface = Floor, string parent = "", float x = 1) =>
        new(item) { gridId = surface, parentItemId = parent, position = new Vector3(x, 0, 2) };

    /// <summary>
    /// Asks for a stage and the sizes of the rooms. What isn't bought yet needs a worker and then
    /// Complete; a stage or size that is paid for takes effect at once.
    /// </summary>
    private bool Build(Guest guest, int stage, int[] large) => Ask(guest, XtCmd.SanctuaryUpgradeStart,
        new SanctuaryUpgradeStartRequest(stage, large), static answer => new HandleSanctuaryUpgradeStart(answer).status);

    /// <summary>
    /// Takes over the work of one worker. The answer is false while the work still runs, and again
    /// once it has been taken over.
    /// </summary>
    private bool Complete(Guest guest, string worker) => Ask(guest, XtCmd.SanctuaryUpgradeComplete,
        new SanctuaryItemRequest(worker), static answer => new HandleSanctuaryUpgradeComplete(answer).status);

    /// <summary>Reads what a player hears of the things in the home until the room is quiet.</summary>
    private List<(string Id, SanctuaryObjectDetails Details)> Things(Guest guest, bool isOwner)
    {
        // The answer to SyncClock marks a point in the stream: what the server sent before it has
        // arrived by then, so the loop can stop at an empty queue without a further wait.
        var things = new List<(string, SanctuaryObjectDetails)>();
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        while (guest.Take(XtCmd.WorldObjectInfo) is { } data)
        {
            // Objects of other definitions are taken from the queue too, and dropped. A call
            // therefore also clears old news, and the next one returns just what came since.
            var info = new WorldObjectInfoMessage(data);
            if (info.DefId == "1751")
                things.Add((info.Id, SanctuaryObjectDetails.Read(info.Data!, isOwner)));
        }
        return things;
    }

    /// <summary>
    /// The last purchase must fail because the home is owned, not for lack of money: at least 6000
    /// Likes are there and the price is 3000, so enough for a second one is left.
    /// </summary>
    [Fact]
    public void Another_home_costs_its_price_once()
    {
        Begin();
        var owner = Enter(SeedAccounts.Ready);
        var homes = Part<WorldFacts>().Homes;
        // The price is on the house, not on the home, so the search goes from the home through its
        // House to the Cost.
        string harbour = homes.Keys.First(home => Part<WorldFacts>().Things[homes[home].House].Cost.Count > 0);
        Assert.False(Buy());
        OnServer(() => Part<Goods>().Give(_owner, Goods.Likes, 6000));
        int before = Likes;
        Assert.True(Buy());
        Assert.False(Buy());
        Assert.Equal(before - 3000, Likes);
        // The player has a look for the new home after the purchase, marked with Homes.Primary.
        // The switch is requested with the id of that look, not with the id of the home.
        string look = OnServer(() => Part<Items>().Of(_owner, ItemType.SanctuaryLook)
            .Find(item => item.DefId == homes[harbour].Look && item.Components.ContainsKey(Homes.Primary))!.Id);
        Assert.True(Ask(owner, XtCmd.SanctuarySwitch, new SanctuaryItemRequest(look), static answer => new SanctuarySwitchResponse(answer).Success));
        Assert.Equal(homes[harbour].House, Home.House.DefId);
        // Whoever lives in a home that is taken out of the game moves back into the first one.
        OnServer(() => ((Dictionary<string, HomeFacts>)homes).Remove(harbour));
        // Reading Home is enough to find the player moved; no new login is needed.
        Assert.NotEqual(harbour, Home.Class.DefId);

        bool Buy() => Ask(owner, XtCmd.SanctuaryPurchase, new SanctuaryItemRequest(harbour),
            static answer => new SanctuaryPurchaseResponse(answer).Success);
    }

    /// <summary>
    /// Follows one home through placing, moving and removing while the owner and a visitor listen.
    /// Both queues are emptied before the next save, since unread news would turn up in a later
    /// assert.
    /// </summary>
    [Fact]
    public void Visitors_see_the_home_and_what_its_owner_saves()
    {
        Begin();
        var (owner, visitor) = (AtHome(SeedAccounts.Ready), AtHome(SeedAccounts.Friend));
        string lamp = Furniture[0], table = Furniture[1];
        Assert.Equal([SanctuaryType.House, SanctuaryType.Land], Things(owner, isOwner: true).Take(2).Select(thing => thing.Details.Type));
        var house = Things(visitor, isOwner: false)[0];
        Assert.Equal((Home.House.Id, 0), (house.Id, (int)house.Details.Json!["components"]!["House"]!["stage"]!));

        // The lamp is listed before the table it stands on, so the server must accept a parent
        // that comes later in the same update.
        var saved = Save(owner, On(lamp, parent: table), On(table));
        Assert.Equal(new[] { lamp, table }.Order(), saved.AddedItemIds.Order());
        var seen = Things(visitor, isOwner: false).ToDictionary(thing => thing.Id, thing => thing.Details);
        Assert.Equal((Floor, table, lamp), (seen[lamp].Index, seen[lamp].ParentItemId, (string?)seen[lamp].Json!["id"]));
        // False sorts before true, so the lamp comes first whatever the order of arrival.
        Assert.Equal([lamp, table], Things(owner, isOwner: true).Select(thing => thing.Id).OrderBy(id => id == table));

        // A move is news for visitors only. What stood on a removed thing goes with it.
        Save(owner, On(table, x: 3));
        Assert.Empty(Things(owner, isOwner: true));
        Assert.Equal(table, Assert.Single(Things(visitor, isOwner: false)).Id);
        var cleared = Ask(owner, XtCmd.SanctuaryStateUpdate, new DenStateUpdateRequest(null, [new RemoveItem(table)], null),
            static answer => new DenStateUpdateResponse(answer));
        // One removal was asked for and two ids come back: the table and the lamp.
        Assert.Equal(2, cleared.RemovedItemIds.Length);
        Expect(visitor, XtCmd.WorldObjectDelete);
        Assert.DoesNotContain(lamp, Home.Placements.Keys);
    }

    /// <summary>
    /// The dye component is taken off an item and the item is saved, which gives the state of a
    /// thing from before its kind could be dyed. GiveTo must add the component again.
    /// </summary>
    [Theory]
    [InlineData(Rug)]
    [InlineData("42159")]
    public void Owners_can_dye_what_an_update_has_made_colourable(string defId)
    {
        Begin();
        var thing = OnServer(() =>
        {
            var given = Part<Goods>().Give(_owner, defId, 1)[0];
            given.Components.Remove(Dyes.Component);
            Part<Items>().Save(given);
            Part<Homes>().GiveTo(_owner);
            return Part<Items>().Find(_owner, given.Id)!;
        });
        Assert.True(thing.Components.ContainsKey(Dyes.Component));
    }

    /// <summary>
    /// A colour that the player chose must survive, while an area without one gets the colour of
    /// the definition. The first area is dyed and the second blanked, and GiveTo may change just
    /// the second.
    /// </summary>
    [Fact]
    public void A_new_area_for_dyes_has_its_first_colour()
    {
        Begin();
        string defId = OnServer(() =>
            Part<Items>().Of(_owner, ItemType.Furniture).First(thing => Part<WorldFacts>().DyeAreas(thing.DefId) > 1).DefId);
        var colors = OnServer(() =>
        {
            var given = Part<Goods>().Give(_owner, defId, 1)[0];
            // This is the node inside the item, not a copy, so the assignment below changes what
            // Save stores.
            var colors = given.Components[Dyes.Component]!;
            (colors["color1HSV"], colors["color2HSV"]!["_hsv"]) = (Part<WorldFacts>().Dye(Coral), "0,0,0");
            Part<Items>().Save(given);
            Part<Homes>().GiveTo(_owner);
            return Part<Items>().Find(_owner, given.Id)!.Components[Dyes.Component]!;
        });
        Assert.True(JsonNode.DeepEquals(Part<WorldFacts>().Dye(Coral), colors["color1HSV"]));
        Assert.True(JsonNode.DeepEquals(Part<WorldFacts>().Colors(defId)!["color2HSV"], colors["color2HSV"]));
    }

    [Fact]
    public void Guests_see_when_the_owner_dyes_something()
    {
        Begin();
        var (owner, visitor) = (AtHome(SeedAccounts.Ready), AtHome(SeedAccounts.Friend));
        var rug = OnServer(() => Part<Goods>().Give(_owner, Rug, 1)[0]);
        string dye = OnServer(() => Part<Items>().FindByDef(_owner, ItemType.Dye, Coral)!.Id);
        int Left() => OnServer(() => Part<Items>().Find(_owner, dye)!.Quantity);
        // Dyes one area of the rug. Areas count from 0, so index 1 is the one that the thing shows
        // as color2HSV.
        bool Dye() => Ask(owner, XtCmd.ItemUseDye, new ItemDyeRequest(rug.Id, [dye], [1], []), static answer => new ItemDyeResponse(answer).Success);
        Save(owner, On(rug.Id));
        // Reads away the news that the rug was placed, so that Assert.Single below sees the
        // message about the dye alone.
        Things(visitor, isOwner: false);
        // Two successful calls of Dye follow, but the stock may fall by one: from 5, say, to 4.
        int before = Left();
        Assert.True(Dye());
        var (id, seen) = Assert.Single(Things(visitor, isOwner: false));
        Assert.Equal(rug.Id, id);
        Assert.True(JsonNode.DeepEquals(Part<WorldFacts>().Dye(Coral), seen.Json!["components"]!["Colorable"]!["color2HSV"]));

        // The same colour once more changes nothing, and costs nothing.
        Assert.True(Dye());
        Assert.Equal(before - 1, Left());
    }

    /// <summary>
    /// The table is put away on the server here, not by an update from the owner, so the owner has
    /// to be told of both things that vanish.
    /// </summary>
    [Fact]
    public void What_stands_on_a_thing_leaves_the_home_with_it()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string lamp = Furniture[0], table = Furniture[1];
        Assert.True(Save(owner, On(lamp, parent: table), On(table)).status);
        OnServer(() => Part<Decorating>().PutAway(Part<Players>().Find(_owner)!, table));
        // Reads two delete messages. Their order doesn't matter, so both sides are sorted below.
        string[] gone = [new WorldObjectDeleteMessage(Expect(owner, XtCmd.WorldObjectDelete)).ObjectId,
            new WorldObjectDeleteMessage(Expect(owner, XtCmd.WorldObjectDelete)).ObjectId];
        Assert.Equal(new[] { lamp, table }.Order(), gone.Order());
        Assert.Empty(Home.Placements.Keys.Intersect([lamp, table]));
    }

    /// <summary>
    /// Each round sends three things in one update: a cup on the wrong thing, the wrong thing
    /// itself and a table in a good place. The save must succeed as a whole, name the first two as
    /// removed and still store the table.
    /// </summary>
    [Fact]
    public void What_cannot_stay_where_it_was_put_goes_back_to_the_chest_and_the_rest_is_saved()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string lamp = Furniture[0], table = Furniture[1], cup = Furniture[2];
        string friend = Id(SeedAccounts.Friend), foreign = OnServer(() => Part<HomeVisits>().FurnitureOf(friend).Keys.First());
        // The cases are someone else's furniture, an unknown id, the floor of a room that isn't
        // built, a surface the server doesn't accept, an unknown parent, two positions out of
        // bounds, a position that is no number, and a thing as its own parent.
        UpdateItem[] wrong =
        [
            On(foreign), On("nothing"), On(lamp, surface: 2 * Floor), On(lamp, surface: 5), On(lamp, parent: "nothing"),
            On(lamp, x: 6.5f), On(lamp, surface: -1, x: 30), On(lamp, x: float.NaN), On(lamp, parent: lamp),
        ];
        float x = 0;
        foreach (var update in wrong)
        {
            // The last argument raises x before the request is sent: to 0.25 in the first round
            // and 2.25 in the ninth. A new place each time proves that this round stored the
            // table, and steps of 0.25 are exact in a float, so the test for equality holds.
            var saved = Save(owner, On(cup, parent: update.denItemInvId), update, On(table, x: x += 0.25f));
            Assert.True(saved.status);
            // The list also names things that weren't in the home before, such as the cup, which
            // gets no valid place in any round.
            Assert.Equal(new[] { cup, update.denItemInvId }.Order(), saved.RemovedItemIds.Order());
            Assert.Equal(x, Home.Placements[table].Spot.Position.X);
            Assert.Empty(Home.Placements.Keys.Intersect(saved.RemovedItemIds));
            // Gives the lamp a good place again, so that a wrong update for it in the next round
            // acts on a thing that stands in the home.
            Save(owner, On(lamp));
        }
    }

    /// <summary>
    /// A definition is missing during one save and then returns. The cases are a thing on the
    /// floor, a covering of the first room, and a covering that is replaced by another of its
    /// category meanwhile; just the last one loses its place.
    /// </summary>
    [Theory]
    [InlineData(Floor, false, true)]
    [InlineData(0, false, true)]
    [InlineData(0, true, false)]
    public void Things_that_come_back_are_in_their_places(int surface, bool hasOtherCovering, bool isThere)
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        var furniture = (Dictionary<string, FurnitureFacts>)Part<WorldFacts>().Furniture;
        // Takes the first category with at least two kinds, so that the second kind can compete
        // with the first for the same place.
        string[] kinds = [.. furniture.Where(thing => thing.Value.IsCovering == (surface == 0)).GroupBy(static thing => thing.Value.Category)
            .First(static things => things.Count() > 1).Select(static thing => thing.Key)];
        string[] things = OnServer(() => kinds[..2].Select(kind => Part<Goods>().Give(_owner, kind, 1)[0].Id).ToArray());
        Assert.True(Save(owner, On(things[0], surface)).status);
        // Furniture leaves out what is placed, so its indexes shift with each save. The id is kept
        // in a variable for that reason.
        string cup = Furniture[1];
        // In the floor case the cup stands on the thing that is about to vanish, which shows
        // whether a thing on an unknown parent keeps its place too. A covering carries nothing, so
        // there the cup stands on the floor.
        Assert.True(Save(owner, On(cup, parent: surface == 0 ? "" : things[0])).status);
        // Takes the kind out of the server's own dictionary, so the next save runs while the
        // server doesn't know it.
        furniture.Remove(kinds[0], out var missing);
        Assert.True(Save(owner, On(hasOtherCovering ? things[1] : Furniture[0], hasOtherCovering ? surface : Floor, x: 2)).status);
        furniture[kinds[0]] = missing!;
        Assert.Equal((isThere, true), (Home.Placements.ContainsKey(things[0]), Home.Placements.ContainsKey(cup)));
    }

    /// <summary>Authors can take away a light that rooms have, and make others less bright.</summary>
    [Fact]
    public void A_room_whose_light_is_gone_is_saved_with_its_first_light()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string table = Furniture[0];
        // The light no longer exists and the brightness is above the limit: 3.0 must be stored as
        // 2.
        const string Room = """{"roomIndex":0,"brightness":3.0,"color":"gone","rotation":0.0,"roomName":"Nook"}""";
        // Replace changes each "0," in the text: roomIndex becomes 99, brightness 3.99 and
        // rotation 0.99. There is no room 99, so that entry is dropped and Assert.Single finds the
        // other one.
        Assert.True(Ask(owner, XtCmd.SanctuaryStateUpdate, new DenStateUpdateRequest([On(table)], null, [Room.Replace("0,", "99,"), Room]),
            static answer => new DenStateUpdateResponse(answer)).status);
        Assert.Contains(table, Home.Placements.Keys);
        // An entry of roomData is a string that holds JSON itself, so it has to be parsed once
        // more.
        var kept = JsonNode.Parse((string)Assert.Single(Home.House.Components["House"]!["roomData"]!.AsArray())!)!;
        Assert.Equal(("Nook", "", 2), ((string?)kept["roomName"], (string?)kept["color"], (float)kept["brightness"]!));
    }

    /// <summary>
    /// Authors give a home another house, land, class or look; null leaves that part as it is. The
    /// player's home must take over the new ids, while the look keeps its item id and the stages
    /// and placements survive.
    /// </summary>
    [Theory]
    [InlineData("house", "land", "class", null)]
    [InlineData(null, null, null, "look")]
    public void Owners_keep_a_home_whose_parts_authors_replace(string? house, string? land, string? kind, string? look)
    {
        Begin();
        // The stages are set by hand, which skips the worker. The house and the class are both
        // saved so that the change is kept.
        OnServer(() =>
        {
            var home = Part<Homes>().Of(_owner)!;
            home.BoughtStage = home.Stage = 1;
            Part<Items>().Save(home.House);
            Part<Items>().Save(home.Class);
        });
        var before = Home;
        // Counted before the change, to notice a new look made beside the old one.
        int looks = CountLooks();
        ChangeHome(home => home with { House = house ?? home.House, Land = land ?? home.Land, Look = look ?? home.Look }, kind);
        AtHome(SeedAccounts.Ready);
        Assert.Equal((house ?? before.House.DefId, land ?? before.Land.DefId, kind ?? before.Class.DefId, look ?? before.Look.DefId),
            (Home.House.DefId, Home.Land.DefId, Home.Class.DefId, Home.Look.DefId));
        Assert.Equal((before.Look.Id, 1, 1, looks), (Home.Look.Id, Home.Stage, Home.BoughtStage, CountLooks()));
        Assert.Empty(before.Placements.Keys.Except(Home.Placements.Keys));
        Assert.Equal(Home.House.DefId, (string?)Home.Look.Components["SanctuaryLook"]!["info"]!["houseDefID"]);

        int CountLooks() => OnServer(() => Part<Items>().Of(_owner, ItemType.SanctuaryLook).Count);
    }

    /// <summary>
    /// The definition of a home names a wrong house for a while and then the right one again. The
    /// player's house must follow both changes with the same item id and stage.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Owners_get_their_house_back_after_it_was_replaced_by_mistake(bool hasOtherHome)
    {
        Begin();
        var homes = (Dictionary<string, HomeFacts>)Part<WorldFacts>().Homes;
        var (kind, facts) = (Home.Class.DefId, Home.Facts);
        var (otherKind, other) = homes.First(home => home.Key != kind);
        // This is the harder case: the wrong definition then names a house that the player has
        // already as an item of its own.
        if (hasOtherHome)
            OnServer(() => Part<Items>().Add(_owner, ItemType.House, other.House, []));
        OnServer(() =>
        {
            var home = Part<Homes>().Of(_owner)!;
            home.BoughtStage = home.Stage = 2;
            Part<Items>().Save(home.House);
            Part<Items>().Save(home.Class);
        });
        string house = Home.House.Id;
        // Each definition is tried twice in a row, to show that another login with the same one
        // changes nothing more.
        foreach (string wrong in new[] { other.House, other.House, facts.House, facts.House })
        {
            homes[kind] = facts with { House = wrong };
            Enter(SeedAccounts.Ready).Dispose();
            Assert.Equal((kind, wrong, house, 2, 2), (Home.Class.DefId, Home.House.DefId, Home.House.Id, Home.Stage, Home.BoughtStage));
        }
        // The other home belongs to the player just when its house was given to them. A mistaken
        // definition must not hand it out.
        Assert.Equal(hasOtherHome, OnServer(() => Part<Items>().FindByDef(_owner, ItemType.SanctuaryClass, otherKind)) is not null);
    }

    /// <summary>
    /// Changes what is on offer while work is going on. What is paid for gets finished even if it
    /// isn't sold any more, but new work needs a room that the definition has.
    /// </summary>
    [Fact]
    public void Owners_can_build_on_when_authors_sell_other_rooms()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        OnServer(() => Part<Goods>().Give(_owner, Goods.Likes, 6000));
        int[] large = [1, .. _small[1..]];
        // Stage 0 with a larger first room: this is an enlargement, not a new room.
        Assert.True(Build(owner, 0, large));
        // Two rooms are left, so stage 1 is the last. Stage 2 would be a third room and is refused
        // below until one is added.
        ChangeHome(static home => home with { Rooms = home.Rooms[..2], Enlargements = [] });
        // What the player has paid for is built.
        Assert.True(Complete(owner, FinishedWorker()));
        Assert.Equal(large, Home.LargeRooms);
        Assert.True(Build(owner, 1, large));
        Assert.True(Complete(owner, FinishedWorker()));
        Assert.False(Build(owner, 2, large));
        ChangeHome(static home => home with { Rooms = [.. home.Rooms, home.Rooms[1]] });
        Assert.True(Build(owner, 2, large));

        // An author removes the home while a room is being built. The owner still gets the room, and sees it when the home is back.
        var (look, kind, facts) = (Home.Look.Id, Home.Class.DefId, Home.Facts);
        var homes = (Dictionary<string, HomeFacts>)Part<WorldFacts>().Homes;
        // From here on Home would give another home, which is why the look, class and facts of
        // this one were read before.
        OnServer(() => homes.Remove(kind));
        string worker = FinishedWorker();
        Assert.True(Complete(owner, worker));
        Assert.False(Complete(owner, worker));
        OnServer(() => homes[kind] = facts);
        // Opened by its look, since the player may live in another home by now.
        var home = OnServer(() => Part<Homes>().Open(_owner, look)!);
        Assert.Equal((2, 2), (home.Stage, home.BoughtStage));
    }

    /// <summary>
    /// Replaces the definition of the home that the owner lives in, and files it under another id
    /// if kind is given. The old entry is removed first, so the home doesn't exist under two ids.
    /// </summary>
    private void ChangeHome(Func<HomeFacts, HomeFacts> change, string? kind = null)
    {
        string former = Home.Class.DefId;
        OnServer(() =>
        {
            var homes = (Dictionary<string, HomeFacts>)Part<WorldFacts>().Homes;
            homes.Remove(former, out var home);
            homes[kind ?? former] = change(home!);
        });
    }

    /// <summary>Lets time pass for the one who is building.</summary>
    private string FinishedWorker() => OnServer(() =>
    {
        // A busy worker has an endWorkTime above 0. Callers have one job running, so the first
        // match is the right one; without a job this fails.
        var worker = Part<Items>().Of(_owner, ItemType.Vazozor).Find(item => (long)item.Components["Vazozor"]!["endWorkTime"]! > 0)!;
        // 1 lies far in the past, so the work counts as finished, but it is still above 0, so the
        // search above would not take the worker for an idle one.
        worker.Components["Vazozor"]!["endWorkTime"] = 1L;
        Part<Items>().Save(worker);
        return worker.Id;
    });

    [Fact]
    public void A_home_with_very_many_things_is_saved()
    {
        const int many = 1000;
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string[] chairs = OnServer(() =>
        {
            string chair = Part<Items>().Of(_owner, ItemType.Furniture)[0].DefId;
            return Enumerable.Range(0, many).Select(_ => Part<Items>().Add(_owner, ItemType.Furniture, chair, []).Id).ToArray();
        });
        // A grid with 40 chairs in a row, 0.1 apart. The division of whole numbers gives the row:
        // chair 41 stands at x 0.1 and z 0.1, and the last one, 999, at x 3.9 and z 2.4.
        Assert.True(Save(owner, [.. chairs.Select(static (chair, i) =>
            new UpdateItem(chair) { gridId = Floor, position = new Vector3(i % 40 * 0.1f, 0, i / 40 * 0.1f) })]).status);
        // Moves the first chair out of the grid to a free spot, which the second chair then tries
        // to share.
        Assert.True(Save(owner, On(chairs[0], x: -3)).status);
        // Nothing can stand inside another thing of its kind.
        Assert.Equal([chairs[1]], Save(owner, On(chairs[1], x: -3)).RemovedItemIds);
        // 999 chairs are left after that, so things that were in the home before must have
        // survived the saves as well.
        Assert.InRange(Home.Placements.Count, many, int.MaxValue);
    }

    [Fact]
    public void Names_and_lights_of_rooms_are_kept_without_what_could_harm_others()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string room = """
            {"roomIndex":0,"brightness":0.8,"color":"12555","rotation":90.0,"roomName":"50% of a very long name of a kitchen\n","more":1}
            """;
        Assert.True(Ask(owner, XtCmd.SanctuaryStateUpdate, new DenStateUpdateRequest(null, null, [room]),
            static answer => new DenStateUpdateResponse(answer)).status);
        var kept = JsonNode.Parse((string)Home.House.Components["House"]!["roomData"]![0]!)!;
        // These are the first 24 characters, with the space after "name". The line break in the
        // rest is cut off with it, and the percent sign stays.
        Assert.Equal("50% of a very long name ", (string?)kept["roomName"]);
        // The five are roomIndex, brightness, color, rotation and roomName; the unknown field
        // "more" is dropped.
        Assert.Equal(5, kept.AsObject().Count);
    }

    [Fact]
    public void Residents_have_furnished_homes()
    {
        Begin();
        var visitor = Enter(SeedAccounts.Friend);
        for (int i = 0; i < 4; i++)
        {
            // Go reads _owner, so this sends the visitor from one resident's home to the next.
            // Things empties the queue each time, so the objects of one home aren't counted for
            // another.
            _owner = Resident.UuidOf("25280", i);
            Assert.Equal(_owner, Go(visitor).SanctuaryJoinOwnerUUID);
            Send(visitor, XtCmd.WorldReady, new WorldReadyRequest(null, null));
            Expect(visitor, XtCmd.WorldObjectInfoAvatarLocal);
            Assert.InRange(Things(visitor, isOwner: false).Count, 12, 40);
        }
    }

    /// <summary>
    /// The owner closes the home while a friend is inside and a stranger waits in the friend's
    /// lobby. The lobby, a rebuilt house and a direct visit must all respect that, but the owner
    /// can still come in.
    /// </summary>
    [Fact]
    public void A_home_is_open_to_whom_its_owner_allows()
    {
        Begin();
        var visitor = Enter(SeedAccounts.Friend);
        Assert.Equal(_owner, Go(visitor).SanctuaryJoinOwnerUUID);
        var stranger = Enter(SeedAccounts.New);
        Send(visitor, XtCmd.LobbyCreate, new LobbyCreateRequest($"{(int)LobbyType.QuestRoom}", ""));
        Expect(visitor, XtCmd.LobbyJoin);
        Send(stranger, XtCmd.LobbyJoin, new LobbyJoinRequest(Id(SeedAccounts.Friend)));
        Expect(stranger, XtCmd.LobbyJoin);
        // The setting is stored as an item of the owner, with the audience as a number under the
        // key "0".
        OnServer(() => Part<Items>().Add(_owner, ItemType.UserVar, HomeVisits.Privacy,
            new JsonObject { ["UserVar"] = new JsonObject { ["values"] = new JsonObject { ["0"] = (int)Audience.NoOne } } }));
        // A guest who is still inside can't bring others, and has to go when the house changes.
        Send(visitor, XtCmd.LobbyStart, new LobbyCreateRequest("", ""));
        Assert.Equal(RoomJoinError.DenBlocked, new RoomJoinMessage(Expect(stranger, XtCmd.RoomJoin)).ErrorMessage);
        OnServer(() => Part<HomeVisits>().Rebuild(_owner));
        // The visitor didn't ask for this change of rooms: the rebuilt house sends them elsewhere
        // instead of taking them in again.
        Assert.Equal("820", new RoomJoinMessage(Expect(visitor, XtCmd.RoomJoin)).RoomDefId);
        Assert.Equal(RoomJoinError.DenBlocked, Go(visitor).ErrorMessage);
        Assert.True(Go(Enter(SeedAccounts.Ready)).Success);
    }

    /// <summary>
    /// Goes through building in order: hire, take over, switch the new room off and on again. Stage
    /// says how far the house is in use and BoughtStage how far it is paid for; the second half
    /// checks that they can differ.
    /// </summary>
    [Fact]
    public void A_worker_builds_the_next_room_once_and_everybody_sees_the_new_house()
    {
        Begin();
        var (owner, visitor) = (AtHome(SeedAccounts.Ready), AtHome(SeedAccounts.Friend));
        int before = Likes;
        // No stage can be skipped: after 0 comes 1.
        Assert.False(Build(owner, 2, _small));
        Assert.True(Build(owner, 1, _small));
        // Refused because the work is going on already, so the 150 Likes are paid once.
        Assert.False(Build(owner, 1, _small));
        Assert.Equal(before - 150, Likes);

        // No work is finished yet, so each worker must be refused, busy or not.
        Assert.All(OnServer(() => Part<Items>().Of(_owner, ItemType.Vazozor)), worker => Assert.False(Complete(owner, worker.Id)));
        string worker = FinishedWorker();
        Assert.True(Complete(owner, worker));
        Assert.False(Complete(owner, worker));
        Assert.Equal((1, 1), (Home.Stage, Home.BoughtStage));
        // The wallpaper, floor, trim and ceiling of both rooms belong to the owner, who can dye them.
        var coverings = Coverings();
        // For a covering, GridId is the index of its room, unlike for a thing on the floor, where
        // it is 1000 or 2000.
        Assert.Equal([0, 0, 0, 0, 1, 1, 1, 1], coverings.Select(static thing => thing.GridId).Order());
        Assert.All(coverings, thing => Assert.True(OnServer(() => Part<Items>().Find(_owner, thing.ItemId))!.Components.ContainsKey(Dyes.Component)));
        // The finished room makes the server build the house anew, so both get a RoomJoin. The
        // same IssRoomId shows that they meet again in one house.
        var (mine, theirs) = (new RoomJoinMessage(Expect(owner, XtCmd.RoomJoin)), new RoomJoinMessage(Expect(visitor, XtCmd.RoomJoin)));
        Assert.Equal((mine.IssRoomId, _owner), (theirs.IssRoomId, theirs.SanctuaryJoinOwnerUUID));

        // What stands in a room that is switched off comes back to the chest.
        string lamp = Furniture[0];
        Assert.True(Save(owner, On(lamp, surface: 2 * Floor)).status);
        // Going back to stage 0 takes no worker and happens at once. BoughtStage stays 1, so the
        // room can be switched on again.
        Assert.True(Build(owner, 0, _small));
        Assert.DoesNotContain(lamp, Home.Placements.Keys);
        Assert.Equal((0, 1), (Home.Stage, Home.BoughtStage));
        Assert.Equal(coverings.Where(static thing => thing.GridId == 0), Coverings());

        // The room gets its coverings back, except for one that the owner uses elsewhere now.
        var moved = coverings.Find(static thing => thing.GridId == 1)!;
        // An update without a gridId puts the covering at 0, in the first room, and so takes it
        // away from the second.
        Assert.True(Save(owner, new UpdateItem(moved.ItemId)).status);
        Assert.True(Build(owner, 1, _small));
        Assert.DoesNotContain(lamp, Home.Placements.Keys);
        // Three of the four coverings return. The moved one stays in the first room, as the next
        // assert checks.
        Assert.Equal(coverings.Where(thing => thing.GridId == 1 && thing != moved), Coverings().Where(static thing => thing.GridId == 1));
        Assert.Equal(0, Home.Placements[moved.ItemId].GridId);

        // Sorted by item id, because the lists are compared as sequences and a dictionary promises
        // no order.
        List<Placement> Coverings() =>
            [.. Home.Placements.Values.Where(thing => Part<WorldFacts>().Furniture[thing.DefId].IsCovering).OrderBy(static thing => thing.ItemId)];
    }

    [Fact]
    public void A_saved_look_brings_back_what_the_player_still_has()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string lamp = Furniture[0], table = Furniture[1], cup = Furniture[2];
        // The cup stands on the table, which the player loses before the look is loaded. It then
        // stays in the chest, though the player still has it.
        Save(owner, On(lamp), On(table), On(cup, parent: table, x: 2));
        // Looks without Homes.Primary are slots for saving; the one with it belongs to the home
        // itself.
        string slot = OnServer(() => Part<Items>().Of(_owner, ItemType.SanctuaryLook)
            .Find(look => !look.Components.ContainsKey(Homes.Primary))!.Id);
        // Three requests that must not give the slot's id back: loading a slot that holds nothing
        // yet, a name that is just a space, and saving over the home's own look.
        Assert.Equal("", Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slot)));
        Assert.Equal("", Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(slot, " ")));
        Assert.Equal("", Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(Home.Look.Id, "Mine")));
        Assert.Equal(slot, Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(slot, "Summer")));

        Ask(owner, XtCmd.SanctuaryStateUpdate, new DenStateUpdateRequest(null, [new RemoveItem(lamp), new RemoveItem(table)], null),
            static answer => 0);
        // Takes the table from the player altogether, while the lamp just went back to the chest.
        OnServer(() => Part<Items>().Remove(Part<Items>().Find(_owner, table)!));
        Assert.Equal(slot, Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slot)));
        Assert.Contains(lamp, Home.Placements.Keys);
        Assert.DoesNotContain(table, Home.Placements.Keys);
        Assert.DoesNotContain(cup, Home.Placements.Keys);

        string Look(XtCmd command, ServerMessage request) => Ask(owner, command, request, static answer => answer.ReadString());
    }

    /// <summary>
    /// Loading a look must not leave a room without its four coverings. The looks here lack some in
    /// three ways: saved before the second room, while it is switched off, and with nothing but
    /// wallpapers.
    /// </summary>
    [Fact]
    public void A_saved_look_changes_no_coverings_of_rooms_that_are_newer()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string[] slots = [.. OnServer(() => Part<Items>().Of(_owner, ItemType.SanctuaryLook)
            .FindAll(static look => !look.Components.ContainsKey(Homes.Primary))).Select(static look => look.Id)];
        Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(slots[0], "Before the second room"));
        OnServer(() =>
        {
            var home = Part<Homes>().Of(_owner)!;
            home.BoughtStage = home.Stage = 1;
            // Setting the stage by hand skips the completion by a worker, so the second room gets
            // its coverings here.
            Part<Homes>().Cover(home, []);
            Part<Items>().Save(home.House);
            Part<Items>().Save(home.Class);
        });
        // Switches the second room off, so that the next look is saved without it although it is
        // bought.
        Assert.True(Build(owner, 0, _small));
        Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(slots[1], "Without the second room"));
        // Either look is loaded twice: with the second room on, which must keep its coverings, and
        // with it off, when they must not appear.
        foreach (string slot in slots.Take(2))
        {
            Assert.True(Build(owner, 1, _small));
            Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slot));
            Assert.Equal([0, 0, 0, 0, 1, 1, 1, 1], Rooms());
            // The saved look can also be loaded while the room is out of use.
            Assert.True(Build(owner, 0, _small));
            Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slot));
            Assert.Equal([0, 0, 0, 0], Rooms());
        }

        // A look from a time when only wallpapers were things of their own.
        Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(slots[2], "Long ago"));
        OnServer(() =>
        {
            var old = Part<Items>().Find(_owner, slots[2])!;
            // Keeps just the wallpapers in the saved look. Loading it has to leave the other
            // coverings of the room in place.
            Tamsel.Server.Home.SetPlacements(old, Tamsel.Server.Home.PlacementsOf(old)
                .Where(thing => Part<WorldFacts>().Furniture[thing.Value.DefId].Name.StartsWith("Wallpaper")).ToDictionary());
            Part<Items>().Save(old);
        });
        Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slots[2]));
        Assert.Equal([0, 0, 0, 0], Rooms());

        void Look(XtCmd command, ServerMessage request) => Assert.NotEqual("", Ask(owner, command, request, static answer => answer.ReadString()));

        IEnumerable<int> Rooms() =>
            Home.Placements.Values.Where(thing => Part<WorldFacts>().Furniture[thing.DefId].IsCovering).Select(static thing => thing.GridId).Order();
    }

    [Fact]
    public void Switching_a_lamp_does_not_count_as_rearranging_the_home()
    {
        const string Rearrange = "54607";
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        string lamp = Furniture[0];
        var place = On(lamp);
        Save(owner, place);
        Assert.Equal(1, Counted());
        // The same object is sent again with another state. Position, surface and parent are
        // unchanged, so the count stays at 1.
        place.state = 1;
        Save(owner, place);
        Assert.Equal(1, Counted());
        Save(owner, On(lamp, x: 3));
        Assert.Equal(2, Counted());

        int Counted() => OnServer(() => Part<Season>().CountOf(_owner, Part<Season>().Now.Number,
            Part<WorldFacts>().Season!.Challenges.Single(static challenge => challenge.Id == Rearrange)));
    }

    [Fact]
    public void A_look_of_a_large_room_puts_nothing_into_the_walls_of_the_small_one()
    {
        Begin();
        var owner = AtHome(SeedAccounts.Ready);
        int[] large = [1, .. _small[1..]];
        OnServer(() =>
        {
            var home = Part<Homes>().Of(_owner)!;
            // Sets both the sizes in use and those paid for. The calls of Build below can then
            // switch between large and small at once, without a worker.
            home.LargeRooms = home.BoughtLargeRooms = large;
            Part<Items>().Save(home.House);
            Part<Items>().Save(home.Class);
        });
        string lamp = Furniture[0];
        // 5.3 is inside the first room while it is large and outside it when it is small.
        Assert.True(Save(owner, On(lamp, x: 5.3f)).status);
        string slot = OnServer(() => Part<Items>().Of(_owner, ItemType.SanctuaryLook)
            .Find(look => !look.Components.ContainsKey(Homes.Primary))!.Id);
        Look(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(slot, "Large"));
        Assert.True(Build(owner, 0, _small));
        Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slot));
        // Loading leaves the lamp out but doesn't alter the saved look: when the room is large
        // again, the same slot brings it back.
        Assert.DoesNotContain(lamp, Home.Placements.Keys);
        Assert.True(Build(owner, 0, large));
        Look(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(slot));
        Assert.Contains(lamp, Home.Placements.Keys);

        void Look(XtCmd command, ServerMessage request) => Assert.Equal(slot, Ask(owner, command, request, static answer => answer.ReadString()));
    }

    [Fact]
    public void Guests_whom_the_owner_blocks_have_to_leave()
    {
        Begin();
        var guest = AtHome(SeedAccounts.Friend);
        // The owner blocks the guest through the web interface, with a token from a login of its
        // own, and has not entered the game.
        var (_, owner) = Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready));
        Assert.Equal(201, Post($"/r/block/{Id(SeedAccounts.Friend)}", [], (string)owner["auth_token"]!).Status);
        // The guest asked for nothing here; the block itself sends them to another room.
        Assert.Equal("820", new RoomJoinMessage(Expect(guest, XtCmd.RoomJoin)).RoomDefId);
        Assert.Equal(RoomJoinError.DenBlocked, Go(guest).ErrorMessage);
    }
}
