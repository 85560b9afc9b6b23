/// <summary>Music and sounds of the match-3 game. Without this component in the scene, the game is silent.</summary>
public class Match3Audio : GameAudio<Match3Audio>
{
    /// <summary>The parameter that raises the pitch with each match of a move.</summary>
    private const string Step = "Step";

    /// <summary>
    /// Both tracks have a Play and a Stop method below. The two must pick the same entry, or the
    /// music can't be stopped.
    /// </summary>
    public TamselAudioInfo gameMusic = new(), splashMusic = new();
    public TamselAudioInfo popupOpen = new(), levelScoreMeterFill = new(), powerUpMeterFill = new();
    /// <summary>
    /// PlayPuzzleBackButton plays backButton; the other three entries have methods of their own
    /// names.
    /// </summary>
    public TamselAudioInfo puzzleGalleryButton = new(), backButton = new(), selectPuzzlePiece = new(), placedPuzzlePiece = new();
    public TamselAudioInfo puzzleComplete = new(), selectPuzzlePortrait = new(), levelObjectivesShown = new();
    public TamselAudioInfo standardBirdRemoval = new(), matchMade = new();
    /// <summary>
    /// PlayBoosterActivated chooses among these three by the type of the booster.
    /// </summary>
    public TamselAudioInfo boosterActivated_Flyer = new(), boosterActivated_TwinTrouble = new(), boosterActivated_Peacock = new();
    public TamselAudioInfo tileDrop = new(), swapStarted = new(), swapping = new(), swapBack = new();
    public TamselAudioInfo powerUpHatched = new(), gameOver = new(), levelComplete = new();
    public TamselAudioInfo boosterAdded = new(), boosterCombined = new(), dizzyPowerupUsed = new();
    public TamselAudioInfo eggCracked = new(), eggSpawn = new(), specialItemSpawn = new(), specialItemRemoved = new();
    public TamselAudioInfo clearedByPeacock = new(), doublePeacock = new();

    /// <summary>For sounds of single tiles. They get higher with each match of a move.</summary>
    private static void PlayOfTile(Func<Match3Audio, TamselAudioInfo> sound) => Play(sound, static (info, from) =>
        info.Play(from, Step, Math.Max(0, (Match3Game.instance.OrNull()?.gameBoard.Board.TurnMatchCount ?? 1) - 1)));

    /// <summary>
    /// Match3Game starts this after it has stopped the splash music, and again when the server's
    /// state revives a game that was over.
    /// </summary>
    public static void PlayGameMusic() => Play(static audio => audio.gameMusic);
    /// <summary>
    /// Called at game over, before the sound for it. Leaving the game stops both this and the
    /// splash music, without asking which of them plays.
    /// </summary>
    public static void StopGameMusic() => Stop(static audio => audio.gameMusic);
    public static void PlaySplashMusic() => Play(static audio => audio.splashMusic);
    public static void StopSplashMusic() => Stop(static audio => audio.splashMusic);

    public static void PlayPopupOpen() => Play(static audio => audio.popupOpen);
    public static void PlayLevelScoreMeterFill() => Play(static audio => audio.levelScoreMeterFill);
    public static void StopLevelScoreMeterFill() => Stop(static audio => audio.levelScoreMeterFill);
    public static void PlayPowerUpMeterFill() => Play(static audio => audio.powerUpMeterFill);
    public static void StopPowerUpMeterFill() => Stop(static audio => audio.powerUpMeterFill);
    public static void PlayPuzzleGalleryButton() => Play(static audio => audio.puzzleGalleryButton);
    public static void PlayPuzzleBackButton() => Play(static audio => audio.backButton);
    public static void PlaySelectPuzzlePiece() => Play(static audio => audio.selectPuzzlePiece);
    public static void PlayPlacedPuzzlePiece() => Play(static audio => audio.placedPuzzlePiece);
    /// <summary>
    /// Match3AchievementRewardController calls this when the prize for a picture has arrived and
    /// its delay has passed, not when the last piece is put in.
    /// </summary>
    public static void PlayPuzzleComplete() => Play(static audio => audio.puzzleComplete);
    public static void PlaySelectPuzzlePortrait() => Play(static audio => audio.selectPuzzlePortrait);
    public static void PlayLevelObjectivesShown() => Play(static audio => audio.levelObjectivesShown);

    /// <summary>
    /// The step handed to the sound is the number of matches in this move minus one, and never
    /// below zero. A count of 0 or 1 gives step 0, the third match gives 2. Without a game the
    /// count is taken as 1, so the sound has its lowest step.
    /// </summary>
    public static void PlayStandardBirdRemoval() => PlayOfTile(static audio => audio.standardBirdRemoval);
    public static void PlayMatchMade() => PlayOfTile(static audio => audio.matchMade);
    public static void PlayTileDropped() => PlayOfTile(static audio => audio.tileDrop);
    public static void PlayClearedByPeacock() => PlayOfTile(static audio => audio.clearedByPeacock);

    /// <summary>
    /// The sounds of a swap go through plain Play and get no step, so they don't change with the
    /// matches of the move.
    /// </summary>
    public static void PlaySwapStarted() => Play(static audio => audio.swapStarted);
    public static void PlaySwapping() => Play(static audio => audio.swapping);
    public static void PlaySwapBack() => Play(static audio => audio.swapBack);
    public static void PlayPowerUpHatched() => Play(static audio => audio.powerUpHatched);
    public static void PlayGameOver() => Play(static audio => audio.gameOver);
    public static void PlayLevelCompleted() => Play(static audio => audio.levelComplete);
    public static void PlayBoosterAdded() => Play(static audio => audio.boosterAdded);
    public static void PlayBoosterCombined() => Play(static audio => audio.boosterCombined);
    public static void PlayDizzyPowerupUsed() => Play(static audio => audio.dizzyPowerupUsed);
    public static void PlayEggCracked() => Play(static audio => audio.eggCracked);
    /// <summary>
    /// Eggs and special items rise in pitch when they appear, as tiles do, but cracking and
    /// removing them below use plain Play and don't.
    /// </summary>
    public static void PlayEggSpawn() => PlayOfTile(static audio => audio.eggSpawn);
    public static void PlaySpecialItemSpawn() => PlayOfTile(static audio => audio.specialItemSpawn);
    public static void PlaySpecialItemRemoved() => Play(static audio => audio.specialItemRemoved);
    /// <summary>
    /// Unlike clearedByPeacock, which gets a step for each tile, this is played without one.
    /// </summary>
    public static void PlayDoublePeacock() => Play(static audio => audio.doublePeacock);

    /// <summary>Joined flyers, and joined flyer and twin trouble, are silent: what they consist of is heard.</summary>
    public static void PlayBoosterActivated(BoosterType inType)
    {
        // The first test that fits wins, so a type that answers to several is heard as a peacock
        // before twin trouble, and as twin trouble before a flyer. There is no last else: a type
        // that fits none of them plays nothing.
        if (inType.IsAnyColorBomb())
            Play(static audio => audio.boosterActivated_Peacock);
        else if (inType.IsTwinTrouble())
            Play(static audio => audio.boosterActivated_TwinTrouble);
        else if (inType.IsFlyer())
            Play(static audio => audio.boosterActivated_Flyer);
    }
}
