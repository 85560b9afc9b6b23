/// <summary>The sounds of an updraft for several players.</summary>
public class MPWindUpdraftAudio : Asset
{
    /// <summary>When another player has come, or one has left. The first entry is for the first player.</summary>
    public List<TamselAudioInfo> PlateCrystalOn = [], PlateCrystalOff = [];

    /// <summary>When there are enough players.</summary>
    public TamselAudioInfo? PlateCrystalFull;
    public TamselAudioInfo? RuneOn;
    public TamselAudioInfo? RuneOff;

    /// <summary>Before the air falls.</summary>
    public TamselAudioInfo? Warning;
}
