/// <summary>The creature of the player who sits here; there is one at most.</summary>
public partial class Avatar_Local : AvatarBase
{
    /// <summary>Until the player has shaped it: too small to be seen.</summary>
    private const float UnshapedSize = 0.0001f;

    private readonly List<LocationDefComponent> _currentLocationList = [];

    public static Avatar_Local? instance { get; protected set; }

    /// <summary>What it holds.</summary>
    public EquippableManager equippableManager { get; } = new();

    // --- Life ---------------------------------------------------------------------------------------------------

    /// <summary>Makes the player's creature with the look that the player has chosen.</summary>
    public static Avatar_Local? CreateLocal(Vector3 position, Quaternion rotation, Action<SceneObject, ActorInfo>? finishedCallback = null)
    {
        var made = WorldObjectManager.Create(WorldObjectDefDefines.ACTOR_LOCAL, UserManager.Me?.ActiveAvatarAppearance, position, rotation, finishedCallback);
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
        SceneObject.StartQRoutine(BecomeThePlayers(inInfo, inFinishedCallback));
    }

    private IEnumerator BecomeThePlayers(ActorInfo? info, Action<SceneObject, ActorInfo>? finishedCallback)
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

    /// <summary>The first look that there is, for who has none: without any, no level would ever be ready.</summary>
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
        Leave();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        this.RemoveDebugButtons();
        Leave();
    }

    /// <summary>The next creature may be there already.</summary>
    private void Leave()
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

    // --- Where the player is ------------------------------------------------------------------------------------

    private void OnLocationChanged(LocationVolumeMessage message)
    {
        if (message.LocationEntered)
            _currentLocationList.Add(message.LocationDef);
        else
            _currentLocationList.Remove(message.LocationDef);
    }

    /// <summary>The place that was entered last.</summary>
    public LocationDefComponent? GetLocation() => _currentLocationList.Count > 0 ? _currentLocationList[^1] : null;
}
