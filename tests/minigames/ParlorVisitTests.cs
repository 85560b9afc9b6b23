namespace Tamsel.Minigames.Tests;

/// <summary>Players in the parlor who change their mind.</summary>
public class ParlorVisitTests : WorldTest
{
    private const string Parlor = "55000";

    private static ParlorManager Room => ParlorManager.instance!;

    private void Enter()
    {
        Arrive();
        MinigameXtHandler.RequestJoin(Parlor);
        Until(() => ParlorManager.instance.Exists() && Room.uiManager.selectGameScreen.Active && !CoreLoadingManager.ProgressScreenIsVisible, 60);
    }

    /// <summary>Presses a button of a panel that may still be opening.</summary>
    private void Choose(string button)
    {
        Run(0.5f);
        Press(button);
    }

    private void Bet(int game)
    {
        // The player knows the rules.
        Room.HasSeenTutorial(Room.parlorGames[game].gameName);
        Choose($"game{game}");
        Choose("SitDownButton");
        Until(() => Room.maxWager > 0);
        Choose("PlaceBetButton");
        Until(() => Room.ParlorState == ParlorManager.EParlorState.PlayGame);
    }

    [Fact]
    public void No_game_begins_when_the_player_has_left_the_table()
    {
        Enter();
        var duel = (QueensDuelGame)Room.parlorGames[0];
        for (int game = 0; game < Room.parlorGames.Length; game++)
        {
            Bet(game);
            // Quicker than any mouse: the game has not begun yet.
            Room.uiManager.BtnClicked_Parlor_X();
            Room.uiManager.BtnClicked_ExitGame(true);
            Run(2);
            Assert.Equal((false, false), (Room.parlorGames[game].SceneObject.Active, duel.uiManager.gameHUD.ActiveSelf));
            Choose("StayButton");
        }
        Bet(0);
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        Assert.True(duel.uiManager.gameHUD.Active);
    }
}
