namespace Tamsel.Minigames.Tests;

/// <summary>Games that are won without a connection.</summary>
public class WinReportTests : WorldTest
{
    [Fact]
    public void The_prize_of_a_game_won_without_connection_comes_after_the_return()
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        // The time before counts too.
        MinigameXtHandler.RequestMinigameStart("43681");
        Run(10);
        LoseConnection();
        WinReport.Send("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0).FireAndForget();
        Until(() => UserManager.Me!.Likes == before + 15, 60);
    }
}
