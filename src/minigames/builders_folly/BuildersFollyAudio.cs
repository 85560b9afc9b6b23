/// <summary>Music and sounds of the builders' yard. Without this component in the scene, all calls are silent.</summary>
public class BuildersFollyAudio : GameAudio<BuildersFollyAudio>
{
    /// <summary>The parameter that speeds up the music of a run: 0 for the normal speed, 1 for the fast one.</summary>
    private const string Pitch = "Pitch";

    /// <summary>Workers often do the same thing in the same moment. A sound is not played again within so many seconds.</summary>
    private const double ShortestPause = 0.06;

    public TamselAudioInfo splashMusic = new();
    public TamselAudioInfo musicPlay = new();
    public TamselAudioInfo musicSetup = new();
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

    private readonly Dictionary<TamselAudioInfo, double> _lastPlayed = [];
    private readonly HashSet<TamselAudioInfo> _music = [];

    public static void PlayMusic_Splash(bool on) => PlayMusic(static audio => audio.splashMusic, on);

    public static void PlayMusic_Setup(bool on) => PlayMusic(static audio => audio.musicSetup, on);

    public static void PlayMusic_Game(bool on)
    {
        if (PlayMusic(static audio => audio.musicPlay, on) && on)
            SetTempo(0);
    }

    /// <returns>False if the music already plays, or doesn't play anyway.</returns>
    private static bool PlayMusic(Func<BuildersFollyAudio, TamselAudioInfo> music, bool on)
    {
        if (Instance.OrNull() is not { } audio || !(on ? audio._music.Add(music(audio)) : audio._music.Remove(music(audio))))
            return false;
        if (on)
            Play(music);
        else
            Stop(music);
        return true;
    }

    private static void SetTempo(float tempo)
    {
        if (Instance.OrNull() is { } audio)
            audio.musicPlay.SetParameter(audio.SceneObject, new ParamRef { Name = Pitch, Value = tempo });
    }

    public static void PlayButtonForward()
    {
        PlayOnce(static audio => audio.buttonForward);
        SetTempo(1);
    }

    public static void PlayButtonNormal()
    {
        PlayOnce(static audio => audio.buttonNormal);
        SetTempo(0);
    }

    public static void PlayDeliverBoxGears() => PlayOnce(static audio => audio.deliverBoxGears);
    public static void PlayStationDyeCooking() => PlayOnce(static audio => audio.stationDyeCooking);
    public static void PlayStationBuildHammer() => PlayOnce(static audio => audio.stationBuildHammer);
    public static void PlayStationKiln() => PlayOnce(static audio => audio.stationKiln);
    public static void PlayStationCutSaw() => PlayOnce(static audio => audio.stationCutSaw);
    public static void PlayStationSew() => PlayOnce(static audio => audio.stationSew);
    public static void PlayStingerDelivered01() => PlayOnce(static audio => audio.stingerDelivered01);
    public static void PlayStingerDelivered02() => PlayOnce(static audio => audio.stingerDelivered02);
    public static void PlayStationRemovedDeselect() => PlayOnce(static audio => audio.stationRemovedDeselect);
    public static void PlayButtonStationSelect() => PlayOnce(static audio => audio.buttonStationSelect);
    public static void PlayStationPlaced() => PlayOnce(static audio => audio.stationPlaced);
    public static void PlayButtonClear() => PlayOnce(static audio => audio.buttonClear);
    public static void PlayTilePlaced() => PlayOnce(static audio => audio.tilePlaced);
    public static void PlayButtonBroom() => PlayOnce(static audio => audio.buttonBroom);
    public static void PlayStingerChooseReward() => PlayOnce(static audio => audio.stingerChooseReward);
    public static void PlayButtonReset() => PlayOnce(static audio => audio.buttonReset);
    public static void PlayButtonNext() => PlayOnce(static audio => audio.buttonNext);
    public static void PlayButtonStartPlay() => PlayOnce(static audio => audio.buttonStartPlay);
    public static void PlayButtonOk() => PlayOnce(static audio => audio.buttonOk);
    public static void PlayButtonExit() => PlayOnce(static audio => audio.buttonExit);
    public static void PlayStationRotate() => PlayOnce(static audio => audio.stationRotate);
    public static void PlayTutorialButton() => PlayOnce(static audio => audio.tutorialButton);
    public static void PlayClearBoard() => PlayOnce(static audio => audio.clearBoard);
    public static void PlayRestartStinger() => PlayOnce(static audio => audio.restartStinger);
    public static void PlayButtonCancel() => PlayOnce(static audio => audio.ButtonCancel);
    public static void PlayLevelSelect() => PlayOnce(static audio => audio.levelSelect);
    public static void PlayMaterialWiggle() => PlayOnce(static audio => audio.materialWiggle);
    public static void PlayVazozorSparkle() => PlayOnce(static audio => audio.vazozorSparkle);
    public static void PlayVazozorSteps() => PlayOnce(static audio => audio.vazozorSteps);
    public static void PlayTapToContinue() => PlayOnce(static audio => audio.tapToContinue);
    public static void PlayVazozorSpawn() => PlayOnce(static audio => audio.vazozorSpawn);

    private static void PlayOnce(Func<BuildersFollyAudio, TamselAudioInfo> sound)
    {
        if (Instance.OrNull() is not { } audio)
            return;
        var info = sound(audio);
        if (audio._lastPlayed.TryGetValue(info, out double last) && Clock.Time - last < ShortestPause)
            return;
        audio._lastPlayed[info] = Clock.Time;
        info.Play(audio.SceneObject);
    }
}
