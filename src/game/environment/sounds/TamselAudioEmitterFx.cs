/// <summary>Plays sounds when the particle effect on its object starts, ends or hits something.</summary>
public class TamselAudioEmitterFx : TamselAudioEmitter
{
    /// <summary>Plays the sounds at the player's creature, not at the particles.</summary>
    [Authored] private bool _playOnPlayer;

    private ParticleEffect? _particleSystem;
    private bool? _emitting;

    protected override void MStart()
    {
        base.MStart();
        _particleSystem = Get<ParticleEffect>();
        if (_particleSystem.Exists())
            _particleSystem.Hit += OnParticleHit;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        Watch(isGoing: false);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        Watch(isGoing: true);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        Watch(isGoing: true);
        if (_particleSystem.Exists())
            _particleSystem.Hit -= OnParticleHit;
    }

    private void Watch(bool isGoing)
    {
        if (!_particleSystem.Exists())
            return;
        bool emitting = !isGoing && _particleSystem.Emits && _particleSystem.IsPlaying;
        if (_emitting == emitting)
            return;
        bool isFirst = _emitting is null;
        _emitting = emitting;
        if (emitting)
            Raise(TamselEmitterGameEvent.StartFx, SceneObject);
        else if (!isFirst)
            Raise(TamselEmitterGameEvent.EndFx, SceneObject);
    }

    private void OnParticleHit(Collider other) => Raise(TamselEmitterGameEvent.CollideFx, other.SceneObject);

    /// <summary>Plays the sound for an event. Does nothing if it should play at the player's creature and there is none.</summary>
    private void Raise(TamselEmitterGameEvent moment, SceneObject on)
    {
        var target = _playOnPlayer ? Avatar_Local.instance.OrNull()?.SceneObject : on;
        if (target.Exists())
            HandleGameEvent(moment, target);
    }
}
