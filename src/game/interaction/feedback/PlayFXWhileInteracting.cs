using EInteractableMessage = Interactable.EInteractableMessage;

/// <summary>Plays an effect while the player uses an interactable.</summary>
public class PlayFXWhileInteracting : BehaviourBase
{
    /// <summary>By default the interactable on the same object.</summary>
    [Authored] private Interactable? _interactable;

    /// <summary>By default the first effect among the children.</summary>
    [Authored] private ParticleEffect? _fx;
    [Authored] private bool _loopWhileInteracting;

    private bool _started;

    protected override void OnStart()
    {
        _interactable = _interactable.OrNull() ?? Get<Interactable>();
        _fx = _fx.OrNull() ?? GetInChildren<ParticleEffect>(inactive: true);
        this.Listen<InteractableInteractedMessage>(OnInteractableInteracted);
    }

    /// <summary>What is used up disappears without a message. The effect must not go on when it has grown again.</summary>
    protected override void OnDisable() => _started = false;

    private void OnInteractableInteracted(InteractableInteractedMessage message)
    {
        bool isHere = ReferenceEquals(InteractionManager.instance.OrFail().CurrentInteractable, _interactable);
        // Players who hold the key can be at the next thing before the answer for this one comes.
        if (!_interactable.Exists() || !_fx.Exists() || !isHere && !_started)
            return;
        _started = isHere && message.InteractableMessage == EInteractableMessage.Start;
        if (_started)
            _fx.Play();
        else
            _fx.Stop();
    }

    protected override void OnUpdate()
    {
        if (_started && _loopWhileInteracting && _fx.OrNull() is { IsPlaying: false } effect)
            effect.Play();
    }
}
