/// <summary>A piece of something that floats below a tear. It breaks when the player lands on it, and throws them up.</summary>
public class RiftDebris : ManagedBehaviour
{
    [Authored] private SceneObject _debrisMesh;
    [Authored] private SceneObject _destroyedDebrisMesh;
    [Authored] private TamselAudioInfo? _destroyedAudio;

    /// <summary>The speed upwards that the player gets.</summary>
    [Authored] private float _bounceVelocity = 10;

    private bool _isDestroyed;
    private Interactable? _interactableComponent;

    /// <summary>
    /// Swaps the whole mesh for the broken one or back. The sound belongs to breaking, so MStart
    /// can set false to put both meshes in order silently.
    /// </summary>
    public bool IsDestroyed
    {
        get => _isDestroyed;
        set
        {
            _isDestroyed = value;
            _debrisMesh.SetActive(!value);
            _destroyedDebrisMesh.SetActive(value);
            if (value)
                _destroyedAudio?.Play(SceneObject);
        }
    }

    protected override void MStart()
    {
        base.MStart();
        IsDestroyed = false;
        _interactableComponent = Get<Interactable>();
        // The Interactable is optional. Where there is one, its respawn mends the piece.
        if (_interactableComponent.Exists())
            _interactableComponent.OnRespawn += Mend;
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (_interactableComponent.Exists())
            _interactableComponent.OnRespawn -= Mend;
    }

    private void Mend() => IsDestroyed = false;

    protected override void OnTriggerEnter(Collider other)
    {
        // The piece breaks under the local player while they are in the air and moving down, so
        // walking into it or jumping up through it does nothing. The quest check stands last
        // because it may queue a window, which should happen just for a real landing.
        if (IsDestroyed || !ControllerBase.IsLocalActor(other) || Avatar_Local.instance.OrNull() is not { IsGrounded: false } player
            || player.MoverCurrentVerticalVelocity >= 0
            || QuestManager.instance.OrFail().SendsToIntroduction(static (title, text) => UI_Window_OkPopup.QueueWindow(title, text)))
            return;
        player.Bounce(_bounceVelocity);
        // Set before the interaction, so that another trigger during it finds the piece already
        // broken.
        IsDestroyed = true;
        _interactableComponent.OrNull()?.InteractImmediately();
    }
}
