/*
 * Makes the loading of a level fail in different ways and checks that the player still ends up on
 * the island or reads a message. Each test brings about its own trouble, such as missing level
 * facts, overlapping requests, a silent line or a stopped server, and then waits with UntilIn or
 * for ResetMessage. The errors that this logs are named to ExpectError or ExpectErrors.
 */
using Tamsel.Protocol;

namespace Tamsel.World.Tests;

/// <summary>Failures while a level loads. The loading screen must always go away.</summary>
public class FailureTests : WorldTest
{
    private static string ResetMessage =>
        UI_Reset.instance.Exists() && UI_Reset.instance.groupError.Active ? UI_Reset.instance.labelMessage.Text : "";

    private Dictionary<string, LevelFacts> Levels => Part<WorldFacts>().Levels;

    [Fact]
    public void A_level_that_nobody_knows_or_that_is_refused_leaves_the_player_on_the_island()
    {
        Arrive();
        var room = NetworkManager.RoomID;
        RoomManager.instance!.LoadLevel("999999");
        UntilIn(Island);
        // An unchanged RoomID shows that this request led to no new room. The refused 1825 below
        // does lead to another one.
        Assert.Equal(room, NetworkManager.RoomID);
        ExpectError("999999");

        Levels.Remove("1825");
        RoomManager.instance.LoadLevel("1825");
        Until(() => NetworkManager.RoomID != room, what: "another room");
        UntilIn(Island);
        ExpectErrors("FAIL");
    }

    [Fact]
    public void A_room_of_a_level_that_only_the_server_knows_leads_back_to_the_island()
    {
        Arrive();
        // The player is on the island before and after, so UntilIn(Island) alone could be
        // satisfied too early. The end of this avatar proves that the level was left.
        var before = Avatar_Local.instance!;
        Levels["777777"] = Levels[Island];
        RoomXtHandler.RequestJoinRoom("777777", false);
        Until(() => !before.Exists(), what: "the level to be left");
        UntilIn(Island);
        Other("Bramble");
        ExpectError("777777");
    }

    [Theory]
    [InlineData(12)]
    [InlineData(28)]
    public void The_last_of_two_requests_for_a_level_counts(int frames)
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        // The number of frames decides how far the first load has come when the second request
        // cuts in.
        Frames(frames);
        Travel(Island);
        // No other routine may still change the level.
        Run(3);
        UntilIn(Island);
        Other("Bramble");
    }

    [Fact]
    public void A_request_for_a_room_that_gets_no_answer_counts_as_refused()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        line.IsSilent = true;
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        // Only the request falls into the silence. After half a second the line works again, so
        // the login survives while the answer stays away.
        Run(0.5f);
        line.IsSilent = false;
        UntilIn(Island);
        Assert.True(NetworkManager.IsLoggedIn);
        ExpectErrors("FAIL");
    }

    [Fact]
    public void Players_arrive_somewhere_although_the_server_names_no_real_place()
    {
        Arrive();
        // With the old avatar gone, the one checked at the end must have come after the message
        // with the NaN position.
        Avatar_Local.instance!.SceneObject.Destroy();
        CoreMessageManager.SendMessage(new WorldObjectInfoAvatarLocalMessage(new(float.NaN, 0, 0), System.Numerics.Quaternion.Identity));
        UntilIn(Island);
        Run(1);
        Assert.True(float.IsFinite(Avatar_Local.instance!.Transform.Position.Length()));
    }

    [Fact]
    public void A_message_appears_if_every_level_refuses_the_player()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        Levels.Remove(Island);
        LogInByWindow();
        Until(() => ResetMessage.Length > 0, what: "a message");
        ExpectErrors("Unable to join valid room.");
    }

    [Fact]
    public void A_server_that_is_lost_while_a_level_loads_is_told_of()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        LogInByWindow();
        // Stopping the server only now, when the client has settled on the island but not arrived,
        // puts the loss into the loading.
        Until(() => RoomManager.instance!.CurrentLevelDefID == Island);
        Server.Dispose();
        Until(() => ResetMessage.Length > 0, what: "a message");
        ExpectErrors("Reset: ");
    }
}
