// Catches players who come too near, and lets them be set back.
public partial class QuestMudMonster
{
    /// <summary>Stands above the monster while it grabs.</summary>
    public SceneObject? exclamationIcon;
    public SceneObject? grabFX;
    public float grabTurnMultiplyer = 3, grabWaitTime_preFX = 0.5f, grabWaitTime_postFX = 0.5f;

    /// <summary>
    /// The copy made by the last grab. ResetNow destroys it.
    /// </summary>
    private SceneObject? _grabFX;

    protected override void OnTriggerEnter(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            Capture();
    }

    private void Capture()
    {
        // The respawning flag is shared by all monsters, so while one sets the player back, no
        // other can grab.
        if (_respawning || MoveState is EMoveState.Capturing or EMoveState.SpearHit)
            return;
        if (!isAwareOfPlayer)
        {
            // Set before DangerCheck, which counts the aware monsters and must find this one among
            // them.
            isAwareOfPlayer = true;
            DangerCheck();
            QuestMudMonsterAudio.PlayAwareStinger();
        }
        // Without the graph, nobody would bring the player back.
        if (_throwLaunching || respawnGraphOwner.OrNull() is not { IsRunning: false })
            return;
        // Stays off during the grab. Move switches it on again with the next step.
        _characterController.Enabled = false;
        RemoveHudAndControl();
        MoveState = EMoveState.Capturing;
        StartRoutine(Grab());
    }

    private IEnumerator Grab()
    {
        exclamationIcon.OrNull()?.SetActive(true);
        // Without the height, the body turns on level ground and doesn't tilt towards a player who
        // stands higher or lower.
        var target = Rotations.Look((playerTransform!.Position - Body.Position) with { Y = 0 });
        while (Rotations.Angle(Body.Rotation, target) > FacingAngle)
        {
            // The share of the turn made in this frame. With the defaults and 60 frames a second
            // it is 360 * 3 / 60 = 18, cut to 1, so the body faces the player at once. Smaller
            // speeds only approach the target, which is why the loop ends within FacingAngle.
            Body.Rotation = Quaternion.Slerp(Body.Rotation, target, Maths.Clamp01(Clock.DeltaTime * turnSpeed * grabTurnMultiplyer));
            yield return null;
        }
        _animator.SetTrigger("Grab");
        yield return Wait.Seconds(grabWaitTime_preFX);
        // The player may have gone during the wait.
        if (playerTransform.Exists())
            _grabFX = grabFX.OrNull()?.Copy(playerTransform.Position, Quaternion.Identity, active: true);
        yield return Wait.Seconds(grabWaitTime_postFX);
        // The graph may have been started by something else during these waits, so TrapPlayer
        // checks it again.
        TrapPlayer();
    }

    /// <summary>Called by mud that has hit the player.</summary>
    public void ThrowHitPlayer()
    {
        if (respawnGraphOwner.OrNull() is not { IsRunning: false } || _respawning)
            return;
        RemoveHudAndControl();
        TrapPlayer();
        (MoveState, _pointList) = (EMoveState.None, []);
    }

    private static void RemoveHudAndControl()
    {
        // Stays set until RespawnFinished, or until the last monster is destroyed. Every way out
        // of a catch has to reach one of them, or no monster could catch again.
        _respawning = true;
        CaughtPlayer.Hold();
    }

    private void TrapPlayer()
    {
        if (respawnGraphOwner.OrNull() is not { IsRunning: false } graph)
        {
            // Something else has caught the player meanwhile, and brings them back. Without the graph, nothing does.
            if (!respawnGraphOwner.Exists())
                CaughtPlayer.Release();
            // No graph will report back to this monster, so it ends the catch itself.
            RespawnFinished();
            return;
        }
        // Hands over this object as the caller, so that the graph knows whom to tell about its
        // progress.
        IPlayerTrap.Begin(graph, SceneObject);
        QuestSpear.OfPlayer.OrNull()?.ResetToRack(false);
    }

    public void TeleportFinished() => QuestMudMonsterAudio.PlayMusic_Danger(false);

    /// <summary>
    /// Resets all monsters and not just the one that caught the player, since the flag and the mud
    /// on the ground belong to all. Washed ones ignore the reset.
    /// </summary>
    public void RespawnFinished()
    {
        _respawning = false;
        CleanGround();
        for (int i = allMudMonsters.Count - 1; i >= 0; i--)
            allMudMonsters[i].ResetNow();
    }
}
