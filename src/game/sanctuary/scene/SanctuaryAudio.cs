/// <summary>A piece of music for the garden or the house.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryAudio : ManagedBehaviour
{
    public TamselAudioInfo? tamselAudioInfo;

    /// <returns>Null if there is no such music.</returns>
    public static SanctuaryAudio? Create(SceneObject parent, TamselAudioInfo inTamselAudioInfo, bool inPlay)
    {
        if (inTamselAudioInfo.eventRef.Length == 0)
            return null;
        var made = new SceneObject(inTamselAudioInfo.eventRef, parent).Add<SanctuaryAudio>();
        made.Setup(inTamselAudioInfo, inPlay);
        return made;
    }

    public void Setup(TamselAudioInfo? inTamselAudioInfo, bool inPlay)
    {
        tamselAudioInfo = inTamselAudioInfo;
        if (inPlay)
            Play();
    }

    public void Play() => tamselAudioInfo?.Play(SceneObject);
    public void Stop() => tamselAudioInfo?.Stop(SceneObject);
}
