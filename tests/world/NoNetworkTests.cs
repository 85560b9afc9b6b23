/*
 * Logs in, connects the chat and survives a change of the server program without any network, and
 * checks that the server's socket folder exists while it runs and is gone after it was disposed.
 */
using Tamsel.Server;

namespace Tamsel.World.Tests;

/// <summary>Playing on a machine whose network is switched off, even that with itself.</summary>
public class NoNetworkTests : WorldTest
{
    protected override ServerOptions Adjust(ServerOptions options) => options with { UsesNetwork = false };

    [Fact]
    public void Log_in_talk_and_go_on_after_a_loss()
    {
        Assert.True(Directory.Exists(Server.Address.SocketFolder));
        Arrive();
        Until(static () => NetworkManager.ChatServiceConnection is { IsConnected: true }, what: "the chat");
        ContinueServer();
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        Server.Dispose();
        Assert.False(Directory.Exists(Server.Address.SocketFolder));
    }
}
