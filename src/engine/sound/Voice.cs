namespace Tamsel.Engine;

/// <summary>
/// Plays one sound in the mixer, without locks between the two threads. The main thread prepares a free voice, then sets its
/// state to playing, and from then on only changes volume and speed. The mixing thread moves the position and marks the end.
/// </summary>
internal sealed class Voice
{
    internal const int Free = 0, Playing = 1, Ended = 2;

    private volatile int _state;
    private volatile bool _stop;
    private volatile bool _paused;
    private SoundClip _clip = null!;
    private bool _loop;
    private double _at;
    private float _left, _right;

    /// <summary>Target volume of each side. The mixer gets there smoothly within one block.</summary>
    internal volatile float Left, Right;
    internal volatile float Speed = 1;

    private bool _isAbandoned; // only the main thread uses it

    internal int State => _state;

    /// <summary>Whether the voice can play another sound.</summary>
    internal bool IsFree => _state == Free || _isAbandoned && _state == Ended;

    internal void Play(SoundClip clip, bool loop, float left, float right, float speed, float startAt)
    {
        _clip = clip;
        _loop = loop;
        _at = (double)startAt * clip.SampleRate;
        _left = Left = left;
        _right = Right = right;
        Speed = speed;
        _stop = _paused = _isAbandoned = false;
        _state = Playing;
    }

    /// <summary>Fades the sound out within one block and ends it.</summary>
    internal void Stop() => _stop = true;

    /// <summary>Stops the voice for an owner that can't wait for its end to recycle it.</summary>
    internal void Abandon() => _isAbandoned = _stop = true;

    internal bool Paused
    {
        get => _paused;
        set => _paused = value;
    }

    /// <summary>Makes an ended voice free for another sound.</summary>
    internal void Recycle()
    {
        _clip = null!;
        _state = Free;
    }

    /// <summary>Adds the next samples of this voice to a block of left and right pairs.</summary>
    internal void Mix(Span<float> block, int sampleRate)
    {
        if (_state != Playing || _paused)
            return;
        int frames = block.Length / 2;
        bool stop = _stop;
        float toLeft = stop ? 0 : Left, toRight = stop ? 0 : Right;
        float stepLeft = (toLeft - _left) / frames, stepRight = (toRight - _right) / frames;
        double step = (double)Speed * _clip.SampleRate / sampleRate;
        bool ended = _clip.Channels == 1
            ? MixMono(block, step, stepLeft, stepRight)
            : MixStereo(block, step, stepLeft, stepRight);
        _left = toLeft;
        _right = toRight;
        if (ended || stop)
            _state = Ended;
    }

    private bool MixMono(Span<float> block, double step, float stepLeft, float stepRight)
    {
        var samples = _clip.Samples;
        int length = samples.Length;
        float left = _left, right = _right;
        double at = _at;
        for (int i = 0; i < block.Length; i += 2)
        {
            int here = (int)at;
            if (here >= length)
            {
                if (!_loop || length == 0)
                    return true;
                at -= length;
                here = (int)at;
                if (here >= length)
                    here = 0;
            }
            int next = here + 1 < length ? here + 1 : _loop ? 0 : here;
            float share = (float)(at - here);
            float value = (samples[here] + (samples[next] - samples[here]) * share) * (1 / 32768f);
            block[i] += value * left;
            block[i + 1] += value * right;
            left += stepLeft;
            right += stepRight;
            at += step;
        }
        _at = at;
        return false;
    }

    private bool MixStereo(Span<float> block, double step, float stepLeft, float stepRight)
    {
        var samples = _clip.Samples;
        int length = samples.Length / 2;
        float left = _left, right = _right;
        double at = _at;
        for (int i = 0; i < block.Length; i += 2)
        {
            int here = (int)at;
            if (here >= length)
            {
                if (!_loop || length == 0)
                    return true;
                at -= length;
                here = (int)at;
                if (here >= length)
                    here = 0;
            }
            int next = here + 1 < length ? here + 1 : _loop ? 0 : here;
            float share = (float)(at - here) * (1 / 32768f), rest = 1 / 32768f - share;
            block[i] += (samples[here * 2] * rest + samples[next * 2] * share) * left;
            block[i + 1] += (samples[here * 2 + 1] * rest + samples[next * 2 + 1] * share) * right;
            left += stepLeft;
            right += stepRight;
            at += step;
        }
        _at = at;
        return false;
    }
}
