using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>
/// Writes a film with sound into a file. A thread of its own compresses the pictures. If it can't keep up, pictures are left out, and the film
/// goes on at the right pace.
/// </summary>
public sealed class MovieRecorder : IMixEffect, IDisposable
{
    private const int PicturesWaiting = 8, Quality = 82, PicturesPerRoomCheck = 30;

    /// <summary>The free bytes on the disk below which a film has to end. The rest is for the film's end, and for other programs.</summary>
    private const long LeastRoom = 64L << 20;

    private readonly MovieFile _file;
    private readonly BlockingCollection<object> _work = [];
    private readonly ConcurrentBag<byte[]> _spare = [];
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Task _writing;
    private readonly double _secondsPerPicture;
    private double _nextPicture;
    private int _waiting, _written;
    private (int Width, int Height) _size;

    /// <param name="folder">The folder for the file. It gets a name that no other film has.</param>
    public MovieRecorder(string folder, float picturesPerSecond = 30)
    {
        _secondsPerPicture = 1 / picturesPerSecond;
        _file = new MovieFile(Path.Combine(folder, $"film-{Guid.NewGuid():N}.mov"));
        _writing = Task.Factory.StartNew(Write, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
    }

    public TimeSpan Length => _clock.Elapsed;

    /// <summary>The problem that ended the recording early, such as a full disk.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>True when the disk is nearly full. The film can still be finished.</summary>
    public bool IsOutOfRoom { get; private set; }

    internal sealed record Frame(byte[] Pixels, int Width, int Height, double Seconds);

    /// <summary>Null while it isn't time for a picture, or if too many are waiting.</summary>
    internal Frame? TakeBuffer(int width, int height)
    {
        double now = _clock.Elapsed.TotalSeconds;
        if (now < _nextPicture || _waiting >= PicturesWaiting || _work.IsAddingCompleted)
            return null;
        _nextPicture = Math.Max(_nextPicture + _secondsPerPicture, now - _secondsPerPicture);
        Interlocked.Increment(ref _waiting);
        int size = width * height * 4;
        return new Frame(_spare.TryTake(out byte[]? spare) && spare.Length == size ? spare : new byte[size], width, height, now);
    }

    internal void Commit(Frame frame) => Add(frame);

    /// <summary>Takes the finished mix. Called by the thread of the sound.</summary>
    void IMixEffect.Process(Span<float> samples, int channels)
    {
        short[] sound = new short[samples.Length / channels * MovieFile.Channels];
        for (int i = 0; i < sound.Length; i++)
        {
            int at = i / MovieFile.Channels * channels + Math.Min(i % MovieFile.Channels, channels - 1);
            sound[i] = (short)(Math.Clamp(samples[at], -1, 1) * short.MaxValue);
        }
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
                if (Failure is null && work is short[] sound)
                    _file.AddSound(sound);
                if (work is not Frame frame)
                    continue;
                if (Failure is null)
                    AddPicture(frame);
                _spare.Add(frame.Pixels);
                Interlocked.Decrement(ref _waiting);
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or InvalidOperationException)
            {
                Failure = problem;
            }
        }
    }

    private void AddPicture(Frame frame)
    {
        if (_written == 0)
            _size = (frame.Width, frame.Height);
        // A film has one size. If the window's size changes, its picture is fitted in.
        _file.AddPicture((frame.Width, frame.Height) == _size
            ? Pictures.ToJpegInPlace(frame.Pixels, frame.Width, frame.Height, Quality)
            : Pictures.ToJpegInside(frame.Pixels, frame.Width, frame.Height, _size.Width, _size.Height, Quality), frame);
        if (_written++ % PicturesPerRoomCheck == 0)
            IsOutOfRoom = _file.Room < LeastRoom;
    }

    /// <summary>Ends the film.</summary>
    /// <returns>The file, which belongs to the caller.</returns>
    public async Task<string> Finish()
    {
        double seconds = _clock.Elapsed.TotalSeconds;
        _work.CompleteAdding();
        await _writing;
        if (Failure is { } problem)
            throw new IOException($"The film could not be written: {problem.Message}", problem);
        return await Task.Run(() => _file.Finish(seconds));
    }

    /// <summary>Drops the film, unless it is finished.</summary>
    public void Dispose()
    {
        if (!_work.IsAddingCompleted)
            _work.CompleteAdding();
        _writing.ContinueWith(_ => _file.Dispose(), TaskScheduler.Default);
    }
}
