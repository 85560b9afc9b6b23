/// <summary>A geyser. Whoever stands in it while it rises is set back.</summary>
public class QuestGeyser : BehaviourBase
{
    [Authored] private ParticleEffect? mainParticleFX;
    [Authored] private Collider triggerCollider;

    /// <summary>Seconds in which the water only bubbles, so that players can step aside.</summary>
    [Authored] private float _warning;

    /// <summary>Bubbles and steam before the geyser rises.</summary>
    [Authored] private ParticleEffect? _warningFX;

    private QuestGeyserManager? _manager;
    /// <summary>
    /// At most one of the two is above zero, and that one says whether the geyser is up or down.
    /// Both count only through UpdateGeyserTime, which the manager calls for its random geysers.
    /// </summary>
    private float _randomTimeOn, _randomTimeOff;
    private Routine? _rise;

    public void InitGeyser()
    {
        // The manager sets its instance in OnCreate and calls this from its OnStart, so the
        // instance is there by now.
        _manager = QuestGeyserManager.instance.OrNull();
        if (_manager.Exists())
            _randomTimeOff = Rng.Range(_manager.randomTimeOffMin, _manager.randomTimeOffMax);
        if (mainParticleFX.Exists())
            Deactivate();
    }

    /// <summary>
    /// The manager skips this call while it sleeps or rests, so a talk stops the count and doesn't
    /// use up the time.
    /// </summary>
    public void UpdateGeyserTime(float inDeltaTime)
    {
        if (!_manager.Exists())
            return;
        if (_randomTimeOn > 0)
        {
            _randomTimeOn -= inDeltaTime;
            if (_randomTimeOn > 0)
                return;
            Deactivate();
            _randomTimeOff = Rng.Range(_manager.randomTimeOffMin, _manager.randomTimeOffMax);
        }
        else if (_randomTimeOff > 0)
        {
            _randomTimeOff -= inDeltaTime;
            if (_randomTimeOff > 0)
                return;
            Activate();
            // The warning is part of the time on. With a warning of 1 and a drawn time of 3, the
            // count runs for 4 seconds, and the water is up for the last 3.
            _randomTimeOn = _warning + Rng.Range(_manager.randomTimeOnMin, _manager.randomTimeOnMax);
        }
    }

    public void Activate()
    {
        // Ends a rise that is still in its warning, so that two routines never run side by side.
        _rise?.Stop();
        _rise = StartRoutine(Rise());
    }

    private IEnumerator Rise()
    {
        if (_warning > 0)
        {
            _warningFX.OrNull()?.Play();
            // After a talk, players get the whole warning again.
            for (float left = _warning; left > 0; left = QuestGeyserManager.IsResting ? _warning : left - Clock.DeltaTime)
                yield return null;
            _warningFX.OrNull()?.Stop();
        }
        mainParticleFX.OrNull()?.Play();
        // Comes after the warning, so bubbling water catches nobody.
        triggerCollider.Enabled = true;
    }

    public void Deactivate()
    {
        // A rise still waiting in its warning would otherwise switch the trigger on again later.
        _rise?.Stop();
        triggerCollider.Enabled = false;
        _warningFX.OrNull()?.Stop();
        mainParticleFX.OrNull()?.Stop();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            _manager.OrNull()?.TrapPlayer();
    }
}
