namespace Tamsel.Engine;

/// <summary>Updates the sounds once per frame. Without a sound device it also reads and drops the mix, so that sounds still end.</summary>
internal sealed class SoundModule : Module
{
    private SoundOutput? _output;
    private readonly float[] _dropped = new float[Mixer.BlockFrames * 2];
    private double _framesDue;

    internal override void Start(LoopOptions options)
    {
        _framesDue = 0;
        Microphone.IsAllowed = !options.Headless && !options.Offscreen;
        if (Microphone.IsAllowed)
            _output = SoundOutput.TryOpen(AudioSystem.Mixer);
    }

    internal override void Settle()
    {
        AudioSystem.Step(Clock.UnscaledDeltaTime);
        if (_output is not null)
            return;
        _framesDue = Math.Min(_framesDue + Clock.UnscaledDeltaTime * Mixer.SampleRate, Mixer.SampleRate);
        for (; _framesDue >= Mixer.BlockFrames; _framesDue -= Mixer.BlockFrames)
            AudioSystem.Mixer.Read(_dropped);
    }

    internal override void Stop()
    {
        VoiceRecorder.EndAll();
        _output?.Dispose();
        _output = null;
        AudioSystem.Clear();
    }
}
