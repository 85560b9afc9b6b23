/*
 * Checks that a dig spot is emptied for one player at a time and is full again the next day. Some
 * tests send a guest's commands or call the server's parts directly, to check digging times, the
 * daily limit and the challenge. Others play through the client and check what the player sees:
 * the spot vanishing and returning, the digging motion and the camera. CoolDown reads the
 * remaining wait from the messages a guest receives, while two client tests send such descriptions
 * themselves instead of waiting for a day to pass.
 */
using System.Globalization;
using Tamsel.Server;

namespace Tamsel.Interaction.Tests;

/// <summary>Places where players dig something up.</summary>
public class DiggingTests : WorldTest
{
    private const string DigSpot = "fernhollow_dig1";

    [Fact]
    public void Each_player_digs_something_up_once_a_day()
    {
        StartGame();
        // Both players use the same spot one after the other. The second must also start with a
        // wait of 0, which shows that the first player's find did not empty it for everyone.
        foreach (string email in new[] { SeedAccounts.Friend, SeedAccounts.Ready })
        {
            var guest = Visitor(email, LevelDefDefines.FERNHOLLOW);
            Assert.Equal(0, CoolDown(guest));
            Move(guest, new Vector3(2, 2.5f, -33), 0);
            Run(10);

            // Whoever hasn't dug long enough finds nothing and can try again.
            guest.Send(XtCmd.WorldObjectActionStart, DigSpot);
            Expect(guest, XtCmd.WorldObjectActionStart);
            guest.Send(XtCmd.WorldObjectActionFinish, DigSpot, "0");
            Expect(guest, XtCmd.WorldObjectActionCancel);

            // The cancelled attempt has ended, so digging needs a new start. This time three
            // seconds pass before the finish, and it is accepted.
            guest.Send(XtCmd.WorldObjectActionStart, DigSpot);
            Expect(guest, XtCmd.WorldObjectActionStart);
            Run(3);
            guest.Send(XtCmd.WorldObjectActionFinish, DigSpot, "0");
            Assert.Equal("0", Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
            // The spot is empty after the player comes back, and full again the next day.
            guest.Send(XtCmd.WorldReady, "", "");
            Assert.InRange(CoolDown(guest), 1, 24 * 60 * 60);
        }
    }

    [Fact]
    public void A_dig_spot_disappears_for_the_player_until_the_next_day()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => WorldObjectManager.GetByObjectId(DigSpot).Exists());
        var spot = WorldObjectManager.GetByObjectId(DigSpot)!.SceneObject;
        // Counts only the messages about this spot. The states 60, 60 and 0 must give a count of
        // 1: the first hides the spot, the second repeats what is known, and the last brings it
        // back.
        int uses = 0;
        CoreMessageManager.AddListener<InteractableUsedUpMessage>(message => uses += message.Used.SceneObject == spot ? 1 : 0);
        // After a lost connection, the server sends the same state twice.
        foreach (long secondsLeft in new[] { 60, 60, 0 })
        {
            OnServer(() =>
            {
                var player = Part<Players>().Find(UserManager.Me!.UUID)!;
                player.Send(XtCmd.WorldObjectInfo, player.Room!.Things.Single(static thing => thing.Id == DigSpot).Describe(secondsLeft));
            });
            Run(2);
            Assert.Equal(secondsLeft == 0, spot.Active);
        }
        // The spot has to come back whole, at full scale and with its first child active, and not
        // merely be switched on again.
        Assert.Equal((1, Vector3.One, true), (uses, spot.Transform.LocalScale, spot[0].ActiveSelf));
        Assert.True(spot.Get<Interactable>()!.Enabled);
    }

    [Fact]
    public void The_challenge_to_dig_in_several_places_counts_each_place_once()
    {
        StartGame();
        Visitor(level: LevelDefDefines.FERNHOLLOW);
        var challenge = Part<WorldFacts>().Season!.Challenges.First(static known => known.Action == AchievementActionType.DigAction);
        // Finishes the digging directly on the server, without walking or waiting. The places are
        // first, second, first, so three finds must count as 2. The room needs at least two dig
        // spots for this.
        Assert.Equal(2, OnServer(() =>
        {
            var player = Part<Players>().All.Single();
            var spots = player.Room!.Things.FindAll(static thing => thing.IsDigSpot);
            foreach (var spot in new[] { spots[0], spots[1], spots[0] })
                Part<Tamsel.Server.Digging>().Finish(player, spot);
            return Part<Season>().CountOf(player.Uuid, 0, challenge);
        }));
    }

    [Fact]
    public void Nobody_waits_for_years_after_the_clock_was_wrong()
    {
        StartGame();
        Enter(SeedAccounts.Friend);
        string uuid = Part<Players>().All.Single().Uuid;
        long Left(string thing) => OnServer(() => Part<OwnFinds>().SecondsLeft(uuid, thing));
        void Empty(string thing) => Assert.True(OnServer(() => Part<OwnFinds>().TryEmpty(uuid, thing)));

        var today = DateOnly.FromDateTime(DateTime.UtcNow);
        // One thing is emptied today and one with the clock five years ahead, then the clock is
        // set back. Counted from its own date, the second would stay empty for more than 1,800
        // days. Both must instead be full again within 86,400 seconds, and neither may be full at
        // once.
        Empty("today");
        SetDate(today.AddYears(5));
        Empty("later");
        SetDate(today);
        ContinueServer();
        Assert.InRange(Left("today"), 1, 24 * 60 * 60);
        Assert.InRange(Left("later"), 1, 24 * 60 * 60);
    }

    /// <summary>Reads in how many seconds the player can dig at the spot.</summary>
    private long CoolDown(Guest guest)
    {
        // Descriptions of other things in the room arrive under the same command, so this reads on
        // until one begins with the id of the spot. The seconds are the last field but one.
        while (true)
        {
            var info = Expect(guest, XtCmd.WorldObjectInfo);
            if (info.ReadString() == DigSpot)
                return long.Parse(info.Data[^2], CultureInfo.InvariantCulture);
        }
    }

    [Fact]
    public void A_dig_spot_that_disappeared_far_away_can_be_seen_on_the_next_day()
    {
        const string far = "fernhollow_dig4";
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(static () => WorldObjectManager.GetByObjectId(far).Exists());
        var spot = WorldObjectManager.GetByObjectId(far)!.SceneObject;
        // Waits until the distant spot is hidden before sending any state. The test is about a
        // spot that vanishes and returns while its visuals are hidden, and about those visuals
        // showing once the player stands beside it.
        Until(() => spot.GetInChildren<Visual>()!.IsHidden);
        foreach (long secondsLeft in new[] { 60, 0 })
        {
            OnServer(() =>
            {
                var player = Part<Players>().Find(UserManager.Me!.UUID)!;
                player.Send(XtCmd.WorldObjectInfo, player.Room!.Things.Single(static thing => thing.Id == far).Describe(secondsLeft));
            });
            Run(2);
            Assert.Equal(secondsLeft == 0, spot.Active);
        }
        Avatar_Local.instance!.Teleport(spot.Transform.Position + 2 * Vector3.UnitX, Quaternion.Identity);
        Run(1);
        Assert.DoesNotContain(spot.GetAllInChildren<Visual>(), static visual => visual.IsHidden);
    }

    /// <summary>Many players press the key before they stand.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Whoever_still_walks_or_jumps_digs_as_soon_as_they_stand(bool jumps)
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(static () => WorldObjectManager.GetByObjectId(DigSpot).Exists());
        var spot = WorldObjectManager.GetByObjectId(DigSpot)!.SceneObject.Get<Interactable>()!;
        var me = Avatar_Local.instance!;
        // Flattens the camera's view to the ground, so that W walks straight at the spot. A view
        // of (0, -0.6, 0.8) becomes (0, 0, 1), which puts the player 2 units before the spot on
        // that line and 1 unit up, facing it.
        var ahead = (PlayerCamera.instance!.CachedCamera!.Transform.Forward with { Y = 0 }).Normalized();
        me.Teleport(spot.Transform.Position - ahead * 2 + Vector3.UnitY, Rotations.Look(ahead));
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, spot), what: "the offer to dig");
        Run(2); // the server follows the player at the speed of a creature

        Hand.Hold(Key.W);
        Run(0.1f);
        if (jumps)
        {
            Hand.Hold(Key.Space);
            Until(() => !me.IsGrounded);
            Hand.LetGo(Key.Space);
        }
        // The key goes down while the player is still moving and stays down. Digging must begin
        // from this one press once the player stands, without a second one.
        Hand.Hold(Key.E);
        Run(0.3f);
        Until(() => me.IsGrounded);
        Hand.LetGo(Key.W);
        Run(1);
        Assert.Equal(ActorActionType.Dig_Loop, me.LoopedAction);
        // The server has to know of the digging too, not just the player's own client.
        Assert.Equal(ActorActionType.Dig_Loop, OnServer(() => Part<Players>().Find(UserManager.Me!.UUID)!.Pastime.Action));
        Hand.LetGo(Key.E);
    }

    [Fact]
    public void The_camera_comes_back_when_a_bolt_hits_something_while_the_player_digs()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(static () => WorldObjectManager.GetByObjectId(DigSpot).Exists());
        var spot = WorldObjectManager.GetByObjectId(DigSpot)!.SceneObject.Get<Interactable>()!;
        var (me, camera) = (Avatar_Local.instance!, PlayerCamera.instance!.CachedCameraSystem!);
        var ahead = (camera.Transform.Forward with { Y = 0 }).Normalized();
        me.Teleport(spot.Transform.Position - ahead * 2 + Vector3.UnitY, Rotations.Look(ahead));
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, spot), what: "the offer to dig");
        Run(2); // the server follows the player at the speed of a creature

        Hand.Hold(Key.E);
        // Waits until the digging has really taken over the camera. An interruption before that
        // would leave nothing to restore, and the checks below would prove little.
        Until(() => !camera.Enabled && me.LoopedAction == ActorActionType.Dig_Loop, 5, "the digging");
        Run(1);
        // Starts the interaction of a bolt target directly, without casting anything, while E is
        // still held for the dig spot.
        Objects.First<SpellBoltTarget>()!.Get<Interactable>()!.RequestInteraction(Interactable.EInteractableMessage.Start);
        Run(3);
        Hand.LetGo(Key.E);
        Assert.True(camera.Enabled);
        Assert.Equal(ActorActionType.None, me.LoopedAction);
        // The player can begin again.
        Run(0.5f);
        Hand.Hold(Key.E);
        // The spot vanishes only now, so the interrupted attempt has not used it up. The camera
        // must also return after a dig that runs to its end.
        Until(() => !spot.SceneObject.Active, 10, "the find");
        Hand.LetGo(Key.E);
        Until(() => camera.Enabled, 5, "the camera");
    }
}
