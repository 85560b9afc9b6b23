// Checks how near the player's creature is: near enough for the prompt, and near enough to show the interactable.
public partial class Interactable
{
    /// <summary>The square of the distance in metres.</summary>
    private const float VISIBILITY_RANGE = 5000;

    private static int _lastFramePlayerPositionUpdated;
    private static Vector3? _playerPosition;

    private bool _wasInRange, _showPrompt, _initialized;
    private bool _wasInVisibleRange = true;

    /// <summary>The square of the distance in metres, as of the last frame.</summary>
    public float distanceToPlayer { get; set; }

    /// <summary>The state of this interactable on the server. Null if it exists only on this client.</summary>
    public NetworkedObjectInfo? networkedObjectInfo { get; private set; }

    /// <summary>Reads the position of the player once per frame for all interactables.</summary>
    public static void UpdatePlayerPosition()
    {
        _playerPosition = Avatar_Local.instance.OrNull()?.Transform.Position;
        _lastFramePlayerPositionUpdated = Clock.FrameCount;
    }

    protected override void MUpdate()
    {
        if (!_initialized)
            return;
        if (_lastFramePlayerPositionUpdated < Clock.FrameCount)
            UpdatePlayerPosition();
        if (_playerPosition is not { } player || interactableDef is null)
            return;
        distanceToPlayer = Vector3.DistanceSquared(player, Transform.Position);
        bool isVisible = distanceToPlayer < VISIBILITY_RANGE;
        if (!isGlideCollectable && !hideInteractableMessage && (isVisible || _wasInRange))
            LookForPlayer(distanceToPlayer < interactRange);
        if (IsHarvestItem && (isVisible != _wasInVisibleRange || isVisible && !_clipPlayerInitialized))
            ShowFromAfar(isVisible);
    }

    internal bool IsHarvestItem => networkedObjectInfo.OrNull()?.actorType == NetworkedObjectInfo.EActorType.harvestItem;

    /// <summary>Whether players find items here: things to gather, treasures or sketches.</summary>
    internal bool HoldsItems => IsHarvestItem
        || networkedObjectInfo.OrNull()?.actorType is NetworkedObjectInfo.EActorType.treasure or NetworkedObjectInfo.EActorType.npcQuestItem;

    private void LookForPlayer(bool isInRange)
    {
        if (isInRange == _wasInRange)
            return;
        if (_wasInRange && interacting)
        {
            InteractionManager.instance.OrNull()?.RequestInteraction(EInteractableMessage.Cancel);
            interacting = false;
        }
        _wasInRange = isInRange;
        ShowPrompt(isInRange);
    }

    /// <summary>Tells the <see cref="InteractionManager"/> whether the player can use this interactable now.</summary>
    public void ShowPrompt(bool inShow)
    {
        if (_isTarget)
            return;
        bool show = inShow && _allowInteraction;
        if (show == _showPrompt)
            return;
        _showPrompt = show;
        if (show)
        {
            // Things that disappear when they are taken would be gone before their sound has loaded.
            _audioStartInteract?.Load(SceneObject);
            _audioInteract?.Load(SceneObject);
        }
        if (_character.Exists() && (show || _character.OnClick == Click))
            _character.OnClick = show ? Click : null;
        CoreMessageManager.SendMessage(InteractableItemInRangeMessage.Create(show, this));
    }

    private void Click() => UI_InteractionPrompt.instance.OrNull()?.Use(this);

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _wasInRange = false;
    }

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        (_initialRotation, _fullScale) = (Transform.LocalRotation, Transform.LocalScale);
        AddToInitializer(this);
    }

    private void Initialize()
    {
        if (isGlideCollectable)
        {
            var collider = SceneObject.GetOrAdd<SphereCollider>();
            (collider.IsTrigger, collider.Radius) = (true, interactableDef?.interactRange ?? MathF.Sqrt(interactRange));
        }
        else if (_forceToTerrain)
            RaycastHelper.PositionOnTerrain(Transform);
        _minimapBlip = Get<MinimapBlip>();
        if (groupInteractedFX.Exists())
        {
            groupInteractedFX.SetActive(true);
            _fxInteracting = groupInteractedFX.GetAllInChildren<ParticleEffect>(inactive: true);
            SetParticles(false);
        }
        networkedObjectInfo = Get<NetworkedObjectInfo>();
        if (networkedObjectInfo.OrNull()?.actorType == NetworkedObjectInfo.EActorType.treasure)
            _chest = Get<SocialExpanseChestObject>();
        _initialized = true;
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _doJiggle = interacting = false;
        ShowPrompt(false);
        _audioStartInteract?.Stop(SceneObject);
        _audioInteract?.Stop(SceneObject);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        ShowPrompt(false);
        _toggleVisibility?.Stop();
        _waiting.Remove(this);
    }
}
