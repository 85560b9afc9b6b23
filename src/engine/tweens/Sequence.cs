namespace Tamsel.Engine;

/// <summary>
/// A timeline of tweens, waits and calls. It is a tween itself, without easing unless one is set. A call runs when the sequence
/// passes it while playing forward. <see cref="Tween.Complete"/> skips the calls that haven't run yet.
/// </summary>
public sealed class Sequence : Tween
{
    private const float Tolerance = 1e-5f;

    private readonly List<Part> _parts = [];
    private float _lastStart;
    private float _time; // seconds since the start of the current round
    private int _round;

    internal Sequence(object? target) : base(target) => Ease = Ease.Linear;

    private struct Part
    {
        internal float At;
        internal Tween? Tween;
        internal Action? Call;
        internal bool IsPassed;
    }

    /// <summary>Adds a tween at the end.</summary>
    public Sequence Append(Tween tween) => Insert(Duration, tween);

    /// <summary>Adds a tween that starts together with the one added last.</summary>
    public Sequence Join(Tween tween) => Insert(_lastStart, tween);

    /// <summary>Adds a tween that starts this many seconds after the sequence.</summary>
    public Sequence Insert(float at, Tween tween)
    {
        if (tween == this || tween.IsPart)
            throw new ArgumentException("A tween can only be in one sequence, and a sequence can't contain itself.", nameof(tween));
        if (tween.HasOpenLength)
            throw new ArgumentException("The length of a tween by speed is unknown before it starts: in a sequence, give it seconds.", nameof(tween));
        if (tween.Loops < 0)
        {
            Log.Warning("An endless tween was put into a sequence: it runs one round there.", tween.Target as EngineObject);
            tween.Loops = 1;
        }
        Tweens.Release(tween);
        Add(new Part { At = at, Tween = tween });
        _lastStart = at;
        Duration = MathF.Max(Duration, at + tween.Delay + (float)tween.Total);
        return this;
    }

    public Sequence Wait(float seconds)
    {
        Duration += MathF.Max(0, seconds);
        return this;
    }

    /// <summary>Adds a call at the end.</summary>
    public Sequence Call(Action callback) => CallAt(Duration, callback);

    public Sequence CallAt(float at, Action callback)
    {
        Add(new Part { At = at, Call = callback });
        Duration = MathF.Max(Duration, at);
        return this;
    }

    private void Add(Part part)
    {
        int index = _parts.Count;
        while (index > 0 && _parts[index - 1].At > part.At)
            index--;
        _parts.Insert(index, part);
    }

    /// <summary>Ends the parts that change an object. The others continue.</summary>
    internal int KillParts(object target, bool complete)
    {
        int killed = 0;
        // Loops by index, because callbacks may add parts.
        for (int i = 0; i < _parts.Count; i++)
        {
            if (_parts[i].Tween is not { IsActive: true } tween)
                continue;
            if (tween is Sequence inner && !TweenSelection.Changes(tween, target))
            {
                killed += inner.KillParts(target, complete);
                continue;
            }
            if (!TweenSelection.Changes(tween, target))
                continue;
            if (complete)
                tween.MovePartForward(double.MaxValue, jump: true);
            tween.Kill();
            killed++;
        }
        return killed;
    }

    /// <summary>True if the sequence's own target is destroyed, or the targets of all its tweens.</summary>
    internal override bool IsTargetGone
    {
        get
        {
            if (base.IsTargetGone)
                return true;
            bool anyGone = false;
            foreach (var part in _parts)
            {
                if (part.Tween is null)
                    continue;
                if (!part.Tween.IsTargetGone)
                    return false;
                anyGone = true;
            }
            return anyGone;
        }
    }

    private protected override void ReadStart() { }

    private protected override void ShowStart()
    {
        PlayBackTo(0);
        _round = 0;
    }

    private protected override void Show(double elapsed, bool jump)
    {
        float to = ShareAt(elapsed, out int round) * Duration;
        int move = MoveCount;
        // Rounds that were passed in this step are played to their ends, so that no call and no end value is skipped.
        while (_round != round)
        {
            bool forward = _round < round;
            bool returns = LoopKind == LoopKind.BackAndForth && (_round & 1) == 1;
            if (forward != returns)
                PlayTo(Duration, jump);
            else
                PlayBackTo(0);
            if (!IsActive || MoveCount != move)
                return;
            _round += forward ? 1 : -1;
            if (LoopKind == LoopKind.BackAndForth)
                continue;
            if (forward)
                PlayBackTo(0);
            else
                PlayTo(Duration, jump: true);
        }
        if (to >= _time)
            PlayTo(to, jump);
        else
            PlayBackTo(to);
    }

    private void PlayTo(float to, bool jump)
    {
        _time = to;
        int move = MoveCount;
        for (int i = 0; i < _parts.Count && _parts[i].At <= to + Tolerance; i++)
        {
            var part = _parts[i];
            if (part.Tween is { } tween)
            {
                // At the end of the sequence every part has reached its end, even if rounding says otherwise.
                tween.MovePartForward(to >= Duration - Tolerance ? double.MaxValue : to - part.At, jump);
            }
            else if (!part.IsPassed)
            {
                _parts[i] = part with { IsPassed = true };
                if (!jump)
                    Raise(part.Call);
            }
            if (!IsActive || MoveCount != move)
                return;
        }
    }

    private void PlayBackTo(float to)
    {
        _time = to;
        for (int i = _parts.Count - 1; i >= 0; i--)
        {
            var part = _parts[i];
            if (part.Tween is { } tween)
                tween.MovePartBack(to - part.At);
            else if (part.IsPassed && (part.At > to || to <= 0))
                _parts[i] = part with { IsPassed = false };
        }
    }

    private protected override void OnKilled()
    {
        for (int i = 0; i < _parts.Count; i++)
            _parts[i].Tween?.Kill();
    }
}
