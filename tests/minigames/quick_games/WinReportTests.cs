/*
 * Checks that a won game is paid into the player's likes once, whether the connection fails before
 * the report, together with it, or after the server has paid. The tests arrive in the world, note
 * the likes, request the start of a game and let ten seconds pass before they break the
 * connection. A gold win adds 9 likes here, so the expected sum is the noted number plus 9.
 */
using Tamsel.Server;

namespace Tamsel.QuickGames.Tests;

/// <summary>Games that are won without a connection.</summary>
public class WinReportTests : WorldTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_prize_of_a_game_won_without_connection_comes_after_the_return(bool isNewServer)
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        // The time before counts too.
        MinigameXtHandler.RequestMinigameStart("43681");
        Run(10);
        if (isNewServer)
        {
            ContinueServer();
            Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        }
        else
            LoseConnection();
        // The report is sent while there is no connection, so the likes can't come before the
        // player has returned. Hence the long wait.
        WinReport.Send("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0).FireAndForget();
        Until(() => UserManager.Me!.Likes == before + 9, 60);
    }

    [Fact]
    public void A_report_that_is_lost_with_the_connection_is_sent_again_and_paid_once()
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        MinigameXtHandler.RequestMinigameStart("43681");
        Run(10);
        LoseConnection(() => WinReport.Send("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0).FireAndForget());
        Until(() => UserManager.Me!.Likes == before + 9, 60);
        MinigameXtHandler.RequestMinigameProgress("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0, 0);
        // A second payment would need time to arrive, so the likes are compared after a pause and
        // not at once.
        Run(15);
        Assert.Equal(before + 9, UserManager.Me!.Likes);
    }

    [Fact]
    public void A_prize_whose_message_was_lost_is_told_again_but_not_paid_twice()
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        MinigameXtHandler.RequestMinigameStart("43681");
        Run(10);
        OnServer(() =>
        {
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            // The server pays and ends the session in the same step, so the client has to ask for
            // the result after its return.
            Part<GamePrizes>().Pay(player, new MinigameProgressRequest("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0, 0));
            player.Session.End("Test");
        });
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        List<int> told = [];
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => told.Add(prize.ItemCount));
        for (int i = 0; i < 2; i++)
            MinigameXtHandler.RequestMinigameProgress("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0, 0);
        Until(() => told.Count == 2, what: "both answers");
        // The first request gets the 9 likes told again, the second one is answered as not
        // counted.
        Assert.Equal([9, MinigamePrizeMessage.NotCounted], told);
        Until(() => UserManager.Me!.Likes == before + 9, what: "the likes");
    }
}
