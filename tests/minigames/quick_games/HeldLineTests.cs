using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.QuickGames.Tests;

/// <summary>A line that stands still for a while and then goes on costs no prize that was won, and a changed client gains nothing.</summary>
public class HeldLineTests : WorldTest
{
    private const string SnailRace = "43681", Chest = "embercoast_gold_chest", LockGame = "43684";
    private const int Gold = 9;

    private static int Likes => UserManager.Me!.Likes;

    private SlowLink ArriveBySlowLink()
    {
        var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        return line;
    }

    /// <summary>Holds the line for a time that begins with an action.</summary>
    private void Hold(SlowLink line, float seconds, Action action)
    {
        line.IsHeld = true;
        action();
        Run(seconds);
        line.IsHeld = false;
    }

    [Theory]
    [InlineData(3)]
    [InlineData(12)]
    [InlineData(25)]
    [InlineData(3, TobogganRules.Level, 45, 18)]
    [InlineData(25, TobogganRules.Level, 45, 18)]
    public void A_game_is_paid_however_late_the_server_hears_of_it(float held, string game = SnailRace, float length = 8.5f, int prize = Gold)
    {
        using var line = ArriveBySlowLink();
        int before = Likes;
        // The server hears of the begin too late, and then of the end.
        Hold(line, held, () => GameReport.Begin(game));
        Run(Math.Max(0, length - held));
        End();
        Until(() => Likes == before + prize, 60, "the first prize");
        GameReport.Begin(game);
        Run(length);
        Hold(line, held, () =>
        {
            End();
            // The player begins another game at once. The late report must not end it.
            GameReport.Begin(game);
        });
        Run(Math.Max(0, length - held));
        End();
        Until(() => Likes == before + 3 * prize, 60, "the other prizes");
        Run(15);
        Assert.Equal(before + 3 * prize, Likes);

        void End() => GameReport.End(game, 3, (int)(length * 1000), TobogganRules.RequiredHits);
    }

    /// <summary>The player had played on without a connection, but only for as long as it was gone.</summary>
    [Fact]
    public void A_silence_is_paid_once_however_often_the_player_comes_back()
    {
        StartGame();
        var guest = Visitor();
        int session = OnServer("Friend", static player => player.SessionId);
        int[] prizes = new int[4];
        for (int i = 0; i < prizes.Length; i++)
        {
            guest.Dispose();
            Run(i == 0 ? 9 : 0.5f);
            guest = Enter(SeedAccounts.Friend, session);
            int begin = i * 20_000;
            guest.Send(XtCmd.ClientTime, $"{begin + 9000}");
            guest.Send(XtCmd.MinigameProgress, SnailRace, "3", "0", "0", $"{begin}");
            prizes[i] = new MinigamePrizeMessage(Expect(guest, XtCmd.MinigamePrize)).ItemCount;
        }
        Assert.Equal([Gold, MinigamePrizeMessage.NotCounted, MinigamePrizeMessage.NotCounted, MinigamePrizeMessage.NotCounted], prizes);
    }

    [Fact]
    public void A_game_counts_in_full_although_the_connection_was_lost_twice_in_it()
    {
        StartGame();
        var guest = Visitor();
        int session = OnServer("Friend", static player => player.SessionId);
        // The game begins after the first loss.
        foreach (float absence in new[] { 2.3f, 2.7f })
        {
            guest.Dispose();
            Run(absence);
            guest = Enter(SeedAccounts.Friend, session);
            Run(0.3f);
        }
        guest.Send(XtCmd.ClientTime, "0");
        guest.Send(XtCmd.MinigameStart, SnailRace);
        Run(3.4f);
        guest.Send(XtCmd.ClientTime, "8500");
        guest.Send(XtCmd.MinigameProgress, SnailRace, "3", "0", "0", "0");
        Assert.Equal(Gold, new MinigamePrizeMessage(Expect(guest, XtCmd.MinigamePrize)).ItemCount);
    }

    [Fact]
    public void Games_whose_answers_were_all_lost_are_paid_once_each()
    {
        StartGame();
        var guest = Visitor();
        int before = Count();
        for (int begin = 0; begin <= 9000; begin += 9000)
        {
            Run(9);
            Assert.Equal(Gold, Report(begin));
        }
        int session = OnServer(() => Friend().SessionId);
        guest.Dispose();
        Run(20);
        guest = Enter(SeedAccounts.Friend, session);
        Assert.Equal((Gold, Gold), (Report(0), Report(9000)));
        Assert.Equal(before + 2 * Gold, Count());

        Player Friend() => Part<Players>().All.Single(static player => player.Name == "Friend");

        int Count() => OnServer(() => Part<Goods>().CountOf(Friend().Uuid, Goods.Likes));

        int Report(int begin)
        {
            guest.Send(XtCmd.ClientTime, $"{begin + 9000}");
            guest.Send(XtCmd.MinigameProgress, SnailRace, "3", "0", "0", $"{begin}");
            return new MinigamePrizeMessage(Expect(guest, XtCmd.MinigamePrize)).ItemCount;
        }
    }

    [Fact]
    public void Own_times_are_believed_only_as_far_as_time_has_passed()
    {
        StartGame();
        var cheat = Visitor();
        Assert.Equal(MinigamePrizeMessage.NotCounted, Play(0, 60_000));
        Assert.Equal(MinigamePrizeMessage.NotCounted, Play(100_000, 160_000));
        // Whoever was here for so long could have played, but only once.
        Run(9);
        Assert.Equal((Gold, MinigamePrizeMessage.NotCounted), (Play(160_000, 169_000), Play(169_000, 178_000)));
        // The clock of a client can't bring back time that has been used.
        Run(9);
        Assert.Equal((Gold, MinigamePrizeMessage.NotCounted), (Play(0, 9000), Play(0, 9000)));
        // Nor can times that no clock tells.
        Run(9);
        Assert.Equal((Gold, MinigamePrizeMessage.NotCounted), (Play(0, 9000), Play(long.MaxValue / 2, long.MaxValue / 2 + 9000)));
        Run(9);
        Assert.Equal(MinigamePrizeMessage.NotCounted, Play(178_000, 179_000));

        int Play(long begin, long end)
        {
            cheat.Send(XtCmd.ClientTime, $"{begin}");
            cheat.Send(XtCmd.MinigameStart, SnailRace);
            cheat.Send(XtCmd.ClientTime, $"{end}");
            cheat.Send(XtCmd.MinigameProgress, SnailRace, "3", "0", "0");
            return new MinigamePrizeMessage(Expect(cheat, XtCmd.MinigamePrize)).ItemCount;
        }
    }
}
