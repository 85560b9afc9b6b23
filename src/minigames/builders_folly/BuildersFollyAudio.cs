/// <summary>Music and sounds of the builders' yard. Without this component in the scene, all calls are silent.</summary>
public class BuildersFollyAudio : GameAudio<BuildersFollyAudio>
{
    /// <summary>The parameter that speeds up the music of a run: 0 for the normal speed, 1 for the fast one.</summary>
    private const string Pitch = "Pitch";

    /// <summary>
    /// The three pieces of music are switched on and off through PlayMusic, which remembers in
    /// _music which of them are on. Each field starts with an info of its own, so the selectors
    /// below have something to return before any settings are made.
    /// </summary>
    public TamselAudioInfo splashMusic = new();
    /// <summary>
    /// Of the three, only this one gets the tempo parameter, see SetTempo.
    /// </summary>
    public TamselAudioInfo musicPlay = new();
    public TamselAudioInfo musicSetup = new();
    /// <summary>
    /// From here on, each sound is started by its own Play method. None of them enters _music, so
    /// there is no call here that switches one off again.
    /// </summary>
    public TamselAudioInfo deliverBoxGears = new();
    public TamselAudioInfo stationDyeCooking = new();
    public TamselAudioInfo stationBuildHammer = new();
    public TamselAudioInfo stationKiln = new();
    public TamselAudioInfo stationCutSaw = new();
    public TamselAudioInfo stationSew = new();
    public TamselAudioInfo stingerDelivered01 = new();
    public TamselAudioInfo stingerDelivered02 = new();
    public TamselAudioInfo stationRemovedDeselect = new();
    public TamselAudioInfo buttonStationSelect = new();
    public TamselAudioInfo stationPlaced = new();
    public TamselAudioInfo buttonClear = new();
    public TamselAudioInfo tilePlaced = new();
    public TamselAudioInfo buttonBroom = new();
    public TamselAudioInfo buttonForward = new();
    public TamselAudioInfo buttonNormal = new();
    public TamselAudioInfo stingerChooseReward = new();
    public TamselAudioInfo buttonReset = new();
    public TamselAudioInfo buttonNext = new();
    public TamselAudioInfo buttonStartPlay = new();
    public TamselAudioInfo buttonOk = new();
    public TamselAudioInfo buttonExit = new();
    public TamselAudioInfo stationRotate = new();
    public TamselAudioInfo tutorialButton = new();
    public TamselAudioInfo clearBoard = new();
    public TamselAudioInfo restartStinger = new();
    public TamselAudioInfo ButtonCancel = new();
    public TamselAudioInfo levelSelect = new();
    public TamselAudioInfo materialWiggle = new();
    public TamselAudioInfo vazozorSparkle = new();
    public TamselAudioInfo vazozorSteps = new();
    public TamselAudioInfo tapToContinue = new();
    public TamselAudioInfo vazozorSpawn = new();

    /// <summary>
    /// The pieces that were switched on and not yet off. It belongs to the component, so a new
    /// component begins with an empty set.
    /// </summary>
    private readonly HashSet<TamselAudioInfo> _music = [];

    /// <summary>
    /// Switching one piece on leaves the others as they are. Whoever changes from splash to setup
    /// or game music has to switch the former piece off as well.
    /// </summary>
    public static void PlayMusic_Splash(bool on) => PlayMusic(static audio => audio.splashMusic, on);

    public static void PlayMusic_Setup(bool on) => PlayMusic(static audio => audio.musicSetup, on);

    public static void PlayMusic_Game(bool on)
    {
        // The tempo goes back to normal only when the music really starts. If the player has
        // chosen the fast speed and this is called with true again, PlayMusic returns false and
        // the music stays fast.
        if (PlayMusic(static audio => audio.musicPlay, on) && on)
            SetTempo(0);
    }

    /// <returns>False if the music already plays, or doesn't play anyway.</returns>
    private static bool PlayMusic(Func<BuildersFollyAudio, TamselAudioInfo> music, bool on)
    {
        // Add and Remove test and change the set in one step. Switched on twice, the first Add
        // returns true and the music plays, the second returns false and nothing starts over it.
        // Switching off what isn't on ends here too, as Remove finds nothing. Without a component
        // the set isn't touched.
        if (Instance.OrNull() is not { } audio || !(on ? audio._music.Add(music(audio)) : audio._music.Remove(music(audio))))
            return false;
        if (on)
            Play(music);
        else
            Stop(music);
        // True means that the state has changed, in either direction. Callers that care only about
        // a start must also check the argument.
        return true;
    }

    /// <summary>
    /// Sets the parameter whether or not musicPlay is in _music.
    /// </summary>
    private static void SetTempo(float tempo)
    {
        if (Instance.OrNull() is { } audio)
            audio.musicPlay.SetParameter(audio.SceneObject, new ParamRef { Name = Pitch, Value = tempo });
    }

    /// <summary>
    /// The fast tempo lasts until PlayButtonNormal is called or the game music is started anew.
    /// </summary>
    public static void PlayButtonForward()
    {
        Play(static audio => audio.buttonForward);
        SetTempo(1);
    }

    public static void PlayButtonNormal()
    {
        Play(static audio => audio.buttonNormal);
        SetTempo(0);
    }

    /// <summary>
    /// These methods are static and have no component at hand, so they pass a selector that picks
    /// the field once there is one. Unlike music, a repeated call isn't held back.
    /// </summary>
    public static void PlayDeliverBoxGears() => Play(static audio => audio.deliverBoxGears);
    public static void PlayStationDyeCooking() => Play(static audio => audio.stationDyeCooking);
    public static void PlayStationBuildHammer() => Play(static audio => audio.stationBuildHammer);
    public static void PlayStationKiln() => Play(static audio => audio.stationKiln);
    public static void PlayStationCutSaw() => Play(static audio => audio.stationCutSaw);
    public static void PlayStationSew() => Play(static audio => audio.stationSew);
    public static void PlayStingerDelivered01() => Play(static audio => audio.stingerDelivered01);
    public static void PlayStingerDelivered02() => Play(static audio => audio.stingerDelivered02);
    public static void PlayStationRemovedDeselect() => Play(static audio => audio.stationRemovedDeselect);
    public static void PlayButtonStationSelect() => Play(static audio => audio.buttonStationSelect);
    public static void PlayStationPlaced() => Play(static audio => audio.stationPlaced);
    /// <summary>
    /// The sound of the button only. PlayClearBoard has a separate one, and neither triggers the
    /// other.
    /// </summary>
    public static void PlayButtonClear() => Play(static audio => audio.buttonClear);
    public static void PlayTilePlaced() => Play(static audio => audio.tilePlaced);
    public static void PlayButtonBroom() => Play(static audio => audio.buttonBroom);
    public static void PlayStingerChooseReward() => Play(static audio => audio.stingerChooseReward);
    public static void PlayButtonReset() => Play(static audio => audio.buttonReset);
    public static void PlayButtonNext() => Play(static audio => audio.buttonNext);
    public static void PlayButtonStartPlay() => Play(static audio => audio.buttonStartPlay);
    public static void PlayButtonOk() => Play(static audio => audio.buttonOk);
    public static void PlayButtonExit() => Play(static audio => audio.buttonExit);
    public static void PlayStationRotate() => Play(static audio => audio.stationRotate);
    public static void PlayTutorialButton() => Play(static audio => audio.tutorialButton);
    public static void PlayClearBoard() => Play(static audio => audio.clearBoard);
    public static void PlayRestartStinger() => Play(static audio => audio.restartStinger);
    public static void PlayButtonCancel() => Play(static audio => audio.ButtonCancel);
    public static void PlayLevelSelect() => Play(static audio => audio.levelSelect);
    public static void PlayMaterialWiggle() => Play(static audio => audio.materialWiggle);
    public static void PlayVazozorSparkle() => Play(static audio => audio.vazozorSparkle);
    public static void PlayVazozorSteps() => Play(static audio => audio.vazozorSteps);
    public static void PlayTapToContinue() => Play(static audio => audio.tapToContinue);
    public static void PlayVazozorSpawn() => Play(static audio => audio.vazozorSpawn);
}
