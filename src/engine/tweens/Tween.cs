namespace Tamsel.Engine;

/// <summary>What happens in the rounds after the first one.</summary>
public enum LoopKind
{
    /// <summary>Every round begins at the start value.</summary>
    Restart,

    /// <summary>Every second round runs backwards.</summary>
    BackAndForth,

    /// <summary>Every round continues from the last end value and adds the same change again.</summary>
    Onward,
}

public enum TweenTime
{
    /// <summary>Game time, which stands still while the game is paused.</summary>
    Scaled,

    /// <summary>Real time, for the interface.</summary>
    Unscaled,

    /// <summary>Moves in each physics step, before bodies do.</summary>
    Fixed,
}

/// <summary>
/// Changes something over time. A tween starts in the frame after its creation and runs until it has ended or is killed.
/// With <see cref="TweenSettings.Kept"/> it stays after its end and can be played again, also backwards. Routines can wait for it.
/// </summary>
public abstract partial class Tween : IWait
{
    private readonly EngineObject? _engineTarget;
    private double _elapsed;
    private float _delayPassed;
    private int _moveCount; // increases with each move, so that a step notices when a callback has moved the tween elsewhere
    private bool _backwards;
    private bool _playRaised;
    private bool _completeRaised;
    private int _skippedFrame = -1;
    private int _skippedFixedStep = -1;

    private protected Tween(object? target)
    {
        Target = target;
        _engineTarget = target as EngineObject;
        SkipThisStep();
        Tweens.Add(this);
    }
    /// <summary>The object that the tween changes. When it is destroyed, the tween ends.</summary>
    public object? Target { get; }

    /// <summary>Tweens with the same id can be found and controlled together.</summary>
    public object? Id { get; internal set; }

    /// <summary>Seconds of one round, without the delay.</summary>
    public float Duration { get; private protected set; }

    /// <summary>Seconds to wait before the first round.</summary>
    public float Delay { get; internal set; }

    /// <summary>2 to play twice as fast, the delay included.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>The number of rounds; -1 for endless.</summary>
    public int Loops { get; internal set; } = 1;

    internal LoopKind LoopKind;
    internal TweenTime Time;
    internal Ease Ease = Ease.OutQuad;
    internal float Overshoot = Eases.DefaultOvershoot;
    internal Curve? Curve;
    internal bool IsKept;
    internal bool IsPart; // belongs to a sequence, which moves it
    internal Action? PlayCalls, StartCalls, UpdateCalls, LoopCalls, CompleteCalls, KillCalls;
    /// <summary>False after the tween was killed or has ended. A kept tween stays active after its end.</summary>
    public bool IsActive { get; private set; } = true;
    public bool IsPlaying { get; private set; } = true;

    /// <summary>True from a call of <see cref="PlayBackwards"/> until the tween plays forward again.</summary>
    public bool IsBackwards => _backwards;

    /// <summary>True while the tween is at its end.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>Seconds played in all rounds so far, without the delay.</summary>
    public float Elapsed => (float)_elapsed;

    /// <summary>The played share of the current round, 0 to 1.</summary>
    public float PlayedShare => IsComplete ? 1 : Duration > 0 ? (float)(_elapsed / Duration % 1) : 0;

    private protected bool HasBegun { get; private set; }

    /// <summary>Changes with each move. If it changes during a callback, the callback has moved the tween elsewhere.</summary>
    private protected int MoveCount => _moveCount;
    internal double Total => Duration <= 0 ? 0 : Loops < 0 ? double.PositiveInfinity : (double)Duration * Loops;
    internal bool IsInstant => Duration <= 0 && Delay <= 0;
    internal virtual bool IsTargetGone => _engineTarget is { IsDead: true };
    bool IWait.IsOver => !IsActive || IsComplete;
    /// <summary>Continues in the current direction.</summary>
    public void Play() => Play(_backwards);
    public void PlayForward() => Play(backwards: false);

    /// <summary>Plays from the current position back to the start. The delay is left out.</summary>
    public void PlayBackwards() => Play(backwards: true);

    private void Play(bool backwards)
    {
        if (!IsActive || IsPart)
            return;
        if (_backwards != backwards || !IsPlaying)
            _playRaised = false;
        _backwards = backwards;
        if (backwards && !HasBegun)
        {
            // The tween is at its start already and hasn't read its start value yet.
            IsPlaying = false;
            return;
        }
        if (IsPlaying || (backwards ? _elapsed <= 0 && !IsComplete : IsComplete))
            return;
        IsPlaying = true;
        SkipThisStep();
    }

    public void Pause() => IsPlaying = false;

    /// <summary>Returns to the start, before the delay, and pauses there.</summary>
    public void Rewind()
    {
        if (!IsActive)
            return;
        _moveCount++;
        IsPlaying = _backwards = IsComplete = _completeRaised = false;
        _elapsed = _delayPassed = 0;
        if (HasBegun)
            ShowStart();
    }

    private protected void StartOver()
    {
        _elapsed = 0;
        IsComplete = _completeRaised = false;
    }

    public void Restart()
    {
        Rewind();
        PlayForward();
    }

    /// <summary>Jumps to the end and runs the callbacks for it. Does nothing to endless tweens.</summary>
    public void Complete()
    {
        if (!IsActive || IsComplete || Loops < 0)
            return;
        _backwards = false;
        _delayPassed = Delay;
        Begin();
        if (IsActive)
            MoveTo(Total, jump: true);
    }

    /// <summary>Ends the tween at its current value, or moves it to its end first.</summary>
    public void Kill(bool complete = false)
    {
        if (complete)
        {
            Complete();
            // If a callback kills the tween in the step that brings it to its end, the callbacks for the end have not run yet.
            if (IsActive && IsComplete)
                RaiseComplete();
        }
        if (!IsActive)
            return;
        IsActive = IsPlaying = false;
        Tweens.SomeEnded = true;
        OnKilled();
        Raise(KillCalls);
    }

    private protected virtual void OnKilled() { }
    /// <summary>Reads the value that the tween starts from. Runs in the first step after the delay.</summary>
    private protected abstract void ReadStart();

    /// <param name="share">0 for the start value, 1 for the end value; eases can go beyond both.</param>
    private protected virtual void Show(float share) { }

    /// <summary>True if the duration is only known once the tween has started.</summary>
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
            Log.Exception(exception, _engineTarget);
        }
    }
}
