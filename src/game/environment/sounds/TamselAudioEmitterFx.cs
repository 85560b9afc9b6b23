/// <summary>Sounds with the particles of its object.</summary>
public class TamselAudioEmitterFx : TamselAudioEmitter
{
    /// <summary>Heard on the player's own creature.</summary>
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

    /// <summary>Without a creature of the player, what is to be heard on it is not heard.</summary>
    private void Raise(TamselEmitterGameEvent moment, SceneObject on)
    {
        var target = _playOnPlayer ? Avatar_Local.instance.OrNull()?.SceneObject : on;
        if (target.Exists())
            HandleGameEvent(moment, target);
    }
}
