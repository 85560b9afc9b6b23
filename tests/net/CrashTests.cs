using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Net.Tests;

public class CrashTests : NetTest
{
    [Fact]
    public void A_killed_server_has_lost_nothing_that_it_had_answered()
    {
        StartGame();
        var player = Enter(SeedAccounts.New);
        player.Send(XtCmd.UserVarSet, "40308", "42", "0", "0");
        var answer = Expect(player, XtCmd.UserVarSet);
        Assert.True(answer.ReadSuccess());

        // Copies the files as they are now: a killed server could not write any more.
        string folder = Path.Combine(DataFolder, "server"), left = Path.Combine(DataFolder, "left");
        Directory.CreateDirectory(left);
        foreach (string file in Directory.GetFiles(folder))
            File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
        using var next = LocalServer.Start(new ServerOptions { DataFolder = left, ContentFolder = "", PasswordRounds = 1000 });
        NetworkManager.Environment!.serviceApiHost = next.Address.WebURL.TrimEnd('/');
        ServerAddress.Current = next.Address;

        var again = Enter(SeedAccounts.New);
        again.Send(XtCmd.ItemListOfTypeRequest, "303");
        var item = Assert.Single(Expect(again, XtCmd.ItemListResponse).ReadJsonCompressed()!.AsArray());
        Assert.Equal(42, (long)item!["components"]!["UserVar"]!["values"]!["0"]!);
    }

    [Fact]
    public void A_remaining_game_takes_over_the_server()
    {
        var options = new ServerOptions { DataFolder = Path.Combine(DataFolder, "shared"), ContentFolder = "", PasswordRounds = 1000 };
        var first = JoinedServer.Open(options);
        using var second = JoinedServer.Open(options);
        Assert.Equal((false, true, first.Address), (first.IsForeign, second.IsForeign, second.Address));

        first.Dispose();
        Until(() => !second.IsForeign, 60);
        using var client = new HttpClient();
        using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, first.Address.WebURL + "/connection"));
        Assert.NotEqual(0, (int)answer.StatusCode);
        using var third = JoinedServer.Open(options);
        Assert.True(third.IsForeign);
    }
}
