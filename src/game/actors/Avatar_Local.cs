/// <summary>The creature of the player on this device. There is at most one.</summary>
public partial class Avatar_Local : AvatarBase
{
    /// <summary>The scale of the creature until the player has shaped it. It is too small to be visible.</summary>
    private const float UnshapedSize = 0.0001f;

    private readonly List<LocationDefComponent> _currentLocationList = [];

    public static Avatar_Local? instance { get; protected set; }

    protected internal override bool FadesNearCamera => true;

    /// <summary>Keeps the object that the creature holds.</summary>
    public EquippableManager equippableManager { get; } = new();

    /// <summary>Creates the player's creature with the player's current look.</summary>
    public static Avatar_Local? CreateLocal(Vector3 position, Quaternion rotation, Action<SceneObject, ActorInfo>? finishedCallback = null)
    {
        var made = WorldObjectManager.Create(WorldObjectDefDefines.ACTOR_LOCAL, UserManager.Me?.ActiveAvatarAppearance,
            position, rotation, finishedCallback);
        var avatar = made.OrNull()?.Get<Avatar_Local>();
        if (avatar.Exists())
            avatar._lastSentPosition = position;
        return avatar;
    }

    public override void OnCreate(ActorInfo? inInfo, Action<SceneObject, ActorInfo>? inFinishedCallback)
    {
        if (!ReferenceEquals(instance, this))
            DestroyInstance();
        instance = this;
        SceneObject.StartQRoutine(InitWithPlayer(inInfo, inFinishedCallback));
    }

    /// <summary>Waits until the player is known, then gives the creature its look.</summary>
    private IEnumerator InitWithPlayer(ActorInfo? info, Action<SceneObject, ActorInfo>? finishedCallback)
    {
        while (UserManager.Me is null)
            yield return null;
        User = UserManager.Me;
        User.Avatar = this;
        if (info is not null)
            SetNewInfo(info, finishedCallback);
        else
            SetDefault();
    }

    /// <summary>Uses the default look, for players who have none. Levels wait for the creature, so there must always be one.</summary>
    public void SetDefault()
    {
        if (BaseDef.GetDefComponent<ActorInfoDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true)?.serializedActorInfo is { } look)
            SetNewInfo(look.Clone<ActorInfo>());
    }

    protected override IEnumerator Build()
    {
        yield return base.Build();
        if (!IsDead && UserManager.Me is { HasCompletedCustomization: false })
            BodyTransform.Transform.LocalScale = new Vector3(UnshapedSize);
    }

    public static void DestroyInstance()
    {
        instance.OrNull()?.SceneObject.Destroy();
        instance = null;
    }

    protected override void MStart()
    {
        base.MStart();
        instance = this;
        this.AddDebugButtons();
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        instance = this;
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        ClearInstance();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        this.RemoveDebugButtons();
        ClearInstance();
    }

    /// <summary>Forgets this creature, unless the next one has already taken its place.</summary>
    private void ClearInstance()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected override void RegisterListeners()
    {
        base.RegisterListeners();
        CoreMessageManager.AddListener<LocationVolumeMessage>(OnLocationChanged);
        CoreMessageManager.AddListener<WorldObjectGlideMessage>(OnGlideResponse);
    }

    protected override void UnregisterListeners()
    {
        base.UnregisterListeners();
        CoreMessageManager.RemoveListener<LocationVolumeMessage>(OnLocationChanged);
        CoreMessageManager.RemoveListener<WorldObjectGlideMessage>(OnGlideResponse);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (BuildState != ActorBuildState.Built)
            return;
        _sendTimer += _deltaTime;
        if (_sendTimer >= MovementSampleInterval)
            SendLatestMovement();
    }

    private void OnLocationChanged(LocationVolumeMessage message)
    {
        if (message.LocationDef is not { } location)
            return;
        if (message.LocationEntered)
            _currentLocationList.Add(location);
        else
            _currentLocationList.Remove(location);
    }

    /// <summary>The location that the creature entered last, of those in which it is now.</summary>
    public LocationDefComponent? GetLocation() => _currentLocationList.Count > 0 ? _currentLocationList[^1] : null;
}
