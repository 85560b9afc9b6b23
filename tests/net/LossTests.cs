using Tamsel.Server;

namespace Tamsel.Net.Tests;

public class LossTests : NetTest
{
    [Fact]
    public void A_lost_connection_starts_the_game_over_once()
    {
        StartGame();
        LogIn();
        Server.Dispose();
        Until(() => !NetworkManager.IsConnected);
        Assert.False(NetworkManager.IsLoggedIn);
        ExpectReset();
    }
}
