/*
 * Sends broken frames in both directions and checks how far the damage reaches. In the first tests
 * a Guest sends them to the real server and has to lose its own connection, while others can still
 * play. Later a TcpListener plays the server, so that the client gets broken frames or no answer
 * at all. Losses counts the ends of a connection and only changes when Pump is called.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Net.Tests;

/// <summary>Damaged data may close the connection that it came over, but nothing else.</summary>
public class DamageTests : NetTest
{
    /// <summary>
    /// The frames lack fields, have words or NaN in place of usable numbers, or name counts far
    /// beyond the fields that follow. 99999999999 doesn't even fit into an int. Others are broken
    /// in their packing, their XML or their length.
    /// </summary>
    public static TheoryData<string> ForTheServer =>
    [
        "%", "%xt%", "%xt%o%", "%xt%o%ilt%-1%", "%xt%o%ilt%-1%nine%", "%xt%o%zsb%-1%5%2000000000%", "%xt%o%zs%-1%5%1%0%99999999999%",
        "%xt%o%utc%-1%name%0%no json%", "%xt%o%utc%-1%name%0%[]%", "%xt%o%ou%-1%2%NaN%0%0%0%0%0%0%0%0%1%0%", "$", "$no base64!", "$AAAA",
        "{\"t\":\"xt\"}", "<msg", "<!DOCTYPE x [<!ENTITY e SYSTEM 'file:///etc/passwd'>]><msg>&e;</msg>",
        "<msg t='sys'><body action='login' r='0'/></msg>", $"%xt%o%rffpu%-1%{new string('x', 10_000)}%",
        "hello", "\uFFFD",
    ];

    [Theory, MemberData(nameof(ForTheServer))]
    public void A_damaged_frame_ends_its_own_connection_at_the_server(string frame)
    {
        StartGame();
        var friend = Enter(SeedAccounts.Friend);
        var player = Enter(SeedAccounts.Ready);
        // The server only reads moves of players who are in a room.
        player.Send(XtCmd.RoomJoin, "820", "0");
        player.Send(XtCmd.WorldReady, "", "");
        player.SendRaw(frame);
        Until(() => player.Pump().Losses == 1);
        // The friend still gets an answer, so the server itself goes on. Then the same account
        // enters again, so nothing of the ended session stands in its way.
        friend.Send(XtCmd.SyncClock);
        Expect(friend, XtCmd.SyncClock);
        Enter(SeedAccounts.Ready);
    }

    /// <summary>
    /// Before the login even well-formed frames are refused if they are nested nine deep, carry
    /// 5000 digits or hold a command for players. The compressed one is short on the way and only
    /// long once unpacked.
    /// </summary>
    public static TheoryData<string> ForAStranger =>
    [
        $"<msg t='sys'>{string.Concat(Enumerable.Repeat("<body action='rndK'>", 9))}{string.Concat(Enumerable.Repeat("</body>", 9))}</msg>",
        $"<msg t='sys'><body action='rndK' r='{new string('0', 5000)}'/></msg>", XtFrame.Compress($"%xt%o%sv%-1%{new string('0', 5000)}%"),
        "%xt%o%fcs%-1%",
    ];

    [Theory, MemberData(nameof(ForAStranger))]
    public void Before_the_login_the_server_only_reads_what_belongs_to_it(string frame)
    {
        StartGame();
        var stranger = Connect();
        stranger.SendRaw(frame);
        Until(() => stranger.Pump().Losses == 1);
    }

    [Fact]
    public void A_frame_without_end_is_cut_off()
    {
        StartGame();
        var player = Enter(SeedAccounts.Ready);
        // The text has 2,097,152 characters, and the server must give up instead of collecting
        // them for ever.
        player.SendRaw(new string('a', 2 << 20));
        Until(() => player.Pump().Losses == 1);
    }

    [Theory]
    [InlineData("<msg t='sys'><body action='rndK'")]
    [InlineData("{\"t\":\"xt\",\"b\":")]
    [InlineData("{}")]
    [InlineData("%sys%apiOK%")]
    public void A_damaged_frame_ends_the_client_s_connection_and_the_next_one_works(string frame)
    {
        StartGame();
        using var fake = new TcpListener(IPAddress.Loopback, 0);
        fake.Start();
        var accepted = fake.AcceptTcpClientAsync();
        using var client = new Guest(((IPEndPoint)fake.LocalEndpoint).Port);
        using var peer = Await(accepted);
        // All frames go out in one write. The client skips the unknown and empty ones, delivers x,
        // and ends at the damaged frame, so "late" must not arrive although its bytes are already
        // there.
        peer.GetStream()
            .Write(Encoding.UTF8.GetBytes($"{SystemMessage.Text("apiOK", 0, "")}\0$ignored\0\0also\0%xt%x%-1%a%%b%\0{frame}\0%xt%late%-1%\0"));
        Until(() => client.Pump().Losses == 1);
        Run(0.2f);
        // The remaining bytes must not count as a second loss.
        Assert.Equal(1, client.Pump().Losses);
        Assert.Equal("x%-1%a%%b", Assert.Single(client.Received).ToString());
        Assert.Equal(LoginStatus.Success, LogIn().Status);
    }

    [Fact]
    public void A_login_without_an_answer_ends()
    {
        StartGame();
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var accepted = silent.AcceptTcpClientAsync();
        NetworkManager.Environment!.gameServerPort = ((IPEndPoint)silent.LocalEndpoint).Port;
        var connecting = NetworkManager.ServerConnection!.Connect(null);
        using var peer = Await(accepted);
        void Say(string frame) => peer.GetStream().Write(Encoding.UTF8.GetBytes(frame + '\0'));
        // These two answers complete the connection, so that only the login is left without one.
        Say(SystemMessage.Text("apiOK", 0, ""));
        Say(SystemMessage.Text("rndK", -1, "<k>key</k>"));
        Assert.True(Await(connecting));

        var login = NetworkManager.ServerConnection.Login("me", "token", 0);
        // The login still waits after 9 and then ends by itself with an error.
        Run(9);
        Assert.False(login.IsCompleted);
        Assert.Equal(LoginStatus.Error_NotConnected, Await(login).Status);

        // If the server never answers, each attempt times out, and doesn't block the next one.
        var (second, third) = (NetworkManager.ServerConnection.Connect(null), NetworkManager.ServerConnection.Connect(null));
        // The third attempt ends while the second is still waiting, so they don't queue up.
        // Neither succeeds.
        Assert.False(Await(third));
        Assert.False(second.IsCompleted);
        Run(4.5f);
        Assert.False(second.IsCompleted);
        Assert.False(Await(second));
        ExpectReset();
        // The port must lead to the real server again before a normal login can show that the
        // client has recovered.
        NetworkManager.Environment.gameServerPort = ServerAddress.Current!.Game;
        Assert.Equal(LoginStatus.Success, LogIn().Status);
    }
}
