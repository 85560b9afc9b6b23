/// <summary>The sounds of Ziro Vodor.</summary>
public class FourCrowsAudio : BehaviourBase
{
    public TamselAudioInfo cardPlaced = new();
    public TamselAudioInfo cardSelect = new();
    public TamselAudioInfo cardRetract = new();
    public TamselAudioInfo dealCard = new();
    public TamselAudioInfo crowCaw = new();
    public TamselAudioInfo crowBanished = new();
    public TamselAudioInfo branchSnap = new();
}
