/*
 * Times the opening and closing of a window by its longest tweens. InitTweens has to run first:
 * without those tweens, both animations complete at once. Opening and closing each start a group
 * of tweens together with a waiter, which calls OnOpenComplete or OnCloseComplete when the time is
 * over. Each first cancels the waiters of both, so that only the latest request can complete.
 * MUpdate steps in when a closing tween stops early.
 */
using Kx.Waiters;

// The animations for opening and closing a window. It plays only its own tweens: another copy may be open as well.
public partial class UI_Window
{
    private const int FramesOfDelay = 2;

    private Tween? _longestOpenTween;
    private Tween? _longestCloseTween;
    private Waiter? _openWaiter;
    private Waiter? _closeWaiter;
    private bool _useOpenAnimation = true;
    private bool _openAnimationIsDelaying;

    /// <summary>Whether the window is open, but its animation hasn't started yet.</summary>
    public bool OpenAnimationIsDelaying => _openAnimationIsDelaying;

    /// <summary>Finds the longest tweens. They tell how long opening and closing take.</summary>
    private void InitTweens()
    {
        // Without an ID of its own, closing plays the opening tweens backwards.
        if (string.IsNullOrEmpty(_closeTweenID))
            _closeTweenID = _openTweenID;
        _longestOpenTween = Longest(_openTweenID, static tween => tween.Duration + tween.Delay);
        if (_closeTweenID != _openTweenID || _longestOpenTween is null)
            _longestCloseTween = Longest(_closeTweenID, static tween => tween.Duration + tween.Delay);
        else
            // Played backwards, the tweens skip their delays.
            _longestCloseTween = _longestOpenTween.Delay == 0
                ? _longestOpenTween
                : Longest(_openTweenID, static tween => tween.Duration - tween.Delay);
    }

    private Tween? Longest(string id, Func<Tween, float> length)
    {
        if (id is "" or NoTween)
            return null;
        Tween? longest = null;
        foreach (var tween in Tweens.WithId(id).In(SceneObject))
        {
            if (longest is null || length(tween) > length(longest))
                longest = tween;
        }
        return longest;
    }

    /// <summary>
    /// Kept in _openWaiter, so that PlayCloseAnimation can cancel an opening that is still delayed.
    /// </summary>
    protected virtual void DoDelayedOpenAnimation() => _openWaiter = WaitController.DoAfterFrames(FramesOfDelay, PlayOpenAnimation).SetID(this);

    protected virtual void PlayOpenAnimation()
    {
        if (_openAnimationIsDelaying)
        {
            // Cleared before the event, so that its listeners already see the delay as over.
            _openAnimationIsDelaying = false;
            OnOpenAnimationDelayCompleteEvent.Invoke(this);
        }
        CancelWaiters();
        if (_longestOpenTween is not { Duration: > 0 } longest)
        {
            OnOpenComplete();
            return;
        }
        CoreUIUtils.PlayTweenGroup(_openTweenID, forward: true, startOver: true, instant: !_useOpenAnimation, SceneObject);
        _openWaiter = After(longest.Duration, WindowState.Opening, OnOpenComplete);
    }

    protected virtual void PlayCloseAnimation()
    {
        CancelWaiters();
        // If the window closes during the delay, its opening tweens have not advanced. There is
        // nothing to play back then, and closing completes at once.
        bool hasOpened = _longestOpenTween is { Elapsed: > 0 };
        if (_longestCloseTween is not { Duration: > 0 } longest || !hasOpened)
        {
            OnCloseComplete();
            return;
        }
        // Closing tweens of their own run forwards from the start. Shared ones run backwards from
        // where they are, so a half-opened window turns round without a jump.
        bool ownTweens = _closeTweenID != _openTweenID;
        CoreUIUtils.PlayTweenGroup(_closeTweenID, forward: ownTweens, startOver: ownTweens, root: SceneObject);
        _closeWaiter = After(longest.Duration, WindowState.Closing, OnCloseComplete);
    }

    /// <summary>
    /// The wait ignores the time scale, so it also ends while the game is paused. If the window has
    /// left the expected state by then, nothing happens.
    /// </summary>
    private Waiter After(float seconds, WindowState expected, Action then) => WaitController.DoAfterWait(seconds, () =>
    {
        if (_currentState == expected)
            then();
    }).SetUpdateType(UpdateType.TimescaleIndependent).SetID(this);

    private void CancelWaiters()
    {
        _openWaiter?.Cancel();
        _closeWaiter?.Cancel();
    }

    /// <summary>Closes the window even if something has stopped its closing animation.</summary>
    protected override void MUpdate()
    {
        base.MUpdate();
        if (!IsClosing || _longestCloseTween is null or { IsPlaying: true })
            return;
        if (_longestCloseTween.Duration < Clock.DeltaTime)
        {
            CoreWindowManager.coreInstance.OrNull()?.LogError("Window has not closed properly. State is set to Closing but the longest close tween "
                + $"is not playing! {Name}");
        }
        OnCloseComplete();
    }
}
