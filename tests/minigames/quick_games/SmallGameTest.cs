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
}
