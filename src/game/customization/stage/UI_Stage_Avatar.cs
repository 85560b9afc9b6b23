/// <summary>A turntable on which a creature shows how it looks while it is being changed.</summary>
public class UI_Stage_Avatar : UI_Stage
{
    private const float GrowSeconds = 0.25f;

    /// <summary>Where the player's camera does not exist.</summary>
    [Authored] private SceneObject? _backupCamera;

    /// <summary>The turntable.</summary>
    [Authored] private Transform _avatarParent;

    [Authored] private StageCameraSetting _cameraSetting_Detached = new();
    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private StageCameraSetting _cameraSetting_Head = new();
    [Authored] private StageCameraSetting _cameraSetting_Tail = new();

    private UI_Stage_Avatar? _previousInstance;
    private int _lookRequest;

    /// <summary>The latest that was made.</summary>
    public static UI_Stage_Avatar? instance { get; private set; }

    /// <summary>None while one creature goes and the next one comes.</summary>
    public CreatureCustomizationTarget? CurrentLook { get; private set; }

    public event Action<CreatureCustomizationTarget>? OnCurrentLookChanged;

    public override Transform SpinTarget => _avatarParent;

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void OnStart()
    {
        (_previousInstance, instance) = (instance, this);
        if (PlayerCamera.instance.Exists())
            _cameraMode = PlayerCameraMode.Customizer;
        else
            _backupCamera.OrNull()?.SetActive(true);
        base.OnStart();
        CoreMessageManager.SendMessage(new UIAvatarStageLoadedMessage(this));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (ReferenceEquals(instance, this))
            instance = _previousInstance.OrNull();
    }

    public override void RemoveScene(string inLevelDefId)
    {
        foreach (var setting in (ReadOnlySpan<StageCameraSetting>)[_cameraSetting_Default, _cameraSetting_Head, _cameraSetting_Tail, _cameraSetting_Detached])
            setting.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        CreatureCentering.Center(CurrentLook?.actor, _avatarParent);
    }

    // --- Cameras ------------------------------------------------------------------------------------------------

    public override StageCameraSetting ActiveCameraSetting =>
        IsOnNow(_cameraSetting_Tail) ? _cameraSetting_Tail
        : IsOnNow(_cameraSetting_Head) ? _cameraSetting_Head
        : IsOnNow(_cameraSetting_Detached) ? _cameraSetting_Detached
        : _cameraSetting_Default;

    private static bool IsOnNow(StageCameraSetting setting) => setting.VirtualCamera.Exists() && setting.VirtualCamera.SceneObject.Active;

    public void ViewHead() => View(_cameraSetting_Head);
    public void ViewTail() => View(_cameraSetting_Tail);
    public void ViewDetached() => View(_cameraSetting_Detached);
    public void ViewGeneral() => View(null);

    /// <summary>The default camera is always on; any other goes before it.</summary>
    private void View(StageCameraSetting? shown)
    {
        foreach (var setting in (ReadOnlySpan<StageCameraSetting>)[_cameraSetting_Head, _cameraSetting_Tail, _cameraSetting_Detached])
            setting.VirtualCamera.OrNull()?.SceneObject.SetActive(setting == shown);
    }

    /// <param name="inTargetActor">None if there is no creature; one that does not stand here changes nothing.</param>
    public void RefreshLookAtTargets(ActorBase? inTargetActor)
    {
        if (inTargetActor.Exists() && !ReferenceEquals(inTargetActor, CurrentLook?.actor))
            return;
        var body = inTargetActor.OrNull()?.CameraLookBody.OrNull() ?? _avatarParent;
        _cameraSetting_Default.VirtualCamera.LookAt = _avatarParent;
        _cameraSetting_Head.VirtualCamera.OrNull()?.LookAt = body;
        _cameraSetting_Tail.VirtualCamera.OrNull()?.LookAt = body;
    }

    // --- The look -----------------------------------------------------------------------------------------------

    /// <summary>Shows a look and tells that the stage is ready.</summary>
    /// <param name="inActorInfo">None for the one that the player has now.</param>
    public async void Setup(ActorInfo? inActorInfo)
    {
        var look = inActorInfo is null ? UserManager.Me?.ActiveAvatarLookItem : Wrap(inActorInfo);
        if (look is null)
        {
            Dbg.Report("There is no look to show on the stage.");
            return;
        }
        if (await SetCurrentLook(look, true) is not null)
            CoreMessageManager.SendMessage(new UIAvatarStageInitializedMessage(this));
    }

    private static AvatarLookItemComponent Wrap(ActorInfo info)
    {
        var look = new Item(ItemType.AvatarLook, null).AddComponent<AvatarLookItemComponent>(true);
        look.info = info;
        return look;
    }

    /// <summary>Until the creature is seen.</summary>
    /// <returns>None if another look was asked for meanwhile, or the stage has gone.</returns>
    public async Task<CreatureCustomizationTarget?> SetCurrentLook(AvatarLookItemComponent inLook, bool inAnimate)
    {
        int request = ++_lookRequest;
        TakeAway(inAnimate);
        var target = new CreatureCustomizationTarget(inLook.item);
        bool isBuilt = false;
        var actor = target.actor = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, target.ClonedInfo, Vector3.Zero, Quaternion.Identity, (_, _) => isBuilt = true);
        if (!actor.Exists())
            return null;
        actor.SceneObject.SetParent(_avatarParent.SceneObject);
        actor.Transform.LocalPosition = Vector3.Zero;
        actor.SceneObject.SetLayerBelow(_avatarParent.SceneObject.Layer);
        await Pause.Until(() => isBuilt || !actor.Exists() || request != _lookRequest);
        if (!actor.Exists() || !this.Exists() || !SceneObject.Active || request != _lookRequest)
        {
            actor.OrNull()?.SceneObject.Destroy();
            return null;
        }

        actor.Transform.LocalRotation = Quaternion.Identity;
        actor.Transform.LocalScale = inAnimate ? Vector3.Zero : Vector3.One;
        if (inAnimate)
            actor.Transform.TweenScale(1, GrowSeconds);
        CurrentLook = target;
        actor.OnSkeletonsRefreshed += RefreshLookAtTargets;
        RefreshLookAtTargets(actor);
        OnCurrentLookChanged?.Invoke(target);
        return target;
    }

    private void TakeAway(bool animate)
    {
        if (CurrentLook?.actor.OrNull() is { } old)
        {
            old.OnSkeletonsRefreshed -= RefreshLookAtTargets;
            if (animate)
                old.Transform.TweenScale(0, GrowSeconds).OnComplete(old.SceneObject.Destroy);
            else
                old.SceneObject.Destroy();
        }
        CurrentLook = null;
        _avatarParent.LocalPosition = Vector3.Zero;
    }
}
