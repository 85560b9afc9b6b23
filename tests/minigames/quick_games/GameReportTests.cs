/*
 * Plays minigames on a client with a running server and compares the player's likes before and
 * after. The first tests report games straight through GameReport.Begin and GameReport.End and cut
 * the connection at a chosen moment: before the report, together with it, or after the server has
 * paid. The later ones start real games with Play, end them with the buttons on the screen, and
 * read likes, notifications and labels. Arrive comes first in each test because UserManager.Me is
 * needed right after it. Amounts are checked against the likes the player had on arrival, not
 * against a fixed total.
 */
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.QuickGames.Tests;

/// <summary>What games in the world bring to the player's purse, also if the connection is lost.</summary>
public class GameReportTests : WorldTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_prize_of_a_game_won_without_connection_comes_after_the_return(bool isNewServer)
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        // The time before counts too.
        GameReport.Begin("43681");
        // These ten seconds pass while the client is still connected. The game therefore begins
        // online and ends offline, and the prize depends on both parts being counted.
        Run(10);
        if (isNewServer)
        {
            ContinueServer();
            // The client must have noticed the loss before End is called. Otherwise the report
            // could go out on the old connection, and this case would no longer test a game that
            // ends offline.
            Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        }
        else
            LoseConnection();
        GameReport.End("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0);
        Until(() => UserManager.Me!.Likes == before + 9, 60);
    }

    [Fact]
    public void A_report_that_is_lost_with_the_connection_is_sent_again_and_paid_once()
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        GameReport.Begin("43681");
        Run(10);
        // End runs as part of the loss, so the client reports at the moment the connection breaks.
        // The test above reports only after the loss.
        LoseConnection(() => GameReport.End("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0));
        Until(() => UserManager.Me!.Likes == before + 9, 60);
        // Reports the same win once more past GameReport and without a new Begin. The likes are
        // right already, so the 15 seconds are needed to let a second payment show up before the
        // last check.
        MinigameXtHandler.RequestMinigameProgress("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0, 0);
        Run(15);
        Assert.Equal(before + 9, UserManager.Me!.Likes);
    }

    [Fact]
    public void A_win_that_is_lost_with_the_connection_counts_although_the_player_has_begun_again()
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        Begin();
        Run(45);
        // The end of the first game and the begin of the second both fall into the loss. The
        // report of the first must survive although the client is already in another game.
        LoseConnection(() =>
        {
            End();
            Begin();
        });
        Until(() => UserManager.Me!.Likes == before + 18, 60, "the first prize");
        Run(45);
        End();
        // Each win brings 18 likes, so the second one must lead to 36 more than at the start. A
        // total that stays at 18 would mean that one of the two games was swallowed.
        Until(() => UserManager.Me!.Likes == before + 36, 60, "the second prize");

        static void Begin() => GameReport.Begin(TobogganRules.Level);
        // The 45,000 milliseconds match the Run(45) between begin and end. Change them together.
        static void End() => GameReport.End(TobogganRules.Level, 0, 45_000, TobogganRules.RequiredHits);
    }

    /// <param name="isStored">False if the disk was full when the prize should have been stored.</param>
    [Theory, InlineData(true), InlineData(false)]
    public void A_prize_whose_message_was_lost_is_told_again_and_paid_once(bool isStored)
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        GameReport.Begin("43681");
        Run(10);
        // Paying and ending the session happen in one step on the server, so that the client loses
        // the connection around the message about its prize. The exception is thrown only after
        // both, and is caught here so that the test can go on.
        var failure = Record.Exception(() => OnServer(() =>
        {
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            // Reads the start of the game that the server holds for this player. The begin must
            // have arrived by now, for which the ten seconds above leave time.
            Part<GamePrizes>().Pay(player, new("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0, 0, player.Game!.Value.Start.Own));
            player.Session.End("Test");
            if (!isStored)
                throw new IOException("The disk is full.");
        }));
        Assert.Equal(isStored, failure is null);
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        List<int> told = [];
        // Listens only after the loss, so that the list holds nothing but what is told after the
        // return.
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => told.Add(prize.ItemCount));
        GameReport.End("43681", (int)QuickGamesBase.EQuickGameRewardTier.GOLD, 0);
        Until(() => told.Count > 0, 60, "the answer");
        // Leaves time for a second message, which would make the list longer than the one expected
        // 9.
        Run(5);
        Assert.Equal([9], told);
        Assert.Equal(before + 9, UserManager.Me!.Likes);
    }

    /// <summary>
    /// Adds to what the day has counted so far and doesn't replace it. Prizes won earlier in a test
    /// stay on top of the given worth.
    /// </summary>
    private void FillDay(int worth) => OnServer(() => Part<DailyCounts>().Add(UserManager.Me!.UUID, "worthOfGames", worth));

    /// <summary>
    /// Returns only when the game is being played. The callback hands over the game once it is
    /// made, and PlayButton is pressed only when buttons accept clicks. The cast fails if the id
    /// belongs to another kind of game than T.
    /// </summary>
    private T Play<T>(string game) where T : QuickGamesBase
    {
        T? started = null;
        QuickGamesBase.Start(game, new SceneObject("Sign"), pays: true, made => started = (T)made);
        Until(() => started.Exists() && KxButton.AcceptsClicks);
        Press("PlayButton");
        Until(() => started!.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING);
        return started!;
    }

    /// <summary>
    /// The two values lie on both sides of the daily limit: with 449 there is still one like to
    /// win, with 450 there is none.
    /// </summary>
    [Theory, InlineData(449, "For more likes"), InlineData(450, "Points")]
    public void Games_promise_more_likes_only_as_long_as_there_are_some_today(int worth, string expected)
    {
        Arrive();
        FillDay(worth);
        var moles = Play<WhackAMole>("61669");
        Run(1);
        var frame = Objects.All<QuickGamesHUD>().Single();
        // The title passed in is the same in both cases, so "For more likes" can only come from
        // the frame itself.
        frame.SetPoints("Points", 12, 10, 20, 30);
        Assert.Contains(moles.SceneObject.GetAllInChildren<KxTextLabel>(), label => label.Text == expected);
    }

    [Fact]
    public void Players_get_what_was_counted_before_their_eyes()
    {
        Arrive();
        int before = UserManager.Me!.Likes;
        // Whoever leaves the pit keeps the embers.
        var pit = Play<Digging>("61605");
        Run(1);
        // One cell with 3 embers and one with 1 make the 4 likes expected below.
        foreach (int embers in new[] { 3, 1 })
            pit.Collect(pit.SceneObject.GetAllInChildren<DiggingCellController>().Find(cell => cell.EmberValue == embers)!);
        Press("CloseGameButton");
        Until(() => UserManager.Me!.Likes == before + 4, what: "the embers of the pit");
        Until(() => !pit.Exists());

        // Whoever goes away early keeps the fish, and reads what they have become.
        var pond = Play<CatchTheFish>("64407");
        var visitor = QuickGamePlayer.All.Single(static player => player.Name == nameof(CatchTheFish));
        Until(() =>
        {
            visitor.Play(pond, true);
            return pond.rareFishHit;
        }, 30);
        visitor.Hold();
        // The rare fish is among those caught but is told separately. With 5 caught, the player
        // reads of 4 berries and 1 feather.
        int fish = pond.fishCaught - 1;
        List<(string?, int?)> told = [];
        CoreMessageManager.AddListener<NotificationSentMessage>(news => told.Add((news.notification.baseDef?.defName, news.notification.quantity)));
        Press("CloseGameButton");
        Until(() => told.Count == 2, what: "the notifications");
        Assert.Equal([("Ingredient_Berries", fish), ("Ingredient_Feather", 1)], told);
        Until(() => !pond.Exists());

        // Eight pairs bring 1 to 8 embers, and a win one like more.
        var pairs = Play<FindMatch>("61614");
        var player = QuickGamePlayer.All.Single(static player => player.Name == nameof(FindMatch));
        Until(() =>
        {
            // The game can leave PLAYING between two rounds of this loop, so the state is checked
            // before each move.
            if (pairs.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING)
                player.Play(pairs, true);
            return pairs.QuickGamesState == QuickGamesBase.EQuickGamesState.RESULTS;
        }, 120);
        player.Hold();
        // 1 + 2 + ... + 8 is 36, and the win makes it 37. The 4 are from the pit; the fish have
        // brought no likes.
        Until(() => UserManager.Me!.Likes == before + 4 + 37, what: "the embers of the pairs");
        Until(() => pairs.SceneObject.GetAllInChildren<KxTextLabel>().Exists(static label => label.Text == "+37"), what: "the number of likes");
        Press("DoneButton");
        Until(() => !pairs.Exists());

        // The moles can be stopped as soon as there are ten points, and then the game is won.
        var moles = Play<WhackAMole>("61669");
        Run(2.6f);
        while (moles.score < moles.scoreToWin)
        {
            // Clicks every hole once per frame and looks at the score in between, so the game is
            // closed right after the frame that reached the score to win.
            moles.SceneObject.GetAllInChildren<WhackAMoleHoleController>().ForEach(static hole => hole.ContentsClicked());
            Frames(1);
        }
        Press("CloseGameButton");
        Until(() => UserManager.Me!.Likes >= before + 4 + 37 + 6, what: "the prize for the moles");
        Until(() => Hand.Press("DoneButton"));
        Until(() => !moles.Exists());

        // On one day, nobody gets more than that, and players hear it.
        FillDay(450);
        // The day is full before the pit is opened, and an ember is collected so that there is a
        // prize to refuse.
        pit = Play<Digging>("61605");
        Run(1);
        pit.Collect(pit.SceneObject.GetAllInChildren<DiggingCellController>().Find(static cell => cell.EmberValue == 3)!);
        string news = "";
        CoreMessageManager.AddListener<NotificationSentMessage>(message => news = message.notification.Text);
        Press("CloseGameButton");
        Until(() => news == "That's all there is to win today. Playing on is free.", what: "the end of today's prizes");
    }
}
