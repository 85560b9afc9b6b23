namespace Tamsel.Engine;

/// <summary>Adds all playing voices to blocks of stereo sound, passes them through the effects and keeps peaks in bounds.</summary>
public sealed class Mixer
{
    public const int SampleRate = 48000;

    /// <summary>Frames a block; about a hundredth of a second.</summary>
    public const int BlockFrames = 512;

    private readonly Voice[] _voices = [.. Enumerable.Range(0, 96).Select(_ => new Voice())];
    private readonly float[] _block = new float[BlockFrames * 2];
    private volatile IMixEffect[] _effects = [];
    private int _taken = BlockFrames * 2;
    private float _limit = 1;

    /// <summary>Samples that an effect gets at a time, of both sides together.</summary>
    public int BlockLength => BlockFrames * 2;

    /// <summary>Blocks that lie between the mixer and the loudspeaker.</summary>
    public int BlockCount => 2;

    /// <summary>Puts an effect before all others. It runs on the mixing thread and must not wait.</summary>
    public void InsertFirst(IMixEffect effect) => _effects = [effect, .. _effects];

    public void Remove(IMixEffect effect) => _effects = [.. _effects.Where(e => !ReferenceEquals(e, effect))];

    /// <summary>A voice that nobody uses; when all are busy none, and the sound is left out.</summary>
    internal Voice? TakeVoice()
    {
        foreach (var voice in _voices)
        {
            if (voice.State == Voice.Free)
                return voice;
        }
        return null;
    }

    /// <summary>Fills a buffer of left and right pairs of any length.</summary>
    internal void Read(Span<float> into)
    {
        while (into.Length > 0)
        {
            if (_taken == _block.Length)
            {
                MixBlock();
                _taken = 0;
            }
            int count = Math.Min(into.Length, _block.Length - _taken);
            _block.AsSpan(_taken, count).CopyTo(into);
            _taken += count;
            into = into[count..];
        }
    }

    private void MixBlock()
    {
        Array.Clear(_block);
        foreach (var voice in _voices)
            voice.Mix(_block, SampleRate);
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

    /// <summary>Turns loud moments down quickly and up again slowly, so that nothing crackles.</summary>
    private void Limit()
    {
        float peak = 0;
        foreach (float sample in _block)
            peak = MathF.Max(peak, MathF.Abs(sample));
        float wanted = peak > 0.95f ? 0.95f / peak : 1;
        float from = MathF.Min(_limit, wanted);
        _limit = wanted < _limit ? wanted : _limit + (wanted - _limit) * 0.05f;
        if (from >= 0.9999f && _limit >= 0.9999f)
            return;
        float step = (_limit - from) / _block.Length;
        for (int i = 0; i < _block.Length; i++)
            _block[i] *= from + step * i;
    }
}

/// <summary>A tap on the finished mix: reads it, or changes it in place.</summary>
public interface IMixEffect
{
    /// <param name="samples">Interleaved samples.</param>
    void Process(Span<float> samples, int channels);
}
