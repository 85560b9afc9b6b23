using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Tamsel.Engine;

/// <summary>Sends the mix to the sound device. The system asks for samples on its own thread.</summary>
internal sealed unsafe class SoundOutput : IDisposable
{
    /// <summary>
    /// How many frames the system asks for at a time. With fewer, the sound breaks off on busy computers. With more, others in a call are heard late.
    /// </summary>
    private const string FramesAtATime = "2048";

    private readonly SDL_AudioStream* _stream;
    private readonly GCHandle _mixer;
    private float[] _buffer = new float[4096];

    private SoundOutput(Mixer mixer)
    {
        Mixer = mixer;
        _mixer = GCHandle.Alloc(this);
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Engine.Mixer.SampleRate };
        _stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(_mixer));
    }

    private Mixer Mixer { get; }

    internal static bool HasDevice
    {
        get
        {
            using var devices = SDL3.SDL_GetAudioPlaybackDevices();
            return devices is { Count: > 0 };
        }
    }

    /// <summary>Opens the default sound device. Returns null if there is none.</summary>
    internal static SoundOutput? TryOpen(Mixer mixer)
    {
        if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return null;
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, FramesAtATime);
        var output = new SoundOutput(mixer);
        if (output._stream is not null && SDL3.SDL_ResumeAudioStreamDevice(output._stream))
            return output;
        output.Dispose();
        return null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint owner, SDL_AudioStream* stream, int more, int total)
    {
        // An exception here would end the process. Nothing below throws: the mixer catches the exceptions of its effects.
        if (more <= 0 || GCHandle.FromIntPtr(owner).Target is not SoundOutput output)
            return;
        int samples = (more / sizeof(float) + 1) & ~1;
        if (output._buffer.Length < samples)
            output._buffer = new float[samples];
        var buffer = output._buffer.AsSpan(0, samples);
        output.Mixer.Read(buffer);
        fixed (float* data = buffer)
            SDL3.SDL_PutAudioStreamData(stream, (nint)data, samples * sizeof(float));
    }

    public void Dispose()
    {
        if (_stream is not null)
            SDL3.SDL_DestroyAudioStream(_stream);
        _mixer.Free();
        SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
