/// <summary>A creature in the world, built from a look.</summary>
public partial class ActorBase : WorldObjectMover<ActorInfo>
{
    public bool IsLocal => !IsDead && this is Avatar_Local;
    public bool IsNetworkAvatar => !IsDead && this is Avatar_Network;
    public bool IsNPCAvatar => !IsDead && this is NPCBase;
    public bool IsCustomizerAvatar => !IsDead && this is Avatar_Customizer;

    public virtual string ActorName => Name;

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void MOnEnable()
    {
        base.MOnEnable();
        StartRoutine(ActionCoroutine());
    }

    protected override void MStart()
    {
        base.MStart();
        OnActorStart();
        RegisterListeners();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        OnActorDestroy();
        EndCutOffRefresh();
        UnBuild();
        UnregisterListeners();
        UnregisterForAnimationUpdate();
        UnregisterAsNetworkAvatar();
    }

    protected virtual void RegisterListeners() => CoreMessageManager.AddListener<InteractablePointMessage>(OnHarvestPointMessage);
    protected virtual void UnregisterListeners() => CoreMessageManager.RemoveListener<InteractablePointMessage>(OnHarvestPointMessage);
    protected virtual void OnActorStart() { }
    protected virtual void OnActorDestroy() { }

    /// <summary>Its look is complete and about to be seen.</summary>
    protected virtual void OnFinishedBuilding() { }

    // --- The other players' creatures ---------------------------------------------------------------------------

    private static List<Avatar_Network> _registeredNetworkAvatars = [];

    /// <summary>Those that are built.</summary>
    public static IReadOnlyList<Avatar_Network> RegisteredNetworkAvatars => _registeredNetworkAvatars;

    public void RegisterAsNetworkAvatar()
    {
        if (this is Avatar_Network avatar)
            _registeredNetworkAvatars.AddIfAbsent(avatar);
    }

    public void UnregisterAsNetworkAvatar()
    {
        if (this is Avatar_Network avatar)
            _registeredNetworkAvatars.Remove(avatar);
    }

    public static void ClearRegistered()
    {
        _registeredNetworkAvatars = [];
        ClearAnimationQueue();
    }

    public static void FastPlayModeReset()
    {
        _registeredNetworkAvatars.Clear();
        ClearAnimationQueue();
    }

    // --- Log ----------------------------------------------------------------------------------------------------

    public void LogError(string message) => Dbg.LogError($"#Actor {Name}#: {message}", this);
}
