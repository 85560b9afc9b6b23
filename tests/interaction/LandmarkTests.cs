/*
 * Runs a game world through WorldTest and checks what players meet there, from landmarks with
 * their map marks and banners to tufts, a signpost and a footbridge. Each test calls Arrive, then
 * Travel, and only then looks up scene objects, since these belong to the level. Players are
 * mostly moved by writing their position, after which Run or Until lets time pass so that
 * triggers, windows and the server can react. CoreMessageManager serves both ways: tests listen to
 * it for events and send messages to provoke them.
 */
namespace Tamsel.Interaction.Tests;

/// <summary>Landmarks and places with names.</summary>
public class LandmarkTests : WorldTest
{
    [Fact]
    public void A_landmark_counts_once_and_is_then_on_the_map()
    {
        int finds = 0;
        var names = new List<string>();
        Arrive();
        // Both listeners are added before the journey, so messages sent during the arrival are
        // caught as well.
        CoreMessageManager.AddListener<LandmarkFoundMessage>(_ => finds++);
        CoreMessageManager.AddListener<LocationVolumeMessage>(place =>
            names.Add($"{(place.LocationEntered ? "in" : "out of")} {place.LocationName}"));
        Travel(LevelDefDefines.FERNHOLLOW);
        var hall = Objects.Find("SunkenHall")!.Get<Landmark>()!;
        var player = Avatar_Local.instance!;
        // The place of arrival lies outside the landmark. Going back there later is what makes the
        // player leave it.
        var start = player.Transform.Position;
        Assert.False(Landmark.IsFound(hall.landmarkDefId));
        Assert.False(IsOnMap());

        GoTo(hall.Transform.Position + new Vector3(6, 1, 0));
        Until(() => finds == 1);
        // Players who are there need no mark.
        Assert.False(IsOnMap());
        Assert.Equal("Location_SunkenHall", player.GetLocation()?.def.defName);
        // The mark depends on two things, a landmark that was found and a player who is elsewhere.
        // Only now are both true.
        GoTo(start);
        Assert.Equal("out of Sunken Hall", names[^1]);
        Assert.True(IsOnMap());
        // GoTo runs the world for a while after the move, so a second find would have had time to
        // be counted.
        GoTo(hall.Transform.Position + new Vector3(6, 1, 0));
        Assert.Equal(1, finds);

        // Looks for a blip of this type without asking which place it marks. That is enough here
        // because the test has already seen that there was none before the find.
        bool IsOnMap() => MinimapManager.instance!.minimapBlips.Any(static blip => blip.blipType == EBlipType.SpecificLocation);

        void GoTo(Vector3 place)
        {
            player.Transform.Position = place;
            // The server follows the player at the speed of a creature.
            Run(20);
        }
    }

    [Fact]
    public void On_arrival_the_name_of_the_land_comes_before_a_landmark()
    {
        Arrive();
        // While the HUD is hidden, both names have to wait. The message below is sent by hand, so
        // the player need not walk to the hall.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        Travel(LevelDefDefines.FERNHOLLOW);
        Run(1);
        CoreMessageManager.SendMessage(new LandmarkFoundMessage(Objects.Find("SunkenHall")!.Get<Landmark>()!));
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        var name = Objects.Find("PlaceBanner")!.FindBelow("Name")!.Get<KxTextLabel>()!;
        // The order of the two waits is the test. If the landmark came first, its name would
        // already be gone when the second wait begins.
        Until(() => name.Text == "Fernhollow", what: "the land");
        Until(() => name.Text == "Sunken Hall", what: "the landmark");
    }

    [Fact]
    public void Wool_lies_somewhere_on_the_meadow_and_can_be_picked_up()
    {
        const string Wool = "50000";
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var meadow = Objects.Find("Tufts")!.Transform;
        HarvestPoint[] tufts = [.. meadow.GetAllInChildren<HarvestPoint>()];
        Run(1);
        // Heights are set to 0 on both sides, so only the distance across the ground counts. A
        // tuft at (6, 2, 8) from the middle is 10 away and passes.
        Assert.All(tufts, tuft => Assert.InRange(Vector3.Distance(tuft.Transform.Position with { Y = 0 }, meadow.Position with { Y = 0 }), 0, 10.7f));
        Assert.Equal(tufts.Length, tufts.Select(static tuft => tuft.Transform.LocalPosition).Distinct().Count());

        // Now and then, a woolly sheep comes along.
        SceneObject? game = null;
        // The chance is changed in the template, before any copy is made, so that the offer
        // doesn't depend on luck. The variable stays null until the callback has run.
        meadow.SceneObject.LoadBundledAsset<SceneObject>("Minigames/ShearSheep", template =>
        {
            template.Get<QuickGamesBase>()!.chanceOfQuickGame = 100;
            game = template;
        });
        Until(() => game.Exists());
        // Sheep and berries may stand beside some of the tufts, so the player takes the loneliest ones. No sheep comes to players who do
        // something else at that moment, such as reading a message.
        var others = Objects.All<Interactable>().ToList();
        // The smallest distance to the listed things decides, and the largest of these comes
        // first. Tufts with 1, 4 and 2.5 are tried in the order 4, 2.5, 1.
        foreach (var tuft in tufts.OrderByDescending(tuft => others.Where(other => !ReferenceEquals(other, tuft))
            .Min(other => Vector3.Distance(other.Transform.Position, tuft.Transform.Position))).Take(3))
        {
            Gather(tuft);
            // Waits at most 20 times 0.25, so 5 in all, before the next tuft gets its turn.
            for (int i = 0; i < 20 && !IsOffered(); i++)
                Run(0.25f);
            if (IsOffered())
                break;
        }
        // The loop can also end after three tufts without an offer. This wait then makes the test
        // fail instead of letting it go on.
        Until(IsOffered);
        // A key that was meant for something else doesn't begin the game before the player has read what to do.
        Press(Key.Enter);
        Run(0.1f);
        Assert.Equal(QuickGamesBase.EQuickGamesState.INTRO, QuickGamesBase.instance!.QuickGamesState);
        GC.KeepAlive(game); // otherwise the template could be read anew, without the changed chance

        static bool IsOffered() => Focus.Selected.OrNull()?.Name == "PlayButton";

        void Gather(HarvestPoint tuft)
        {
            StandBefore(tuft.SceneObject);
            // The server follows the player at the speed of a creature.
            Run(20);
            // Counted before the key goes down, so that wool from an earlier tuft doesn't end the
            // wait below.
            int before = UserManager.Me!.Inventory.GetItemCount(Wool);
            Hand.Hold(Key.E);
            Until(() => UserManager.Me.Inventory.GetItemCount(Wool) > before);
            Hand.LetGo(Key.E);
        }
    }

    [Fact]
    public void A_basket_opens_for_the_player_and_a_dry_log_breaks_under_them()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var player = Avatar_Local.instance!.Transform;
        var (basket, log) = (Objects.First<CollectibleTrigger>()!, Objects.First<RunIntoBreakable>()!);
        var lid = basket.SceneObject.FindBelow("Lid")!.Transform;
        player.Position = basket.Transform.Position + new Vector3(1.4f, 0.3f, 0);
        Run(1);
        // The angle is taken as a signed turn from 0, and the open lid must be within 20 degrees
        // of -90. Once the player is at the log, it must be back at 0.
        Assert.InRange(Maths.DeltaAngle(0, lid.LocalAngles.X), -110, -70);
        player.Position = log.Transform.Position + new Vector3(0, 1.2f, -4);
        Run(1);
        Assert.Equal(0, Maths.DeltaAngle(0, lid.LocalAngles.X), 1f);

        // Those who walk only bump into the log.
        player.Position = log.Transform.Position + new Vector3(0, 0.6f, 0);
        Run(0.2f);
        Assert.True(log.mesh!.ActiveSelf);
        // The player steps away first, so that the next move is a new collision with the log and
        // not a longer stay in it.
        player.Position = log.Transform.Position + new Vector3(0, 1.2f, -4);
        Run(0.2f);
        // The key is held for a moment before the move, so the player already runs when they meet
        // the log.
        Hand.Hold(Key.LeftShift);
        Run(0.1f);
        player.Position = log.Transform.Position + new Vector3(0, 0.6f, 0);
        Run(0.2f);
        Hand.LetGo(Key.LeftShift);
        Assert.False(log.mesh.ActiveSelf);
    }

    [Fact]
    public void Tendrils_swirl_for_jumps_and_not_for_words()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var wipe = Objects.Everywhere<FX_P_SwirlPlantScreenWipe_script>()[0].SceneObject.Copy(new SceneObject("Here"), active: true)
            .Get<FX_P_SwirlPlantScreenWipe_script>()!;
        // A swirl that is still running from the start would spoil the first round, which expects
        // none.
        Until(() => !wipe.wipeSwirlActive);
        // Writing comes first. The other way round, the swirl of the jump could still be running
        // when the round without one is checked.
        foreach (bool writes in new[] { true, false })
        {
            if (writes)
                Typing.Begin(default);
            else
                Typing.End();
            Press(Key.Space);
            Run(0.5f);
            Assert.Equal(!writes, wipe.wipeSwirlActive);
        }
    }

    [Fact]
    public void The_great_tree_is_in_photos_from_where_players_arrive()
    {
        const string Tree = "58203";
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(static () => PlayerCamera.instance!.GetLandmarksOrItemsInView().Contains(Tree));
    }

    [Theory]
    [InlineData(LevelDefDefines.FERNHOLLOW)]
    [InlineData(LevelDefDefines.EMBERCOAST)]
    public void The_boards_of_a_signpost_point_to_the_sides_of_their_places(string level)
    {
        Arrive();
        Travel(level);
        // Names come from the messages that announce the places, so they can be compared with the
        // text on the boards. Landmarks stand first in the list and win over an area of the same
        // name.
        var places = Objects.All<Landmark>()
            .Select(static mark => (Name: new LandmarkMessage(true, mark).LandmarkName, mark.Transform.Position))
            .Concat(Objects.All<LocationVolume>()
                .Select(static area => (Name: new LocationVolumeMessage(true, area.locationVolumeDefId).LocationName, area.Transform.Position)))
            .ToList();
        var sign = Objects.All<InteractableWorldMap>().Single();
        // 0.25 is the sine of about 14.5 degrees, so a place nearly straight ahead or behind fails
        // on either board.
        Assert.InRange(SideOf("Left"), 0.25f, 1);
        Assert.InRange(SideOf("Right"), -1, -0.25f);

        // 1 is exactly to the left of somebody who reads the sign, -1 exactly to the right.
        float SideOf(string board)
        {
            string name = sign.SceneObject.FindBelow(board)!.Get<KxTextLabel>()!.Text;
            // Turns the place into the sign's own axes and drops the height. A local (3, 5, 4)
            // becomes (3, 0, 4), and its X after normalizing is 0.6, to the left.
            var way = sign.Transform.ToLocal(places.First(place => place.Name == name).Position) with { Y = 0 };
            return Vector3.Normalize(way).X;
        }
    }

    [Fact]
    public void The_hidden_footbridge_is_not_taken_for_the_bed_of_the_stream()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        // Water takes the last thing up to 3 m below its surface for the ground.
        var hits = new CastHit[8];
        int count = Physics.CastAll(new Ray(Objects.Find("Footbridge")!.Transform.Position, -Vector3.UnitY), hits, 3, triggers: TriggerRule.Ignore);
        // Only the first entries, as many as the cast reported, are real hits.
        Assert.DoesNotContain(hits[..count], static hit => hit.Collider.GetInParents<WorldEvent_Bridge>().Exists());
    }

    [Fact]
    public void Players_walk_onto_the_risen_footbridge_from_both_banks()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var (bridge, player) = (Objects.Find("Footbridge")!, Avatar_Local.instance!);
        var game = bridge.Get<WorldEvent_Bridge>()!;
        // It splashes each time it is won.
        for (int wins = 0; wins < 2; wins++)
        {
            // In the second round the effect is still on from the first, so the check below also
            // shows that a new win turns it off before it starts again.
            game.ActivateBridge();
            Assert.False(game.bridgeFx!.Active);
            Run(3);
            Assert.True(game.bridgeFx.Active);
        }
        foreach (int side in new[] { -1, 1 })
        {
            // The keys lead straight north and south, and the bridge lies a little aslant.
            player.Teleport(At(6.5f * side) - Vector3.UnitZ * side * 2.6f, Quaternion.Identity);
            Run(1);
            WalkUntil(At(4 * side), static () => false);
            Assert.True(player.IsGrounded, $"{player.Transform.Position}");
            Assert.InRange(player.Transform.Position.Y, 1.6f, 1.9f);
        }

        // Takes a point along the bridge's own X axis, 1.7 above its origin, into the world, so
        // the slant of the bridge is included.
        Vector3 At(float along) => Vector3.Transform(new Vector3(along, 1.7f, 0), bridge.Transform.LocalToWorld);
    }
}
