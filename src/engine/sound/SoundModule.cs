namespace Tamsel.Engine;

/// <summary>Moves the sounds once a frame. Without a device it also takes the mix, so that sounds end as they would.</summary>
internal sealed class SoundModule : Module
{
    private SoundOutput? _output;
    private readonly float[] _unheard = new float[Mixer.BlockFrames * 2];
    private double _owed;

    internal override void Start(LoopOptions options)
    {
        _owed = 0;
        if (!options.Headless && !options.Offscreen)
            _output = SoundOutput.TryOpen(AudioSystem.Mixer);
    }

    internal override void Settle()
    {
        AudioSystem.Step(Clock.UnscaledDeltaTime);
        if (_output is not null)
            return;
        _owed = Math.Min(_owed + Clock.UnscaledDeltaTime * Mixer.SampleRate, Mixer.SampleRate);
        for (; _owed >= Mixer.BlockFrames; _owed -= Mixer.BlockFrames)
            AudioSystem.Mixer.Read(_unheard);
    }

    internal override void Stop()
    {
        _output?.Dispose();
        _output = null;
        AudioSystem.Clear();
    }
}
