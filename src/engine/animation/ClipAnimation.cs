/*
 * Plays one clip at a time on an object's joints and values, and can fade in from the clip before.
 * Play and CrossFade choose a clip and hand it to Begin, which sets up the playback; Advance then
 * produces the pose, the values and the events. Time is kept in seconds and runs on past the
 * clip's length, so Advance folds or clamps it according to the wrap mode before showing it.
 */
namespace Tamsel.Engine;

public enum ClipWrap
{
    /// <summary>Follows the clip's own setting.</summary>
    Own,
    /// <summary>
    /// Playing ends by itself at the end of the clip, or at its start if the speed is negative.
    /// </summary>
    Once,
    Loop,
    PingPong,

    /// <summary>Stops at the end and keeps the last pose.</summary>
    Hold,
}

/// <summary>Plays single clips by name, without states. For doors, lids and ornaments.</summary>
public sealed class ClipAnimation : Behaviour
{
    /// <summary>
    /// In seconds. Beyond it, Advance takes the time modulo twice the clip's length, which keeps
    /// the direction of PingPong: with a length of 2, 3601 becomes 1 and shows the same pose.
    /// </summary>
    private const float LongestTime = 3600;

    public List<AnimationClip> Clips = [];
    public AnimationClip? Default;
    public bool PlayOnEnable = true;
    public float Speed = 1;
    public ClipWrap Wrap;

    /// <summary>Called for the object when it plays a clip with events, so that the game can add what hears them.</summary>
    public static Action<SceneObject>? PlaysEvents { get; set; }

    private Skeleton? _skeleton;
    private SkeletonPose? _pose;
    private AnimationClip? _current, _previous;
    private float _time, _previousTime, _fade, _fadeLength;
    private bool _playing;

    public AnimationClip? Current => _current.OrNull();
    public bool IsPlaying => _playing;
    public bool Plays(string clip) => _playing && _current.Exists() && _current.Name == clip;

    /// <summary>The position in the clip, in seconds.</summary>
    public float Time
    {
        get => _time;
        set => _time = value;
    }

    public AnimationClip? Find(string name) => Clips.Find(clip => clip.Exists() && clip.Name == name);

    public void AddClip(AnimationClip clip)
    {
        if (!Clips.Contains(clip))
            Clips.Add(clip);
    }

    protected override void OnEnable()
    {
        Modules.Animation.Add(this);
        if (PlayOnEnable && !_playing)
            Play();
    }

    /// <summary>
    /// Keeps the clip and its time, so a clip that was playing goes on when the object is enabled
    /// again.
    /// </summary>
    protected override void OnDisable() => Modules.Animation.Remove(this);

    [Callable]
    public void Play()
    {
        if (Default.Exists())
            Begin(Default, 0);
        else if (Clips.Count > 0)
            Begin(Clips[0], 0);
    }

    /// <returns>False if there is no clip with this name.</returns>
    [Callable]
    public bool Play(string clip) => CrossFade(clip, 0);

    public bool CrossFade(string clip, float seconds = 0.1f)
    {
        if (Find(clip) is not { } found)
            return false;
        Begin(found, seconds);
        return true;
    }

    private void Begin(AnimationClip clip, float fade)
    {
        // Without a fade there must be no previous clip, because Advance would divide by a fade
        // length of 0.
        _previous = fade > 0 ? _current : null;
        _previousTime = _time;
        _current = clip;
        // Backwards playing has to start at the end, or a clip that plays once would be over at
        // once.
        _time = Speed < 0 ? clip.Length : 0;
        _fade = 0;
        _fadeLength = fade;
        _playing = true;
        if (clip.Events.Count > 0)
            PlaysEvents?.Invoke(SceneObject);
    }

    [Callable]
    public void Stop()
    {
        // Advance then returns early, so the joints stay as they were last set.
        _playing = false;
        _time = 0;
    }

    [Callable]
    public void Rewind() => _time = 0;

    internal void Advance(float seconds)
    {
        if (!_playing || !_current.Exists())
            return;
        _skeleton ??= new Skeleton(SceneObject);
        _pose ??= new SkeletonPose(_skeleton);
        float before = _time;
        _time += seconds * Speed;
        float length = _current.Length;
        var wrap = Wrap != ClipWrap.Own ? Wrap : _current.Loops ? ClipWrap.Loop : ClipWrap.Once;
        // With a length of 2, a time of 5 shows 1 in a loop. In PingPong a time of 3 shows 1, on
        // the way back.
        float shown = wrap switch
        {
            ClipWrap.Loop => length > 0 ? Maths.Repeat(_time, length) : 0,
            ClipWrap.PingPong => length > 0 ? Maths.PingPong(_time, length) : 0,
            _ => Math.Clamp(_time, 0, length),
        };
        _pose.Clear();
        // The previous clip stands still while its weight falls. After 0.025 of 0.1 seconds the
        // new clip has a quarter of the weight.
        float share = _previous.Exists() ? Maths.Clamp01((_fade += seconds) / _fadeLength) : 1;
        if (share < 1)
            _pose.Add(_previous!, _previous!.Length > 0 ? Math.Clamp(_previousTime / _previous.Length, 0, 1) : 0, 1 - share);
        _pose.Add(_current, length > 0 ? shown / length : 0, share);
        _pose.Finish();
        _skeleton.Apply(_pose);
        ClipValues.Apply(SceneObject, _current, shown);
        foreach (var e in _current.Events)
        {
            // Moves the event into the round that is playing, or the next one if it has passed.
            // With a length of 2 and a step from 3.9 to 4.1, an event at 0.05 is first due at
            // 2.05, then at 4.05, and is called.
            float due = wrap == ClipWrap.Loop && length > 0 ? MathF.Floor(before / length) * length + e.Time : e.Time;
            if (due < before && wrap == ClipWrap.Loop)
                due += length;
            // The start counts and the end doesn't, so an event exactly between two steps is
            // called once.
            if (due >= before && due < _time)
                Callables.CallAll(SceneObject, e.Method, e.Value);
        }
        // The time must stay small: after some days, a float would be too coarse for the steps of single frames.
        if (wrap is ClipWrap.Loop or ClipWrap.PingPong && length > 0 && MathF.Abs(_time) > LongestTime)
            _time = Maths.Repeat(_time, 2 * length);
        // Comes last, so that the final pose and events of the clip are still applied. Hold keeps
        // playing and sets its last pose again in each step.
        if (wrap == ClipWrap.Once && (_time >= length || _time <= 0 && Speed < 0))
            _playing = false;
    }
}
