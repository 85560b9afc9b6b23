/*
 * Checks who loses the connection, and who keeps it, when the server ends, its disk hangs or fills
 * up, or a player is idle. The tests change the server from inside through OnServer or by editing
 * its settings while it runs.
 */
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

    [Fact]
    public void The_server_answers_a_test_of_the_connection_while_its_disk_hangs()
    {
        StartGame();
        var guest = Enter(SeedAccounts.Ready);
        guest.Received.Clear();
        // This write never finishes, as on a hanging disk. Of the two requests that follow, only
        // one may be answered meanwhile.
        OnServer(() => Part<Players>().All.Single().Session.PendingWrite = new Turns.Write());
        guest.Send(XtCmd.SyncClock);
        guest.SendByItself(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        Run(1);
        Assert.Null(guest.Take(XtCmd.SyncClock));
    }

    [Fact]
    public void Nothing_seems_to_go_on_while_the_disk_is_full()
    {
        StartGame();
        Guest[] players = [Enter(SeedAccounts.Ready), Enter(SeedAccounts.Friend)];
        // The file may not grow any more.
        OnServer(() => Part<Store>().First("PRAGMA max_page_count = 1", static row => row.GetInt32(0)));
        foreach (var player in players)
        {
            Until(() =>
            {
                player.Send(XtCmd.AnalyticsFeedback, "0", new string('x', 3000));
                return player.Pump().Losses == 1;
            });
        }
        // The first player is cut off without a word; the second is told that the disk is full.
        Assert.Equal([null, SystemAnnouncementMessage.DiskFull], players.Select(static player => player.Take(XtCmd.Announcement)?.Data[^1]));
    }

    [Fact]
    public void Players_who_do_nothing_are_sent_home()
    {
        StartGame();
        var (idle, active) = (Enter(SeedAccounts.Ready), Enter(SeedAccounts.Friend));
        string settings = Path.Combine(DataFolder, "server", "settings.json");
        // The server reads the changed file while it runs; 0.03 minutes are 1.8 seconds.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"IdleMinutes\": 10", "\"IdleMinutes\": 0.03"));
        Until(() =>
        {
            active.Send(XtCmd.KeepAlive);
            return idle.Pump().Losses == 1;
        });
        Assert.Equal(0, active.Pump().Losses);
        // Zero switches the limit off: the player sends nothing more and still stays.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"IdleMinutes\": 0.03", "\"IdleMinutes\": 0"));
        Run(3);
        Assert.Equal(0, active.Pump().Losses);
    }
}
