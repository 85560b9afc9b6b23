/*
 * Checks gathering from two sides: what the local client shows and hides, and what the server
 * grants to a guest who sends raw commands. The local player acts through the prompt or
 * `WorldXtHandler`, while guests mostly go through `Harvest`, which sends a start, lets time pass,
 * sends a finish and returns the last field of the answer. The server wants a start before the
 * finish, enough time between them and a player who is near, so tests move the player and run the
 * game before they expect a "2". Several tests reach into the server's facts, rooms and items with
 * `Part` and `OnServer`, either to shorten a wait or to count what was really given.
 */
namespace Tamsel.Interaction.Tests;

/// <summary>Plants and other things that players gather.</summary>
public class HarvestTests : WorldTest
{
    /// <summary>
    /// Returns only when the manager has chosen the bush as its primary object. Callers can
    /// therefore press the prompt at once and know that it means the berries.
    /// </summary>
    private Interactable ArriveAtBerries()
    {
        Arrive();
        var berries = Objects.Find("Berries")!.Get<Interactable>()!;
        Avatar_Local.instance!.Teleport(berries.Transform.Position + Vector3.UnitX, Quaternion.Identity);
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, berries));
        return berries;
    }

    [Fact]
    public void Each_player_picks_their_own_berries_and_they_grow_again()
    {
        Arrive();
        var berries = Objects.Find("Berries")!;
        var info = berries.Get<NetworkedObjectInfo>()!;
        // `Harvest` names the bush by this fixed id, so the test first makes sure that the id
        // belongs to the object whose state it watches.
        Until(() => ReferenceEquals(WorldObjectManager.GetByObjectId("island_berries"), info));

        var guest = Visitor();
        Move(guest, berries.Transform.Position + Vector3.UnitX, 0);
        Avatar_Local.instance!.Teleport(berries.Transform.Position + 2 * Vector3.UnitX, Quaternion.Identity);
        Run(3);
        Assert.Equal("2", Harvest(guest, seconds: 1.5f));
        // Nobody picks them twice.
        Assert.Equal("0", Harvest(guest, seconds: 1.5f));
        // The guest has used up the bush, yet the local player still sees it, because being used
        // up counts per player here.
        Assert.True(berries.Active);
        Assert.False(berries.Get<Interactable>()!.isSnoozing);

        // These calls go past the key and the prompt, so the test itself has to leave the 1.5
        // seconds between start and finish.
        WorldXtHandler.RequestWorldObjectInteractionStart(info.uuid);
        Run(1.5f);
        WorldXtHandler.RequestWorldObjectInteractionFinish(info.uuid);
        Until(() => !berries.Active);
        // A quest that begins now marks the bush as well: it is back soon.
        new SceneObject("Marks").Add<SwapHarvestPointBlips>(marks =>
            marks.interactableDefIds = [berries.Get<Interactable>()!.interactableDefId]);
        // The bush is hidden at this moment. Its blip has to change all the same, or it would come
        // back without the mark.
        Assert.Equal(EBlipType.QuestHarvestPoint, berries.Get<MinimapBlip>()!.blipType);
        // Changes the server's own record of the bush instead of waiting for it to grow. `Single`
        // also demands that there is just one room, so guest and local player have to share it.
        OnServer(() => Part<Rooms>().All.Single().Things.Single(thing => thing.Id == info.uuid).Rest(57));
        Until(() => berries.Active);
        Assert.False(berries.Get<Interactable>()!.isSnoozing);
        // The guest was refused before the bush grew again and gets berries now, so the regrowth
        // counts for both players.
        Assert.Equal("2", Harvest(guest, seconds: 1.5f));
    }

    [Fact]
    public void Creatures_dive_for_shells_below_them()
    {
        Arrive();
        var shells = Objects.Find("SunkenShells")!.Get<Interactable>()!;
        var avatar = Avatar_Local.instance!;
        // Keeps the place of the shells but sets the height to 0, so the creature is straight
        // above them and has to dive.
        avatar.Teleport(shells.Transform.Position with { Y = 0 }, Quaternion.Identity);
        Until(() => avatar.MoverSwimming && ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, shells));
        // The button is not let go in this test. The hold lasts until the shells disappear, and
        // the dive has to be seen before that.
        UI_InteractionPrompt.instance!.BtnClicked_InteractDown();
        Until(() => avatar.AnimationInDiving);
        Until(() => !shells.SceneObject.Active);
    }

    [Fact]
    public void A_finger_that_has_let_go_picks_nothing_more()
    {
        var berries = ArriveAtBerries();
        var prompt = UI_InteractionPrompt.instance!;
        prompt.BtnClicked_InteractDown();
        // What was there is gone before the finger, and something else comes up at once.
        prompt.Setup(null);
        // The finger goes up while the prompt has no target. If the prompt only forgot a press
        // together with a target, the berries set up next would be picked by a finger that is
        // gone.
        prompt.BtnClicked_InteractUp();
        prompt.Setup(berries);
        Run(0.5f);
        Assert.False(berries.interacting);
        // A new press has to work, which shows that the prompt was not simply dead during the half
        // second before.
        prompt.BtnClicked_InteractDown();
        Until(() => berries.interacting);
    }

    [Fact]
    public void The_server_gives_finds_only_to_players_who_are_there_and_take_their_time()
    {
        StartGame();
        var guest = Visitor();
        // The client may have no bush loaded after `StartGame` alone, so a fixed position stands
        // ready for that case.
        var place = Objects.Find("Berries").OrNull()?.Transform.Position ?? new Vector3(-8.9f, 2.1f, -0.6f);
        // A finish without any start is refused with "0".
        guest.Send(XtCmd.WorldObjectActionFinish, "island_berries", "0");
        Assert.Equal("0", Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
        Move(guest, place + 50 * Vector3.UnitX, 0);
        // The server lets the guest walk there at the speed of a creature, so the guest is only
        // far away for the server after some time.
        Run(20);
        Assert.Equal("0", Harvest(guest, seconds: 2));
        Move(guest, place, 0);
        // Long enough this time, but the guest has only just set out from 50 units away and the
        // server doesn't see them at the bush yet.
        Assert.Equal("0", Harvest(guest, seconds: 1.5f));
        Assert.Equal("0", Harvest(guest, seconds: 0.5f));
        // Has to come before the successful harvest, which does send an item list. Here it shows
        // that none of the refused attempts gave anything.
        Assert.Null(guest.Take(XtCmd.ItemListResponse));
        Run(5);
        // The same 1.5 seconds that were refused above are enough once the guest has had time to
        // arrive.
        Assert.Equal("2", Harvest(guest, seconds: 1.5f));
        Expect(guest, XtCmd.ItemListResponse);
        Assert.Equal(1, Expect(guest, XtCmd.XPUpdate).Skip(1).ReadInt());
    }

    [Fact]
    public void A_tuft_on_the_meadow_is_one_or_two_pieces_of_wool_and_back_after_five_minutes()
    {
        const string wool = "50000";
        StartGame();
        // Builds a thing straight from its facts, without a room or a player. The pattern accepts
        // only things with exactly one kind of find and an id that ends in "/0".
        var tuft = new Thing(Part<WorldFacts>().Levels[LevelDefDefines.FERNHOLLOW].Things
            .First(static thing => thing is { Finds: [var find], Id: [.., '/', '0'] } && find.Item == wool));
        // The count is drawn at random, so a hundred draws are made to see both possible counts
        // and no other.
        var found = Enumerable.Range(0, 100).SelectMany(_ => tuft.Find(Random.Shared));
        Assert.Equal([1, 2], found.Select(static find => find.Count).Distinct().Order());
        Assert.True(tuft.Use("somebody"));
        // Recovery adds up over calls: 299 seconds bring nothing back, and one more makes 300,
        // which are the five minutes. `Use` has to come first, or nobody would be waiting for the
        // tuft.
        Assert.Empty(tuft.Recover(299));
        Assert.Single(tuft.Recover(1));
    }

    [Fact]
    public void What_lies_on_the_meadow_is_there_once_for_each_player()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        // Read before the feather is taken, because the guest needs the id later.
        string feather = Find("LostFeather", "Ingredient").Get<NetworkedObjectInfo>()!.uuid;
        Take("Tufts", "Sketch");
        Take("LostFeather", "Ingredient");
        LoseConnection();
        UntilReturned();
        Run(3);
        // The connection was lost and made again, and what was taken must not show up a second
        // time.
        Assert.False(IsThere());
        // Leaving and coming back makes the land appear anew, so its emptiness now has to come
        // from what the server tells.
        Travel(LevelDefDefines.MARKETPORT);
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(static () => !IsThere(), what: "the empty places");

        var guest = Visitor(level: LevelDefDefines.FERNHOLLOW);
        // Refused because the guest is not near the feather yet. After the walk the same request
        // gives "2", although the local player has already taken theirs.
        Assert.Equal("0", Harvest(guest, 1, feather));
        Move(guest, Objects.Find("LostFeather")!.Transform.Position, 0);
        Run(20);
        Assert.Equal("2", Harvest(guest, 1, feather));
        Assert.Equal("0", Harvest(guest, 1, feather));

        // Searches below a named place, and also finds children that are hidden, which `IsThere`
        // needs after something was taken.
        static SceneObject Find(string place, string name) => Objects.Find(place)!.Children.First(one => one.Name == name);

        // True as long as one of the two is left, so its negation means that both are gone.
        static bool IsThere() => Find("LostFeather", "Ingredient").Active || Find("Tufts", "Sketch").Active;

        void Take(string place, string name)
        {
            var thing = Find(place, name);
            Avatar_Local.instance!.Teleport(thing.Transform.Position + new Vector3(0.8f, 0.3f, 0), Quaternion.Identity);
            // The server follows the player at the speed of a creature.
            Run(20);
            WorldXtHandler.RequestWorldObjectInteractionStart(thing.Get<NetworkedObjectInfo>()!.uuid);
            Run(1);
            WorldXtHandler.RequestWorldObjectInteractionFinish(thing.Get<NetworkedObjectInfo>()!.uuid);
            Until(() => !thing.Active, what: name);
        }
    }

    /// <summary>Changed clients ask for more than lies there: twice, for something else than they have begun with, and from another land.</summary>
    [Fact]
    public void Nobody_gets_more_from_the_meadow_than_lies_there()
    {
        StartGame();
        var facts = Part<WorldFacts>();
        // One spawner puts them all there.
        var meadow = facts.Level(LevelDefDefines.FERNHOLLOW)!.Things.Where(static thing => thing.Finds is not null)
            .GroupBy(static thing => thing.Position).Single(static some => some.Count() > 1);
        // Relies on the order of the facts: the sketch comes last and all before it are wool. The
        // test needs at least three tufts, since it uses `wool[2]`.
        ThingFacts[] wool = [.. meadow.SkipLast(1)];
        var sketch = meadow.Last();
        // Luck would hide what is given twice.
        foreach (var tuft in wool)
            tuft.Finds![0] = tuft.Finds[0] with { Most = 1 };
        // In the same order as the guests below, so that the numbers from `Count` line up with
        // them.
        string[] names = ["Friend", "Ready"];
        Guest[] guests = [Visitor(SeedAccounts.Friend, LevelDefDefines.FERNHOLLOW), Visitor(SeedAccounts.Ready, LevelDefDefines.FERNHOLLOW)];
        GoToMeadow();
        int[] before = Count(wool[0]);

        foreach (string thing in (string[])[wool[0].Id, sketch.Id])
        {
            // All four starts go out before any finish, so both guests are busy with the same
            // thing and both finishes of a guest arrive close together.
            SendTwice(XtCmd.WorldObjectActionStart, thing);
            Run(1);
            SendTwice(XtCmd.WorldObjectActionFinish, thing, "0");
            Run(0.5f);
        }
        // Compares gains, not totals: with 3 and 0 pieces before, 4 and 1 now give [1, 1].
        Assert.Equal([1, 1], Count(wool[0]).Zip(before, static (now, then) => now - then));
        Assert.Equal([1, 1], Count(sketch));

        foreach (var guest in guests)
        {
            // Throws away the answers to the doubled commands. Otherwise `Expect` below could read
            // an old one.
            while (guest.Take(XtCmd.WorldObjectActionFinish) is not null) { }
            guest.Send(XtCmd.WorldObjectActionStart, wool[1].Id);
            Run(1);
            // Begun with one tuft, finished with another: the server has to refuse even though
            // both lie at the same spot.
            guest.Send(XtCmd.WorldObjectActionFinish, wool[2].Id, "0");
            Assert.Equal("0", Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
            GoTo(guest, LevelDefDefines.MARKETPORT);
            // Asks for a tuft from another land. The answer isn't looked at here; the counts and
            // the "2" for this tuft further down show that nothing was given.
            Harvest(guest, 1, wool[1].Id);
        }
        // Nobody was in the land for a moment, but the first tuft is still gone. The next one isn't.
        foreach (var guest in guests)
            GoTo(guest, LevelDefDefines.FERNHOLLOW);
        GoToMeadow();
        Assert.All(guests, guest => Assert.Equal(("0", "2"), (Harvest(guest, 1, wool[0].Id), Harvest(guest, 1, wool[1].Id))));
        // One piece from the first round and one from `wool[1]` just now make two. A third would
        // come from one of the wrong requests.
        Assert.Equal([2, 2], Count(wool[0]).Zip(before, static (now, then) => now - then));

        void GoToMeadow()
        {
            foreach (var guest in guests)
                Move(guest, meadow.Key, 0);
            Run(20);
        }

        void SendTwice(XtCmd command, params string[] fields)
        {
            foreach (var guest in guests)
            {
                guest.Send(command, fields);
                guest.Send(command, fields);
            }
        }

        int[] Count(ThingFacts thing)
        {
            // Sums the quantities of this item for both names, read on the server, so it shows
            // what players own and not what their clients believe. Nothing owned gives 0.
            string item = thing.Finds![0].Item;
            return OnServer(() => (int[])[.. names.Select(name => Part<Players>().All.Single(player => player.Name == name).Uuid)
                .Select(owner => Part<Items>().Of(owner, facts.Things[item].Type).Where(owned => owned.DefId == item)
                    .Sum(static owned => owned.Quantity))]);
        }
    }

    /// <returns>The state of the bush: "0" if the server refuses, "2" if it is used up now.</returns>
    private protected string Harvest(Guest guest, float seconds, string thing = "island_berries")
    {
        guest.Send(XtCmd.WorldObjectActionStart, thing);
        // The time only counts from the server's answer to the start, so a slow answer can't eat
        // into the seconds the caller asked for.
        Expect(guest, XtCmd.WorldObjectActionStart);
        Run(seconds);
        guest.Send(XtCmd.WorldObjectActionFinish, thing, "0");
        return Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1];
    }

    [Fact]
    public void A_bush_that_has_given_nothing_because_of_a_mistake_can_be_picked_again()
    {
        StartGame();
        var guest = Visitor();
        Move(guest, Objects.Find("Berries").OrNull()?.Transform.Position ?? new Vector3(-8.9f, 2.1f, -0.6f), 0);
        Run(20);
        var rewards = (List<ExperienceFacts>)Part<WorldFacts>().Experience;
        // The cast works only while the facts are kept in a `List`. The null at the front makes
        // the server stumble while it works out the reward.
        OnServer(() => rewards.Insert(0, null!));
        guest.Send(XtCmd.WorldObjectActionStart, "island_berries");
        Run(1.5f);
        guest.Send(XtCmd.WorldObjectActionFinish, "island_berries", "0");
        // The failed finish may bring no answer of its own. An answer to this later command shows
        // that the server is past it and still listens to the guest.
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        ExpectErrors("The command");
        // Taken out again before the next try, which would fail in the same way.
        OnServer(() => rewards.RemoveAt(0));
        Assert.Equal("2", Harvest(guest, seconds: 1.5f));
        Expect(guest, XtCmd.ItemListResponse);
    }

    [Fact]
    public void Plants_that_grow_again_while_the_land_appears_are_there()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Run(3);
        // Some plants may already be gone, so the test compares with this number and not with
        // zero.
        int gone = CountGone();
        OnServer(() =>
        {
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            var plants = player.Room!.Things.FindAll(static thing => thing is { IsShared: false, IsForEachPlayer: false });
            // Tells the client for all these plants that one second is left and right after it
            // that none is, so the second message arrives while the first is still being worked
            // on.
            foreach (long secondsLeft in (long[])[1, 0])
                plants.ForEach(plant => player.Send(XtCmd.WorldObjectInfo, plant.Describe(secondsLeft)));
        });
        Run(5);
        Assert.Equal(gone, CountGone());

        // Includes inactive objects, since a plant that is gone may be hidden.
        static int CountGone() => Objects.All<HarvestPoint>(inactive: true).Count(static plant => plant.isSnoozing);
    }

    [Fact]
    public void The_right_button_turns_the_view_also_over_the_prompt_and_picks_nothing()
    {
        var berries = ArriveAtBerries();
        // The prompt moves with the view, which still follows the creature.
        Run(3);
        foreach (var (button, picks) in new[] { (MouseButton.Right, false), (MouseButton.Left, true) })
        {
            Assert.True(Hand.PointAt("InteractionPrompt/Face"));
            Frames();
            Hand.Hold(button);
            Run(0.5f);
            // Checked while the button is still down. Right gives (false, true): no picking, but
            // the view turns. Left gives (true, false). Left comes last because it starts to
            // gather.
            Assert.Equal((picks, !picks), (berries.interacting, TamselCamera.MouseOrbitingActive));
            Hand.LetGo(button);
            Run(0.5f);
        }
    }
}
