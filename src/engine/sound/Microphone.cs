using System.Diagnostics;
using SDL;

namespace Tamsel.Engine;

/// <summary>Records from the system's default microphone: one channel, at the rate of <see cref="VoiceFormat"/>.</summary>
public sealed unsafe class Microphone : IDisposable
{
    /// <summary>Older sound is dropped. Listeners catch up with the rest: see <see cref="LiveSound"/>.</summary>
    private const int MostWaiting = VoiceFormat.SampleRate * 4 / 5;

    /// <summary>How long a lost microphone rests until the next try to open it.</summary>
    private static readonly TimeSpan _timeBetweenTries = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan _timeBetweenLooks = TimeSpan.FromSeconds(1);

    private readonly SoundDelay _delay = new(VoiceFormat.SampleRate);
    private long _lastLook;
    private bool _isLost;

    /// <summary>Null if another sound replaces the microphone, or while the microphone is lost.</summary>
    private SDL_AudioStream* _stream;
    private long _lastTry;

    private Microphone(SDL_AudioStream* stream) => _stream = stream;

    /// <summary>
    /// Replaces the microphone by another sound, for programs without one. Fills in the samples that have come since the last call, and
    /// returns their number. Runs on the recorder's thread.
    /// </summary>
    public static Func<Span<float>, int>? Source { get; set; }

    /// <summary>Whether the program may record. Tests and programs without a window may not, because nobody would expect it of them.</summary>
    internal static bool IsAllowed { get; set; }

    /// <summary>Returns null, and logs the reason, if there is no microphone.</summary>
    internal static Microphone? TryOpen()
    {
        if (Source is not null)
            return new Microphone(null);
        if (!IsAllowed || SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) == 0)
            return null;
        var stream = Open();
        return stream is null ? null : new Microphone(stream);
    }

    private static SDL_AudioStream* Open()
    {
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 1, freq = VoiceFormat.SampleRate };
        var stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &format, null, 0);
        if (stream is not null && SDL3.SDL_ResumeAudioStreamDevice(stream))
            return stream;
        Log.Info($"No microphone: {SDL3.SDL_GetError()}");
        if (stream is not null)
            SDL3.SDL_DestroyAudioStream(stream);
        return null;
    }

    /// <summary>Reads what has been recorded. Doesn't wait for more.</summary>
    /// <param name="into">Receives the samples.</param>
    /// <param name="pause">For how many seconds the player has been silent.</param>
    /// <returns>The number of samples.</returns>
    internal int Read(Span<float> into, double pause)
    {
        if (_stream is null && Source is null && IsAllowed && Stopwatch.GetElapsedTime(_lastTry) > _timeBetweenTries)
            BeginAnew();
        if (_stream is null)
            return Source?.Invoke(into) ?? 0;
        int dropped = 0;
        while (SDL3.SDL_GetAudioStreamAvailable(_stream) / sizeof(float) - MostWaiting is > 0 and var older
            && Take(into[..Math.Min(older, into.Length)]) is > 0 and var taken)
            dropped += taken;
        int count = Take(into);
        if (_delay.IsTooLong(dropped + count, Stopwatch.GetTimestamp(), pause))
            BeginAnew();
        return count;
    }

    /// <summary>The player has pulled out the last microphone. Until there is one again, the recording is silent.</summary>
    internal bool IsLost
    {
        get
        {
            if (Source is not null || Stopwatch.GetElapsedTime(_lastLook) < _timeBetweenLooks)
                return _isLost;
            _lastLook = Stopwatch.GetTimestamp();
            using var devices = SDL3.SDL_GetAudioRecordingDevices();
            return _isLost = devices is not { Count: > 0 };
        }
    }

    private int Take(Span<float> into)
    {
        fixed (float* data = into)
            return Math.Max(0, SDL3.SDL_GetAudioStreamData(_stream, (nint)data, into.Length * sizeof(float)) / sizeof(float));
    }

    /// <summary>
    /// Drops the sound that waits in the system. On a busy machine more and more of it can pile up there, and only a new recording is in
    /// time again.
    /// </summary>
    private void BeginAnew()
    {
        SDL3.SDL_DestroyAudioStream(_stream);
        _stream = Open();
        _lastTry = Stopwatch.GetTimestamp();
        _delay.Clear();
    }

    public void Dispose()
    {
        if (_stream is not null)
            SDL3.SDL_DestroyAudioStream(_stream);
    }
}
