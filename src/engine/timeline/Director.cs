namespace Tamsel.Engine;

public enum TimelineEnd
{
    /// <summary>Ends all clips.</summary>
    Stop,

    /// <summary>Keeps the last picture: clips that reach the end go on until the director is stopped.</summary>
    Hold,
    Loop,
}

/// <summary>The object that a track of a timeline moves, shows or changes in another way.</summary>
[Authored]
public sealed class TrackTarget
{
    /// <summary>The name of the track.</summary>
    public string Track = "";
    public SceneObject? Object;
}

/// <summary>Plays a timeline with objects of the scene. Tracks without a target work on the director's own object.</summary>
public sealed class Director : Behaviour
{
    public Timeline? Timeline;
    public List<TrackTarget> Targets = [];

    /// <summary>Starts when the object is switched on.</summary>
    public bool PlaysItself;
    public TimelineEnd AtEnd;

    private readonly List<Entry> _entries = [];
    private readonly Dictionary<SceneObject, (Skeleton Skeleton, SkeletonPose Pose)> _poses = [];
    private Timeline? _prepared;
    private float _time;

    /// <summary>Changes with each jump, start and stop, so that a step notices if a clip has caused one.</summary>
    private int _run;

    private sealed record Entry(TimelineClip Clip, SceneObject On)
    {
        internal bool IsEntered;
    }

    public bool IsPlaying { get; private set; }

    /// <summary>Raised when the timeline has reached its end or was stopped.</summary>
    public event Action? Ended;

    /// <summary>The time in seconds. Setting it jumps: clips in between are left out.</summary>
    public float Time
    {
        get => _time;
        set
        {
            Prepare();
            int run = ++_run;
            _time = Math.Clamp(value, 0, _prepared.OrNull()?.Length ?? 0);
            foreach (var entry in _entries.ToArray())
            {
                bool isWithin = entry.Clip.Start <= _time && _time < entry.Clip.End;
                if (entry.IsEntered && !isWithin)
                    Leave(entry);
                else if (isWithin)
                    Step(entry);
                if (run != _run)
                    return;
            }
        }
    }

    protected override void OnEnable()
    {
        Modules.Animation.Add(this);
        if (PlaysItself)
            Play();
    }

    protected override void OnDisable()
    {
        Modules.Animation.Remove(this);
        Stop();
    }

    /// <summary>Plays from the start, or goes on after <see cref="Pause"/>.</summary>
    [Callable]
    public void Play()
    {
        Prepare();
        IsPlaying = _prepared.Exists();
    }

    public void Play(Timeline other)
    {
        Stop();
        Timeline = other;
        Play();
    }

    [Callable]
    public void Pause() => IsPlaying = false;

    /// <summary>Ends all clips and goes back to the start.</summary>
    [Callable]
    public void Stop()
    {
        bool wasBusy = IsPlaying || _time > 0;
        IsPlaying = false;
        _time = 0;
        _run++;
        LeaveAll();
        if (wasBusy)
            Ended?.Invoke();
    }

    private void Prepare()
    {
        if (ReferenceEquals(_prepared, Timeline))
            return;
        LeaveAll();
        _entries.Clear();
        _prepared = Timeline;
        _time = 0;
        foreach (var track in Timeline.OrNull()?.Tracks ?? [])
        {
            var on = Targets.Find(target => target.Track == track.Name)?.Object.OrNull() ?? SceneObject;
            _entries.AddRange(track.Clips.Select(clip => new Entry(clip, on)));
        }
        _entries.Sort(static (a, b) => a.Clip.Start.CompareTo(b.Clip.Start));
    }

    internal void Advance(float seconds)
    {
        if (!IsPlaying || !_prepared.Exists() || seconds <= 0)
            return;
        float length = _prepared.Length, to = _time + seconds;
        if (to < length)
        {
            PlayTo(to, false);
            return;
        }
        if (!PlayTo(length, true))
            return;
        switch (AtEnd)
        {
            case TimelineEnd.Stop:
                Stop();
                break;
            case TimelineEnd.Hold:
                IsPlaying = false;
                Ended?.Invoke();
                break;
            case TimelineEnd.Loop:
                int run = ++_run;
                LeaveAll();
                if (run != _run)
                    break;
                _time = 0;
                // After a long pause of the program, the rounds in between are left out.
                PlayTo(length > 0 ? (to - length) % length : 0, false);
                break;
        }
    }

    /// <returns>False if a clip has stopped the timeline or jumped.</returns>
    private bool PlayTo(float to, bool isEnd)
    {
        int run = _run;
        float from = _time;
        _time = to;
        for (int i = 0; i < _entries.Count; i++)
        {
            var entry = _entries[i];
            var clip = entry.Clip;
            bool begins = clip.Start >= from && (clip.Start < to || isEnd && clip.Start <= to);
            if (begins || entry.IsEntered)
                Step(entry);
            if (run == _run && entry.IsEntered && clip.End <= to && !(isEnd && AtEnd == TimelineEnd.Hold && clip.End >= to))
                Leave(entry);
            if (run != _run)
                return false;
        }
        return true;
    }

    private void Step(Entry entry)
    {
        if (entry.On.IsDead)
            return;
        int run = _run;
        if (!entry.IsEntered)
        {
            entry.IsEntered = true;
            Guard(entry, static (director, it) => it.Clip.Enter(director, it.On));
        }
        if (run == _run && entry.IsEntered)
            Guard(entry, static (director, it) => it.Clip.Step(director, it.On, Math.Clamp(director._time - it.Clip.Start, 0, it.Clip.Length)));
    }

    private void Leave(Entry entry)
    {
        entry.IsEntered = false;
        if (!entry.On.IsDead)
            Guard(entry, static (director, it) => it.Clip.Leave(director, it.On));
    }

    private void LeaveAll()
    {
        for (int i = _entries.Count - 1; i >= 0; i--)
        {
            if (i < _entries.Count && _entries[i].IsEntered)
                Leave(_entries[i]);
        }
    }

    /// <summary>A clip that fails must not keep the others from ending, or a camera would stay taken.</summary>
    private void Guard(Entry entry, Action<Director, Entry> call)
    {
        try
        {
            call(this, entry);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
    }

    /// <summary>Puts the joints of an object into the pose of a clip at a time.</summary>
    internal void Pose(SceneObject on, AnimationClip clip, float time)
    {
        if (!_poses.TryGetValue(on, out var known))
        {
            var skeleton = new Skeleton(on);
            _poses[on] = known = (skeleton, new SkeletonPose(skeleton));
        }
        known.Pose.Clear();
        known.Pose.Add(clip, clip.Length > 0 ? time / clip.Length : 0, 1);
        known.Pose.Finish();
        known.Skeleton.Apply(known.Pose);
        ClipValues.Apply(on, clip, time);
    }
}
