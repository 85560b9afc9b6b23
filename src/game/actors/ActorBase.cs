/// <summary>A creature in the world. It is built from an <see cref="ActorInfo"/>, its look.</summary>
public partial class ActorBase : WorldObjectMover<ActorInfo>
{
    public bool IsLocal => !IsDead && this is Avatar_Local;
    public bool IsNetworkAvatar => !IsDead && this is Avatar_Network;
    public bool IsNPCAvatar => !IsDead && this is NPCBase;
    public bool IsCustomizerAvatar => !IsDead && this is Avatar_Customizer;

    public virtual string ActorName => Name;

    /// <summary>How the meshes of the body and the clothes are to be merged. So far nothing merges them: they are drawn one by one.</summary>
    [Runtime] public ActorCombineType combineType;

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
        _refresh.EndCutOff();
        UnBuild();
        UnregisterListeners();
        UnregisterForAnimationUpdate();
        UnregisterAsNetworkAvatar();
    }

    protected virtual void RegisterListeners() => CoreMessageManager.AddListener<InteractablePointMessage>(OnHarvestPointMessage);
    protected virtual void UnregisterListeners() => CoreMessageManager.RemoveListener<InteractablePointMessage>(OnHarvestPointMessage);
    protected virtual void OnActorStart() { }
    protected virtual void OnActorDestroy() { }

    /// <summary>Called when the creature has been built, in the frame in which it becomes visible.</summary>
    protected virtual void OnFinishedBuilding() { }

    private static List<Avatar_Network> _registeredNetworkAvatars = [];

    /// <summary>The creatures of other players that have been built.</summary>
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

    /// <summary>Forgets all creatures of other players. Lists that other code still holds stay as they are.</summary>
    [NotYetUsed("Creatures of other players leave the list when they go.")]
    public static void ClearRegistered()
    {
        _registeredNetworkAvatars = [];
        ClearAnimationQueue();
    }

    [NotYetUsed("For a program that starts the game twice.")]
    public static void FastPlayModeReset()
    {
        _registeredNetworkAvatars.Clear();
        ClearAnimationQueue();
    }

    public void LogError(string message) => Dbg.LogError($"#Actor {Name}#: {message}", this);
}
