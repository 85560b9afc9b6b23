using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>Mixes all playing voices into blocks of stereo sound, applies the effects, and keeps the volume within bounds.</summary>
public sealed class Mixer
{
    public const int SampleRate = 48000;

    /// <summary>Frames per block. A block lasts about a hundredth of a second.</summary>
    public const int BlockFrames = 512;

    private readonly Voice[] _voices = [.. Enumerable.Range(0, 96).Select(_ => new Voice())];
    private readonly float[] _block = new float[BlockFrames * 2];
    private volatile IMixEffect[] _effects = [];
    private volatile LiveSound[] _live = [];
    private int _readPosition = BlockFrames * 2;
    private float _limit = 1;

    /// <summary>The number of samples that an effect gets at a time, both sides counted.</summary>
    public int BlockLength => BlockFrames * 2;

    /// <summary>The number of blocks in the buffer between the mixer and the loudspeaker.</summary>
    public int BlockCount => 2;

    /// <summary>Adds an effect that runs before all others. It runs on the mixing thread, so it must not wait.</summary>
    public void InsertFirst(IMixEffect effect) => _effects = [effect, .. _effects];

    public void Remove(IMixEffect effect) => _effects = [.. _effects.Where(e => !ReferenceEquals(e, effect))];

    /// <summary>Plays what a speaker says until <see cref="Remove(LiveSound)"/>.</summary>
    public void Add(LiveSound speaker) => _live = [.. _live, speaker];

    public void Remove(LiveSound speaker) => _live = [.. _live.Where(other => other != speaker)];

    /// <summary>Returns a free voice. Null if all are busy; the sound is then skipped.</summary>
    internal Voice? TakeVoice()
    {
        foreach (var voice in _voices)
        {
            if (voice.IsFree)
                return voice;
        }
        return null;
    }

    /// <summary>Fills a buffer of any length with pairs of left and right samples.</summary>
    internal void Read(Span<float> into)
    {
        while (into.Length > 0)
        {
            if (_readPosition == _block.Length)
            {
                MixBlock();
                _readPosition = 0;
            }
            int count = Math.Min(into.Length, _block.Length - _readPosition);
            _block.AsSpan(_readPosition, count).CopyTo(into);
            _readPosition += count;
            into = into[count..];
        }
    }

    /// <summary>The share of its time that the mixing thread works, in percent.</summary>
    internal float Usage { get; private set; }

    internal int PlayingCount => _voices.Count(static voice => voice.State == Voice.Playing);

    private void MixBlock()
    {
        long start = Stopwatch.GetTimestamp();
        Mix();
        Usage += ((float)Stopwatch.GetElapsedTime(start).TotalSeconds * SampleRate / BlockFrames * 100 - Usage) * 0.05f;
    }

    private void Mix()
    {
        Array.Clear(_block);
        foreach (var voice in _voices)
            voice.Mix(_block, SampleRate);
        foreach (var speaker in _live)
            speaker.Mix(_block);
        Limit();
        foreach (var effect in _effects)
        {
            try
            {
                effect.Process(_block, 2);
            }
            catch (Exception exception)
            {
                Remove(effect);
                Log.Error($"A sound effect failed and was taken out: {effect.GetType().Name}");
                Log.Exception(exception);
            }
        }
    }

    /// <summary>Lowers the volume quickly when the mix is too loud, and raises it slowly again. Without this, loud moments crackle.</summary>
    private void Limit()
    {
        float peak = 0;
        foreach (float sample in _block)
            peak = MathF.Max(peak, MathF.Abs(sample));
        float target = peak > 0.95f ? 0.95f / peak : 1;
        float from = MathF.Min(_limit, target);
        _limit = target < _limit ? target : _limit + (target - _limit) * 0.05f;
        if (from >= 0.9999f && _limit >= 0.9999f)
            return;
        float step = (_limit - from) / _block.Length;
        for (int i = 0; i < _block.Length; i++)
            _block[i] *= from + step * i;
    }
}
