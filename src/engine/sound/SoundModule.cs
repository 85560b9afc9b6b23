using SDL;

namespace Tamsel.Engine;

/// <summary>Updates the sounds once per frame. Without a sound device it also reads and drops the mix, so that sounds still end.</summary>
internal sealed class SoundModule : Module
{
    /// <summary>How often the game looks for a sound device while it has none. Players may switch on a headset after the start.</summary>
    private const double SecondsBetweenLooks = 5;

    private SoundOutput? _output;
    private double _nextLook;
    private bool _holdsSystem;
    private readonly float[] _dropped = new float[Mixer.BlockFrames * 2];
    private double _framesDue;

    internal override void Start(LoopOptions options)
    {
        _framesDue = _nextLook = 0;
        Microphone.IsAllowed = !options.Headless && !options.Offscreen;
        if (!Microphone.IsAllowed)
            return;
        // The system tells of new devices only while its sound is in use.
        _holdsSystem = SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _output = SoundOutput.TryOpen(AudioSystem.Mixer);
    }

    internal bool HasOutput => _output is not null;

    internal override void Settle()
    {
        AudioSystem.Step(Clock.UnscaledDeltaTime);
        if (_output is null && Microphone.IsAllowed && Clock.RealTime >= _nextLook)
        {
            _nextLook = Clock.RealTime + SecondsBetweenLooks;
            if (SoundOutput.HasDevice)
            {
                _output = SoundOutput.TryOpen(AudioSystem.Mixer);
                // If this has failed, the next try can wait.
                _nextLook += 60;
            }
        }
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
        if (_holdsSystem)
            SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _holdsSystem = false;
        AudioSystem.Clear();
    }
}
