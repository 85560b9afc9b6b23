using System.Buffers.Binary;

namespace Tamsel.Engine;

/// <summary>
/// A film in the MP4 format, which is a tree of boxes with a length and a name. The pictures are compressed with H.264, the sound with Opus.
/// The list of all pieces comes last, so a film can be of any length.
/// </summary>
internal sealed class MovieFile : IDisposable
{
    internal const int Channels = 2, SamplesPerPacket = Mixer.SampleRate / 50;

    private const int PictureClock = 1000;

    private readonly string _path;
    private readonly FileStream _stream;
    private readonly FilmEncoder _encoder;
    private readonly int _width, _height;
    private readonly List<(long Place, int Bytes, double Seconds)> _pictures = [];
    private readonly List<int> _entries = [];
    private readonly List<(long Place, int Bytes)> _sounds = [];
    private readonly long _dataStart;
    private bool _isFinished;

    internal MovieFile(string path, FilmEncoder encoder, int width, int height)
    {
        (_path, _encoder, _width, _height) = (path, encoder, width, height);
        _stream = new FileStream(path, FileMode.CreateNew, FileAccess.Write, FileShare.Read, bufferSize: 1 << 18);
        _stream.Write(new MovieBox("ftyp").Text("isom").Int(512).Text("isomiso2avc1mp41").ToArray());
        _dataStart = _stream.Position;
        // A length of 1 means that the real one follows in 8 bytes. It is known at the end.
        _stream.Write([0, 0, 0, 1, .. "mdat"u8, 0, 0, 0, 0, 0, 0, 0, 0]);
    }

    /// <summary>The free bytes on the disk. Nobody knows them if the folder is on another computer: then they don't end the film.</summary>
    internal long Room
    {
        get
        {
            try
            {
                return new DriveInfo(_path).AvailableFreeSpace;
            }
            catch (ArgumentException)
            {
                return long.MaxValue;
            }
        }
    }

    internal void AddPicture(byte[] pixels, double seconds)
    {
        var (units, isKeyFrame) = _encoder.Encode(pixels);
        if (isKeyFrame)
            _entries.Add(_pictures.Count + 1);
        _pictures.Add((_stream.Position, units.Sum(static unit => unit.Length + 4), seconds));
        Span<byte> length = stackalloc byte[4];
        foreach (byte[] unit in units)
        {
            BinaryPrimitives.WriteInt32BigEndian(length, unit.Length);
            _stream.Write(length);
            _stream.Write(unit);
        }
    }

    /// <param name="packet">The compressed sound of a fiftieth of a second.</param>
    internal void AddSound(ReadOnlySpan<byte> packet)
    {
        _sounds.Add((_stream.Position, packet.Length));
        _stream.Write(packet);
    }

    /// <param name="seconds">The film's length: the last picture stays until then.</param>
    /// <param name="soundDelay">The number of samples at the beginning that only start the decoder.</param>
    internal string Finish(double seconds, int soundDelay)
    {
        long end = _stream.Position;
        int length = Math.Max(1, (int)(seconds * PictureClock));
        var movie = new MovieBox("moov").Add(Header(length)).Add(PictureTrack(length));
        if (_sounds.Count > 0)
            movie.Add(SoundTrack(length, soundDelay));
        _stream.Write(movie.ToArray());
        _stream.Position = _dataStart + 8;
        Span<byte> size = stackalloc byte[8];
        BinaryPrimitives.WriteInt64BigEndian(size, end - _dataStart);
        _stream.Write(size);
        _stream.Dispose();
        _isFinished = true;
        return _path;
    }

    private static MovieBox Header(int length) => new MovieBox("mvhd").Int(0).Int(0).Int(0).Int(PictureClock).Int(length)
        .Int(0x10000).Short(0x100).Zeros(10).Matrix().Zeros(24).Int(3);

    private static MovieBox Track(int number, int length, int volume, int width, int height) => new MovieBox("trak")
        .Add(new MovieBox("tkhd").Int(3).Int(0).Int(0).Int(number).Int(0).Int(length).Zeros(8).Int(0).Short(volume).Short(0).Matrix()
            .Int(width << 16).Int(height << 16));

    private static MovieBox Media(int clock, int duration, string kind, MovieBox about, MovieBox table) => new MovieBox("mdia")
        .Add(new MovieBox("mdhd").Int(0).Int(0).Int(0).Int(clock).Int(duration).Short(UnknownLanguage).Short(0))
        .Add(new MovieBox("hdlr").Int(0).Int(0).Text(kind).Zeros(13))
        .Add(new MovieBox("minf").Add(about)
            .Add(new MovieBox("dinf").Add(new MovieBox("dref").Int(0).Int(1).Add(new MovieBox("url ").Int(1)))).Add(table));

    /// <summary>The letters "und", each in five bits.</summary>
    private const int UnknownLanguage = 0x55C4;

    private MovieBox PictureTrack(int length)
    {
        byte[] header = _encoder.Header, options = FilmEncoder.Options;
        var settings = new MovieBox("avcC").Bytes([1, 66, 0xC0, _encoder.Level, 0xFF, 0xE1]).Short(header.Length).Bytes(header)
            .Bytes([1]).Short(options.Length).Bytes(options);
        var format = new MovieBox("avc1").Zeros(6).Short(1).Zeros(16).Short(_width).Short(_height).Int(72 << 16).Int(72 << 16).Int(0).Short(1)
            .Zeros(32).Short(24).Short(-1).Add(settings);
        var times = new MovieBox("stts").Int(0).Int(_pictures.Count);
        int at = 0;
        for (int i = 0; i < _pictures.Count; i++)
        {
            int next = i + 1 < _pictures.Count ? Math.Max(at + 1, (int)(_pictures[i + 1].Seconds * PictureClock)) : Math.Max(at + 1, length);
            times.Int(1).Int(next - at);
            at = next;
        }
        var entries = new MovieBox("stss").Int(0).Int(_entries.Count);
        foreach (int entry in _entries)
            entries.Int(entry);
        var table = Table(format, times, _pictures.Select(static picture => (picture.Place, picture.Bytes))).Add(entries);
        return Track(1, length, 0, _width, _height).Add(Media(PictureClock, at, "vide", new MovieBox("vmhd").Int(1).Zeros(8), table));
    }

    private MovieBox SoundTrack(int length, int delay)
    {
        var settings = new MovieBox("dOps").Bytes([0, Channels]).Short(delay).Int(Mixer.SampleRate).Zeros(3);
        var format = new MovieBox("Opus").Zeros(6).Short(1).Zeros(8).Short(Channels).Short(16).Int(0).Int(Mixer.SampleRate << 16).Add(settings);
        var times = new MovieBox("stts").Int(0).Int(1).Int(_sounds.Count).Int(SamplesPerPacket);
        var start = new MovieBox("edts").Add(new MovieBox("elst").Int(0).Int(1).Int(length).Int(delay).Int(0x10000));
        return Track(2, length, 0x100, 0, 0).Add(start)
            .Add(Media(Mixer.SampleRate, _sounds.Count * SamplesPerPacket, "soun", new MovieBox("smhd").Zeros(8), Table(format, times, _sounds)));
    }

    /// <summary>Lists where all pieces of a track are.</summary>
    private static MovieBox Table(MovieBox format, MovieBox times, IEnumerable<(long Place, int Bytes)> pieces)
    {
        var all = pieces.ToList();
        var sizes = new MovieBox("stsz").Int(0).Int(0).Int(all.Count);
        var places = new MovieBox("co64").Int(0).Int(all.Count);
        foreach (var (place, bytes) in all)
        {
            sizes.Int(bytes);
            places.Long(place);
        }
        return new MovieBox("stbl").Add(new MovieBox("stsd").Int(0).Int(1).Add(format)).Add(times)
            .Add(new MovieBox("stsc").Int(0).Int(1).Int(1).Int(1).Int(1)).Add(sizes).Add(places);
    }

    /// <summary>Deletes the file, unless the film is finished.</summary>
    public void Dispose()
    {
        try
        {
            _stream.Dispose();
        }
        catch (IOException)
        {
            // The disk is full, so the last bytes can't be written. They are deleted anyway.
        }
        if (!_isFinished)
            File.Delete(_path);
    }
}
