// The sounds of a creature while it moves or stands around.
public partial class ActorBase
{
    private bool _moverFlying, _moverLastMovingAudio, _moverLastSwimmingAudio;
    private float _lastMoverVelocityMaxSpeedPercent, _lastSwimmingVelocity;
    /// <summary>
    /// Seconds until the next idle sound. Once a drawn value is zero or less, the countdown no
    /// longer runs and idle sounds stay off.
    /// </summary>
    private float _randomIdleAudio = 5;

    /// <summary>The sounds of the creature's class. Null if it has none.</summary>
    private AudioActorNoSO? Sounds => ActorData.OrNull()?.audioActor;

    private void MUpdateMoverAudio()
    {
        var (data, sounds) = (ActorData, Sounds);
        if (!data.Exists() || !sounds.Exists())
            return;
        float speed = MoverVelocityMaxSpeedPercent;
        // Speed is a share of the maximum: with a maximum of 9, anything below 0.09 counts as
        // standing. Swimming doesn't count as moving, so entering water ends the movement loop.
        bool moving = speed >= 0.01f && !_moverWaterSwimming;
        bool speedChanged = speed != _lastMoverVelocityMaxSpeedPercent;
        PlayFlyingSounds(sounds, moving && data.flyingActor, speed, speedChanged);
        // Playing the loop again passes on the new speed, so a steady speed causes no calls.
        // Flying creatures use their flying sound instead.
        if (!data.flyingActor && (moving != _moverLastMovingAudio || speedChanged))
        {
            if (moving)
                sounds.movementLoop.Play(SceneObject, "velocity", speed);
            else if (_moverLastMovingAudio)
                sounds.movementLoop.Stop(SceneObject);
        }
        _moverLastMovingAudio = moving;
        _lastMoverVelocityMaxSpeedPercent = speed;
        PlayIdleSounds(sounds, moving);
        PlaySwimmingSounds(sounds, speed);
    }

    private void PlayFlyingSounds(AudioActorNoSO sounds, bool flying, float speed, bool speedChanged)
    {
        if (flying != _moverFlying)
            sounds.flying.Play(SceneObject, flying ? "start" : "stop");
        // The first frame of a flight sends the speed even if it hasn't changed, after "start" has
        // been played.
        if (flying && (!_moverFlying || speedChanged))
            sounds.flying.Play(SceneObject, "velocity", speed);
        _moverFlying = flying;
    }

    private void PlayIdleSounds(AudioActorNoSO sounds, bool moving)
    {
        if (_randomIdleAudio <= 0 || sounds.randomIdleOneShots.Length == 0)
            return;
        _randomIdleAudio -= _deltaTime;
        if (_randomIdleAudio > 0)
            return;
        // The countdown also runs while the creature moves. If it ends then, the sound is skipped
        // and a new wait is drawn.
        if (!moving)
            sounds.randomIdleOneShots[Rng.Range(0, sounds.randomIdleOneShots.Length)].Play(SceneObject);
        _randomIdleAudio = Rng.Range(sounds.randomIdleTimerMin, sounds.randomIdleTimerMax);
    }

    private void PlaySwimmingSounds(AudioActorNoSO sounds, float speed)
    {
        // Must be worked out before the last state is overwritten below. It forces the speed to be
        // sent when a swim begins, because the remembered one may stem from an earlier swim.
        bool begins = _moverWaterSwimming && !_moverLastSwimmingAudio;
        if (_moverWaterSwimming != _moverLastSwimmingAudio)
            sounds.swimming.Play(SceneObject, _moverWaterSwimming ? "start" : "stop");
        _moverLastSwimmingAudio = _moverWaterSwimming;
        if (_moverWaterSwimming && (begins || speed != _lastSwimmingVelocity))
            sounds.swimming.Play(SceneObject, "velocity", _lastSwimmingVelocity = speed);
    }
}
