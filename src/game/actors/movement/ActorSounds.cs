/// <summary>Plays the sounds of a creature while it moves or stands around.</summary>
internal sealed class ActorSounds(ActorBase actor)
{
    /// <summary>
    /// What the audio was last told. Sounds start and stop only where these differ from the current
    /// state, so they must change together with the calls that play or stop them.
    /// </summary>
    private bool _wasFlying, _wasMoving, _wasSwimming;
    /// <summary>
    /// Swimming keeps its own speed, because Update has already overwritten _lastSpeed when
    /// PlaySwimmingSounds runs.
    /// </summary>
    private float _lastSpeed, _lastSwimmingSpeed;
    /// <summary>
    /// Seconds left. Zero or less at the start of an update means no more idle sounds.
    /// </summary>
    private float _untilIdleSound = 5;

    /// <summary>The first pause is the same for all, so others that appeared together would call out together after it.</summary>
    private bool _hadFirstPause;

    internal void Update()
    {
        var (data, sounds) = (actor.ActorData, actor.Sounds);
        if (!data.Exists() || !sounds.Exists())
            return;
        float speed = actor.MoverVelocityMaxSpeedPercent;
        // At a speed of 0.5, a swimmer counts as not moving, so its movement loop stops and only
        // the swimming sound gets the speed.
        bool moving = speed >= 0.01f && !actor.MoverSwimming;
        bool speedChanged = speed != _lastSpeed;
        PlayFlyingSounds(sounds, moving && data.flyingActor, speed, speedChanged);
        if (!data.flyingActor && (moving != _wasMoving || speedChanged))
        {
            if (moving)
                sounds.movementLoop.Play(actor.SceneObject, "velocity", speed);
            else if (_wasMoving)
                sounds.movementLoop.Stop(actor.SceneObject);
        }
        _wasMoving = moving;
        _lastSpeed = speed;
        PlayIdleSounds(sounds, moving);
        PlaySwimmingSounds(sounds, speed);
    }

    /// <summary>Ends the sounds of moving. They begin again with the next update in which the creature moves.</summary>
    internal void Rest()
    {
        if (actor.Sounds.OrNull() is not { } sounds)
            return;
        if (_wasMoving)
            sounds.movementLoop.Stop(actor.SceneObject);
        if (_wasFlying)
            sounds.flying.Play(actor.SceneObject, "stop");
        if (_wasSwimming)
            sounds.swimming.Play(actor.SceneObject, "stop");
        // Cleared flags make the next Update see a change, even if the speed is the same as
        // before.
        _wasMoving = _wasFlying = _wasSwimming = false;
    }

    private void PlayFlyingSounds(AudioActorNoSO sounds, bool flying, float speed, bool speedChanged)
    {
        if (flying != _wasFlying)
            sounds.flying.Play(actor.SceneObject, flying ? "start" : "stop");
        // A new start needs the speed even if it hasn't changed, for example after Rest, which
        // leaves _lastSpeed as it is.
        if (flying && (!_wasFlying || speedChanged))
            sounds.flying.Play(actor.SceneObject, "velocity", speed);
        _wasFlying = flying;
    }

    private void PlayIdleSounds(AudioActorNoSO sounds, bool moving)
    {
        if (_untilIdleSound <= 0 || sounds.randomIdleOneShots.Length == 0)
            return;
        _untilIdleSound -= Clock.DeltaTime;
        if (_untilIdleSound > 0)
            return;
        // A creature that moves when the pause ends skips this sound and waits for a whole new
        // pause.
        if (!moving)
        {
            var sound = sounds.randomIdleOneShots[Rng.Range(0, sounds.randomIdleOneShots.Length)];
            if (_hadFirstPause || actor.IsLocal)
                sound.Play(actor.SceneObject);
        }
        _hadFirstPause = true;
        // If this gives zero or less, the check at the top ends idle sounds for good.
        _untilIdleSound = Rng.Range(sounds.randomIdleTimerMin, sounds.randomIdleTimerMax);
    }

    private void PlaySwimmingSounds(AudioActorNoSO sounds, float speed)
    {
        bool swimming = actor.MoverSwimming;
        bool begins = swimming && !_wasSwimming;
        if (swimming != _wasSwimming)
            sounds.swimming.Play(actor.SceneObject, swimming ? "start" : "stop");
        _wasSwimming = swimming;
        // Without begins, a creature that enters water again at its last swimming speed would send
        // no velocity after "start".
        if (swimming && (begins || speed != _lastSwimmingSpeed))
            sounds.swimming.Play(actor.SceneObject, "velocity", _lastSwimmingSpeed = speed);
    }
}
