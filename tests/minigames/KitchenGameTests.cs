namespace Tamsel.Minigames.Tests;

/// <summary>The beetle kitchen as a player meets it, with the real scene and the real server.</summary>
public class KitchenGameTests : WorldTest
{
    private const string Kitchen = "57600";

    private static CodeBreakerGame Game => CodeBreakerGame.instance!;

    private void StartRecipe(int index)
    {
        Arrive();
        MinigameXtHandler.RequestJoin(Kitchen);
        Until(() => CodeBreakerGame.instance.OrNull() is { gameData: not null }, 60, "the kitchen");
        Until(() => !CoreLoadingManager.ProgressScreenIsVisible);
        Game.HasSeenTutorial = true;
        Until(() => Game.HasSeenTutorial);
        Press("StartButton");
        Game.SendGameCommandStartLevel(index);
        Until(() => Game.LevelRunning, what: "the recipe");
    }

    /// <summary>Loads each beetle with what is at the bottom of the wheel, and mixes.</summary>
    private void Mix()
    {
        for (int i = 0; i < Game.beetleController!.Beetles.Count; i++)
        {
            Game.ingredientWheel!.OnIngredientDrop();
            Run(0.7f);
        }
        Game.beetleController!.OnMixIngredients();
    }

    [Fact]
    public void An_answer_that_is_lost_with_the_connection_comes_after_the_return()
    {
        StartRecipe(0);
        Mix();
        // The beetles still throw when the connection ends, so the guess is lost with it.
        Run(0.2f);
        LoseConnection();
        Run(1);
        UntilReturned();
        Until(() => Game.TryCount == 1, what: "the answer");
        Until(() => !Game.ui!.dialogPopup!.hiding, what: "the host's line");
        Run(0.6f);
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
        Until(() => Game.ui!.mixButton.Active, what: "the next try");
        Assert.Equal(1, Game.TryCount);
    }
}
