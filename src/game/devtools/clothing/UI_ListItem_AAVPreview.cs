/// <summary>One creature in the accessory viewer, rendered as a large icon.</summary>
public class UI_ListItem_AAVPreview : BehaviourBase
{
    [Authored] private TexturePicture _rawImage;
    [Authored] private LayoutItem _layoutElement;

    private ActorInfo? _actorInfo;
    private Item? _attachedClothingItem;

    /// <summary>Where the camera stood before the first move.</summary>
    private Vector3? _baseOffset;

    /// <summary>Null until the creature has been built.</summary>
    public ActorBase? Actor => Target.OrNull()?.GetInChildren<ActorBase>(inactive: true);

    private SceneObject? Target => IconManager.instance.OrNull()?.GetIconTargetFromRawImage(_rawImage);

    public void Setup(ActorInfo inActorInfo)
    {
        if (ReferenceEquals(_actorInfo, inActorInfo))
            return;
        if (_actorInfo is not null)
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_rawImage);
        (_actorInfo, _baseOffset) = (inActorInfo, null);
        // The largest size would need a gigabyte for ten creatures, and a tile is seldom larger than this one.
        IconManager.instance.OrNull()?.AssignIconToRawImage(null, BaseDef.GetDef(ActorNPCDefDefines.ACTOR_ICON_UNCOMBINED), inActorInfo, _rawImage,
            Icon3DTextureSize.Large, Icon3DAnimationType.Updating, inForce3D: true);
        // Icons show a copy of the look. With the look itself, the creature changes its clothes at once.
        WhenBuilt(actor => actor.SetNewInfo(inActorInfo)).FireAndForget();
    }

    protected override void OnDestroy() => IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_rawImage);

    /// <summary>Turns the creature around the world's x axis and then around its own y axis, in degrees.</summary>
    public void UpdateRotation(float x, float y)
    {
        if (Target.OrNull() is not { ChildCount: > 0 } target || target[0].ChildCount == 0)
            return;
        var model = target[0][0].Transform;
        model.Rotation = Rotations.FromAngles(x, 0, 0) * model.Rotation * Rotations.FromAngles(0, y, 0);
    }

    public void UpdateOffset(Vector3 offset)
    {
        if (IconManager.instance.OrNull()?.GetRenderCameraFromRawImage(_rawImage).OrNull() is not { } camera)
            return;
        _baseOffset ??= camera.Transform.LocalPosition;
        camera.Transform.LocalPosition = _baseOffset.Value + offset;
    }

    public void SetSize(float size) => (_layoutElement.PreferredWidth, _layoutElement.PreferredHeight) = (size, size);

    public void SetClothing(ActorClothingDefComponent clothing)
    {
        _attachedClothingItem = ColorableItemComponent.CreateFromDef(clothing.def).item;
        _actorInfo?.AddClothingItem(_attachedClothingItem);
    }

    public void RemoveClothing() => _actorInfo?.RemoveAllClothingItems();

    public void RemoveClothing(ActorClothingDefComponent clothing)
    {
        if (_actorInfo?.clothingItems.Find(worn => worn.clothingItemDefID == clothing.defID) is { } entry)
            _actorInfo.RemoveClothingItem(entry);
        else
            Dbg.LogError($"The creature can't take off {clothing.defName}, because it doesn't wear it.");
    }

    public void SetIsAnimating(bool isAnimating) => WhenBuilt(actor => actor.AnimationBoolDecal(!isAnimating)).FireAndForget();

    public void SetAction(ActorActionType action) => WhenBuilt(actor => actor.SetAction(action)).FireAndForget();

    private async Task WhenBuilt(Action<ActorBase> action)
    {
        await Pause.Until(() => !this.Exists() || Actor.Exists());
        if (this.Exists())
            action(Actor!);
    }
}
