/// <summary>The sounds of Vuzur ozo Vededa.</summary>
public class MothsAndFlamesAudio : BehaviourBase
{
    /// <summary>
    /// These are instance fields without static players like those of MoonPhasesAudio, so a caller
    /// needs the component itself to reach a sound. None starts as null.
    /// </summary>
    public TamselAudioInfo diceRoll = new();
    public TamselAudioInfo crystalPulseRing = new();
    public TamselAudioInfo crystalTokenPickup = new();
    public TamselAudioInfo crystalTokenPlaced = new();
    public TamselAudioInfo diceCupRevealFlame = new();
    public TamselAudioInfo diceCupRevealPlaced = new();
    public TamselAudioInfo diceCupRevealMoths = new();
    public TamselAudioInfo diceCupScoop = new();
}
