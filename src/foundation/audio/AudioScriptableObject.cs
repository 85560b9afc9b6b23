/// <summary>One sound that content can share.</summary>
public class AudioScriptableObject : Asset
{
    public TamselAudioInfo audioInfo = new();
}
