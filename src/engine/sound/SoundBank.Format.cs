/*
 * Turns sound events and their clips into one array of bytes and back. Encode writes a mark, the
 * clips and then the events, with a count before each list. Decode reads the same fields in the
 * same order. No field is labelled, so a change on one side needs the same change on the other.
 * Events name their clips only by string, and FinishLoading looks these names up later.
 */
using System.Text;

namespace Tamsel.Engine;

// Reads and writes the file format of sound banks.
public sealed partial class SoundBank
{
    /// <summary>
    /// BinaryWriter puts the lowest byte first, so a bank begins with the bytes 54 42 4B 31, which
    /// spell the text.
    /// </summary>
    private const uint Magic = 0x314B4254; // "TBK1"
    /// <summary>
    /// Limits each count that Decode reads through Count, but not the number of samples in a clip.
    /// </summary>
    private const int MaxEntries = 10_000;

    public static byte[] Encode(IReadOnlyCollection<SoundEventData> events, IReadOnlyCollection<SoundClip> clips)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(Magic);
        writer.Write(clips.Count);
        foreach (var clip in clips)
        {
            writer.Write(clip.Name);
            writer.Write((byte)clip.Channels);
            writer.Write(clip.SampleRate);
            writer.Write(clip.Samples.Length);
            foreach (short sample in clip.Samples)
                writer.Write(sample);
        }
        writer.Write(events.Count);
        foreach (var data in events)
        {
            writer.Write(data.Path);
            writer.Write(data.Group);
            writer.Write(data.Sounds.Count);
            foreach (string sound in data.Sounds)
                writer.Write(sound);
            writer.Write((byte)data.Pick);
            writer.Write(data.Loops);
            writer.Write(data.Is3D);
            // ReadEvent assigns these seven values one by one, so their order here is part of the
            // format.
            foreach (float value in (ReadOnlySpan<float>)[data.Near, data.Far, data.Volume, data.PitchFrom, data.PitchTo, data.FadeIn, data.FadeOut])
                writer.Write(value);
            writer.Write(data.Parameters.Count);
            foreach (var parameter in data.Parameters)
            {
                writer.Write(parameter.Name);
                writer.Write(parameter.Default);
                writer.Write(parameter.SeekSpeed);
                Write(parameter.Volume);
                Write(parameter.Pitch);
                Write(parameter.Choice);
            }
        }
        return stream.ToArray();

        // A missing curve and a curve without keys both become a count of 0, and ReadCurve returns
        // null for either.
        void Write(Curve? curve)
        {
            writer.Write(curve?.Keys.Count ?? 0);
            foreach (var key in curve?.Keys ?? [])
            {
                writer.Write(key.Time);
                writer.Write(key.Value);
                writer.Write(key.In);
                writer.Write(key.Out);
            }
        }
    }

    /// <summary>
    /// Throws on data it can't accept. Read catches that and keeps the message, which FinishLoading
    /// appends to its log line.
    /// </summary>
    private static (List<SoundEventData>, Dictionary<string, SoundClip>) Decode(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data), Encoding.UTF8);
        if (reader.ReadUInt32() != Magic)
            throw new FormatException("it does not begin like a sound bank.");
        var clips = new Dictionary<string, SoundClip>();
        for (int left = Count(); left > 0; left--)
        {
            string name = reader.ReadString();
            int channels = reader.ReadByte(), rate = reader.ReadInt32(), length = reader.ReadInt32();
            // Checked before the array is created, so a damaged length can't claim more memory
            // than the data fills. The product is a long because 1,500,000,000 * 2 would turn
            // negative as an int and pass.
            if (length < 0 || length * 2L > data.Length - reader.BaseStream.Position)
                throw new FormatException($"sound \"{name}\" is cut.");
            var samples = new short[length];
            reader.Read(System.Runtime.InteropServices.MemoryMarshal.AsBytes(samples.AsSpan()));
            // If a name occurs twice, the later clip replaces the earlier one. The constructor
            // throws if the channels or the rate are out of range.
            clips[name] = new SoundClip(name, samples, channels, rate);
        }
        var events = new List<SoundEventData>();
        for (int left = Count(); left > 0; left--)
            events.Add(ReadEvent());
        return (events, clips);

        SoundEventData ReadEvent()
        {
            var data = new SoundEventData { Path = reader.ReadString(), Group = reader.ReadString() };
            for (int left = Count(); left > 0; left--)
                data.Sounds.Add(reader.ReadString());
            // The cast accepts any byte. SoundEvent.Choose treats a value it doesn't list as a
            // random pick.
            data.Pick = (SoundPick)reader.ReadByte();
            data.Loops = reader.ReadBoolean();
            data.Is3D = reader.ReadBoolean();
            data.Near = reader.ReadSingle();
            data.Far = reader.ReadSingle();
            data.Volume = reader.ReadSingle();
            data.PitchFrom = reader.ReadSingle();
            data.PitchTo = reader.ReadSingle();
            data.FadeIn = reader.ReadSingle();
            data.FadeOut = reader.ReadSingle();
            for (int left = Count(); left > 0; left--)
            {
                // Initializers run in the order they are written, so these lines must keep the
                // order of Encode.
                data.Parameters.Add(new SoundParameterData
                {
                    Name = reader.ReadString(), Default = reader.ReadSingle(), SeekSpeed = reader.ReadSingle(),
                    Volume = ReadCurve(), Pitch = ReadCurve(), Choice = ReadCurve(),
                });
            }
            return data;
        }

        Curve? ReadCurve()
        {
            int count = Count();
            if (count == 0)
                return null;
            var curve = new Curve();
            for (; count > 0; count--)
                curve.Keys.Add(new CurveKey(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle()));
            return curve;
        }

        // Accepts 0 to 10,000. A negative or larger count ends the decoding before a loop starts
        // on it.
        int Count()
        {
            int count = reader.ReadInt32();
            return count is >= 0 and <= MaxEntries ? count : throw new FormatException($"a list claims {count} entries.");
        }
    }
}
