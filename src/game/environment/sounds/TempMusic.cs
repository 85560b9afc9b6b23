/// <summary>Plays a sound clip as music, from the moment at which its object appears.</summary>
[NotYetUsed("For levels whose music is still a draft.")]
public class TempMusic : ManagedBehaviour
{
    [Authored] private SoundClip? _audioClip;

    protected override void MStart()
    {
        base.MStart();
        if (_audioClip.Exists())
            PlayAudioClip.instance.Play(_audioClip);
    }
}
