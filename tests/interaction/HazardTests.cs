/*
 * Checks what happens to the local player at the geysers and mud monsters of one land, and what
 * must not go wrong when something else happens at the same time. Most tests travel there, then
 * call `TrapPlayer`, `ThrowHitPlayer` or `SpearHit` directly instead of waiting for an accident by
 * chance. The way back runs over several seconds, during which `CaughtPlayer.IsHeld`, the hidden
 * HUD and the blocked controls have to be set and later undone together. Tests therefore interrupt
 * it by travel, windows or a second accident and look for anything left behind. Objects are looked
 * up only after the journey, since they belong to the land.
 */
namespace Tamsel.Interaction.Tests;

/// <summary>Geysers and mud monsters set players back a little.</summary>
public class HazardTests : WorldTest
{
    [Fact]
    public void Whoever_is_caught_is_set_back_and_can_go_on()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var guest = Visitor(level: LevelDefDefines.EMBERCOAST);
        var player = Avatar_Local.instance!;
        // Starts the accident directly, so the test doesn't depend on where and when a geyser
        // rises.
        QuestGeyserManager.instance!.TrapPlayer();
        Until(() => player.BodyAnimator!.CurrentState().Is("Scared"), 1, "a scared creature");
        UntilAt("GeyserReturn");

        var monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        Assert.True(Vector3.Distance(QuestMudMonsterAudio.AudioGO!.Transform.Position, monster.Transform.Position) < 15);
        monster.ThrowHitPlayer();
        // No frame has passed since the hit, so the hold and the hidden HUD must begin within the
        // call itself.
        Assert.True(CaughtPlayer.IsHeld);
        Assert.True(HideHUDCommand.Hidden);
        UntilAt("MudReturn");
        Until(() => !CaughtPlayer.IsHeld && !HideHUDCommand.Hidden && TamselInputManager.instance!.ControlsEnabled);
        // Takes one message of the guest at a time until one tells of a teleport. Other players
        // should see the creature jump back and not walk through the land.
        Until(() => guest.Take(XtCmd.WorldObjectUpdate) is { } told
            && new WorldObjectMoveMessage(told).Node.nodeType == WorldObjectMoverNodeType.Teleporter, 10, "a jump instead of a walk");

        // The player is let go too if the land disappears meanwhile.
        monster.ThrowHitPlayer();
        // Leaves while the player is still held. The monster disappears with its land, so letting
        // go must not depend on it.
        Travel(LevelDefDefines.MARKETPORT);
        Until(() => !CaughtPlayer.IsHeld && !HideHUDCommand.Hidden && TamselInputManager.instance!.ControlsEnabled, 15);
        Assert.False(Avatar_Local.instance!.IsTransitionDeparting);

        // The player is let go too if the monster has only begun to grab them.
        Travel(LevelDefDefines.EMBERCOAST);
        // The land was left in between, so the monster has to be looked up again.
        monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        (monster.shootDistanceCheck, monster.grabWaitTime_preFX) = (0, 1000);
        // The long wait of 1000 keeps the monster at the very beginning of its grab, so the
        // journey surely falls into it. The shooting distance of 0 keeps it from throwing mud
        // instead.
        var body = monster.mudMonster.Transform;
        // One unit behind the monster's body, which is near enough for the grab.
        Avatar_Local.instance!.Transform.Position = body.Position - body.Forward;
        Until(() => monster.MoveState == QuestMudMonster.EMoveState.Capturing, 5, "the grab");
        Travel(LevelDefDefines.MARKETPORT);
        Until(() => !CaughtPlayer.IsHeld && !HideHUDCommand.Hidden && TamselInputManager.instance!.ControlsEnabled, 15);

        void UntilAt(string place) =>
            Until(() => Vector3.Distance(player.Transform.Position, Objects.Find(place)!.Transform.Position) < 1.5f, 15, place);
    }

    [Fact]
    public void Geysers_wait_while_players_read()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        QuestGeyserManager.instance!.Activate();
        var field = Objects.Find("Restless")!;
        // The window may open only when a geyser already bubbles, or the ten quiet seconds below
        // would prove nothing.
        Until(() => field.GetAllInChildren<ParticleEffect>().Exists(static effect => effect.IsPlaying), 10, "a geyser that bubbles");
        UI_Window_OkPopup.OpenWindow(inMessage: "Wait");
        Run(10);
        Assert.False(HasRisen());
        CoreWindowManager.CloseWindow<UI_Window_OkPopup>();
        // The short limit shows that the geyser goes on from where it waited once the window is
        // closed.
        Until(HasRisen, 3, "its water");

        // Water counts as risen when a collider that can catch players is switched on, not when
        // something is merely visible.
        bool HasRisen() => field.GetAllInChildren<CapsuleCollider>().Exists(static reach => reach.Enabled);
    }

    [Fact]
    public void The_other_monsters_go_on_after_a_message_when_one_was_washed_away()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var first = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        var other = Objects.Find("MudMonster2")!.Get<QuestMudMonster>()!;
        // Plays the hit without a throw. The routine runs on the monster itself, which is inactive
        // at the end, so whatever it should still do for others can't rely on it.
        first.StartRoutine(first.SpearHit(Objects.First<QuestSpear>()!, first.mudMonster.Transform.Position + Vector3.UnitY));
        Until(() => !first.SceneObject.Active, 10, "the washed monster");
        UI_Window_OkPopup.OpenWindow(inMessage: "Wait");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        Assert.True(QuestMudMonster.GameplayInterrupted()); // flying mud asks this in each frame
        CoreWindowManager.CloseWindow<UI_Window_OkPopup>();
        Run(1);
        // Read after the window has closed and a second has passed, so only a walk that really
        // goes on can change it.
        var place = other.mudMonster.Transform.Position;
        Until(() => other.mudMonster.Transform.Position != place, 5, "its walk");

        // The player can leave a gift open and go on beside it.
        UI_Window_ItemPopup.QueueWindow("A gift", "OK", BaseDef.GetDef(CraftableItemDefDefines.CLASS00_REDFOX), isAside: true);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        // A gift that was queued as `isAside` is open but must not stop the monsters as the
        // message did.
        Assert.False(QuestMudMonster.GameplayInterrupted());
    }

    /// <summary>The player may have been about to travel, or somebody else takes them along.</summary>
    [Fact]
    public void Nobody_is_set_back_from_where_they_have_travelled_since_the_accident()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var (player, monster) = (Avatar_Local.instance!, Objects.Find("MudMonster")!.Get<QuestMudMonster>()!);
        var start = player.Transform.Position;
        // The farthest place on the map, so that standing within 3 units of it can't be confused
        // with having stayed or been set back.
        var place = Objects.All<WorldMapLocation>().MaxBy(place => Vector3.Distance(place.Transform.Position, start))!;
        var danger = Objects.Find("MudReturn")!.Transform;
        // All ways to be moved become plain actions, so the table below can put any two of them in
        // a row with a pause between.
        Action catches = monster.ThrowHitPlayer, steams = QuestGeyserManager.instance!.TrapPlayer, teleports = () => player.TeleportFromMap(place);
        Action travels = () => player.StartRoutine(player.TeleportToWorldLocation(place.uniqueMapId));
        Action returns = () => player.StartRoutine(player.ReceivedRespawn(danger.Position, danger.Rotation, isMe: true));
        // Travel has to win in either order. With (catches, 0.3, teleports) the player is caught
        // and leaves during the way back; with (travels, 0.3, catches) the accident comes after
        // the journey has begun. Both must end at the far place.
        foreach (var (first, pause, second) in new[]
        {
            (catches, 0.3f, teleports), (catches, 1.5f, teleports), (catches, 0.3f, travels), (catches, 1.5f, travels), (steams, 0.3f, teleports),
            (travels, 0.3f, catches), (travels, 1, steams), (returns, 0.5f, teleports), (returns, 0.5f, travels),
        })
        {
            // The round before has ended at the far place, and without this step the next one
            // would pass without any movement.
            player.Teleport(start, Quaternion.Identity);
            first();
            Run(pause);
            second();
            // Long enough for a late way back to show itself. A shorter wait could end before the
            // player is pulled away again.
            Run(6);
            Assert.InRange(Vector3.Distance(player.Transform.Position, place.Transform.Position), 0, 3);
            // Neither the hold nor the lock on movement nor the monster's sequence may survive the
            // interruption, and the picture has to be clear again.
            Assert.False(CaughtPlayer.IsHeld || player.MoverDontAllowMovement || monster.respawnGraphOwner!.IsRunning);
            Assert.Equal(0, CameraFader.Current.Alpha);
        }
    }

    [Fact]
    public void Nothing_stands_in_the_way_of_the_mud_monsters()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        // Hidden first, because the rays below would otherwise hit the monsters standing on their
        // own way.
        foreach (var monster in Objects.All<QuestMudMonster>())
            monster.SceneObject.SetActive(false);
        // Each ray starts 8 units above a waypoint and reaches 2 below it. For a waypoint at
        // height 2 it runs from 10 down to 0 and must hit something below 2.3. Finding no ground
        // fails as well. The inactive monsters have to be included, since all were just hidden.
        foreach (var way in Objects.All<QuestMudMonster>(inactive: true).SelectMany(static it => it.waypoints))
            Assert.True(Physics.Cast(new Ray(way.Position + Vector3.UnitY * 8, -Vector3.UnitY), out var hit, 10,
                ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore) && hit.Point.Y < way.Position.Y + 0.3f, way.Name);
    }

    [Fact]
    public void Whoever_leaves_the_land_while_they_disappear_sees_the_next_one()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        QuestGeyserManager.instance!.TrapPlayer();
        // Waits for the moment when the creature begins to disappear, so that the journey cuts
        // into the fading of the picture.
        Until(static () => Avatar_Local.instance!.IsTransitionDeparting, 5);
        Travel(LevelDefDefines.MARKETPORT);
        Until(static () => CameraFader.Current.Alpha == 0, 3, "the picture");
    }

    [Fact]
    public void Whoever_is_caught_no_longer_holds_the_spear()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var holdsSpear = new LocalPlayerHolds { thing = nameof(QuestSpear) };
        var spear = Objects.First<QuestSpear>()!;
        spear.PickedUp();
        // Taking the spear needs some time. Only when it can be launched does the player really
        // hold it.
        Until(() => spear.canLaunch, 5, "the spear");
        Assert.True(holdsSpear.Check());
        var monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        monster.ThrowHitPlayer();
        Until(() => !CaughtPlayer.IsHeld, 15, "the way back");
        Assert.False(holdsSpear.Check());

        // Mud can also hit players who are just taking the spear.
        Until(() => !monster.respawnGraphOwner!.IsRunning && spear.Get<global::Interaction>()!.Enabled, 5, "the spear on its rack");
        spear.PickedUp();
        // A single frame, so the hit comes while the spear is still on its way into the hand.
        Frames();
        monster.ThrowHitPlayer();
        Until(() => !CaughtPlayer.IsHeld, 15, "the way back");
        // The pick-up that was under way must not finish after the accident and leave the player
        // with a spear.
        Assert.False(spear.canLaunch);

        // It turns while it comes back from a throw.
        Until(() => !monster.respawnGraphOwner!.IsRunning && spear.Get<global::Interaction>()!.Enabled, 5, "the spear on its rack");
        spear.PickedUp();
        Until(() => spear.canLaunch, 5, "the spear");
        spear.Launch();
        Until(() => spear.movingFX!.ActiveSelf, 10, "its way back");
        // Gives the spear time to turn away from its resting position, or the check of its
        // rotation would pass without a reset.
        Run(0.2f);
        monster.ThrowHitPlayer();
        Until(() => spear.Get<global::Interaction>()!.Enabled, 5, "the spear on its rack");
        Assert.Equal(Quaternion.Identity, spear.returnRotater!.LocalRotation);
        Until(() => !CaughtPlayer.IsHeld, 15, "the way back");
    }

    /// <summary>A washed monster needs some seconds to disappear. Players may come close meanwhile.</summary>
    [Fact]
    public void A_washed_monster_catches_nobody()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        var (player, body) = (Avatar_Local.instance!, monster.mudMonster.Transform);
        // Five units in front of the monster, far enough that it throws mud and doesn't grab.
        player.Teleport(body.Position + 5 * body.Forward, Quaternion.Identity);
        // The hit has to come when the monster is just about to throw, since that is when a throw
        // could still go through.
        Until(() => monster.NpcShot.Exists(), 10, "the mud in its hands");
        monster.StartRoutine(monster.SpearHit(Objects.First<QuestSpear>()!, body.Position + Vector3.UnitY));
        // Looks at the state in each frame, because a change back to shooting or grabbing could be
        // short. It ends when the monster is gone or after 10 seconds.
        for (float passed = 0; monster.SceneObject.Active && passed < 10; passed += FrameSeconds)
        {
            Assert.Equal(QuestMudMonster.EMoveState.SpearHit, monster.MoveState);
            Frames();
        }
        Until(static () => !CaughtPlayer.IsHeld, 15, "the way back");
    }

    /// <summary>The spear is so fast that one long frame could take it from before a monster to behind it.</summary>
    [Fact]
    public void The_spear_also_hits_on_slow_machines()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        (monster.shootDistanceCheck, monster.moveSpeed) = (0, 0);
        // The monster can't walk or shoot now, so its distance from the player stays as set below.
        var (player, spear, from) = (Avatar_Local.instance!, Objects.First<QuestSpear>()!, monster.waypoints[0].Position);
        // The height is dropped, so the direction is level even if the waypoints are not.
        var way = ((monster.waypoints[1].Position - from) with { Y = 0 }).Normalized();
        monster.mudMonster.Transform.Position = from + way * 5.1f;
        player.Teleport(from, Rotations.Look(way));
        spear.PickedUp();
        Until(() => spear.canLaunch, 5, "the spear");
        // Slow frames begin only after the spear is ready, so just the flight is tested with them.
        FrameSeconds = 0.1f;
        // Set again right before the launch, because the creature may have turned while it took
        // the spear.
        player.Transform.Rotation = Rotations.Look(way);
        spear.Launch();
        Run(2);
        // Put back before the check, so that a failure doesn't leave the long frames behind.
        FrameSeconds = UsualFrameSeconds;
        Assert.Equal(QuestMudMonster.EMoveState.SpearHit, monster.MoveState);
    }
}
