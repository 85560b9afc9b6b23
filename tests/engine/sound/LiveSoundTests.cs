namespace Tamsel.Engine.Tests;

/// <summary>Voices that arrive packet by packet.</summary>
public class LiveSoundTests
{
    private const int Rate = VoiceFormat.PlaybackRate, Step = VoiceFormat.PlaybackSamplesPerPacket;

    /// <summary>The pause between two words, in seconds.</summary>
    private const double Pause = 0.3;

    private readonly LiveSound _sound = new();
    private readonly List<(double Time, ushort Number, byte[] Packet)> _onTheWay = [];
    private double _now;

    /// <summary>A hummed note, cut into packets.</summary>
    /// <param name="seconds">How long it lasts.</param>
    /// <param name="word">The seconds of each word. After it, the voice pauses for a moment. 0 for a voice without pauses.</param>
    private static List<byte[]> Hum(double seconds, double word = 0)
    {
        var encoder = VoiceFormat.CreateEncoder();
        float[] sound = new float[VoiceFormat.SamplesPerPacket];
        byte[] packet = new byte[VoiceFormat.LongestPacket];
        var packets = new List<byte[]>();
        for (int i = 0; i < seconds * VoiceFormat.PacketsPerSecond; i++)
        {
            for (int k = 0; k < sound.Length; k++)
            {
                double time = (double)(i * sound.Length + k) / VoiceFormat.SampleRate, turns = 200 * time;
                bool pauses = word > 0 && time % (word + Pause) > word;
                sound[k] = pauses ? 0 : (float)(0.3 * Math.Sin(Math.Tau * turns) + 0.1 * Math.Sin(Math.Tau * 2 * turns));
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
    public void A_voice_catches_up_in_its_pauses_without_losing_a_word()
    {
        const double word = 1;
        var packets = Hum(8 * (word + Pause), word);
        for (int i = 0; i < packets.Count; i++)
            Send(i * 0.02 is > 2 and < 2.8 ? 2.8 : i * 0.02, i, packets[i]);
        var words = new List<(double End, int Length)>();
        for (int heard = 0; _now < 8 * (word + Pause) + 1;)
        {
            if (Play() > 0.05f)
                heard++;
            else if (heard > 0)
            {
                words.Add((_now, heard));
                heard = 0;
            }
        }
        // The gap in the sound breaks up one word. All later words are whole, and the last one isn't late any more.
        Assert.All(words.TakeLast(5), static one => Assert.InRange(one.Length, 47, 54));
        Assert.InRange(words[^1].End, 8 * (word + Pause) - Pause, 8 * (word + Pause) - Pause + 0.2);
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
