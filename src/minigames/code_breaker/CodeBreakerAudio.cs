/// <summary>Music and sounds of the code breaker. Without this component in the scene, all calls are silent.</summary>
public class CodeBreakerAudio : GameAudio<CodeBreakerAudio>
{
    /// <summary>Many ingredients of a colour land at once, and only the first is heard.</summary>
    private const double ShortestPause = 0.1;

    public TamselAudioInfo gameMusic = new();
    public TamselAudioInfo splashMusic = new();
    public TamselAudioInfo redCollision = new();
    public TamselAudioInfo blueCollision = new();
    public TamselAudioInfo yellowCollision = new();
    public TamselAudioInfo greenCollision = new();
    public TamselAudioInfo orangeCollision = new();
    public TamselAudioInfo purpleCollision = new();
    public TamselAudioInfo pinkCollision = new();
    public TamselAudioInfo cyanCollision = new();
    public TamselAudioInfo scoreFillbarStarFilled = new();
    public TamselAudioInfo dropButton = new();
    public TamselAudioInfo mixButton = new();
    public TamselAudioInfo levelButtonSelected = new();
    public TamselAudioInfo uiForcedTutorialPopup = new();
    public TamselAudioInfo uiForcedTutorialContinue = new();
    public TamselAudioInfo timerTick = new();
    public TamselAudioInfo beetleMove = new();
    public TamselAudioInfo beetleWingsLP = new();
    public TamselAudioInfo beetleDiscardIngredient = new();
    public TamselAudioInfo cauldronActive = new();
    public TamselAudioInfo cauldronLP = new();
    public TamselAudioInfo ingredientWheelTap = new();
    public TamselAudioInfo ingredientWheelDragLP = new();
    public TamselAudioInfo resultsStinger = new();
    public TamselAudioInfo scrollNotesLP = new();
    public TamselAudioInfo hintCorrect = new();
    public TamselAudioInfo hintWrong = new();
    public TamselAudioInfo hintSomeCorrect = new();

    /// <summary>
    /// Clock time at which each colour was last heard. A colour that has not been played yet has no
    /// entry.
    /// </summary>
    private readonly Dictionary<CodeColor, double> _lastPlayedTimers = [];
    /// <summary>
    /// Lets callers ask for the scroll loop repeatedly while scrolling: only a change from silent
    /// to playing, or back, reaches the sound.
    /// </summary>
    private bool _playingScrollNotesLP;

    /// <summary>
    /// The one-line methods pass a selector instead of a sound, because the field belongs to the
    /// instance in the scene and can be read only once that is known.
    /// </summary>
    public static void PlayGameMusic() => Play(static audio => audio.gameMusic);
    public static void PlaySplashMusic() => Play(static audio => audio.splashMusic);
    public static void StopSplashMusic() => Stop(static audio => audio.splashMusic);
    public static void PlayScoreFillbarStarFilled() => Play(static audio => audio.scoreFillbarStarFilled);
    public static void PlayTimerTick() => Play(static audio => audio.timerTick);
    public static void PlayDropButton() => Play(static audio => audio.dropButton);
    public static void PlayMixButton() => Play(static audio => audio.mixButton);
    /// <summary>
    /// Beetles call this for flights longer than a minimum distance, and whenever a flight home
    /// begins.
    /// </summary>
    public static void PlayBeetleMove() => Play(static audio => audio.beetleMove);
    /// <summary>
    /// BeetleController starts this loop when it sets up a row, and stops it when the level is
    /// finished or the controller is destroyed.
    /// </summary>
    public static void PlayBeetleWingsLP() => Play(static audio => audio.beetleWingsLP);
    public static void StopBeetleWingsLP() => Stop(static audio => audio.beetleWingsLP);
    public static void PlayBeetleDiscardIngredient() => Play(static audio => audio.beetleDiscardIngredient);
    /// <summary>
    /// Heard when a row of beetles has been set up, and again when a mix is over.
    /// </summary>
    public static void PlayCauldronActive() => Play(static audio => audio.cauldronActive);

    [NotYetUsed("For a cauldron that can be heard while it waits.")]
    public static void PlayCauldronLP() => Play(static audio => audio.cauldronLP);

    public static void StopCauldronLP() => Stop(static audio => audio.cauldronLP);
    public static void PlayIngredientWheelTap() => Play(static audio => audio.ingredientWheelTap);
    /// <summary>
    /// Unlike the scroll loop, this one keeps no flag here, so each call is passed on to Play.
    /// </summary>
    public static void PlayIngredientWheelDragLP() => Play(static audio => audio.ingredientWheelDragLP);
    public static void StopIngredientWheelDragLP() => Stop(static audio => audio.ingredientWheelDragLP);
    public static void PlayHintCorrect() => Play(static audio => audio.hintCorrect);
    public static void PlayHintWrong() => Play(static audio => audio.hintWrong);
    public static void PlayHintSomeCorrect() => Play(static audio => audio.hintSomeCorrect);
    public static void PlayLevelButtonSelected() => Play(static audio => audio.levelButtonSelected);
    public static void PlayResultsStinger() => Play(static audio => audio.resultsStinger);
    public static void PlayUIForcedTutorialPopup() => Play(static audio => audio.uiForcedTutorialPopup);
    public static void PlayUIForcedTutorialContinue() => Play(static audio => audio.uiForcedTutorialContinue);

    public static void PlayScrollNotesLP()
    {
        // The pattern fails both when there is no instance and when the loop is already playing,
        // so one test covers the two cases.
        if (Instance.OrNull() is not { _playingScrollNotesLP: false } audio)
            return;
        audio._playingScrollNotesLP = true;
        // The sound is tied to this component's object, and StopScrollNotesLP must name the same
        // object to end it.
        audio.scrollNotesLP.Play(audio.SceneObject);
    }

    public static void StopScrollNotesLP()
    {
        // The mirror of the test above: stopping a loop that was not started does nothing.
        if (Instance.OrNull() is not { _playingScrollNotesLP: true } audio)
            return;
        audio._playingScrollNotesLP = false;
        audio.scrollNotesLP.Stop(audio.SceneObject);
    }

    /// <summary>
    /// Limits each colour on its own. If red lands at 2.00, 2.05 and 2.12 seconds, the second is
    /// skipped and the third is heard, 0.12 after the first. Blue at 2.05 is heard as well, since
    /// it has its own entry.
    /// </summary>
    public static void PlayIngredientTypeCollide(CodeColor color)
    {
        // Negative infinity stands in for a missing entry and makes the elapsed time infinite, so
        // the first hit of a colour is heard even when the clock is near zero.
        if (Instance.OrNull() is not { } audio || audio.SoundOf(color) is not { } sound
            || Clock.Time - audio._lastPlayedTimers.GetValueOrDefault(color, double.NegativeInfinity) <= ShortestPause)
            return;
        sound.Play(audio.SceneObject);
        // Stored only when a sound was played. If skipped hits counted too, a steady stream of
        // them would keep the colour silent.
        audio._lastPlayedTimers[color] = Clock.Time;
    }

    /// <summary>
    /// Colours without a sound, such as None, give null, and the caller then plays nothing and
    /// stores no time. A new colour needs its own case here to be heard.
    /// </summary>
    private TamselAudioInfo? SoundOf(CodeColor color) => color switch
    {
        CodeColor.Red => redCollision,
        CodeColor.Yellow => yellowCollision,
        CodeColor.Blue => blueCollision,
        CodeColor.Green => greenCollision,
        CodeColor.Orange => orangeCollision,
        CodeColor.Purple => purpleCollision,
        CodeColor.Cyan => cyanCollision,
        CodeColor.Pink => pinkCollision,
        _ => null,
    };
}
