/*
 * Checks what wings do in rising air, on the client and on the server: entering and leaving an
 * updraft, the server's permission, feathers, the sound of the wind and poses. The usual path is
 * to arrive, take on the winged look, wait until the body is built, teleport and press Space. A
 * new look takes effect over time, so the tests wait for HasWings and the Built state before they
 * go on. Teleports take the place of walking and decide when the avatar enters or leaves an
 * updraft.
 */
using Tamsel.Server;

namespace Tamsel.Gliding.Tests;

/// <summary>Rising air lifts creatures that have wings.</summary>
public class UpdraftTests : WorldTest
{
    internal const string WingedLook = "40471";

    private Avatar_Local ArriveWithWings()
    {
        Arrive();
        var avatar = Avatar_Local.instance!;
        avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        Until(() => avatar.HasWings && avatar.BuildState == ActorBuildState.Built);
        return avatar;
    }

    [Fact]
    public void Feathers_in_the_air_are_caught_by_flying_through_them()
    {
        Arrive();
        var feathers = Objects.Find("DriftingFeathers")!;
        var avatar = Avatar_Local.instance!;
        avatar.Teleport(feathers.Transform.Position, Quaternion.Identity);
        // Without wings, a second among the feathers does not catch them.
        Run(1);
        Assert.True(feathers.Active);

        avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        Until(() => avatar.HasWings && avatar.BuildState == ActorBuildState.Built);
        int before = Feathers();
        // If the server refuses them once, the player can try again.
        var (away, caught) = (avatar.Transform.Position, feathers.Get<Interactable>()!);
        // Using them on the server, without the client's knowledge, makes the coming attempt fail.
        // The feathers then snooze on the client and wake up again.
        OnFeathers((thing, player) => thing.Use(player));
        avatar.Teleport(feathers.Transform.Position, Quaternion.Identity);
        Until(() => caught.isSnoozing);
        Until(() => !caught.isSnoozing);
        OnFeathers((thing, player) => thing.Restore(player));
        // The avatar goes away first, so that coming back counts as a new attempt.
        avatar.Teleport(away + new Vector3(0, 0, 12), Quaternion.Identity);
        Run(1);
        avatar.Teleport(feathers.Transform.Position, Quaternion.Identity);
        Until(() => Feathers() > before && !feathers.Active);

        void OnFeathers(Action<Thing, string> change) => OnServer(() =>
        {
            // The server has its own object for the feathers. It is found in the player's room by
            // the uuid that both sides share.
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            change(player.Room!.Things.Find(thing => thing.Id == caught.networkedObjectInfo!.uuid)!, player.Uuid);
        });

        static int Feathers() => UserManager.Me!.Inventory.GetItemCount(CraftableItemDefDefines.INGREDIENT_FEATHER);
    }

    [Fact]
    public void An_updraft_lifts_a_glider_whom_the_server_lets()
    {
        Arrive();
        EndFirstSteps();
        var avatar = Avatar_Local.instance!;
        var updraft = Objects.First<WindUpdraft>()!;
        var foot = updraft.Transform.Position;

        // It has no effect on creatures without wings.
        avatar.Teleport(foot + new Vector3(0, 0.5f, 0), Quaternion.Identity);
        Run(1);
        Assert.False(GlidingManager.instance!.IsInUpdraft);

        avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        // The avatar already stands in the air when it gets its wings, and the updraft has to take
        // it without a new entry.
        Until(() => avatar.HasWings && avatar.BuildState == ActorBuildState.Built && GlidingManager.instance!.IsInUpdraft);
        Glide();
        Assert.Equal(ActorBase.EGlideState.Gliding, avatar.GlideState);
        Until(() => avatar.Transform.Position.Y > foot.Y + 7, 15, "the top");
        Assert.True(GlidingManager.instance!.passedServerValidation);
        // One streak behind the tip of each wing.
        Assert.Equal(2, avatar.SceneObject.GetAllInChildren<TrailVisual>().Count);

        // The popup with the gift for a new level waits until the player has landed.
        OnServer(() => Part<Experience>().Give(Part<Players>().Find(UserManager.Me!.UUID)!, 90));
        Until(static () => XPManager.instance!.PlayerLevel is { LevelNumber: 2 });
        // Five seconds after the new level, the popup may not even be loading, as the avatar is
        // still in the air.
        Run(5);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup)));
        // Eight units to the side is outside the rising air, so the avatar comes down to the
        // ground.
        avatar.Teleport(foot + new Vector3(8, 4, 0), Quaternion.Identity);
        Until(() => avatar.IsGrounded && !GlidingManager.instance!.IsInUpdraft);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, what: "the gift");
    }

    [Fact]
    public void It_lifts_players_who_come_back_with_their_first_wings()
    {
        Arrive();
        var avatar = Avatar_Local.instance!;
        var foot = Objects.All<WindUpdraft>().MaxBy(static updraft => updraft.Transform.Position.Z)!.Transform.Position;
        // This first visit is made without wings and ends before they are put on. It must not keep
        // the updraft from taking the avatar later.
        avatar.Teleport(foot + new Vector3(0, 0.5f, 0), Quaternion.Identity);
        Run(1);
        avatar.Teleport(foot + new Vector3(8, 4, 0), Quaternion.Identity);
        Run(1);
        avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        Until(() => avatar.HasWings && avatar.BuildState == ActorBuildState.Built);
        Run(1);
        // A first glide away from the updraft, with 3 seconds to end before the return.
        Glide();
        Run(3);
        avatar.Teleport(foot + new Vector3(0, 0.5f, 0), Quaternion.Identity);
        Run(1);
        Assert.True(GlidingManager.instance!.IsInUpdraft);
        Glide();
        Until(() => avatar.Transform.Position.Y > foot.Y + 7, 15, "the top");
    }

    [Fact]
    public void The_wind_falls_silent_around_a_creature_that_changes_in_the_air()
    {
        var avatar = ArriveWithWings();
        // The height gives the avatar time to change its body before it lands.
        avatar.Teleport(avatar.Transform.Position + new Vector3(0, 40, 0), Quaternion.Identity);
        Glide();
        Until(() => Wind() is not null);
        // The player's own look has no wings, so the glide ends with the change.
        avatar.SetNewInfo(UserManager.Me!.ActiveAvatarAppearance);
        Until(() => !avatar.HasWings && avatar.BuildState == ActorBuildState.Built);
        Frames();
        Assert.Null(Wind());

        TamselAudioBehaviour.Info? Wind() => avatar.Get<TamselAudioBehaviour>()?.GetInfo("event:/Creature/Glide");
    }

    /// <summary>Jumps, and spreads the wings.</summary>
    private static void Glide()
    {
        // The first press jumps, and the second, 0.2 seconds later, spreads the wings in the air.
        // Space has to be let go in between, or there is no second press.
        Hand.Hold(Key.Space);
        Run(0.1f);
        Hand.LetGo(Key.Space);
        Run(0.2f);
        Hand.Hold(Key.Space);
        Run(0.1f);
        Hand.LetGo(Key.Space);
    }

    [Fact]
    public void Whoever_takes_the_wings_off_in_an_updraft_leaves_it_too()
    {
        Arrive();
        var avatar = Avatar_Local.instance!;
        var foot = Objects.First<WindUpdraft>()!.Transform.Position;
        Wear(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!, hasWings: true);
        avatar.Teleport(foot + new Vector3(0, 0.5f, 0), Quaternion.Identity);
        Until(static () => GlidingManager.instance!.IsInUpdraft);
        Wear(UserManager.Me!.ActiveAvatarAppearance!, hasWings: false);
        // The avatar leaves the air while it has no wings. If the state from before were kept, the
        // new wings would find it still in an updraft.
        avatar.Teleport(foot + new Vector3(8, 0.5f, 0), Quaternion.Identity);
        Run(1);
        Wear(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!, hasWings: true);
        Run(1);
        Assert.False(GlidingManager.instance!.IsInUpdraft);

        void Wear(ActorInfo look, bool hasWings)
        {
            avatar.SetNewInfo(look);
            Until(() => avatar.HasWings == hasWings && avatar.BuildState == ActorBuildState.Built);
        }
    }

    [Fact]
    public void Wings_that_are_spread_again_in_an_updraft_carry()
    {
        var avatar = ArriveWithWings();
        var foot = Objects.First<WindUpdraft>()!.Transform.Position;
        // Beside the updraft and 25 above its foot, there is time to open and close the wings
        // while falling.
        avatar.Teleport(foot + new Vector3(8, 25, 0), Quaternion.Identity);
        Run(0.2f);
        Press(Key.Space); // spreads the wings
        Press(Key.Space); // closes them
        Assert.Equal(ActorBase.EGlideState.GlideFalling, avatar.GlideState);
        avatar.Teleport(foot + new Vector3(0, 6, 0), Quaternion.Identity);
        Until(static () => GlidingManager.instance!.IsInUpdraft);
        // The avatar has come into the updraft with closed wings, so it is this press that has to
        // bring the server's permission, within 2 seconds.
        Press(Key.Space);
        Until(static () => GlidingManager.instance!.passedServerValidation, 2, "the lift");
    }

    [Fact]
    public void Standing_creatures_spread_their_wings_until_they_walk()
    {
        var avatar = ArriveWithWings();
        Run(1);
        Press(Key.F);
        Run(2);
        Assert.True(avatar.AnimationInGliding);
        // A second of walking has to end the pose with spread wings.
        Hand.Hold(Key.W);
        Run(1);
        Hand.LetGo(Key.W);
        Assert.False(avatar.AnimationInGliding);
    }

    [Fact]
    public void Creatures_that_land_after_a_curve_stand_upright()
    {
        var avatar = ArriveWithWings();
        avatar.Teleport(avatar.Transform.Position + new Vector3(0, 12, 0), Quaternion.Identity);
        Run(0.2f);
        Press(Key.Space);
        // A short press during the glide makes the curve, which the body must not keep after
        // landing.
        Hand.Hold(Key.S);
        Run(0.1f);
        Hand.LetGo(Key.S);
        Until(() => avatar.IsGrounded && avatar.GlideState == ActorBase.EGlideState.None);
        // The body has a tenth of a second after landing to come upright.
        Run(0.1f);
        Assert.InRange(Maths.Angle(avatar.BodyTransform.Transform.Up, Vector3.UnitY), 0, 0.5f);
    }
}
