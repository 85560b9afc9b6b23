using SDL;

namespace Tamsel.Engine;

/// <summary>Updates the sounds once per frame. Without a sound device it also reads and drops the mix, so that sounds still end.</summary>
internal sealed class SoundModule : Module
{
    /// <summary>How often the game looks for its sound device. Players may switch on a headset later, or restart the sound service.</summary>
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
        LookForDevice();
        if (!HasOutput)
            Log.Info($"No sound: {SDL3.SDL_GetError()}");
    }

    internal bool HasOutput => _output is not null;

    internal override void Settle()
    {
        AudioSystem.Step(Clock.UnscaledDeltaTime);
        if (Microphone.IsAllowed && Clock.RealTime >= _nextLook)
            LookForDevice();
        if (HasOutput)
            return;
        _framesDue = Math.Min(_framesDue + Clock.UnscaledDeltaTime * Mixer.SampleRate, Mixer.SampleRate);
        for (; _framesDue >= Mixer.BlockFrames; _framesDue -= Mixer.BlockFrames)
            AudioSystem.Mixer.Read(_dropped);
    }

    private void LookForDevice()
    {
        _nextLook = Clock.RealTime + SecondsBetweenLooks;
        // Only a new connection finds the devices of a sound service that has restarted. During a call, it would take the microphone away.
        if (!(HasOutput && SoundOutput.HasDevice) && !VoiceRecorder.IsAnyRunning)
        {
            Disconnect();
            // The system tells of new devices only while its sound is in use.
            _holdsSystem = SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }
        if (HasOutput || !SoundOutput.HasDevice)
            return;
        _output = SoundOutput.TryOpen(AudioSystem.Mixer);
        // If this has failed, the next try can wait.
        if (!HasOutput)
            _nextLook += 15;
    }

    private void Disconnect()
    {
        _output?.Dispose();
        _output = null;
        if (_holdsSystem)
            SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _holdsSystem = false;
    }

    internal override void Stop()
    {
        VoiceRecorder.EndAll();
        Disconnect();
        AudioSystem.Clear();
    }
}
