using System.Collections.Concurrent;
using System.Diagnostics;
using Concentus;
using Concentus.Enums;

namespace Tamsel.Engine;

/// <summary>
/// Writes a film with sound into a file. A thread of its own compresses the pictures. If it can't keep up, pictures are left out, and the film
/// goes on at the right pace.
/// </summary>
public sealed class MovieRecorder : IMixEffect, IDisposable
{
    private const int PicturesWaiting = 8, PicturesPerRoomCheck = 30;
    private const int BitsPerSecond = 5_909_760, SoundBitsPerSecond = 128_000, SecondsPerKeyFrame = 3;

    /// <summary>How hard the sound's encoder tries, from 0 to 10.</summary>
    private const int SoundEffort = 5;

    /// <summary>The free bytes on the disk below which a film has to end. The rest is for the film's end, and for other programs.</summary>
    private const long LeastRoom = 64L << 20;

    /// <summary>
    /// A busy machine loses sound. If more samples than this are missing, silence takes their place, so that the rest stays with its pictures.
    /// </summary>
    private const int MostSoundMissing = Mixer.SampleRate / 4;
    private const int MostSilenceAtOnce = Mixer.SampleRate;

    private readonly MovieFile _file;
    private readonly BlockingCollection<object> _work = [];
    private readonly ConcurrentBag<byte[]> _spare = [];
    private readonly Func<TimeSpan> _clock;
    private readonly Task _writing;
    private readonly double _secondsPerPicture;
    private double _nextPicture;
    private int _waiting, _written;

    // The sound that doesn't fill a packet yet.
    private readonly IOpusEncoder _soundEncoder;
    private readonly float[] _sound = new float[MovieFile.SamplesPerPacket * MovieFile.Channels];
    private readonly byte[] _packet = new byte[4000];
    private int _soundCount;
    private long _samplesTaken;

    /// <param name="folder">The folder for the file. It gets a name that no other film has.</param>
    /// <param name="clock">The time since the film began, for tests.</param>
    public MovieRecorder(string folder, int width, int height, float picturesPerSecond = 30, Func<TimeSpan>? clock = null)
    {
        long start = Stopwatch.GetTimestamp();
        _clock = clock ?? (() => Stopwatch.GetElapsedTime(start));
        (Width, Height) = (width, height);
        _secondsPerPicture = 1 / picturesPerSecond;
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        _soundEncoder = OpusCodecFactory.CreateEncoder(Mixer.SampleRate, MovieFile.Channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        (_soundEncoder.Bitrate, _soundEncoder.Complexity) = (SoundBitsPerSecond, SoundEffort);
        var encoder = new FilmEncoder(width, height, picturesPerSecond, BitsPerSecond, (int)(SecondsPerKeyFrame * picturesPerSecond));
        _file = new MovieFile(Path.Combine(folder, $"film-{Guid.NewGuid():N}.mp4"), encoder, width, height);
        _writing = Task.Factory.StartNew(Write, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
    }

    public int Width { get; }
    public int Height { get; }

    public TimeSpan Length => _clock();

    /// <summary>The problem that ended the recording early, such as a full disk.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>True when the disk is nearly full. The film can still be finished.</summary>
    public bool IsOutOfRoom { get; private set; }

    /// <param name="Pixels">Red, green, blue and alpha, the lowest row first.</param>
    internal sealed record Frame(byte[] Pixels, double Seconds);

    /// <summary>Null while it isn't time for a picture, or if too many are waiting.</summary>
    internal Frame? TakeBuffer()
    {
        double now = _clock().TotalSeconds;
        if (now < _nextPicture || _waiting >= PicturesWaiting || _work.IsAddingCompleted)
            return null;
        _nextPicture = Math.Max(_nextPicture + _secondsPerPicture, now - _secondsPerPicture);
        Interlocked.Increment(ref _waiting);
        return new Frame(_spare.TryTake(out byte[]? spare) ? spare : new byte[Width * Height * 4], now);
    }

    internal void Commit(Frame frame) => Add(frame);

    /// <summary>Takes the finished mix. Called by the thread of the sound.</summary>
    void IMixEffect.Process(Span<float> samples, int channels)
    {
        int count = samples.Length / channels;
        long missing = (long)(_clock().TotalSeconds * Mixer.SampleRate) - _samplesTaken - count;
        int silence = missing > MostSoundMissing ? (int)Math.Min(missing, MostSilenceAtOnce) : 0;
        _samplesTaken += silence + count;
        float[] sound = new float[(silence + count) * MovieFile.Channels];
        var heard = sound.AsSpan(silence * MovieFile.Channels);
        for (int i = 0; i < heard.Length; i++)
            heard[i] = Math.Clamp(samples[i / MovieFile.Channels * channels + Math.Min(i % MovieFile.Channels, channels - 1)], -1, 1);
        Add(sound);
    }

    private void Add(object work)
    {
        try
        {
            _work.Add(work);
        }
        catch (InvalidOperationException)
        {
            // The film has ended meanwhile.
        }
    }

    private void Write()
    {
        foreach (object work in _work.GetConsumingEnumerable())
        {
            try
            {
                if (Failure is null && work is float[] sound)
                    AddSound(sound);
                if (work is not Frame frame)
                    continue;
                if (Failure is null)
                    AddPicture(frame);
                _spare.Add(frame.Pixels);
                Interlocked.Decrement(ref _waiting);
            }
            catch (Exception problem)
            {
                // Whatever it is, it ends the film. Otherwise players would go on recording for nothing.
                Failure = problem;
            }
        }
    }

    private void AddPicture(Frame frame)
    {
        _file.AddPicture(frame.Pixels, frame.Seconds);
        if (_written++ % PicturesPerRoomCheck == 0)
            IsOutOfRoom = _file.Room < LeastRoom;
    }

    private void AddSound(ReadOnlySpan<float> samples)
    {
        while (samples.Length > 0)
        {
            int count = Math.Min(samples.Length, _sound.Length - _soundCount);
            samples[..count].CopyTo(_sound.AsSpan(_soundCount));
            samples = samples[count..];
            _soundCount += count;
            if (_soundCount < _sound.Length)
                continue;
            _soundCount = 0;
            _file.AddSound(_packet.AsSpan(0, _soundEncoder.Encode(_sound, MovieFile.SamplesPerPacket, _packet, _packet.Length)));
        }
    }

    /// <summary>Ends the film.</summary>
    /// <returns>The file, which belongs to the caller. Empty if the film has ended before its first picture.</returns>
    public async Task<string> Finish()
    {
        double seconds = _clock().TotalSeconds;
        _work.CompleteAdding();
        await _writing;
        if (Failure is { } problem)
            throw new IOException($"The film could not be written: {problem.Message}", problem);
        if (_written == 0)
        {
            Dispose();
            return "";
        }
        return await Task.Run(() => _file.Finish(seconds, _soundEncoder.Lookahead));
    }

    /// <summary>Drops the film, unless it is finished.</summary>
    public void Dispose()
    {
        if (!_work.IsAddingCompleted)
            _work.CompleteAdding();
        _writing.ContinueWith(_ => _file.Dispose(), TaskScheduler.Default);
    }
}
