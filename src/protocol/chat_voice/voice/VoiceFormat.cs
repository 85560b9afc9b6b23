using Concentus;
using Concentus.Enums;

/// <summary>The form in which voices travel: Opus packets, each with a fiftieth of a second of sound.</summary>
public static class VoiceFormat
{
    public const int PacketsPerSecond = 50;

    /// <summary>Samples per second of a recorded voice.</summary>
    public const int SampleRate = 16_000;
    public const int SamplesPerPacket = SampleRate / PacketsPerSecond;

    /// <summary>Samples per second of a decoded voice: the rate at which the game mixes its sounds.</summary>
    public const int PlaybackRate = 48_000;
    public const int PlaybackSamplesPerPacket = PlaybackRate / PacketsPerSecond;

    /// <summary>Longest packet in bytes.</summary>
    public const int LongestPacket = 400;

    private const int BitsPerSecond = 32_000;

    /// <summary>The encoder's effort, from 0 to 10. Higher values hardly sound better, but take much more time.</summary>
    private const int Effort = 5;

    static VoiceFormat() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public static IOpusEncoder CreateEncoder()
    {
        // The encoder's mode for voices would leave audible gaps where packets are lost.
        var encoder = OpusCodecFactory.CreateEncoder(SampleRate, 1, OpusApplication.OPUS_APPLICATION_AUDIO);
        (encoder.Bitrate, encoder.Complexity) = (BitsPerSecond, Effort);
        return encoder;
    }

    public static IOpusDecoder CreateDecoder() => OpusCodecFactory.CreateDecoder(PlaybackRate, 1);
}
