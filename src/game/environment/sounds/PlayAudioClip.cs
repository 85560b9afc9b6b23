/// <summary>Plays one sound clip in a loop at the player's creature. There is one player for the whole game.</summary>
[NotYetUsed("For music that belongs to no sound event yet, such as drafts.")]
public class PlayAudioClip : ManagedBehaviour
{
    private const float Volume = 0.5f;

    private static PlayAudioClip? _instance;

    private ClipPlayer? _audioSource;
    private Routine? _start;

    /// <summary>Created when it is first needed. It stays when the level changes.</summary>
    public static PlayAudioClip instance => _instance.Exists() ? _instance : _instance = Make();

    private static PlayAudioClip Make()
    {
        var made = new SceneObject(nameof(PlayAudioClip));
        made.Add<CoreDoNotDestroyOnLoad>();
        made.Add<ClipPlayer>();
        return made.Add<PlayAudioClip>();
    }

    public void Play(SoundClip clip)
    {
        _start?.Stop();
        _start = StartRoutine(PlayAtPlayer(clip));
    }

    private IEnumerator PlayAtPlayer(SoundClip clip)
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        ClipPlayer.OutputVolume = Volume;
        SceneObject.SetParent(Avatar_Local.instance.SceneObject, keepWorld: false);
        _audioSource = _audioSource.OrNull() ?? Get<ClipPlayer>()!;
        (_audioSource.Clip, _audioSource.Loop) = (clip, true);
        _audioSource.Play();
    }
}
