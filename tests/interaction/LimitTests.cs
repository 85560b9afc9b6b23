/*
 * Checks groups of things of which only some are present, and areas that send players out
 * depending on whether they have wings. One test needs no running game and builds a Room by
 * itself, while the others run a client or a bare guest connection against the server. Server
 * state is read and changed inside OnServer, and Run then gives the server time to act on it.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Interaction.Tests;

/// <summary>Places that only hold some things at a time, and areas that keep players out.</summary>
public class LimitTests : WorldTest
{
    private const string GoldChest = "embercoast_gold_chest", LockGame = "43684";

    [Fact]
    public void Only_some_mushrooms_of_a_forest_are_there_at_a_time()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var places = Objects.Find("MushroomPlaces")!.Get<GroupInfo>()!;
        // Absent mushrooms are inactive objects, so without the flag the search would miss them
        // and the count of 8 would fail.
        HarvestPoint[] mushrooms = [.. places.SceneObject.GetAllInChildren<HarvestPoint>(inactive: true)];
        Assert.Equal(8, mushrooms.Length);
        Until(() => mushrooms.Count(static place => place.SceneObject.ActiveSelf) == places.groupCount, what: "the right number of mushrooms");
    }

    /// <summary>All players share chests. A used one comes back at any place of its group.</summary>
    [Fact]
    public void A_shared_thing_returns_at_another_place()
    {
        const int treasure = 13;
        var facts = Enumerable.Range(0, 4)
            .Select(static i => new ThingFacts($"{i}", treasure, Vector3.Zero, null, 0, 1, Recovery: 1, Group: "tins", GroupCount: 1)).ToList();
        var room = new Room(1, "1", new LevelFacts { Things = facts });
        var seen = new HashSet<string>();
        // Each round uses the thing, lets it recover and gives it a new place, in this order. 200
        // rounds leave plenty of chances for all four ids to turn up.
        for (int i = 0; i < 200; i++)
        {
            var there = Assert.Single(room.Things, static thing => !thing.IsAway);
            seen.Add(there.Id);
            // Use is also tried on the three things that are away, and must refuse them. Only the
            // one that is there returns true.
            Assert.All(room.Things, thing => Assert.Equal(thing == there, thing.Use("somebody")));
            // The 2 is more than the Recovery of 1 given above, so the thing is due.
            Assert.Single(there.Recover(2));
            room.Replace(there);
        }
        Assert.Equal(4, seen.Count);
    }

    [Fact]
    public void An_area_for_creatures_with_wings_keeps_the_others_out()
    {
        StartGame();
        var guest = Visitor(level: LevelDefDefines.EMBERCOAST);

        var (players, facts) = (Part<Players>(), Part<WorldFacts>());
        var (player, area) = OnServer(() =>
        {
            var found = players.All.Single(static known => known.Name == "Friend");
            return (found, found.Room!.Script!.Areas.Single());
        });
        Vector3 beside = area.Position + 8 * Vector3.UnitX, inside = area.Position + Vector3.UnitY;
        // An empty look has no body parts, and so no wings.
        OnServer(() => player.Look = new JsonObject());
        Move(guest, beside, 0);
        // The test has moved the player there at once. The server must not take that for cheating.
        OnServer(() => player.Moves.TooFar = 0);
        // Gives the server time to note the place beside the area, which it must name when it
        // sends the player back.
        Run(1);
        Move(guest, inside, 0);
        var back = new WorldObjectRecievedRespawnMessage(Expect(guest, XtCmd.WorldObjectRespawnRequest));
        Assert.Equal(beside, back.position);

        // A changed client stays there, but can't open the chest.
        Assert.Equal(InteractableState.Active, OpenChest());

        OnServer(() => player.Look = new JsonObject
        {
            ["bodyParts"] = new JsonArray(new JsonObject { ["bodyPartDefID"] = facts.Wings[0], ["attached"] = true }),
        });
        Run(4);
        // Empties the queue of requests from the time without wings. Otherwise the check for null
        // below would find an old one.
        while (guest.Take(XtCmd.WorldObjectRespawnRequest) is not null) { }
        Assert.Equal(InteractableState.Snooze, OpenChest());
        Assert.Null(guest.Take(XtCmd.WorldObjectRespawnRequest));

        // Whoever takes the wings off inside is brought out, not back to the same place, and not into the air from which they came.
        Move(guest, area.Position + 6 * Vector3.UnitY, 0, ActorActionType.Glide_Loop);
        Run(1);
        Move(guest, inside, 0);
        // The last place outside was 6 above the middle, in a glide. The expected answer is still
        // the earlier place beside the area.
        OnServer(() => player.Look = new JsonObject());
        Assert.Equal(beside, new WorldObjectRecievedRespawnMessage(Expect(guest, XtCmd.WorldObjectRespawnRequest)).position);

        // Nor are those who have joined a friend inside.
        Move(guest, inside, 0);
        // Takes away the remembered place outside and sets the respawn place inside the area, so
        // neither can serve as the way out. The test asks only for a place beyond the radius.
        OnServer(() => player.Outside = null);
        OnServer(() => player.RespawnPlace = new Spot(inside, Quaternion.Identity));
        Run(4);
        var arrival = new WorldObjectRecievedRespawnMessage(Expect(guest, XtCmd.WorldObjectRespawnRequest)).position;
        Assert.True(Vector3.Distance(arrival, area.Position) > area.Radius);

        InteractableState OpenChest()
        {
            // Moves in again for each attempt, whatever request to leave came before. The state in
            // the last answer tells the outcome: Active if the chest stayed shut, Snooze if it
            // opened.
            Move(guest, inside, 0);
            guest.Send(XtCmd.WorldObjectActionStart, GoldChest);
            guest.Send(XtCmd.MinigameStart, LockGame);
            Expect(guest, XtCmd.WorldObjectActionStart);
            Run(2);
            guest.Send(XtCmd.WorldObjectActionFinish, GoldChest, "0");
            return new WorldObjectActionFinishMessage(Expect(guest, XtCmd.WorldObjectActionFinish)).interactableState;
        }
    }

    [Fact]
    public void Creatures_without_wings_are_brought_out_of_an_area_for_the_others()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        Run(1);
        var area = OnServer(() =>
        {
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            player.Look = [];
            return player.Room!.Script!.Areas.Single();
        });
        var avatar = Avatar_Local.instance!;
        avatar.Teleport(area.Position + Vector3.UnitY, Quaternion.Identity);
        // Here a real client must obey the server, so the test watches the avatar itself and not
        // the messages.
        Until(() => Vector3.Distance(avatar.Transform.Position, area.Position) > area.Radius, 10, "the way out");
    }
}
