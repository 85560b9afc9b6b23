using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// A film in the QuickTime format, which is a tree of boxes with a length and a name. Each picture is a JPEG, the sound isn't compressed. So
/// no other program is needed to make it, and a film can be of any length.
/// </summary>
internal sealed class MovieFile : IDisposable
{
    internal const int Channels = 2;

    private const int PictureClock = 1000, BytesPerSample = Channels * sizeof(short);

    private readonly string _path;
    private readonly FileStream _stream;
    private readonly List<(long Place, int Bytes, double Seconds)> _pictures = [];
    private readonly List<(long Place, int Samples)> _sounds = [];
    private readonly long _dataStart;
    private int _width, _height;
    private bool _isFinished;

    internal MovieFile(string path)
    {
        _path = path;
        _stream = new FileStream(path, FileMode.CreateNew, FileAccess.Write, FileShare.Read, bufferSize: 1 << 18);
        _stream.Write(new MovieBox("ftyp").Text("qt  ").Int(0x20050300).Text("qt  ").ToArray());
        _dataStart = _stream.Position;
        // A length of 1 means that the real one follows in 8 bytes. It is known at the end.
        _stream.Write([0, 0, 0, 1, .. "mdat"u8, 0, 0, 0, 0, 0, 0, 0, 0]);
    }

    /// <summary>The free bytes on the disk.</summary>
    internal long Room => new DriveInfo(_path).AvailableFreeSpace;

    internal void AddPicture(ReadOnlySpan<byte> jpeg, MovieRecorder.Frame frame)
    {
        if (_pictures.Count == 0)
            (_width, _height) = (frame.Width, frame.Height);
        _pictures.Add((_stream.Position, jpeg.Length, frame.Seconds));
        _stream.Write(jpeg);
    }

    internal void AddSound(short[] samples)
    {
        _sounds.Add((_stream.Position, samples.Length / Channels));
        _stream.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
    }

    /// <param name="seconds">The film's length: the last picture stays until then.</param>
    internal string Finish(double seconds)
    {
        if (_pictures.Count == 0)
            throw new IOException("The film has no pictures.");
        long end = _stream.Position;
        int length = Math.Max(1, (int)(seconds * PictureClock));
        var movie = new MovieBox("moov").Add(Header(length));
        movie.Add(Track(1, length, isSound: false));
        if (_sounds.Count > 0)
            movie.Add(Track(2, length, isSound: true));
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

    private MovieBox Track(int number, int length, bool isSound)
    {
        var header = new MovieBox("tkhd").Int(0xF).Int(0).Int(0).Int(number).Int(0).Int(length).Zeros(8).Short(0).Short(0)
            .Short(isSound ? 0x100 : 0).Short(0).Matrix().Int(isSound ? 0 : _width << 16).Int(isSound ? 0 : _height << 16);
        int clock = isSound ? Mixer.SampleRate : PictureClock;
        int duration = isSound ? _sounds.Sum(static sound => sound.Samples) : length;
        var kind = new MovieBox("hdlr").Int(0).Text("mhlr").Text(isSound ? "soun" : "vide").Zeros(13);
        var about = isSound ? new MovieBox("smhd").Zeros(8) : new MovieBox("vmhd").Int(1).Zeros(8);
        var place = new MovieBox("dinf").Add(new MovieBox("dref").Int(0).Int(1).Add(new MovieBox("alis").Int(1)));
        return new MovieBox("trak").Add(header).Add(new MovieBox("mdia")
            .Add(new MovieBox("mdhd").Int(0).Int(0).Int(0).Int(clock).Int(duration).Short(0).Short(0))
            .Add(kind)
            .Add(new MovieBox("minf").Add(about)
                .Add(new MovieBox("hdlr").Int(0).Text("dhlr").Text("alis").Zeros(13)).Add(place).Add(isSound ? SoundTable() : PictureTable(length))));
    }

    private MovieBox PictureTable(int length)
    {
        var format = new MovieBox("jpeg").Zeros(6).Short(1).Zeros(16).Short(_width).Short(_height).Int(72 << 16).Int(72 << 16).Int(0).Short(1)
            .Zeros(32).Short(24).Short(-1);
        var times = new MovieBox("stts").Int(0).Int(_pictures.Count);
        var sizes = new MovieBox("stsz").Int(0).Int(0).Int(_pictures.Count);
        var places = new MovieBox("co64").Int(0).Int(_pictures.Count);
        int at = 0;
        for (int i = 0; i < _pictures.Count; i++)
        {
            int next = i + 1 < _pictures.Count ? Math.Max(at + 1, (int)(_pictures[i + 1].Seconds * PictureClock)) : Math.Max(at + 1, length);
            times.Int(1).Int(next - at);
            at = next;
            sizes.Int(_pictures[i].Bytes);
            places.Long(_pictures[i].Place);
        }
        var chunks = new MovieBox("stsc").Int(0).Int(1).Int(1).Int(1).Int(1);
        return new MovieBox("stbl").Add(new MovieBox("stsd").Int(0).Int(1).Add(format)).Add(times).Add(chunks).Add(sizes).Add(places);
    }

    private MovieBox SoundTable()
    {
        var format = new MovieBox("sowt").Zeros(6).Short(1).Zeros(8).Short(Channels).Short(16).Int(0).Int(Mixer.SampleRate << 16);
        int samples = _sounds.Sum(static sound => sound.Samples), runs = 0, last = -1;
        var lengths = new MovieBox("");
        var places = new MovieBox("co64").Int(0).Int(_sounds.Count);
        for (int i = 0; i < _sounds.Count; i++)
        {
            places.Long(_sounds[i].Place);
            if (_sounds[i].Samples == last)
                continue;
            // From this piece on, each has so many samples.
            last = _sounds[i].Samples;
            lengths.Int(i + 1).Int(last).Int(1);
            runs++;
        }
        return new MovieBox("stbl").Add(new MovieBox("stsd").Int(0).Int(1).Add(format))
            .Add(new MovieBox("stts").Int(0).Int(1).Int(samples).Int(1))
            .Add(new MovieBox("stsc").Int(0).Int(runs).Content(lengths))
            .Add(new MovieBox("stsz").Int(0).Int(BytesPerSample).Int(samples)).Add(places);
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
