namespace Tamsel.Engine;

/// <summary>How a tween goes on after its first round.</summary>
public enum LoopKind
{
    /// <summary>From the start again.</summary>
    Restart,

    /// <summary>There and back.</summary>
    BackAndForth,

    /// <summary>On from where it ended, by the same way.</summary>
    Onward,
}

public enum TweenTime
{
    /// <summary>Game time: stands still while the game is paused.</summary>
    Scaled,

    /// <summary>Real time, for interfaces.</summary>
    Unscaled,

    /// <summary>The steps of physics, before bodies move.</summary>
    Fixed,
}

/// <summary>
/// Something that changes over time. It runs from the frame after it was made, until it has ended or been killed; one that is
/// <see cref="TweenSettings.Kept"/> outlives its end and can be played again, backwards too. A routine can wait for it.
/// </summary>
public abstract class Tween : IWait
{
    private readonly EngineObject? _mortal;
    private double _elapsed;
    private float _waited;
    private int _move; // tells a callback's own jump from the step that called it
    private bool _backwards;
    private bool _playAnnounced;
    private bool _completeTold;
    private int _notInFrame = -1;
    private int _notInFixedStep = -1;

    private protected Tween(object? target)
    {
        Target = target;
        _mortal = target as EngineObject;
        SkipThisStep();
        Tweens.Add(this);
    }

    // --- What it is ---------------------------------------------------------------------------------------------

    /// <summary>What it changes. When that is destroyed, the tween ends.</summary>
    public object? Target { get; }

    /// <summary>Tweens of one id are found and played together.</summary>
    public object? Id { get; internal set; }

    /// <summary>Seconds of one round, the delay not counted.</summary>
    public float Duration { get; private protected set; }

    /// <summary>Seconds before the first round.</summary>
    public float Delay { get; internal set; }

    /// <summary>How many rounds; -1 without end.</summary>
    public int Loops { get; internal set; } = 1;

    internal LoopKind LoopKind;
    internal TweenTime Time;
    internal Ease Ease = Ease.OutQuad;
    internal float Overshoot = Eases.UsualOvershoot;
    internal Curve? Curve;
    internal bool IsKept;
    internal bool IsPart; // of a sequence, which moves it
    internal Action? PlayCalls, StartCalls, UpdateCalls, LoopCalls, CompleteCalls, KillCalls;

    // --- How far it is ------------------------------------------------------------------------------------------

    /// <summary>False for good once it was killed, or ended without being kept.</summary>
    public bool IsActive { get; private set; } = true;
    public bool IsPlaying { get; private set; } = true;

    /// <summary>It stands at its end.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>Seconds of all rounds so far, the delay not counted.</summary>
    public float Elapsed => (float)_elapsed;

    /// <summary>How much of the present round is played, 0 to 1.</summary>
    public float PlayedShare => IsComplete ? 1 : Duration > 0 ? (float)(_elapsed / Duration % 1) : 0;

    private protected bool HasBegun { get; private set; }

    /// <summary>Changes when it is sent elsewhere, by a callback too.</summary>
    private protected int Move => _move;
    internal double Total => Duration <= 0 ? 0 : Loops < 0 ? double.PositiveInfinity : (double)Duration * Loops;
    internal bool IsInstant => Duration <= 0 && Delay <= 0;
    internal virtual bool IsTargetGone => _mortal is { IsDead: true };
    bool IWait.IsOver => !IsActive || IsComplete;

    // --- Playing ------------------------------------------------------------------------------------------------

    /// <summary>Goes on in the direction it had.</summary>
    public void Play() => Play(_backwards);
    public void PlayForward() => Play(backwards: false);

    /// <summary>From where it is to its start, without waiting for the delay.</summary>
    public void PlayBackwards() => Play(backwards: true);

    private void Play(bool backwards)
    {
        if (!IsActive || IsPart)
            return;
        if (_backwards != backwards || !IsPlaying)
            _playAnnounced = false;
        _backwards = backwards;
        if (backwards && !HasBegun)
        {
            // It is at its start already, and has no start value to show yet.
            IsPlaying = false;
            return;
        }
        if (IsPlaying || (backwards ? _elapsed <= 0 && !IsComplete : IsComplete))
            return;
        IsPlaying = true;
        SkipThisStep();
    }

    public void Pause() => IsPlaying = false;

    /// <summary>Back to the start, delay included, and pauses there.</summary>
    public void Rewind()
    {
        if (!IsActive)
            return;
        _move++;
        IsPlaying = _backwards = IsComplete = _completeTold = false;
        _elapsed = _waited = 0;
        if (HasBegun)
            ShowStart();
    }

    private protected void StartOver()
    {
        _elapsed = 0;
        IsComplete = _completeTold = false;
    }

    public void Restart()
    {
        Rewind();
        PlayForward();
    }

    /// <summary>Jumps to the end, with the callbacks of an end. An endless one goes on.</summary>
    public void Complete()
    {
        if (!IsActive || IsComplete || Loops < 0)
            return;
        _backwards = false;
        _waited = Delay;
        Begin();
        if (IsActive)
            MoveTo(Total, jump: true);
    }

    /// <summary>Ends it where it is, or at its end first.</summary>
    public void Kill(bool complete = false)
    {
        if (complete)
        {
            Complete();
            // It may be just arriving, and a callback asks for this.
            if (IsActive && IsComplete)
                TellComplete();
        }
        if (!IsActive)
            return;
        IsActive = IsPlaying = false;
        Tweens.SomeEnded = true;
        OnKilled();
        Raise(KillCalls);
    }

    private protected virtual void OnKilled() { }

    // --- Time ---------------------------------------------------------------------------------------------------

    /// <summary>The engine stops: no callbacks.</summary>
    internal void Drop() => IsActive = IsPlaying = false;

    internal void Step(float seconds)
    {
        if (IsTargetGone)
        {
            Kill();
            return;
        }
        if (!IsPlaying)
            return;
        if (_notInFrame == Clock.FrameCount && Time != TweenTime.Fixed || Clock.InFixedStep && _notInFixedStep == Tweens.FixedSteps)
            seconds = 0;
        if (_backwards)
        {
            Announce();
            if (!IsActive || !IsPlaying)
                return;
            if (Total > 0)
                MoveTo(_elapsed - seconds, jump: false);
            else
                Rewind();
            return;
        }
        if (_waited < Delay)
        {
            _waited += seconds;
            // Steps add up with rounding; a delay of n steps must not need one more.
            if (_waited < Delay - 1e-5f)
                return;
            seconds = MathF.Max(0, _waited - Delay);
            _waited = Delay;
        }
        Begin();
        Announce();
        if (IsActive && IsPlaying)
            MoveTo(_elapsed + seconds, jump: false);
    }

    // --- As part of a sequence ----------------------------------------------------------------------------------

    /// <param name="time">Counted from where the sequence holds it, so the delay is included.</param>
    internal void MovePartForward(double time, bool jump)
    {
        if (!IsActive || IsComplete || time < Delay - 1e-5 || IsTargetGone)
            return;
        Begin();
        if (IsActive)
            MoveTo(time - Delay, jump);
    }

    internal void MovePartBack(double time)
    {
        if (!IsActive || !HasBegun || time - Delay >= Total && IsComplete || IsTargetGone)
            return;
        if (time > Delay)
        {
            MoveTo(time - Delay, jump: false);
            return;
        }
        _move++;
        StartOver();
        ShowStart();
    }

    private void SkipThisStep()
    {
        _notInFrame = Clock.FrameCount;
        _notInFixedStep = Clock.InFixedStep ? Tweens.FixedSteps : -1;
    }

    private void Announce()
    {
        if (_playAnnounced)
            return;
        _playAnnounced = true;
        Raise(PlayCalls);
    }

    private void Begin()
    {
        if (HasBegun)
            return;
        HasBegun = true;
        ReadStart();
        Raise(StartCalls);
    }

    private void MoveTo(double to, bool jump)
    {
        int move = ++_move;
        double before = _elapsed, total = Total;
        // The last step may miss the end by a rounding.
        _elapsed = to = to >= total - 1e-5 ? total : Math.Max(0, to);
        bool ends = to >= total && !_backwards;
        int rounds = Duration > 0 ? RoundsAt(to) - RoundsAt(before) : ends && !IsComplete ? 1 : 0;
        IsComplete = ends;
        _completeTold &= ends;
        Show(to, jump);
        if (!Goes(move))
            return;
        Raise(UpdateCalls);
        for (; rounds > 0 && LoopCalls is not null && Goes(move); rounds--)
            Raise(LoopCalls);
        if (!Goes(move))
            return;
        if (ends)
        {
            IsPlaying = false;
            TellComplete();
            if (!IsKept && !IsPart && Goes(move) && IsComplete)
                Kill();
        }
        else if (_backwards && to <= 0)
        {
            IsPlaying = false;
        }
    }

    private void TellComplete()
    {
        if (_completeTold)
            return;
        _completeTold = true;
        Raise(CompleteCalls);
    }

    /// <summary>No callback has killed it or moved it elsewhere.</summary>
    private bool Goes(int move) => IsActive && move == _move;

    private int RoundsAt(double elapsed) => (int)(elapsed / Duration + 1e-5);

    /// <summary>Shows the value of this moment. A jump leaves out what lies between.</summary>
    private protected virtual void Show(double elapsed, bool jump) => Show(ShareAt(elapsed, out int round) + (LoopKind == LoopKind.Onward ? round : 0));

    private protected virtual void ShowStart() => Show(0);

    /// <summary>Where the round of this moment stands, eased.</summary>
    private protected float ShareAt(double elapsed, out int round)
    {
        round = 0;
        float share = 1;
        if (Duration > 0)
        {
            round = (int)(elapsed / Duration);
            share = (float)(elapsed / Duration - round);
        }
        // At the very end the last round counts as full, not the next one as empty.
        if (Loops > 0 && round >= Loops)
            (round, share) = (Loops - 1, 1);
        if (LoopKind == LoopKind.BackAndForth && (round & 1) == 1)
            share = 1 - share;
        return Curve is not null && Ease == Ease.Custom ? Curve.Evaluate(share) : Eases.At(Ease, share, Overshoot);
    }

    // --- What kinds of tweens differ in -------------------------------------------------------------------------

    /// <summary>At the first step after the delay: takes the value that it starts from.</summary>
    private protected abstract void ReadStart();

    /// <param name="share">0 at the start value, 1 at the end value, and beyond either.</param>
    private protected virtual void Show(float share) { }

    /// <summary>Only its start will show how long it takes.</summary>
    internal virtual bool HasOpenLength => false;

    internal virtual void StartAtEnd(bool relative) { }
    internal virtual void SetRelative(bool relative) { }

    private protected void Raise(Action? callback)
    {
        if (callback is null)
            return;
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, _mortal);
        }
    }
}
