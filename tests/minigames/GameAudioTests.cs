namespace Tamsel.Minigames.Tests;

/// <summary>The sounds of small games.</summary>
public class GameAudioTests : GameTest
{
    [Fact]
    public void Equal_sounds_of_the_same_moment_are_heard_once()
    {
        StartGame();
        new SceneObject("Sounds").Add<RunesAudio>(static audio => audio.runeIconRestore = new TamselAudioInfo("event:/World/Sparkle"));
        // The first one loads the sounds.
        RunesAudio.PlayRuneIconRestore();
        Until(static () => AudioSystem.Usage.Instances > 0);
        Until(static () => AudioSystem.Usage.Instances == 0);
        for (int i = 0; i < 12; i++)
            RunesAudio.PlayRuneIconRestore();
        Frames(2);
        Assert.Equal(1, AudioSystem.Usage.Instances);

        // The first lesson stops the time of the game.
        Clock.TimeScale = 0;
        Run(0.1f);
        RunesAudio.PlayRuneIconRestore();
        Frames(2);
        Assert.Equal(2, AudioSystem.Usage.Instances);
    }
}
