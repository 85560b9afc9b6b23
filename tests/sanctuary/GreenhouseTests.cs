/*
 * Plays through the greenhouse of a sanctuary with a real client and server: planting, watering,
 * harvesting, seed counts, beds, light and doors. Nearly all tests arrive in the world, join a
 * sanctuary and wait until the greenhouse and its beds exist, because these are loaded after the
 * level. Actions are mostly sent as CoreMessageManager messages that name a bed type, a bed and a
 * plot, and the results are read from the plots, the windows or the timers in the scene. Growth
 * follows the date, so Ripen moves the date instead of waiting.
 */
using Tamsel.Server;

namespace Tamsel.Sanctuary.Tests;

/// <summary>Players plant, water and harvest in their greenhouse.</summary>
public class GreenhouseTests : WorldTest
{
    private const SanctuaryGreenHouseBox.EType Planter = SanctuaryGreenHouseBox.EType.Planter;

    /// <summary>Plants follow the date, which doesn't run with the test's frames.</summary>
    private static void Ripen(SanctuaryGreenHousePlot plot)
    {
        // The remaining time is read at this moment, so the jump is right whether or not the plant
        // was watered before.
        MoveDate(TimeSpan.FromSeconds(plot.GetSecondsRemaining()));
        Run(60);
        // The plot may notice the new date a little later. The loop ends as soon as it can be
        // harvested, and gives up after 30 more steps.
        for (int left = 30; left > 0 && !plot.CanHarvest(); left--)
            Run(1);
        Assert.True(plot.CanHarvest());
    }

    [Fact]
    public void A_plant_stays_and_ripens()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // The pattern is false for a missing greenhouse, a missing interior and an empty list of
        // beds, so the wait covers each stage of loading.
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 }, what: "the greenhouse");
        var house = SanctuaryGreenHouse.instance!.interior!;
        var plot = house.sanctuaryGreenHouseBoxes[0].plots[0];
        Frames(3);
        Assert.True(plot.CanPlant() && !house.CanWater());

        // The numbers are the bed and the plot. The checks follow without a wait, so the message
        // has to take effect before SendMessage returns.
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Plant(Planter, 0, 0, CraftableItemDefDefines.SEED_MOONBERRY));
        Assert.True(plot.HasPlanted() && house.CanWater());
        // Only the named plot is taken. Its neighbour in the same bed stays free.
        Assert.True(house.sanctuaryGreenHouseBoxes[0].plots[1].CanPlant());

        // A plot that is built later finds its plant again, as after coming back.
        var later = SanctuaryGreenHousePlot.Create(new SceneObject("Later").Transform, Planter, 0, 0);
        Frames(3);
        Assert.InRange(later.GetSecondsRemaining(), 60, 90);

        // Each watering saves a fifth of the 90 seconds.
        var can = Objects.All<GreenhouseTool>(inactive: true).Find(static tool => tool.Name == "Can")!;
        can.RequestInteraction(Interactable.EInteractableMessage.Start);
        Assert.True(can.Get<TamselAudioBehaviour>().Exists(), "The watering can is silent.");
        can.RequestInteraction(Interactable.EInteractableMessage.Finish);
        // A fifth of 90 is 18, which leaves 72 at most. The lower bound of 40 leaves room for the
        // time that the test itself takes.
        Assert.InRange(plot.GetSecondsRemaining(), 40, 72);
        // With the can's own, these make five waterings of 18 seconds each. Ripen then skips
        // whatever is left.
        for (int i = 0; i < 4; i++)
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Water());
        Ripen(plot);
        // Watering doesn't change what is ripe. Otherwise the next visit would announce it again.
        var kept = GreenhouseSaves.Load(plot);
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Water());
        Assert.Equal(kept, GreenhouseSaves.Load(plot));
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_SaplingMatured(Planter, 0, 0));
        // The harvest frees the plot, and with no plant left in the house there is nothing to
        // water.
        Assert.True(plot.CanPlant() && !house.CanWater());
    }

    /// <summary>Owners and guests have beds of their own. They can use the places in front of these, and harvest there.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Players_plant_only_where_they_can_harvest(bool isOwner)
    {
        Arrive();
        // The friend's id comes from the server's answer to a login. It is needed to visit a home
        // that isn't the player's own.
        string friend = (string)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["uuid"]!;
        SanctuaryXtHandler.GoToSanctuary(isOwner ? NetworkManager.UUID! : friend).FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 }, what: "the greenhouse");
        var house = SanctuaryGreenHouse.instance!.interior!;
        var own = isOwner ? Planter : SanctuaryGreenHouseBox.EType.Community;
        // Places whose beds are all switched off are left out, as there is nothing to see or plant
        // from them.
        var points = house.cameraInteractables.FindAll(static point => point.viewableBoxes.Exists(static box => box.SceneObject.Active));
        foreach (var point in points)
        {
            Avatar_Local.instance!.Teleport(point.Transform.Position, Quaternion.Identity, null, null);
            Run(1);
            // This checks both directions: a place in front of the player's own kind of bed must
            // be offered, and one in front of the other kind must not. ReferenceEquals makes sure
            // that it is this very place and not a neighbour.
            Assert.Equal(point.cameraType == own, ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, point));
        }

        // The beds are shown from above as long as the window is open.
        var place = points.Find(point => point.cameraType == own)!;
        place.RequestInteraction(Interactable.EInteractableMessage.Finish);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().OrNull() is { IsOpen: true });
        Frames(2);
        Assert.Equal(SanctuaryController.EState.GreenhouseEdit, SanctuaryController.instance!.currentState);
        // The place can list several beds, and only an active one can be planted. Its own index
        // goes into the message, because it need not be the first.
        var box = place.viewableBoxes.Find(static box => box.SceneObject.Active)!;
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Plant(own, box.boxIndex, 0, CraftableItemDefDefines.SEED_MOONBERRY));
        UI_Window_SanctuaryGreenhouse.CloseWindow();
        // Closing the window doesn't end the editing state at once, so the test waits for it
        // before it looks for the timer.
        Until(static () => SanctuaryController.instance!.currentState == SanctuaryController.EState.None);

        // Then a timer stands over the young plant.
        Until(static () => Objects.First<UI3D_PlantTimer>().OrNull()?.Get<AlphaGroup>() is { Alpha: > 0.5f }, what: "the timer");
        // The pattern accepts 60 to 90 seconds, since some time has passed since planting.
        Assert.Matches("^(90|[678][0-9]) s$", Objects.First<UI3D_PlantTimer>()!.SceneObject.GetInChildren<KxTextLabel>()!.Text);
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        Frames(2);
        // Hiding the name bars makes the timer transparent but doesn't remove it: the object is
        // still found here.
        Assert.Equal(0, Objects.First<UI3D_PlantTimer>()!.Get<AlphaGroup>()!.Alpha);
        // Shown again before the harvest time, so that the missing timer at the end can only come
        // from the ripe plant.
        CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
        Ripen(box.plots[0]);
        Frames(2);
        Assert.False(Objects.First<UI3D_PlantTimer>().Exists());
    }

    [Fact]
    public void Seeds_from_the_spring_gift_add_to_those_that_everybody_has()
    {
        // The gift is stored before the player arrives, so it is waiting at the first login.
        OnServer(() =>
        {
            string owner = Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid;
            // Single throws if there is no spring occasion, or more than one.
            var spring = Part<WorldFacts>().Occasions.Single(static feast => feast.Name == "spring");
            Part<StoredGifts>().Add(owner, spring.Gives, GiftFromType.ClosedBetaGift);
        });
        Arrive();
        EndFirstSteps();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, 30, "the gift");
        Press("UI_Window_ItemPopup/ButtonA");
        // An inventory without gifts shows that the press has opened this one, and not merely
        // closed the window.
        Until(static () => UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == 0, what: "the open gift");
        // The seeds are still there the next day.
        Restart();
        Arrive();

        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(static () => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 },
            what: "the greenhouse");
        UI_Window_SanctuaryGreenhouse.OpenWindow([.. SanctuaryGreenHouse.instance!.interior!.sanctuaryGreenHouseBoxes[0].plots]);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().Exists(), what: "its window");
        Until(static () => UserManager.Me!.Inventory.GetItemByDefId(CraftableItemDefDefines.SEED_BELL) is not null, what: "the player's seeds");
        // Seeds must not turn up among the unread items, though some of them came from a gift.
        Until(static () => InventoryHelperManager.instance!.UnreadItems.TrueForAll(static item => item.ItemType != ItemType.Seed),
            what: "seeds that are not marked as new");
        var list = CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>()!.GetInChildren<UI_LazyItemList_SeedSelection>(inactive: true)!;
        // Setup is told which seeds are already chosen. Fern is named once and counts 2, while
        // moonberry and lamp, which aren't named, count 3.
        list.Setup([CraftableItemDefDefines.SEED_FERN]);
        // Order sorts the pairs by definition id and then by count, so the expected pairs must be
        // listed by ascending id.
        Assert.Equal(
            [
                (CraftableItemDefDefines.SEED_MOONBERRY, 3), (CraftableItemDefDefines.SEED_FERN, 2), (CraftableItemDefDefines.SEED_BELL, 6),
                (CraftableItemDefDefines.SEED_LAMP, 3),
            ],
            UserManager.Me!.Inventory.GetAllOfType(ItemType.Seed).Select(seed => (seed.defID, list.GetAdjustedItemCount(seed))).Order());
    }

    [Fact]
    public void Seeds_in_the_ground_do_not_count_until_the_harvest()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 }, what: "the greenhouse");
        var beds = SanctuaryGreenHouse.instance!.interior!.sanctuaryGreenHouseBoxes;
        Frames(3);
        Assert.Equal(3, SeedsLeft());
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Plant(Planter, 0, 0, CraftableItemDefDefines.SEED_MOONBERRY));
        // Planting takes one of the three seeds out of the count, and the harvest gives it back,
        // so the last count is 3 again.
        Assert.Equal(2, SeedsLeft());
        Ripen(beds[0].plots[0]);
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_SaplingMatured(Planter, 0, 0));
        Assert.Equal(3, SeedsLeft());

        // Opens the window anew, and chooses a plot.
        int SeedsLeft()
        {
            // The second plot is used because the first holds the plant for part of the test, and
            // only a free one can be chosen for a seed.
            UI_Window_SanctuaryGreenhouse.OpenWindow([beds[0].plots[1]]);
            Until(static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().OrNull() is { IsOpen: true });
            var window = CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>()!;
            window.TogglePlotSelection(window.GetInChildren<UI_SanctuaryGreenhousePlot>());
            int left = window.GetInChildren<UI_LazyItemList_SeedSelection>()!
                .GetAdjustedItemCount(UserManager.Me!.Inventory.GetItemByDefId(CraftableItemDefDefines.SEED_MOONBERRY)!);
            UI_Window_SanctuaryGreenhouse.CloseWindow();
            // Without this wait, the next call could find the old window still open and read its
            // outdated count.
            Until(static () => !CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().Exists());
            return left;
        }
    }

    [Fact]
    public void The_light_is_green_only_under_the_glass()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.Exists() == true, what: "the greenhouse");
        var sun = SanctuaryController.instance!.GetLights()!.Find(static light => light.Kind == LightKind.Sun)!;
        // The colour is kept before the player goes in, because the light must return to exactly
        // this value.
        var (garden, player) = (sun.Color, Avatar_Local.instance!);
        var before = player.Transform.Position;
        player.Teleport(SanctuaryGreenHouse.instance!.interior!.spawn.Position, Quaternion.Identity, null, null);
        // The colour may change gradually, so the test waits until green outweighs red and expects
        // no exact shade.
        Until(() => sun.Color.G > sun.Color.R, what: "green light");
        player.Teleport(before, Quaternion.Identity, null, null);
        Until(() => sun.Color == garden, what: "the light of the garden");
    }

    [Fact]
    public void Players_come_back_to_the_greenhouse_when_the_home_was_built_anew()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // Both halves are needed: the door's place is read from the exterior, and the player is
        // reported as being inside.
        Until(() => SanctuaryGreenHouse.instance.OrNull() is { } house && house.interior.Exists() && house.exterior.Exists(), what: "the greenhouse");
        // The old controller is kept to tell the rebuilt home from the present one. Waiting for
        // just any controller would succeed at once.
        var (door, before) = (SanctuaryGreenHouse.instance!.exterior!.spawn.Position, SanctuaryController.instance);
        // On slow machines, the inside isn't there yet when they come back. A place in the sky has no ground either.
        Avatar_Local.instance!.Teleport(new Vector3(0, 900, 0), Quaternion.Identity, null, null);
        Frames(3);
        // This marks the player as inside, although the avatar hangs at a height of 900, where no
        // return is possible.
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Entered(true));

        SanctuaryXtHandler.RequestReturn(NetworkManager.UUID!);
        Until(() => SanctuaryController.instance.OrNull() is { } home && !ReferenceEquals(home, before), what: "the home again");
        UntilIn(LevelDefDefines.SANCTUARY);
        // With no ground at the old place, the player has to land at the greenhouse door, at most
        // 2 away from it.
        Assert.InRange(Vector3.Distance(door, Avatar_Local.instance!.Transform.Position), 0, 2);
    }

    [Fact]
    public void Timers_of_old_beds_disappear_with_them()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 }, what: "the greenhouse");
        // Timers are looked for near the beds, so the player goes to the first place in front of
        // them.
        var door = SanctuaryGreenHouse.instance!.interior!.cameraInteractables[0].Transform.Position;
        Avatar_Local.instance!.Teleport(door, Quaternion.Identity, null, null);
        Run(1);
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Plant(Planter, 0, 0, CraftableItemDefDefines.SEED_FERN));
        // A timer must be visible before the upgrade. Otherwise the last check would pass without
        // having tested anything.
        Until(static () => Objects.All<UI3D_PlantTimer>().Exists(IsShown), what: "the timer");
        CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Upgrade());
        Run(1);
        // A timer may stay if its target is active. What must not remain is a visible one over a
        // bed that the upgrade has switched off.
        Assert.DoesNotContain(Objects.All<UI3D_PlantTimer>(), static timer => IsShown(timer) && !timer.TargetTransform!.SceneObject.Active);

        // Even a half-faded timer counts as shown.
        static bool IsShown(UI3D_PlantTimer timer) => timer.Get<AlphaGroup>()!.Alpha > 0;
    }

    [Fact]
    public void Owners_unlock_beds_while_they_decorate()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 }, what: "the greenhouse");
        Frames(3);
        var bed = SanctuaryGreenHouse.instance!.interior!.sanctuaryGreenHouseBoxes[0];
        // A bed whose "Group" is switched off counts as locked, so this locks one bed without
        // touching the saved home.
        bed.Transform.FindChildByName("Group")!.SceneObject.SetActive(false);
        UI_Window_SanctuaryDecorate.OpenWindow();
        Until(static () => Objects.All<UI3D_LockedBed>().Count > 0, what: "a button for the locked bed");
        // Single also checks that just this one bed offers a button.
        Objects.All<UI3D_LockedBed>().Single().SceneObject.GetInChildren<KxButton>()!.Click();
        Frames(2);
        // One click has to unlock the bed and take the button away.
        Assert.Equal((true, 0), (bed.Unlocked(), Objects.All<UI3D_LockedBed>().Count));
    }

    [Fact]
    public void Creatures_walk_around_the_beds()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 }, what: "the greenhouse");
        Frames(3);
        var bed = SanctuaryGreenHouse.instance!.interior!.sanctuaryGreenHouseBoxes[0];
        // The ray starts 1.3 in front of the bed's middle and 0.3 above it, and runs just as far
        // as the middle. A bed without a solid side would let it through.
        var before = bed.Transform.Position + new Vector3(0, 0.3f, -1.3f);
        // The mask is the one that actors collide with, and triggers are ignored, so only what
        // stops a creature counts. The collider may belong to a child of the bed, hence
        // IsBelowOrSame.
        Assert.True(Physics.Cast(new Ray(before, Vector3.UnitZ), out var hit, 1.3f, ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore)
            && hit.Collider.SceneObject.IsBelowOrSame(bed.SceneObject));
    }

    [Fact]
    public void The_door_closes_its_doorway()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // The chain gives null while a part is missing, and null isn't equal to true, so the wait
        // goes on.
        Until(static () => SanctuaryGreenHouse.instance.OrNull()?.exterior.OrNull()?.SceneObject.GetInChildren<SanctuaryDoor>().Exists() == true,
            what: "the door");
        var house = SanctuaryGreenHouse.instance!.exterior!;
        var hinges = house.SceneObject.GetInChildren<SanctuaryDoor>()!.Transform.FindChildByName("pivot")!;
        // A point on the door, 0.62 from the hinge and 1 up, is carried into the space of the
        // entrance. Z is its distance from the plane of the doorway: near 0 if the door is shut,
        // and already about 0.11 if it stood open by 10 degrees.
        Assert.InRange(house.enterVolumes[0].ToLocal(hinges.ToWorld(new Vector3(0.62f, 1, 0))).Z, -0.05f, 0.05f);
    }
}
