/*
 * Checks the updraft that blows while two players stand on its stone. Two tests first wait until
 * it is off, then change the number of players, through a guest's messages, the player's own
 * avatar or DoUpdateNumPlayersInVolume, and look at air and plate after measured times. Their
 * phases depend on their order, since each starts from the state that the one before has left. The
 * last test is about the help, which explains one kind of updraft on a visit.
 */
namespace Tamsel.Gliding.Tests;

/// <summary>The updrafts in Fernhollow. One of them needs two players.</summary>
public class CommonUpdraftTests : WorldTest
{
    [Fact]
    public void Air_rises_while_two_players_stand_on_the_stone()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var updraft = Objects.First<MPWindUpdraft>()!;
        Until(() => !updraft.isUpdraftEnabled, 30, "the diamonds");

        var guest = Visitor(level: LevelDefDefines.FERNHOLLOW);
        // The guest reports that they have entered the updraft. One player is not enough.
        guest.Send(XtCmd.WorldObjectGlideEnterExit, updraft.Get<NetworkedObjectInfo>()!.uuid, "1");
        Run(2);
        Assert.False(updraft.isUpdraftEnabled);

        // Another player only runs across the stone.
        updraft.DoUpdateNumPlayersInVolume(2);
        // This is just past the delay of the plate. Then the second player is gone again, and a
        // second later neither plate nor air may be on.
        Run(updraft.EnableHighlightPlateDelaySec + 0.1f);
        updraft.DoUpdateNumPlayersInVolume(1);
        Run(1);
        Assert.False(updraft.isUpdraftEnabled || updraft.isHighlightPlateEnabled);

        Avatar_Local.instance!.Teleport(updraft.Transform.Position + Vector3.UnitY * 0.3f, Quaternion.Identity);
        Until(() => updraft.isUpdraftEnabled && updraft.isHighlightPlateEnabled, 15, "the air");

        // The air goes on after a lost connection.
        LoseConnection();
        UntilReturned();
        // Waits longer than sendExitWait, so that an exit sent late, after the return, would still
        // be noticed here.
        Run(GlidingManager.sendExitWait + 3);
        Assert.True(updraft.isUpdraftEnabled);

        // Whoever leaves the land no longer counts. The air still blows for a moment.
        guest.Send(XtCmd.RoomJoin, LevelDefDefines.MARKETPORT, "0");
        Until(() => updraft.highlightPlate!.Transform.LocalScale.Y < 0.3f, 5, "the plate's warning");
        Assert.True(updraft.isUpdraftEnabled);
        Until(() => !updraft.isUpdraftEnabled && !updraft.isHighlightPlateEnabled, 15, "the end of the air");
    }

    [Fact]
    public void The_air_changes_from_colour_to_colour_and_fades_back()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var updraft = Objects.First<MPWindUpdraft>()!;
        Until(() => !updraft.isUpdraftEnabled, 30, "the diamonds");
        updraft.useColorChangesForUpdraftBlinkupdraftBlinkFadeInTime = true;
        var air = updraft.GetInChildren<ParticleEffect>(inactive: true)!;
        var own = air.Color;
        updraft.DoUpdateNumPlayersInVolume(2);
        Run(1);

        updraft.DoUpdateNumPlayersInVolume(1);
        // After 0.9 seconds the air has the first blink colour in full, but keeps its own alpha.
        Run(0.9f);
        Assert.Equal(updraft.firstUpdraftBlinkColor with { A = own.A }, air.Color);
        // From green to yellow, only the red grows.
        Run(0.3f);
        Assert.InRange(air.Color.R, 0.1f, 0.9f);
        Assert.Equal((1, 0), (air.Color.G, air.Color.B));

        // With two players again, the air fades back instead of jumping: after 0.1 seconds it is
        // still on the way, after 0.6 it has exactly its own colour.
        updraft.DoUpdateNumPlayersInVolume(2);
        Run(0.1f);
        Assert.NotEqual(own, air.Color);
        Run(0.5f);
        Assert.Equal(own, air.Color);
    }

    [Fact]
    public void Only_one_kind_of_updraft_is_explained_on_a_visit()
    {
        Arrive();
        BeginHelp();
        // The look is changed before the journey, so that the avatar arrives with wings.
        UserManager.Me!.ActiveAvatarLookItem!.info = BaseDef.GetDefComponent<ActorInfoDefComponent>(UpdraftTests.WingedLook)!.serializedActorInfo!;
        Travel(LevelDefDefines.FERNHOLLOW);
        var places = Objects.All<UpdraftTutorialTrigger>().Select(static trigger => trigger.SceneObject).ToList();
        Assert.Equal(2, places.Count);
        var arrival = Avatar_Local.instance!.Transform.Position;
        Avatar_Local.instance.Teleport(Objects.First<MPWindUpdraft>()!.Transform.Position + Vector3.UnitY * 0.3f, Quaternion.Identity);
        // One visit to the stone switches off both places, so the other kind is not explained any
        // more.
        Until(() => !places.Exists(static place => place.Active), what: "the explanation");
        // The help waits until the creature stands, and until the player has read what else there is.
        Avatar_Local.instance.Teleport(arrival, Quaternion.Identity);
        Until(() =>
        {
            // Closing the windows at each try also catches one that opens later.
            CoreWindowManager.CloseWindow<UI_Window_Decrees>();
            CoreWindowManager.CloseWindow<UI_Window_GlideTutorial>();
            return GameTutorialController.GetBool("MultiplayerUpdraftTutorial");
        }, what: "the help");
        Assert.False(GameTutorialController.GetBool("UpdraftTutorial"));
    }
}
