namespace Tamsel.Engine;

/// <summary>
/// A timeline of tweens, waits and calls, itself a tween. It moves evenly unless it is told an ease. A call runs when the time
/// passes it going forward; completing the sequence leaves out the calls that have not run.
/// </summary>
public sealed class Sequence : Tween
{
    private const float Rounding = 1e-5f;

    private readonly List<Part> _parts = [];
    private float _lastStart;
    private float _at; // in the present round
    private int _round;

    internal Sequence(object? target) : base(target) => Ease = Ease.Linear;

    private struct Part
    {
        internal float At;
        internal Tween? Tween;
        internal Action? Call;
        internal bool IsPassed;
    }

    /// <summary>After all that is there.</summary>
    public Sequence Append(Tween tween) => Insert(Duration, tween);

    /// <summary>At the same time as the last one that was put in.</summary>
    public Sequence Join(Tween tween) => Insert(_lastStart, tween);

    /// <summary>This many seconds after the beginning.</summary>
    public Sequence Insert(float at, Tween tween)
    {
        if (tween == this || tween.IsPart)
            throw new ArgumentException("A tween can be put into one sequence only, and no sequence into itself.", nameof(tween));
        if (tween.HasOpenLength)
            throw new ArgumentException("A tween by speed knows its length only once it runs: give one in a sequence its seconds.", nameof(tween));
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

    /// <summary>Calls after all that is there.</summary>
    public Sequence Call(Action callback) => CallAt(Duration, callback);

    public Sequence CallAt(float at, Action callback)
    {
        Add(new Part { At = at, Call = callback });
        Duration = MathF.Max(Duration, at);
        return this;
    }

    private void Add(Part part)
    {
        int place = _parts.Count;
        while (place > 0 && _parts[place - 1].At > part.At)
            place--;
        _parts.Insert(place, part);
    }

    /// <summary>Ends those of its parts that change an object; the others go on.</summary>
    internal int KillParts(object target, bool complete)
    {
        int killed = 0;
        // By place: callbacks may move the sequence or add to it.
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

    /// <summary>Its own target, or all that it moves.</summary>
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
        Back(0);
        _round = 0;
    }

    private protected override void Show(double elapsed, bool jump)
    {
        float to = ShareAt(elapsed, out int round) * Duration;
        int move = Move;
        // Rounds that lie between are played to their ends, so that no call and no end value is left out.
        while (_round != round)
        {
            bool forward = _round < round;
            bool returns = LoopKind == LoopKind.BackAndForth && (_round & 1) == 1;
            if (forward != returns)
                Forward(Duration, jump);
            else
                Back(0);
            if (!IsActive || Move != move)
                return;
            _round += forward ? 1 : -1;
            if (LoopKind == LoopKind.BackAndForth)
                continue;
            if (forward)
                Back(0);
            else
                Forward(Duration, jump: true);
        }
        if (to >= _at)
            Forward(to, jump);
        else
            Back(to);
    }

    private void Forward(float to, bool jump)
    {
        _at = to;
        int move = Move;
        for (int i = 0; i < _parts.Count && _parts[i].At <= to + Rounding; i++)
        {
            var part = _parts[i];
            if (part.Tween is { } tween)
            {
                // At the end all parts are at theirs, whatever rounding says.
                tween.MovePartForward(to >= Duration - Rounding ? double.MaxValue : to - part.At, jump);
            }
            else if (!part.IsPassed)
            {
                _parts[i] = part with { IsPassed = true };
                if (!jump)
                    Raise(part.Call);
            }
            if (!IsActive || Move != move)
                return;
        }
    }

    private void Back(float to)
    {
        _at = to;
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
