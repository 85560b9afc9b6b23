/// <summary>Music and sounds of the parlor.</summary>
public class ParlorAudio : GameAudio<ParlorAudio>
{
    /// <summary>
    /// Each field starts with an info of its own, so a sound that was never set up still gives the
    /// selectors below an object instead of null.
    /// </summary>
    public TamselAudioInfo parlorGameMusic = new();
    public TamselAudioInfo parlorGameSelection = new();
    public TamselAudioInfo stingerWin = new();
    public TamselAudioInfo stingerFail = new();
    public TamselAudioInfo boardRollout = new();
    public TamselAudioInfo boardRollUp = new();
    public TamselAudioInfo likesCounter = new();
    public TamselAudioInfo crystalsZipping = new();

    public static void PlayMusic_ParlorGameMusic(bool inPlay) => Switch(static audio => audio.parlorGameMusic, inPlay);
    public static void PlayMusic_ParlorGameSelection(bool inPlay) => Switch(static audio => audio.parlorGameSelection, inPlay);
    /// <summary>
    /// The stingers and effects are only set off; there is no call here to stop them.
    /// </summary>
    public static void PlayStingerWin() => Play(static audio => audio.stingerWin);
    public static void PlayStingerFail() => Play(static audio => audio.stingerFail);
    public static void PlayBoardRollout() => Play(static audio => audio.boardRollout);
    public static void PlayBoardRollUp() => Play(static audio => audio.boardRollUp);
    public static void PlayLikesCounter() => Play(static audio => audio.likesCounter);
    public static void PlayCrystalsZipping() => Play(static audio => audio.crystalsZipping);

    /// <summary>
    /// Passes on only the sound it is given: true plays it, false stops it. To end the selection
    /// music, a caller passes false to that music's own method.
    /// </summary>
    private static void Switch(Func<ParlorAudio, TamselAudioInfo> sound, bool plays)
    {
        if (plays)
            Play(sound);
        else
            Stop(sound);
    }
}
