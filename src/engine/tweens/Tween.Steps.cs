namespace Tamsel.Engine;

public partial class Tween
{
    /// <summary>Ends the tween without callbacks, because the engine stops.</summary>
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
        if (_skippedFrame == Clock.FrameCount && Time != TweenTime.Fixed || Clock.InFixedStep && _skippedFixedStep == Tweens.FixedSteps)
            seconds = 0;
        seconds *= Speed;
        if (_backwards)
        {
            RaisePlay();
            if (!IsActive || !IsPlaying)
                return;
            if (Total > 0)
                MoveTo(_elapsed - seconds, jump: false);
            else
                Rewind();
            return;
        }
        if (_delayPassed < Delay)
        {
            _delayPassed += seconds;
            // Adding up frame times rounds. Without the tolerance, a delay of n frames could last n + 1.
            if (_delayPassed < Delay - 1e-5f)
                return;
            seconds = MathF.Max(0, _delayPassed - Delay);
            _delayPassed = Delay;
        }
        Begin();
        RaisePlay();
        if (IsActive && IsPlaying)
            MoveTo(_elapsed + seconds, jump: false);
    }

    /// <param name="time">Seconds since the tween's place in the sequence, including the delay.</param>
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
        _moveCount++;
        StartOver();
        ShowStart();
    }

    private void SkipThisStep()
    {
        _skippedFrame = Clock.FrameCount;
        _skippedFixedStep = Clock.InFixedStep ? Tweens.FixedSteps : -1;
    }

    private void RaisePlay()
    {
        if (_playRaised)
            return;
        _playRaised = true;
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
        int move = ++_moveCount;
        double before = _elapsed, total = Total;
        // Rounding may leave the last step just short of the end.
        _elapsed = to = to >= total - 1e-5 ? total : Math.Max(0, to);
        bool ends = to >= total && !_backwards;
        int rounds = Duration > 0 ? RoundsAt(to) - RoundsAt(before) : ends && !IsComplete ? 1 : 0;
        IsComplete = ends;
        _completeRaised &= ends;
        Show(to, jump);
        if (!IsLatest(move))
            return;
        Raise(UpdateCalls);
        for (; rounds > 0 && LoopCalls is not null && IsLatest(move); rounds--)
            Raise(LoopCalls);
        if (!IsLatest(move))
            return;
        if (ends)
        {
            IsPlaying = false;
            RaiseComplete();
            if (!IsKept && !IsPart && IsLatest(move) && IsComplete)
                Kill();
        }
        else if (_backwards && to <= 0)
        {
            IsPlaying = false;
        }
    }

    private void RaiseComplete()
    {
        if (_completeRaised)
            return;
        _completeRaised = true;
        Raise(CompleteCalls);
    }

    /// <summary>False if a callback has killed the tween or moved it elsewhere since this move.</summary>
    private bool IsLatest(int move) => IsActive && move == _moveCount;

    private int RoundsAt(double elapsed) => (int)(elapsed / Duration + 1e-5);

    /// <summary>Applies the value for this time. A jump leaves out everything in between.</summary>
    private protected virtual void Show(double elapsed, bool jump) =>
        Show(ShareAt(elapsed, out int round) + (LoopKind == LoopKind.Onward ? round : 0));

    private protected virtual void ShowStart() => Show(0);

    /// <summary>The eased progress within the round at this time.</summary>
    private protected float ShareAt(double elapsed, out int round)
    {
        round = 0;
        float share = 1;
        if (Duration > 0)
        {
            round = (int)(elapsed / Duration);
            share = (float)(elapsed / Duration - round);
        }
        // At the very end, the last round counts as complete instead of the next one as just begun.
        if (Loops > 0 && round >= Loops)
            (round, share) = (Loops - 1, 1);
        if (LoopKind == LoopKind.BackAndForth && (round & 1) == 1)
            share = 1 - share;
        return Curve is not null && Ease == Ease.Custom ? Curve.Evaluate(share) : Eases.At(Ease, share, Overshoot);
    }
}
