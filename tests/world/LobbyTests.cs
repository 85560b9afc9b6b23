/*
 * Checks lobbies, the way between games and the world, and the room that a returning player gets.
 * Most of it drives the server through Guest connections, which send an XtCmd and read the reply;
 * the test of LobbyManager logs in the client itself. A guest goes through Arrive first, so that
 * later commands come from a player who stands in level 820.
 */
using Tamsel.Server;

namespace Tamsel.World.Tests;

/// <summary>Players who gather for a game, and the experience that everybody sees.</summary>
public class LobbyTests : NetTest
{
    private string GapsId => LevelChartData.AllDefs.First(static def => def.defName == "MindTheGaps").defID;

    /// <summary>
    /// Each command waits for its reply, so the next one never overtakes the joining of the room.
    /// </summary>
    private Guest Arrive(string email)
    {
        var player = Enter(email);
        player.Send(XtCmd.RoomJoin, "820", "0");
        Expect(player, XtCmd.RoomJoin);
        player.Send(XtCmd.WorldReady, "", "");
        Expect(player, XtCmd.WorldObjectInfoAvatarLocal);
        return player;
    }

    /// <summary>
    /// Creating and joining are both answered with LobbyJoin, so this serves either command.
    /// </summary>
    private bool Answer(Guest player, XtCmd cmd, params string[] fields)
    {
        player.Send(cmd, fields);
        return Expect(player, XtCmd.LobbyJoin).ReadSuccess();
    }

    [Fact]
    public void A_host_brings_everybody_in_the_lobby_into_the_game()
    {
        StartGame();
        string host = (string)Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready)).Answer["uuid"]!;
        var (first, second) = (Arrive(SeedAccounts.Ready), Arrive(SeedAccounts.Friend));
        Assert.False(Answer(second, XtCmd.LobbyJoin, host)); // there is no lobby yet
        Assert.False(Answer(second, XtCmd.LobbyJoin));
        Assert.False(Answer(first, XtCmd.LobbyCreate, "1", "820")); // no game
        Assert.False(Answer(first, XtCmd.LobbyCreate, "7"));
        Assert.True(Answer(first, XtCmd.LobbyCreate, "1", GapsId));
        Assert.True(Answer(second, XtCmd.LobbyJoin, host));

        second.Send(XtCmd.LobbyStart); // only the host can
        first.Send(XtCmd.LobbyStart);
        foreach (var player in new[] { first, second })
        {
            Assert.Equal("", Expect(player, XtCmd.MinigameJoin).ReadString());
            // Skip(1) passes over the success flag, and the next field is the level that the
            // player is sent to.
            Assert.Equal(GapsId, Expect(player, XtCmd.RoomJoin).Skip(1).ReadString());
        }
        Assert.False(Answer(second, XtCmd.LobbyJoin, host)); // the lobby is over
    }

    [Fact]
    public void Whoever_goes_from_one_game_to_another_still_leaves_it_to_the_world()
    {
        StartGame();
        var player = Arrive(SeedAccounts.Ready);
        // After two games in a row the previous room would be a game. Going back must still lead
        // to 820, the last level of the world.
        foreach (string game in new[] { GapsId, LevelDefDefines.CASUALGAME_MATCH3 })
        {
            player.Send(XtCmd.MinigameJoin, game);
            Assert.Equal(game, Expect(player, XtCmd.RoomJoin).Skip(1).ReadString());
        }
        player.Send(XtCmd.RoomJoinPrevious);
        Assert.Equal("820", Expect(player, XtCmd.RoomJoin).Skip(1).ReadString());
    }

    [Fact]
    public void Waits_end_with_the_servers_answer()
    {
        StartGame(core => core.lobbyManager = Template<LobbyManager>("world/LobbyManager"));
        LogIn();
        int created = 0;
        var lobbies = LobbyManager.instance!;
        lobbies.LobbyCreate(LobbyManager.ELobbyType.MINIGAME_JOIN, GapsId, () => created++);
        Until(() => created == 1, seconds: 5);
        // The callback also runs on a refusal: 820 is no game, so the count still reaches 2 while
        // an error is logged.
        lobbies.LobbyCreate(LobbyManager.ELobbyType.MINIGAME_JOIN, "820", () => created++);
        Until(() => created == 2, seconds: 5);
        ExpectError("join lobby failure");
    }

    [Fact]
    public void Whoever_comes_back_from_a_game_finds_the_same_players()
    {
        StartGame();
        Arrive(SeedAccounts.Friend);
        var (first, friend) = OnServer(() => (Part<Rooms>().All[^1], Part<Rooms>().All[^1].Players[0]));
        OnServer(() =>
        {
            // Adding the same friend over and over fills the room. Ready, who comes next,
            // therefore gets a new room, the last in All.
            while (!first.IsFull)
                first.Add(friend);
        });
        var player = Arrive(SeedAccounts.Ready);
        player.Send(XtCmd.WorldReady, "", "");
        Expect(player, XtCmd.WorldObjectInfoAvatarLocal);
        var second = OnServer(() => Part<Rooms>().All[^1]);
        // Now the first room has a free place.
        OnServer(() =>
        {
            // The friend moves over, so somebody stays in the second room while Ready is in the
            // game.
            second.Add(friend);
            first.Remove(friend);
        });
        player.Send(XtCmd.MinigameJoin, GapsId);
        Assert.True(Expect(player, XtCmd.RoomJoin).ReadSuccess());
        player.Send(XtCmd.RoomJoinPrevious);
        Assert.True(Expect(player, XtCmd.RoomJoin).ReadSuccess());
        // Both rooms could take Ready now, so only a return to the room they left passes.
        Assert.Contains("Ready", OnServer(() => second.Players.Select(static known => known.Name).ToArray()));
    }
}
