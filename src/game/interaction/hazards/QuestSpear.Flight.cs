/*
 * Moves the spear by routines, one for the throw and one for the return, while a trigger callback
 * decides what ends the throw. Launch starts the outward flight, which ends at full range or at
 * the first thing that stops it. After a miss or a hit on something solid, the spear starts back
 * by itself; after a hit on a monster or its mud, it waits until ImpactComplete is called. The
 * field _throw is set only during the outward flight, and contacts count only while it is. The
 * return ends in BeReady, which allows the next throw.
 */
using ControlSetting = GameSettingsManager.ControlSetting;

// The way of the spear to what it hits, and back.
public partial class QuestSpear
{
    /// <summary>
    /// The throw reaches its full speed after a sixth of a second.
    /// </summary>
    private const float SpeedUpPerSecond = 6;

    /// <summary>In seconds. Longer frames move the spear only as far as this one would, so that it doesn't jump over monsters.</summary>
    private const float LongestFrame = 0.05f;

    public void Launch()
    {
        if (canLaunch)
            _throw = StartRoutine(MoveToTarget());
    }

    private IEnumerator MoveToTarget()
    {
        Float(false);
        PlaySound(spearLaunch);
        canLaunch = false;
        // Without a parent, the spear no longer moves along with the player.
        SceneObject.SetParent(null);
        yield return null;
        var direction = _player.Forward;
        // In first person, the spear follows the camera's view, but only its turn around the
        // vertical axis, so looking up or down doesn't tilt the throw.
        if (_controlSetting == ControlSetting.FirstPerson && PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull() is { } camera)
            direction = Rotations.FromAngles(0, camera.Transform.Angles.Y, 0) is var view ? Vector3.Transform(Vector3.UnitZ, view) : direction;
        else if (Avatar_Local.instance.OrNull() is { GlideState: ActorBase.EGlideState.None, AnimationInFalling: false } player)
            player.PlayAction(ActorActionType.Throw, notifyMover: true);
        Transform.Rotation = Rotations.Look(direction);
        var (start, target) = (Transform.Position, _player.Position + direction * questSpearSettings.range + Vector3.UnitY / 2);
        float speed = 0;
        // Counts down the time at the current speed, so the slow start makes the throw last a
        // little longer than moveSpeed. With moveSpeed 1, one frame covers at most a twentieth of
        // the way.
        for (float left = questSpearSettings.moveSpeed; left >= 0; left -= MathF.Min(Clock.DeltaTime, LongestFrame) * speed)
        {
            speed = MathF.Min(1, speed + SpeedUpPerSecond * Clock.DeltaTime);
            Transform.Position = Vector3.Lerp(target, start, left / questSpearSettings.moveSpeed);
            yield return null;
        }
        PlaySound(spearMiss);
        // From here on, OnTriggerEnter ignores contacts, so nothing stops the spear on its way
        // back.
        _throw = null;
        _return = StartRoutine(ReturnToPlayer(0));
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_throw is null)
            return;
        if (ControllerBase.IsLocalActor(other))
            _collider.OrNull()?.Ignore(other);
        else if (other.SceneObject.GetInParents<QuestMudMonster>() is { } monster && !other.SceneObject.Get<QuestMudMonsterShot>().Exists())
        {
            // Triggers of a monster don't stop the spear. Its mud is left to the next branch.
            if (other.IsTrigger)
                return;
            StopThrow(spearImpactMudMonster);
            // The spear stays where it is meanwhile. The routine gets the spear so that it can be
            // released through ImpactComplete.
            monster.StartRoutine(monster.SpearHit(this, other.Nearest(Transform.Position)));
        }
        else if (other.SceneObject.Get<QuestMudMonsterShot>().OrNull() is { } shot)
        {
            StopThrow(spearImpactMudBall);
            shot.StartRoutine(shot.SpearHit(this));
        }
        else if (other.IsTrigger)
            _collider.OrNull()?.Ignore(other);
        else
        {
            StopThrow(spearImpact);
            _return = StartRoutine(ReturnToPlayer(questSpearSettings.impaleWait));
            basicImpactFX.OrNull()?.SetActive(true);
        }
    }

    private void StopThrow(TamselAudioInfo? sound)
    {
        _throw?.Stop();
        _throw = null;
        PlaySound(sound);
    }

    /// <summary>Called when what the spear has hit lets it go.</summary>
    public void ImpactComplete()
    {
        // If the spear was put back meanwhile, a return would fetch it from the rack again.
        if (UnderPlayerControl)
            _return = StartRoutine(ReturnToPlayer(0));
    }

    private IEnumerator ReturnToPlayer(float inDelay)
    {
        yield return Wait.Seconds(inDelay);
        PlaySound(spearReturn);
        _spin = StartRoutine(ReturnRotate());
        movingFX.OrNull()?.SetActive(true);
        basicImpactFX.OrNull()?.SetActive(false);
        var start = Transform.Position;
        float whole = questSpearSettings.moveSpeed;
        for (float passed = 0; passed < whole; passed += Clock.DeltaTime)
        {
            // Has to come before AttachPoint is read, or the way would end at the place of an
            // earlier frame.
            AlignFirstPerson();
            // The player may walk on meanwhile.
            var points = GetReturnPointList(start, AttachPoint.Position);
            // The whole part picks the stretch and the fraction the place on it: with 12 points
            // and half the time over, 5.5 lies midway between points 5 and 6. As passed stays
            // below whole, the index after it exists too.
            float at = passed / whole * (points.Length - 1);
            Transform.Position = Vector3.Lerp(points[(int)at], points[(int)at + 1], at % 1);
            yield return null;
        }
        // The turning must not go on after BeReady has set the final rotation.
        _spin?.Stop();
        returnRotater.OrNull()?.LocalRotation = Quaternion.Identity;
        movingFX.OrNull()?.SetActive(false);
        BeReady();
    }

    public Vector3[] GetReturnPointList(Vector3 inStartPoint, Vector3 inEndPoint) =>
        FlightArc.Find(inStartPoint, inEndPoint, questSpearSettings.archeight, questSpearSettings.shotArchPoints);

    private IEnumerator ReturnRotate()
    {
        var start = Transform.Rotation;
        float whole = questSpearSettings.moveSpeed;
        // The spear turns from its rotation at the hit to the player's, while returnRotater makes
        // one full turn, 180 degrees at half time.
        for (float left = whole; left > 0; left -= Clock.DeltaTime)
        {
            Transform.Rotation = Quaternion.Slerp(_player.Rotation, start, left / whole);
            returnRotater.OrNull()?.LocalRotation = Rotations.FromAngles(360 * (1 - left / whole), 0, 0);
            yield return null;
        }
        returnRotater.OrNull()?.LocalRotation = Quaternion.Identity;
    }
}
