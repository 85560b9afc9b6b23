/// <summary>The creature of the player who sits here; there is one at most.</summary>
public partial class Avatar_Local : AvatarBase
{
    private readonly List<LocationDefComponent> _currentLocationList = [];

    public static Avatar_Local? instance { get; protected set; }

    // --- Life ---------------------------------------------------------------------------------------------------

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
