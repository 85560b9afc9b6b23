using System.Text;

namespace Tamsel.Engine;

public enum SoundBankState { Unloading, Unloaded, Loading, Loaded, Error }

/// <summary>Events with their sounds. They can be played while the bank is loaded.</summary>
public sealed class SoundBank
{
    private const uint Magic = 0x314B4254; // "TBK1"
    private const int MostEntries = 10_000;

    private volatile int _state = (int)SoundBankState.Loading;
    private (List<SoundEventData> Events, Dictionary<string, SoundClip> Clips) _read;

    internal List<SoundEvent> Events { get; } = [];

    public bool IsValid => State is SoundBankState.Loading or SoundBankState.Loaded;
    public SoundBankState State => (SoundBankState)_state;

    /// <summary>Begins to read; the events are there once the state says so.</summary>
    internal static SoundBank Load(byte[] data)
    {
        var bank = new SoundBank();
        if (GameLoop.Options.Headless)
            bank.Read(data);
        else
            Task.Run(() => bank.Read(data));
        return bank;
    }

    internal static bool LooksLikeBank(ReadOnlySpan<byte> data) => data.Length >= 8 && BitConverter.ToUInt32(data) == Magic;

    private volatile bool _isRead;
    private string? _fault;

    private void Read(byte[] data)
    {
        try
        {
            _read = Decode(data);
        }
        catch (Exception exception) when (exception is IOException or ArgumentException or FormatException or OverflowException)
        {
            _fault = exception.Message;
        }
        _isRead = true;
    }

    /// <summary>Makes the events known, on the main thread.</summary>
    internal void Settle()
    {
        if (!_isRead || State != SoundBankState.Loading)
            return;
        if (_fault is not null)
        {
            _state = (int)SoundBankState.Error;
            Log.Error($"A sound bank is damaged and was left out: {_fault}");
            return;
        }
        foreach (var data in _read.Events)
        {
            SoundClip[] clips = [.. data.Sounds.Select(name => _read.Clips.GetValueOrDefault(name)).OfType<SoundClip>()];
            if (clips.Length == 0)
                Log.Error($"The sound event {data.Path} has no sound in its bank.");
            else
                Events.Add(new SoundEvent(this, data, clips, AudioSystem.GroupFor(data.Group)));
        }
        _read = default;
        _state = (int)SoundBankState.Loaded;
    }

    public void Unload()
    {
        if (State is SoundBankState.Unloaded)
            return;
        AudioSystem.End(instance => Events.Contains(instance.Event));
        _state = (int)SoundBankState.Unloaded;
        AudioSystem.Remove(this);
        Events.Clear();
    }

    // --- File form ----------------------------------------------------------------------------------------------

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
            if (length < 0 || length * 2L > data.Length - reader.BaseStream.Position)
                throw new FormatException($"sound \"{name}\" is cut.");
            var samples = new short[length];
            reader.Read(System.Runtime.InteropServices.MemoryMarshal.AsBytes(samples.AsSpan()));
            clips[name] = new SoundClip(name, samples, channels, rate);
        }
        var events = new List<SoundEventData>();
        for (int left = Count(); left > 0; left--)
            events.Add(ReadEvent());
        return (events, clips);

        SoundEventData ReadEvent()
        {
            var it = new SoundEventData { Path = reader.ReadString(), Group = reader.ReadString() };
            for (int left = Count(); left > 0; left--)
                it.Sounds.Add(reader.ReadString());
            it.Pick = (SoundPick)reader.ReadByte();
            it.Loops = reader.ReadBoolean();
            it.Is3D = reader.ReadBoolean();
            it.Near = reader.ReadSingle();
            it.Far = reader.ReadSingle();
            it.Volume = reader.ReadSingle();
            it.PitchFrom = reader.ReadSingle();
            it.PitchTo = reader.ReadSingle();
            it.FadeIn = reader.ReadSingle();
            it.FadeOut = reader.ReadSingle();
            for (int left = Count(); left > 0; left--)
            {
                it.Parameters.Add(new SoundParameterData
                {
                    Name = reader.ReadString(), Default = reader.ReadSingle(), SeekSpeed = reader.ReadSingle(),
                    Volume = ReadCurve(), Pitch = ReadCurve(), Choice = ReadCurve(),
                });
            }
            return it;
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

        int Count()
        {
            int count = reader.ReadInt32();
            return count is >= 0 and <= MostEntries ? count : throw new FormatException($"a list claims {count} entries.");
        }
    }
}
