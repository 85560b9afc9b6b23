/// <summary>The sounds of Ziro Vodor.</summary>
public class FourCrowsAudio : GameAudio<FourCrowsAudio>
{
    public TamselAudioInfo branchMove = new();
    public TamselAudioInfo cardPlaced = new();
    public TamselAudioInfo cardSelect = new();
    public TamselAudioInfo cardRetract = new();
    public TamselAudioInfo crowBanished = new();
    public TamselAudioInfo crowCaw = new();
    public TamselAudioInfo crowCawDeath = new();
    public TamselAudioInfo crowSpawn = new();
    public TamselAudioInfo dealCard = new();
    public TamselAudioInfo treeMaterialize = new();
    public TamselAudioInfo treeMaterializeLP = new();
    public TamselAudioInfo branchReattach = new();
    public TamselAudioInfo branchSnap = new();
    public TamselAudioInfo branchCrackle = new();
    public TamselAudioInfo crowFlap = new();
    public TamselAudioInfo treeVanish = new();

    public static void PlayBranchMove() => Play(static audio => audio.branchMove);
    /// <summary>
    /// Called three times a turn: when the player's card is dropped, when the dealer's card has
    /// landed, and when that card has been turned over.
    /// </summary>
    public static void PlayCardPlaced() => Play(static audio => audio.cardPlaced);
    public static void PlayCardSelect() => Play(static audio => audio.cardSelect);
    /// <summary>
    /// Called once for each returned card within a single frame, so clearing the table requests it
    /// several times at once.
    /// </summary>
    public static void PlayCardRetract() => Play(static audio => audio.cardRetract);
    public static void PlayCrowBanished() => Play(static audio => audio.crowBanished);
    public static void PlayCrowCaw() => Play(static audio => audio.crowCaw);
    /// <summary>
    /// ScoreCards calls this once however many crows leave, but ResetCrow calls it for each crow
    /// still shown: three crows left at a replay make three calls.
    /// </summary>
    public static void PlayCrowCawDeath() => Play(static audio => audio.crowCawDeath);
    public static void PlayCrowSpawn() => Play(static audio => audio.crowSpawn);
    public static void PlayDealCard() => Play(static audio => audio.dealCard);
    public static void PlayTreeMaterialize() => Play(static audio => audio.treeMaterialize);
    /// <summary>
    /// Handed to DoAfterWait as a method group, so it has to keep a signature without parameters.
    /// </summary>
    public static void PlayBranchReattach() => Play(static audio => audio.branchReattach);
    public static void PlayBranchSnap() => Play(static audio => audio.branchSnap);
    /// <summary>
    /// Requested just before the snap in the same frame, once crowsFlyBranchBreaksDelay has passed.
    /// </summary>
    public static void PlayBranchCrackle() => Play(static audio => audio.branchCrackle);
    public static void PlayCrowFlap() => Play(static audio => audio.crowFlap);
    public static void PlayTreeVanish() => Play(static audio => audio.treeVanish);

    /// <summary>The quiet rustle of the tree while it stands on the table.</summary>
    public static void PlayMusic_TreeMaterialize(bool play)
    {
        // GrowTree asks for this half a second after the tree starts growing. Unload stops that
        // routine before it passes false; in the other order, a tree still growing could start the
        // rustle after the game has been left.
        if (play)
            Play(static audio => audio.treeMaterializeLP);
        else
            Stop(static audio => audio.treeMaterializeLP);
    }
}
