namespace Tamsel.Engine;

/// <summary>Recorded sound: samples of one or two channels, interleaved.</summary>
public sealed class SoundClip : Asset
{
    internal readonly short[] Samples;

    public SoundClip(string name, short[] samples, int channels, int sampleRate)
    {
        if (channels is not (1 or 2) || sampleRate is < 4000 or > 192000)
            throw new ArgumentException($"Sound \"{name}\" has {channels} channels at {sampleRate} Hz: one or two at 4,000 to 192,000 are possible.");
        Name = name;
        Samples = samples;
        Channels = channels;
        SampleRate = sampleRate;
    }

    public int Channels { get; }
    public int SampleRate { get; }
    public int Frames => Samples.Length / Channels;

    /// <summary>Seconds.</summary>
    public float Length => (float)Frames / SampleRate;
}
