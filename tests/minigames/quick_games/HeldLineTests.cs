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

    [Fact]
    public void Games_won_until_the_line_is_given_up_are_paid_once_each()
    {
        using var line = ArriveBySlowLink();
        int before = Likes;
        // The server hears of the first two on the old connection, and again after the return.
        Hold(line, 3, () =>
        {
            for (int i = 0; i < 3; i++)
                Win();
            GameReport.Begin(SnailRace);
        });
        Until(() => Likes == before + 3 * Gold, 60, "the prizes");
        Run(8.5f);
        GameReport.End(SnailRace, 3, 0);
        Until(() => Likes == before + 4 * Gold, 60, "the last prize");
        Run(15);
        Assert.Equal(before + 4 * Gold, Likes);

        void Win()
        {
            GameReport.Begin(SnailRace);
            Run(9);
            GameReport.End(SnailRace, 3, 0);
        }
    }

    [Fact]
    public void Own_times_are_believed_only_as_far_as_the_client_was_silent()
    {
        StartGame();
        var cheat = Visitor();
        Assert.Equal(MinigamePrizeMessage.NotCounted, Play(0, 60_000));
        Assert.Equal(MinigamePrizeMessage.NotCounted, Play(100_000, 160_000));
        // Whoever was silent could have played, but only once.
        Run(9);
        Assert.Equal((Gold, MinigamePrizeMessage.NotCounted), (Play(160_000, 169_000), Play(169_000, 178_000)));
        Run(9);
        Assert.Equal(MinigamePrizeMessage.NotCounted, Play(178_000, 179_000));
        // The clock of a client can't bring back time that has been used.
        Run(9);
        Assert.Equal((Gold, MinigamePrizeMessage.NotCounted), (Play(0, 9000), Play(0, 9000)));
        // Nor can times that no clock tells.
        Run(9);
        Assert.Equal((Gold, MinigamePrizeMessage.NotCounted), (Play(0, 9000), Play(long.MaxValue / 2, long.MaxValue / 2 + 9000)));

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
