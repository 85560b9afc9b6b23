namespace Tamsel.Engine;

/// <summary>Records the player's voice and encodes it, on a thread of its own. Silence makes no packets.</summary>
public sealed class VoiceRecorder : IDisposable
{
    /// <summary>Everything below this level is silence. Levels go from 0 to 1.</summary>
    private const float Silence = 0.003f;

    /// <summary>How long silence is still sent after a voice, so that pauses between words don't break it up.</summary>
    private const int PacketsAfterVoice = VoiceFormat.PacketsPerSecond / 2;

    private const int PauseMilliseconds = 5;

    /// <summary>The recorders that run. They must end before the sound system does.</summary>
    private static readonly List<VoiceRecorder> _running = [];

    private readonly ManualResetEventSlim _end = new();
    private readonly Thread _thread;
    private readonly Action<ReadOnlySpan<byte>> _send;
    private volatile float _level;
    private volatile bool _isMuted, _isMissing, _isLost;

    /// <param name="send">Takes each packet, on the recorder's thread.</param>
    public VoiceRecorder(Action<ReadOnlySpan<byte>> send)
    {
        _send = send;
        _running.Add(this);
        _thread = new Thread(Record) { Name = "Voice", IsBackground = true };
        _thread.Start();
    }

    public bool IsMuted
    {
        get => _isMuted;
        set => _isMuted = value;
    }

    /// <summary>True once it is clear that there is no microphone.</summary>
    public bool IsMicrophoneMissing => _isMissing;

    /// <summary>True while the system has no microphone any more. The recording goes on as soon as there is one again.</summary>
    public bool IsMicrophoneLost => _isLost;

    /// <summary>How loud the player speaks now, from 0 to 1. 0 while muted.</summary>
    public float Level => _level;

    private void Record()
    {
        using var microphone = Microphone.TryOpen();
        _isMissing = microphone is null;
        if (microphone is null)
            return;
        var encoder = VoiceFormat.CreateEncoder();
        float[] sound = new float[VoiceFormat.SamplesPerPacket];
        byte[] packet = new byte[VoiceFormat.LongestPacket];
        int recorded = 0, quiet = PacketsAfterVoice;
        while (!_end.IsSet)
        {
            recorded += microphone.Read(sound.AsSpan(recorded), (double)quiet / VoiceFormat.PacketsPerSecond);
            _isLost = microphone.IsLost;
            if (recorded < sound.Length)
            {
                _end.Wait(PauseMilliseconds);
                continue;
            }
            recorded = 0;
            _level = _isMuted ? 0 : LevelOf(sound);
            quiet = _level > Silence ? 0 : quiet + 1;
            if (!_isMuted && quiet < PacketsAfterVoice)
                _send(packet.AsSpan(0, encoder.Encode(sound, sound.Length, packet, packet.Length)));
        }
    }

    private static float LevelOf(float[] sound)
    {
        float power = 0;
        foreach (float sample in sound)
            power += sample * sample;
        return MathF.Min(1, MathF.Sqrt(power / sound.Length));
    }

    internal static bool IsAnyRunning => _running.Count > 0;

    internal static void EndAll()
    {
        foreach (var recorder in _running.ToArray())
            recorder.Dispose();
    }

    public void Dispose()
    {
        if (!_running.Remove(this))
            return;
        _end.Set();
        _thread.Join();
        _end.Dispose();
    }
}
