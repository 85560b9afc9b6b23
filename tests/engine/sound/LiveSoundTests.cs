namespace Tamsel.Engine.Tests;

/// <summary>Voices that arrive packet by packet.</summary>
public class LiveSoundTests
{
    private const int Rate = VoiceFormat.PlaybackRate, Step = VoiceFormat.PlaybackSamplesPerPacket;

    private readonly LiveSound _sound = new();
    private readonly List<(double Time, ushort Number, byte[] Packet)> _onTheWay = [];
    private double _now;

    /// <summary>A hummed note, cut into packets.</summary>
    private static List<byte[]> Hum(double seconds)
    {
        var encoder = VoiceFormat.CreateEncoder();
        float[] sound = new float[VoiceFormat.SamplesPerPacket];
        byte[] packet = new byte[VoiceFormat.LongestPacket];
        var packets = new List<byte[]>();
        for (int i = 0; i < seconds * VoiceFormat.PacketsPerSecond; i++)
        {
            for (int k = 0; k < sound.Length; k++)
            {
                double turns = 200.0 * (i * sound.Length + k) / VoiceFormat.SampleRate;
                sound[k] = (float)(0.3 * Math.Sin(Math.Tau * turns) + 0.1 * Math.Sin(Math.Tau * 2 * turns));
            }
            packets.Add(packet[..encoder.Encode(sound, sound.Length, packet, packet.Length)]);
        }
        return packets;
    }

    private void Send(double time, int number, byte[] packet) => _onTheWay.Add((time, (ushort)number, packet));

    /// <summary>Plays a fiftieth of a second and returns how loud it was.</summary>
    private float Play()
    {
        foreach (var (_, number, packet) in _onTheWay.Where(sent => sent.Time <= _now).OrderBy(sent => sent.Time))
            _sound.Add(number, packet);
        _onTheWay.RemoveAll(sent => sent.Time <= _now);
        float[] block = new float[Step * 2];
        _sound.Mix(block);
        _now += (double)Step / Rate;
        return MathF.Sqrt(block.Average(sample => sample * sample));
    }

    [Fact]
    public void Lost_and_late_packets_leave_no_gap()
    {
        var random = new Random(5);
        var packets = Hum(20);
        // Numbers start again after 65,535, here in the middle.
        for (int i = 0; i < packets.Count; i++)
        {
            if (random.Next(100) >= 5)
                Send(i * 0.02 + random.NextDouble() * 0.01 + (random.Next(100) < 5 ? 0.05 : 0), 65_100 + i, packets[i]);
        }
        float first = 0;
        while ((first = Play()) < 0.1f)
            Assert.True(_now < 0.15, "The voice starts too late.");
        float[] levels = [.. Enumerable.Range(0, packets.Count - 20).Select(_ => Play())];
        Assert.InRange(levels.Min(), 0.08f, 1);
        Assert.InRange(levels.Max(), 0.1f, 0.35f);
    }

    [Fact]
    public void A_voice_that_was_held_up_catches_up_again()
    {
        var packets = Hum(20);
        for (int i = 0; i < packets.Count; i++)
            Send(Math.Max(i * 0.02, 0.5), i, packets[i]);
        while (_now < 20)
            Play();
        int late = 0;
        while (Play() > 0.1f)
            late++;
        // 60 ms wait in store, and the last note goes on for a moment.
        Assert.InRange(late, 0, 8);
    }

    [Fact]
    public void Damaged_packets_are_silent()
    {
        var random = new Random(5);
        for (int i = 0; i < 300; i++)
        {
            byte[] packet = new byte[random.Next(60)];
            random.NextBytes(packet);
            Send(i * 0.02, i, packet);
        }
        while (_now < 7)
            Assert.True(float.IsFinite(Play()));
        var packets = Hum(1);
        for (int i = 0; i < packets.Count; i++)
            Send(_now + i * 0.02, 300 + i, packets[i]);
        Assert.Contains(Enumerable.Range(0, 40).Select(_ => Play()), level => level > 0.1f);
    }
}
