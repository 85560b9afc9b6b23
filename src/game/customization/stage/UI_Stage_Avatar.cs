/// <summary>A stage with a turntable. It shows a creature while the player changes its look.</summary>
public class UI_Stage_Avatar : UI_Stage
{
    private const float GrowSeconds = 0.25f;

    /// <summary>Switched on if there is no player camera.</summary>
    [Authored] private SceneObject? _backupCamera;

    /// <summary>The turntable.</summary>
    [Authored] private Transform _avatarParent;

    [Authored] private StageCameraSetting _cameraSetting_Detached = new();
    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private StageCameraSetting _cameraSetting_Head = new();
    [Authored] private StageCameraSetting _cameraSetting_Tail = new();

    private UI_Stage_Avatar? _previousInstance;
    private int _lookRequest;

    /// <summary>The stage that was opened last.</summary>
    public static UI_Stage_Avatar? instance { get; private set; }

    /// <summary>The look that the player is editing. Null while the stage is empty.</summary>
    public static ActorInfo? EditedLook => instance.OrNull()?.CurrentLook?.ClonedInfo;

    /// <summary>Null while one creature goes and the next one comes.</summary>
    public CreatureCustomizationTarget? CurrentLook { get; private set; }

    public event Action<CreatureCustomizationTarget>? OnCurrentLookChanged;

    public override Transform SpinTarget => _avatarParent;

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
        ReadOnlySpan<StageCameraSetting> cameras = [_cameraSetting_Default, _cameraSetting_Head, _cameraSetting_Tail, _cameraSetting_Detached];
        foreach (var setting in cameras)
            setting.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        CreatureCentering.Center(CurrentLook?.actor, _avatarParent);
    }

    public override StageCameraSetting ActiveCameraSetting =>
        IsActive(_cameraSetting_Tail) ? _cameraSetting_Tail
        : IsActive(_cameraSetting_Head) ? _cameraSetting_Head
        : IsActive(_cameraSetting_Detached) ? _cameraSetting_Detached
        : _cameraSetting_Default;

    private static bool IsActive(StageCameraSetting setting) => setting.VirtualCamera.Exists() && setting.VirtualCamera.SceneObject.Active;

    public void ViewHead() => View(_cameraSetting_Head);
    public void ViewTail() => View(_cameraSetting_Tail);
    public void ViewDetached() => View(_cameraSetting_Detached);
    public void ViewGeneral() => View(null);

    /// <summary>Switches one of the special cameras on, or none. The default camera is always on, but has a lower priority.</summary>
    private void View(StageCameraSetting? shown)
    {
        foreach (var setting in (ReadOnlySpan<StageCameraSetting>)[_cameraSetting_Head, _cameraSetting_Tail, _cameraSetting_Detached])
            setting.VirtualCamera.OrNull()?.SceneObject.SetActive(setting == shown);
    }

    /// <summary>Aims the cameras at a creature.</summary>
    /// <param name="inTargetActor">Null if there is no creature. Creatures that don't stand on this stage are ignored.</param>
    public void RefreshLookAtTargets(ActorBase? inTargetActor)
    {
        if (inTargetActor.Exists() && !ReferenceEquals(inTargetActor, CurrentLook?.actor))
            return;
        var body = inTargetActor.OrNull()?.CameraLookBody.OrNull() ?? _avatarParent;
        _cameraSetting_Default.VirtualCamera.LookAt = _avatarParent;
        _cameraSetting_Head.VirtualCamera.OrNull()?.LookAt = body;
        _cameraSetting_Tail.VirtualCamera.OrNull()?.LookAt = body;
    }

    /// <summary>Shows the first look, and tells listeners that the stage is ready.</summary>
    /// <param name="inActorInfo">The look; null for the look that the player has now.</param>
    public void Setup(ActorInfo? inActorInfo) => ShowFirst(inActorInfo).FireAndForget();

    private async Task ShowFirst(ActorInfo? inActorInfo)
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

    /// <summary>Replaces the creature on the stage, and waits until the new one is visible.</summary>
    /// <returns>Null if another look was requested meanwhile, or the stage was removed.</returns>
    public async Task<CreatureCustomizationTarget?> SetCurrentLook(AvatarLookItemComponent inLook, bool inAnimate)
    {
        int request = ++_lookRequest;
        RemoveCreature(inAnimate);
        var target = new CreatureCustomizationTarget(inLook.item);
        bool isBuilt = false;
        var actor = target.actor = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, target.ClonedInfo,
            Vector3.Zero, Quaternion.Identity, (_, _) => isBuilt = true);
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
        target.ClonedInfo.OnClothingEquip += (piece, isOn) =>
        {
            if (isOn && this.Exists())
                TurnCreature(piece.ClothingDefComponent?.IsOnTail == true);
        };
        actor.OnSkeletonsRefreshed += RefreshLookAtTargets;
        RefreshLookAtTargets(actor);
        OnCurrentLookChanged?.Invoke(target);
        return target;
    }

    private void RemoveCreature(bool animate)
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
