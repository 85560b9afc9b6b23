using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// One play of an event. After a release, the instance is freed as soon as it has ended. A looping sound must be stopped for that.
/// </summary>
public sealed class SoundInstance
{
    /// <summary>
    /// Equal sounds that begin together are heard as one that is too loud. So a sound without a place is not played again within this many seconds.
    /// </summary>
    private const double ShortestPause = 0.045;

    private readonly List<Voice> _voices = [];
    private readonly float[] _targets;
    private readonly float[] _values;
    private Transform? _followed;
    private Vector3 _position;
    private float _pitch = 1;
    private float _fade = 1;
    private float _fadeStep;
    private bool _started;
    private bool _stopping;
    private bool _released;

    internal SoundInstance(SoundEvent soundEvent)
    {
        Event = soundEvent;
        MinDistance = soundEvent.Data.Near;
        MaxDistance = soundEvent.Data.Far;
        _targets = [.. soundEvent.Data.Parameters.Select(p => p.Default)];
        _values = [.. _targets];
    }

    public SoundEvent Event { get; }

    /// <summary>False after the instance was freed.</summary>
    public bool IsValid { get; private set; } = true;
    public bool IsPlaying => _started && IsValid;

    /// <summary>Up to this distance the sound has its full volume.</summary>
    public float MinDistance { get; set; }

    /// <summary>From this distance on the sound is silent.</summary>
    public float MaxDistance { get; set; }

    /// <summary>Multiplies the volume of the event.</summary>
    public float Volume { get; set; } = 1;

    /// <returns>False if the event has no such parameter.</returns>
    public bool SetParameter(string name, float value)
    {
        var parameters = Event.Data.Parameters;
        int index = parameters.Count - 1;
        while (index >= 0 && parameters[index].Name != name)
            index--;
        if (index < 0)
            return false;
        _targets[index] = value;
        if (!_started || parameters[index].SeekSpeed <= 0)
            _values[index] = value;
        return true;
    }

    public void Set3D(Vector3 position) => _position = position;

    /// <summary>Follows an object until detached. If the object is destroyed, the sound stays at its last position.</summary>
    public void AttachTo(Transform transform)
    {
        _followed = transform;
        _position = transform.Position;
    }

    public void Detach() => _followed = null;

    public void Start()
    {
        if (!IsValid || !Event.IsValid || Event is { Is3D: false, IsOneShot: true } && Clock.UnscaledTime - Event.LastStart < ShortestPause)
            return;
        Event.LastStart = Clock.UnscaledTime;
        foreach (var voice in _voices)
            voice.Stop();
        _started = true;
        _stopping = false;
        var data = Event.Data;
        _fade = data.FadeIn > 0 ? 0 : 1;
        _fadeStep = data.FadeIn > 0 ? 1 / data.FadeIn : 0;
        _pitch = Rng.Range(data.PitchFrom, data.PitchTo);
        var (left, right) = Gains();
        float speed = Speed();
        if (data.Pick == SoundPick.All)
        {
            foreach (var clip in Event.Clips)
                Play(clip, left, right, speed);
        }
        else
        {
            Play(Event.Clips[Event.Choose(MapParameters(p => p.Choice, 0))], left, right, speed);
        }
    }

    private void Play(SoundClip clip, float left, float right, float speed)
    {
        if (AudioSystem.Mixer.TakeVoice() is not { } voice)
            return;
        voice.Play(clip, Event.Data.Loops, left, right, speed, 0);
        voice.Paused = AudioSystem.IsPaused;
        _voices.Add(voice);
    }

    public void Stop(bool fadeOut = true)
    {
        if (!_started)
            return;
        _stopping = true;
        if (fadeOut && Event.Data.FadeOut > 0)
        {
            _fadeStep = -1 / Event.Data.FadeOut;
            return;
        }
        Silence();
    }

    private void Silence()
    {
        foreach (var voice in _voices)
            voice.Stop();
    }

    /// <summary>Lets the instance be freed when it has ended.</summary>
    public void Release() => _released = true;

    /// <summary>Stops the sound and frees the instance at once.</summary>
    internal void End()
    {
        Silence();
        _released = true;
        _stopping = true;
    }

    internal void Pause(bool paused)
    {
        foreach (var voice in _voices)
            voice.Paused = paused;
    }

    /// <summary>Updates parameters, fades and position. Returns false when the instance was freed.</summary>
    internal bool Step(float seconds)
    {
        for (int i = _voices.Count - 1; i >= 0; i--)
        {
            if (_voices[i].State != Voice.Ended)
                continue;
            _voices[i].Recycle();
            _voices.RemoveAt(i);
        }
        if (_voices.Count == 0)
        {
            if (_started && (!Event.Data.Loops || _stopping))
                _started = false;
            if (_released && !_started)
                return IsValid = false;
            return true;
        }
        if (_followed.Exists())
            _position = _followed.Position;
        for (int i = 0; i < _values.Length; i++)
        {
            float seekSpeed = Event.Data.Parameters[i].SeekSpeed;
            _values[i] = seekSpeed > 0 ? Maths.MoveTowards(_values[i], _targets[i], seekSpeed * seconds) : _targets[i];
        }
        if (_fadeStep != 0)
        {
            _fade = Maths.Clamp01(_fade + _fadeStep * seconds);
            if (_fade == 0 && _stopping)
                Silence();
        }
        var (left, right) = Gains();
        float speed = Speed();
        foreach (var voice in _voices)
        {
            voice.Left = left;
            voice.Right = right;
            voice.Speed = speed;
        }
        return true;
    }

    private float Speed() => Math.Clamp(_pitch * MapParameters(static p => p.Pitch, 1), 0.05f, 8);

    private (float Left, float Right) Gains()
    {
        float gain = Event.Data.Volume * Volume * _fade * Event.Group.Gain * MapParameters(static p => p.Volume, 1);
        if (AudioSystem.IsMuted)
            gain = 0;
        return Event.Data.Is3D ? AudioSystem.GainsAt(_position, MinDistance, MaxDistance, gain) : (gain, gain);
    }

    /// <summary>Multiplies the curves of all parameters for one property of the sound.</summary>
    /// <param name="neutral">The result if no parameter has such a curve.</param>
    private float MapParameters(Func<SoundParameterData, Curve?> target, float neutral)
    {
        float product = neutral;
        bool found = false;
        for (int i = 0; i < _values.Length; i++)
        {
            if (target(Event.Data.Parameters[i]) is not { } curve)
                continue;
            float value = curve.Evaluate(_values[i]);
            product = found ? product * value : value;
            found = true;
        }
        return product;
    }
}
