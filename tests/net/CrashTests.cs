/*
 * Checks what happens to the data and to the other games when a server ends. LocalServer is
 * started directly on a folder, while JoinedServer either runs the server of a folder or, when
 * IsForeign is true, uses the one that another game runs there. The games find each other through
 * files in the shared folder, which the tests edit to bring about taken ports, other versions and
 * newer content. Taking over needs time, so the tests wait for it.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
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
        // The answer is the promise under test: from here on the value has to be in the files.
        var answer = Expect(player, XtCmd.UserVarSet);
        Assert.True(answer.ReadSuccess());

        // Copies the files as they are now: a killed server could not write any more.
        string folder = Path.Combine(DataFolder, "server"), left = Path.Combine(DataFolder, "left");
        Directory.CreateDirectory(left);
        foreach (string file in CompleteFiles(folder))
            File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
        using var next = LocalServer.Start(new ServerOptions { DataFolder = left, ContentFolder = "", PasswordRounds = 1000 });
        // Both the address of the web service and that of the game must point to the new server,
        // or the next login would reach the first one, which still runs.
        NetworkManager.Environment!.serviceApiHost = next.Address.WebURL.TrimEnd('/');
        ServerAddress.Current = next.Address;

        var again = Enter(SeedAccounts.New);
        again.Send(XtCmd.ItemListOfTypeRequest, "303");
        var item = Assert.Single(Expect(again, XtCmd.ItemListResponse).ReadJsonCompressed()!.AsArray());
        Assert.Equal(42, (long)item!["components"]!["UserVar"]!["values"]!["0"]!);
    }

    /// <summary>Another program uses one of the ports of the server that has ended.</summary>
    [Fact]
    public void A_server_without_its_old_ports_ends_cleanly_or_moves()
    {
        // Port 0 lets the system choose a free port. The listener holds it until the end of the
        // test, so no server can have it.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        int taken = ((IPEndPoint)other.LocalEndpoint).Port;
        var options = new ServerOptions { DataFolder = Path.Combine(DataFolder, "shared"), ContentFolder = "", PasswordRounds = 1000 };
        // The server is told to go on with the taken port for voice, and must fail instead of
        // choosing another.
        Assert.ThrowsAny<IOException>(() => LocalServer.Start(options with { GoesOnAs = new ServerAddress { Web = 0, Voice = taken } }));
        // The database removes this file when it is closed.
        Assert.Empty(Directory.GetFiles(options.DataFolder, "*-wal"));

        var first = JoinedServer.Open(options);
        string file = Path.Combine(options.DataFolder, "address.json");
        // The games that join read this file, so they believe that the server uses the taken port.
        // When the first one ends, they can't carry it on at the same address.
        File.WriteAllText(file, File.ReadAllText(file).Replace($"\"Voice\":{first.Address.Voice}", $"\"Voice\":{taken}"));
        var log = new ConcurrentQueue<string>();
        using var second = JoinedServer.Open(options, (level, line) => log.Enqueue($"{level}: {line}"));
        using var third = JoinedServer.Open(options, (level, line) => log.Enqueue($"{level}: {line}"));
        Assert.Equal(taken, second.Address.Voice);
        first.Dispose();
        // It is enough that one of the two runs the server now, but both must agree on its
        // address, and the voice port must be a new one.
        Until(() => !(second.IsForeign && third.IsForeign) && second.Address == third.Address && second.Address.Voice != taken, 60);
        // Both games try many times to carry on the server, but log their failure only once.
        Assert.InRange(log.Count(static line => line.Contains("cannot be carried on yet")), 1, 2);
        Assert.DoesNotContain(log, static line => line.StartsWith("Error"));
    }

    [Fact]
    public void A_remaining_game_takes_over_the_server()
    {
        var options = new ServerOptions { DataFolder = Path.Combine(DataFolder, "shared"), ContentFolder = "", PasswordRounds = 1000 };
        var first = JoinedServer.Open(options);
        using var second = JoinedServer.Open(options);
        Assert.Equal((false, true, first.Address), (first.IsForeign, second.IsForeign, second.Address));

        string settings = Path.Combine(options.DataFolder, "settings.json");
        // The key in the settings now differs from the one that the running server uses. Whatever
        // the successor does with it, a game that joins later must get the same key.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace(first.Address.ClientKey, "another2key"));
        first.Dispose();
        Until(() => !second.IsForeign, 60);
        using var client = new HttpClient();
        // Any status will do. Without a server at this address, the request itself would throw.
        using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, second.Address.WebURL + "/connection"));
        Assert.NotEqual(0, (int)answer.StatusCode);
        using var third = JoinedServer.Open(options);
        Assert.True(third.IsForeign);
        Assert.Equal(second.Address.ClientKey, third.Address.ClientKey);

        // The messages of another version may differ, and an empty world beside this one would only confuse the player.
        string file = Path.Combine(options.DataFolder, "address.json");
        File.WriteAllText(file, File.ReadAllText(file).Replace("\"Program\":\"", "\"Program\":\"older"));
        Assert.Throws<OtherCopyException>(() => JoinedServer.Open(options));
        // The refusal must not have made a second folder beside the first.
        Assert.Single(Directory.GetDirectories(DataFolder, "shared*"));
    }

    [Fact]
    public void A_game_with_newer_content_joins_no_server_that_does_not_know_it()
    {
        string content = Directory.CreateDirectory(Path.Combine(DataFolder, "content")).FullName, facts = Path.Combine(content, "world.json");
        File.WriteAllText(facts, "{}");
        var options = new ServerOptions { DataFolder = Path.Combine(DataFolder, "shared"), ContentFolder = content, PasswordRounds = 1000 };
        var first = JoinedServer.Open(options);
        using var second = JoinedServer.Open(options);
        Assert.True(second.IsForeign);
        // A time one minute ahead makes the file newer than what the running server has read.
        File.SetLastWriteTimeUtc(facts, DateTime.UtcNow.AddMinutes(1));
        Assert.Throws<OtherCopyException>(() => JoinedServer.Open(options));

        // The next server reads the new content.
        first.Dispose();
        Until(() => !second.IsForeign, 60);
        using var third = JoinedServer.Open(options);
        Assert.True(third.IsForeign);
    }

    [Fact]
    public void A_folder_that_cannot_be_written_is_not_taken_for_another_copy()
    {
        string folder = Directory.CreateDirectory(Path.Combine(DataFolder, "broken")).FullName;
        // A link to itself can't be opened, like a file on a protected disk.
        File.CreateSymbolicLink(Path.Combine(folder, "running"), "running");
        // Assert.Throws wants exactly this type, so an OtherCopyException would fail the test even
        // if it were derived from IOException.
        Assert.Throws<IOException>(() => JoinedServer.Open(new ServerOptions { DataFolder = folder, ContentFolder = "" }));
    }
}
