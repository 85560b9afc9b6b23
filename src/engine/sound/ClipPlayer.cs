namespace Tamsel.Engine;

/// <summary>Plays a sound clip directly, without events, groups and banks.</summary>
public sealed class ClipPlayer : Behaviour
{
    public SoundClip? Clip;
    public bool Loop;
    public bool PlayOnEnable;
    public float Volume = 1;
    public float Pitch = 1;

    /// <summary>0 is equally loud everywhere. 1 depends on the distance and direction to the object.</summary>
    public float SpatialBlend;
    public float Near = 2, Far = 30;

    private readonly List<(Voice Voice, float Volume)> _voices = [];

    /// <summary>Volume of all clip players.</summary>
    public static float OutputVolume { get; set; } = 1;

    public bool IsPlaying => _voices.Count > 0;

    protected override void OnEnable()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void OnDisable()
    {
        // A destroyed player gets no further update in which it could recycle its voices.
        foreach (var (voice, _) in _voices)
            voice.Abandon();
        _voices.Clear();
    }

    [Callable]
    public void Play()
    {
        Stop();
        if (Clip.Exists())
            Begin(Clip, Loop, 1);
    }

    /// <summary>Plays a clip once, in addition to the sounds that already play.</summary>
    public void PlayOneShot(SoundClip clip, float volume = 1) => Begin(clip, false, volume);

    private void Begin(SoundClip clip, bool loop, float volume)
    {
        if (AudioSystem.Mixer.TakeVoice() is not { } voice)
            return;
        var (left, right) = Gains(volume);
        voice.Play(clip, loop, left, right, Pitch, 0);
        _voices.Add((voice, volume));
    }

    [Callable]
    public void Stop()
    {
        foreach (var (voice, _) in _voices)
            voice.Stop();
    }

    protected internal override void OnLateUpdate()
    {
        for (int i = _voices.Count - 1; i >= 0; i--)
        {
            var (voice, volume) = _voices[i];
            if (voice.State == Voice.Ended)
            {
                voice.Recycle();
                _voices.RemoveAt(i);
                continue;
            }
            (voice.Left, voice.Right) = Gains(volume);
            voice.Speed = Pitch;
        }
    }

    private (float, float) Gains(float volume)
    {
        float gain = Volume * volume * OutputVolume;
        if (SpatialBlend <= 0)
            return (gain, gain);
        var (left, right) = AudioSystem.GainsAt(Transform.Position, Near, Far, gain);
        return (Maths.Lerp(gain, left, SpatialBlend), Maths.Lerp(gain, right, SpatialBlend));
    }
}
