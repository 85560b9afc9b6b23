/*
 * Checks that a bridge listens to TempWorldEvent and reacts only to a complete result of its own
 * game. A win starts the animation at once and the sparkle after its delay; a loss stops and hides
 * both.
 */
using static QuickGamesBase.EQuickGamesResults;

namespace Tamsel.QuickGames.Tests;

/// <summary>Objects in a level that react to the result of a small game.</summary>
public class BridgeTests : GameTest
{
    [Fact]
    public void A_bridge_rises_for_its_own_game_only()
    {
        StartGame();
        var river = new SceneObject("River").Add<RiverCrossController>();
        river.SceneObject.SetActive(false); // it isn't played here
        var sparkle = new SceneObject("Sparkle");
        var bridge = new SceneObject("Bridge");
        // The clip doesn't play by itself, so a playing animation proves that the event arrived.
        var animation = bridge.Add<ClipAnimation>(it => (it.Default, it.PlayOnEnable) = (new AnimationClip { Length = 10 }, false));
        bridge.Add<WorldEvent_Bridge>(it => (it.bridgeFx, it.bridgeFxDelay) = (sparkle, 0.5f));
        Frames(2);

        // Each of these differs from the right event in one thing: the result, the number, the
        // sender, or one value too few or too many.
        foreach (object[] other in new object[][] { [0, river, SURVIVING], [-1, river, WIN], [7, river, WIN], [0, "river", WIN], [0, river],
            [0, river, WIN, 1] })
            TempWorldEvent.SendEvent(other);
        Assert.False(animation.IsPlaying);

        TempWorldEvent.SendEvent(0, river, WIN);
        Assert.Equal((true, false), (animation.IsPlaying, sparkle.Active));
        Run(0.6f);
        Assert.True(sparkle.Active);
        TempWorldEvent.SendEvent(0, river, LOSE);
        Assert.Equal((false, false), (animation.IsPlaying, sparkle.Active));
    }
}
