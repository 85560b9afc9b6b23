/*
 * Follows a player from the offer window through the loading screen into a minigame's room and
 * back to the island. Most steps are started with a button and then awaited with Until, because
 * windows, rooms and answers of the server take several frames. The last two tests skip the window
 * and call MinigameXtHandler directly, once to ask for levels that must be refused and once to
 * hand it prize messages built by hand.
 */
namespace Tamsel.QuickGames.Tests;

/// <summary>How players get into a minigame and back.</summary>
public class JoiningTests : WorldTest
{
    private const string MindTheGaps = "49620";

    [Fact]
    public void Whoever_accepts_the_offer_plays_and_comes_back()
    {
        Arrive();
        // The graph starts only when asked, so nothing is offered before StartGraph is called.
        var sign = new SceneObject("Sign").Add<GraphOwner>(owner =>
            (owner.StartsWhen, owner.Steps) = (GraphStart.Asked, new NetworkMinigameJoinRequest { levelDefId = MindTheGaps }));
        sign.StartGraph();
        Until(() => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        Press("PlayButton");
        // New players first see how to play.
        Until(() => QuickGameRoom.instance.Exists() && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        // The room is loaded, but holds no game yet. It appears only after both pages have been
        // left with NextButton.
        Assert.False(QuickGamesBase.instance.Exists());
        Press("NextButton");
        Run(0.5f);
        Press("NextButton");
        Until(() => QuickGameRoom.instance.Exists() && QuickGamesBase.instance.Exists() && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        Assert.Equal(MindTheGaps, RoomManager.instance!.CurrentLevelDefID);
        Until(() => HideHUDCommand.Hidden);
        // Kept to compare after the return: the player must find the very same game, not one that
        // was loaded anew.
        var game = QuickGamesBase.instance;
        LoseConnection();
        UntilReturned();
        Run(1);
        Assert.Same(game, QuickGamesBase.instance);

        // A button ignores clicks right after another one.
        Run(0.5f);
        Press("CloseGameButton");
        UntilIn(Island);
        Assert.False(HideHUDCommand.Hidden);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(26)]
    public void Nobody_begins_something_else_while_the_server_has_not_answered(float held)
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // The address must lead to the slow line before Arrive connects, or holding the line would
        // have no effect.
        Tamsel.Protocol.ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        int loads = 0;
        // Counts joins but not returns, so that coming back after a lost connection isn't taken
        // for a second game.
        CoreMessageManager.AddListener<RoomJoinSuccessMessage>(message => loads += message.IsReturn ? 0 : 1);
        UI_Window_CasualGameConfirmation.OpenWindow(BaseDef.GetDef(MindTheGaps));
        Until(() => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        // Held before the click, so that the answer to the join can't come before the line is
        // released.
        line.IsHeld = true;
        Press("PlayButton");
        Run(held);
        Assert.True(CoreLoadingManager.ProgressScreenIsVisible);
        line.IsHeld = false;
        Until(() => !CoreLoadingManager.ProgressScreenIsVisible && QuickGameRoom.instance.Exists(), 60, "the game");
        // Gives a second join or an error window time to appear before both are ruled out.
        Run(3);
        Assert.Equal(1, loads);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_OkErrorPopup)));
    }

    [Theory]
    [InlineData("820")]
    [InlineData("nonsense")]
    public void The_server_refuses_levels_that_are_no_game(string level)
    {
        Arrive();
        MinigameXtHandler.RequestJoin(level);
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true });
        // Both levels lead to the same error, and the player stays on the island.
        ExpectErrors("MinigameJoinError: df - This game can't be played right now. Try again in a moment.");
        Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);
    }

    [Fact]
    public void A_prize_is_given_or_only_chosen()
    {
        StartGame();
        var heard = new List<string>();
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => heard.Add($"given {prize.ItemDefId} {prize.ItemCount}"));
        CoreMessageManager.AddListener<MinigamePrizeSelected>(prize => heard.Add($"chosen {prize.PrizeIndex1} {prize.PrizeIndex2}"));
        foreach (string given in new[] { "1", "0" })
        {
            // The field after the count decides: with "1" the handler tells of item 42155 twice
            // over, with "0" it passes on only the indexes 3 and 4.
            var received = new XtReader(["mpz", "7", "42155", "2", given, "3", "4"], XtReader.FirstField);
            MinigameXtHandler.HandleMinigamePrizeMessage(new MinigamePrizeMessage(received));
        }
        Assert.Equal(["given 42155 2", "chosen 3 4"], heard);
    }
}
