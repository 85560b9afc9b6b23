// The play: a press sends the pick forward, and it breaks or passes.
public partial class LockPickingController
{
    private const float BreakingSpeed = 100, BreakDelay = 0.1f;

    /// <summary>How much the number of picks grows for a moment when one breaks.</summary>
    private const float BreakJump = 4;

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        if (_levelTransitioning || _isAsking || _allLocksOpen)
            return;
        if (WasTapped && !InputBlocked && _pick.Exists() && _pick.CanMove())
        {
            var ring = _ringControllers[QGEChestSettings.kMaxRingsPerLevel - RingCount + _currRingIndex];
            if (ring.CanPickEnterRing())
            {
                PassedRing(ring);
                _pick.Move(forward: true);
            }
            else
                StartRoutine(BreakPick(_pick, ring));
        }
        if (_currRingIndex >= RingCount)
            StartRoutine(CompleteLevel());
    }

    private static IEnumerator BreakPick(LockPickingLockPickController pick, LockPickingRingController ring)
    {
        ring.Freeze();
        float speed = pick.lockPickSpeed;
        pick.lockPickSpeed = BreakingSpeed;
        pick.Move(forward: true);
        pick.StartRoutine(pick.DoBreakPickFx(BreakDelay));
        yield return Wait.Seconds(BreakDelay);
        pick.lockPickSpeed = speed;
        while (!pick.CanMove())
            yield return null;
        ring.UnFreeze();
    }

    public void PassedRing(LockPickingRingController ring)
    {
        ring.Unlock();
        if (++_currRingIndex == RingCount)
            _lockPickedSfx?.Play(SceneObject);
        else
            _ringSuccessSfx.ElementAtOrDefault(_currRingIndex - 1)?.Play(SceneObject);
    }

    /// <returns>The number of picks that are left.</returns>
    public int PickHitRing()
    {
        totalPicks--;
        if (TakesOwnPicks)
            UsePick();
        ShowPickCount();
        _quickGamesHUD!.ShowLoss(BreakJump);
        _lifeLostSfx?.Play(SceneObject);
        if (totalPicks < 1)
            StartRoutine(CompleteGame());
        return totalPicks;
    }

    /// <summary>Tells the server that the player has one pick less.</summary>
    private void UsePick()
    {
        if (usePickNetworkObject.OrNull() is not { uuid.Length: > 0 } used)
        {
            string name = usePickNetworkObject.Exists() ? $"({usePickNetworkObject.Name})" : "";
            Dbg.LogError($"Lockpicking: ERROR!! Could not update pick count with server. Invalid 'Use Pick' network object{name}");
            return;
        }
        WorldXtHandler.RequestWorldObjectInteractionFinish(used.uuid);
        used.UpdateState(used.State);
    }

    /// <summary>Borrowed picks are called so, and show how many there were. Players would otherwise take them for their own.</summary>
    private void ShowPickCount()
    {
        string left = $"{Math.Max(0, totalPicks)}";
        if (TakesOwnPicks)
            _quickGamesHUD!.SetScore(Text(LocalizationDefDefines.LOCK_PICKS), left);
        else
            _quickGamesHUD!.SetScore(Text(LocalizationDefDefines.LOCK_LENTPICKS), $"{left} / {_picksAtStart}");
    }
}
