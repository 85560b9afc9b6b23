/*
 * Logs in at a freshly started server and checks that the answer names the player's active look.
 */
using Tamsel.Server;

namespace Tamsel.Net.Tests;

public class LoginTests : NetTest
{
    [Fact]
    public void A_player_logs_in()
    {
        StartGame();
        var answer = LogIn();
        Assert.Equal(LoginStatus.Success, answer.Status);
        Assert.True(NetworkManager.IsLoggedIn);
        Assert.NotEmpty(answer.Data!.activeLookId);
    }
}
