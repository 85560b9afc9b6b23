/// <summary>A sound as an asset, so that several objects can share it.</summary>
public class AudioScriptableObject : Asset
{
    public TamselAudioInfo audioInfo = new();
}
