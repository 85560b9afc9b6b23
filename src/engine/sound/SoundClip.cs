/*
 * Keeps a sound's 16-bit samples in memory with the channels and rate needed to read them. The
 * constructor rejects other formats, so the divisions for frames and seconds never meet a zero.
 */
namespace Tamsel.Engine;

/// <summary>Recorded sound with one or two channels. Stereo samples alternate between left and right.</summary>
public sealed class SoundClip : Asset
{
    internal readonly short[] Samples;

    public SoundClip(string name, short[] samples, int channels, int sampleRate)
    {
        if (channels is not (1 or 2) || sampleRate is < 4000 or > 192000)
            throw new ArgumentException(
                $"Sound \"{name}\" has {channels} channels at {sampleRate} Hz. One or two channels at 4,000 to 192,000 Hz are possible.");
        Name = name;
        Samples = samples;
        Channels = channels;
        SampleRate = sampleRate;
    }

    public int Channels { get; }
    public int SampleRate { get; }
    /// <summary>
    /// For example, 96,000 stereo samples are 48,000 frames, or one second at 48,000 Hz.
    /// </summary>
    public int Frames => Samples.Length / Channels;

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / SampleRate;
}
