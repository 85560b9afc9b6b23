/// <summary>Music and sounds of the rune table.</summary>
public class RunesAudio : GameAudio<RunesAudio>
{
    /// <summary>
    /// The fields here start with a new object, so a selector returns something even where no sound
    /// has been set up.
    /// </summary>
    public TamselAudioInfo gameMusic = new();
    /// <summary>
    /// Gives way to the game music: RunesGame.StartGame stops this one before it starts the other.
    /// </summary>
    public TamselAudioInfo splashMusic = new();
    /// <summary>
    /// RunesGame.OnGameOver plays this after stopping the game music. RunesGame.ShowProgress opens
    /// the same results without asking for it.
    /// </summary>
    public TamselAudioInfo gameOverStinger = new();
    public TamselAudioInfo uiPopupStinger = new();
    public TamselAudioInfo uiButtonOK = new();
    public TamselAudioInfo uiButtonStart = new();
    public TamselAudioInfo uiButtonExit = new();
    public TamselAudioInfo uiButtonNext = new();
    /// <summary>
    /// PlayUiRewardReceived spells the word differently, so a search for one name doesn't find the
    /// other.
    /// </summary>
    public TamselAudioInfo uiRewardRecieved = new();
    public TamselAudioInfo uiForcedTutorialPopup = new();
    public TamselAudioInfo uiForcedTutorialContinue = new();
    public TamselAudioInfo bombAvailable = new();
    public TamselAudioInfo bombPickedUp = new();
    public TamselAudioInfo bombPlaced = new();
    public TamselAudioInfo runeGroupSpawned = new();
    public TamselAudioInfo runeGroupPickedUp = new();
    /// <summary>
    /// Pieces have one to three runes, with a placing sound for each size. The caller picks the
    /// method that fits, since nothing here looks at the piece.
    /// </summary>
    public TamselAudioInfo runeGroupSinglePlaced = new();
    public TamselAudioInfo runeGroupDoublePlaced = new();
    public TamselAudioInfo runeGroupTriplePlaced = new();
    public TamselAudioInfo runeGroupReturnToSpawn = new();
    /// <summary>
    /// RuneGroup.RotateTiles asks for this after the runes have their new cells. A single rune, or
    /// a piece that is already dropping, returns earlier and stays silent.
    /// </summary>
    public TamselAudioInfo runeGroupRotateTiles = new();
    public TamselAudioInfo runeGroupWiggle = new();
    public TamselAudioInfo runeGroupDespawned = new();
    public TamselAudioInfo pointsComboMultiplier = new();
    public TamselAudioInfo runeIconMove = new();
    public TamselAudioInfo runeIconRestore = new();
    public TamselAudioInfo cycloneSpawned = new();
    public TamselAudioInfo cyclonePickedUp = new();
    public TamselAudioInfo cyclonePlaced = new();
    /// <summary>
    /// PlayCycloneFinished plays this one, under a shorter name than the field's.
    /// </summary>
    public TamselAudioInfo cycloneCollectionFinished = new();
    public TamselAudioInfo cycloneLiftedUpTile = new();
    public TamselAudioInfo cycloneCollectedTile = new();
    /// <summary>
    /// The elements Flame, Flora and Miasma each have their own sound. A further element would need
    /// a field and a method here as well.
    /// </summary>
    public TamselAudioInfo meterFilledFlame = new();
    public TamselAudioInfo meterFilledFlora = new();
    public TamselAudioInfo meterFilledMiasma = new();
    /// <summary>
    /// Has a method to stop it as well as one to play it, which otherwise only the two pieces of
    /// music have.
    /// </summary>
    public TamselAudioInfo powerupMeterFillingLoop = new();

    /// <summary>
    /// The methods are static, so callers need no instance. They pass on a selector instead of a
    /// sound, and the inherited Play gets the audio object to apply it to. The lambdas are static
    /// too: they capture nothing, so the same delegate can serve repeated calls.
    /// </summary>
    public static void PlayGameMusic() => Play(static audio => audio.gameMusic);
    /// <summary>
    /// Has to select the same field as PlayGameMusic, or the music that was started would go on.
    /// </summary>
    public static void StopGameMusic() => Stop(static audio => audio.gameMusic);
    public static void PlaySplashMusic() => Play(static audio => audio.splashMusic);
    public static void StopSplashMusic() => Stop(static audio => audio.splashMusic);
    /// <summary>
    /// Nothing here stops the stinger once it has begun.
    /// </summary>
    public static void PlayGameOverStinger() => Play(static audio => audio.gameOverStinger);
    public static void PlayUiPopupStinger() => Play(static audio => audio.uiPopupStinger);
    public static void PlayUiButtonOK() => Play(static audio => audio.uiButtonOK);

    [NotYetUsed("For a start button with a sound of its own.")]
    public static void PlayUiButtonStart() => Play(static audio => audio.uiButtonStart);

    public static void PlayUiButtonExit() => Play(static audio => audio.uiButtonExit);
    public static void PlayUiButtonNext() => Play(static audio => audio.uiButtonNext);
    public static void PlayUiRewardReceived() => Play(static audio => audio.uiRewardRecieved);
    public static void PlayUIForcedTutorialPopup() => Play(static audio => audio.uiForcedTutorialPopup);
    public static void PlayUIForcedTutorialContinue() => Play(static audio => audio.uiForcedTutorialContinue);
    public static void PlayBombAvailable() => Play(static audio => audio.bombAvailable);
    public static void PlayBombPickedUp() => Play(static audio => audio.bombPickedUp);
    public static void PlayBombPlaced() => Play(static audio => audio.bombPlaced);
    public static void PlayRuneGroupSpawned() => Play(static audio => audio.runeGroupSpawned);
    public static void PlayRuneGroupPickedUp() => Play(static audio => audio.runeGroupPickedUp);
    public static void PlayRuneGroupSinglePlaced() => Play(static audio => audio.runeGroupSinglePlaced);
    public static void PlayRuneGroupDoublePlaced() => Play(static audio => audio.runeGroupDoublePlaced);
    public static void PlayRuneGroupTriplePlaced() => Play(static audio => audio.runeGroupTriplePlaced);
    public static void PlayRuneGroupReturnToSpawn() => Play(static audio => audio.runeGroupReturnToSpawn);
    public static void PlayRuneGroupRotateTiles() => Play(static audio => audio.runeGroupRotateTiles);
    public static void PlayRuneGroupWiggle() => Play(static audio => audio.runeGroupWiggle);
    public static void PlayRuneGroupDespawned() => Play(static audio => audio.runeGroupDespawned);
    public static void PlayPointsComboMultiplier() => Play(static audio => audio.pointsComboMultiplier);
    public static void PlayRuneIconMove() => Play(static audio => audio.runeIconMove);
    public static void PlayRuneIconRestore() => Play(static audio => audio.runeIconRestore);
    public static void PlayCycloneSpawned() => Play(static audio => audio.cycloneSpawned);
    public static void PlayCyclonePickedUp() => Play(static audio => audio.cyclonePickedUp);
    public static void PlayCyclonePlaced() => Play(static audio => audio.cyclonePlaced);
    public static void PlayCycloneFinished() => Play(static audio => audio.cycloneCollectionFinished);
    public static void PlayCycloneLiftedUpTile() => Play(static audio => audio.cycloneLiftedUpTile);
    public static void PlayCycloneCollectedTile() => Play(static audio => audio.cycloneCollectedTile);
    /// <summary>
    /// The meter sounds take no element as a parameter, so the caller has to turn a RuneType into
    /// the right one of three calls.
    /// </summary>
    public static void PlayMeterFilledFlame() => Play(static audio => audio.meterFilledFlame);
    public static void PlayMeterFilledFlora() => Play(static audio => audio.meterFilledFlora);
    public static void PlayMeterFilledMiasma() => Play(static audio => audio.meterFilledMiasma);
    public static void PlayPowerupMeterFillingLoop() => Play(static audio => audio.powerupMeterFillingLoop);
    /// <summary>
    /// Selects the field that PlayPowerupMeterFillingLoop selects, which is how Stop learns what to
    /// end. Change both together.
    /// </summary>
    public static void StopPowerupMeterFillingLoop() => Stop(static audio => audio.powerupMeterFillingLoop);
}
