/// <summary>The sounds of Zezu Roriri.</summary>
public class MoonPhasesAudio : GameAudio<MoonPhasesAudio>
{
    /// <summary>
    /// No field starts as null. The two LP sounds last as long as the tokens walk: the game starts
    /// them after the Start sounds and ends them before the Stop sounds.
    /// </summary>
    public TamselAudioInfo tilePlaced = new();
    public TamselAudioInfo tileSelected = new();
    public TamselAudioInfo tilesReturned = new();
    public TamselAudioInfo crystalTokenLP = new();
    public TamselAudioInfo crystalTokenStart = new();
    public TamselAudioInfo crystalTokenStop = new();
    public TamselAudioInfo dealerTokenLP = new();
    public TamselAudioInfo dealerTokenStart = new();
    public TamselAudioInfo dealerTokenStop = new();

    /// <summary>
    /// Callers need no instance. The lambda only tells the inherited Play which field to take from
    /// the MoonPhasesAudio it is given.
    /// </summary>
    public static void PlayTilePlaced() => Play(static audio => audio.tilePlaced);
    public static void PlayTileSelected() => Play(static audio => audio.tileSelected);
    public static void PlayTilesReturned() => Play(static audio => audio.tilesReturned);
    public static void PlayCrystalTokenStart() => Play(static audio => audio.crystalTokenStart);
    public static void PlayCrystalTokenStop() => Play(static audio => audio.crystalTokenStop);
    public static void PlayDealerTokenStart() => Play(static audio => audio.dealerTokenStart);
    public static void PlayDealerTokenStop() => Play(static audio => audio.dealerTokenStop);

    /// <summary>
    /// Needs a second call with false to end the sound. MoonPhasesGame makes it after a walk, and
    /// again on unload even if no token is walking.
    /// </summary>
    public static void PlayCrystalTokenLP(bool play)
    {
        if (play)
            Play(static audio => audio.crystalTokenLP);
        else
            Stop(static audio => audio.crystalTokenLP);
    }

    public static void PlayDealerTokenLP(bool play)
    {
        if (play)
            Play(static audio => audio.dealerTokenLP);
        else
            Stop(static audio => audio.dealerTokenLP);
    }
}
