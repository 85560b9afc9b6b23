using static QuickGamesBase;

namespace Tamsel.QuickGames.Tests;

/// <summary>Base of the tests that play a single small game.</summary>
public abstract class SmallGameTest : GameTest
{
    /// <summary>Loads a game and leads it to its first moment of play.</summary>
    protected T Start<T>(string bundle) where T : QuickGamesBase
    {
        StartGame();
        T? game = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>($"Minigames/{bundle}", null, null, true, copy => game = copy.Get<T>());
        Until(() => game.Exists());
        Press("PlayButton");
        Until(() => game!.QuickGamesState == EQuickGamesState.PLAYING);
        return game!;
    }

    /// <summary>Starts a game as a child of something in the world, as a sign does.</summary>
    /// <param name="gameDefId">The id of the game's definition.</param>
    protected T StartAtSign<T>(string gameDefId) where T : QuickGamesBase
    {
        var sign = new SceneObject("Sign");
        (sign.Transform.Position, sign.Transform.Angles) = (new Vector3(20, 1, -3), new Vector3(0, -100, 0));
        T? game = null;
        QuickGamesBase.Start(gameDefId, sign, pays: true, started => game = (T)started);
        Until(() => game.Exists());
        // The game would offer another round. These tests need only one.
        game!.PlayAgain = null;
        return game;
    }
}
