// Shows the player's creature on the stage. It wears the piece of clothing that is selected.
public partial class UI_Stage_3DItem
{
    private const float AppearSeconds = 0.25f;

    private ActorBase? _spawnedActor;
    private Item? _previewedItem;
    private List<ActorInfoClothingItem> _itemsRemovedForPreview = [];
    private bool _isSpawningAvatar;
    private int _avatarRequest;

    public bool IsShowingAvatar => _isSpawningAvatar || _spawnedActor.Exists();

    /// <summary>The look of the creature on the stage. Null until the creature has been built.</summary>
    private ActorInfo? PreviewLook => _isSpawningAvatar ? null : _spawnedActor.OrNull()?.Info;

    /// <summary>Puts the creature on the stage. Ends when it is visible, or when it is no longer wanted.</summary>
    public async Task SpawnAvatar()
    {
        if (IsShowingAvatar || UserManager.Me?.ActiveAvatarAppearance is not { } look)
            return;
        int request = ++_avatarRequest;
        _isSpawningAvatar = true;
        UI_LoadingBlocker.instance.OrNull()?.Show();
        ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, look.Clone<ActorInfo>(), Vector3.Zero, Quaternion.Identity, (creature, _) =>
        {
            if (!this.Exists() || !SceneObject.Active || request != _avatarRequest)
                creature.Destroy();
            else
                Place(creature);
        });
        await Pause.Until(() => !this.Exists() || !_isSpawningAvatar || request != _avatarRequest);
        UI_LoadingBlocker.instance.OrNull()?.Hide();
        if (this.Exists())
            AddPreviewClothingItem();
    }

    private void Place(SceneObject creature)
    {
        _spawnedActor = creature.Get<ActorBase>();
        _isSpawningAvatar = false;
        creature.SetParent(_spinTarget.SceneObject);
        creature.Transform.ResetToZero();
        creature.Transform.LocalScale = new Vector3(0.01f);
        creature.Transform.TweenScale(new Vector3(_targetObjectDiameterMax), AppearSeconds).Eased(Ease.OutBack);
    }

    /// <summary>Removes the creature. The item is visible again.</summary>
    public async Task DespawnAvatar()
    {
        if (!IsShowingAvatar)
            return;
        _avatarRequest++;
        _isSpawningAvatar = false;
        _spawnedActor.OrNull()?.SceneObject.Destroy();
        (_spawnedActor, _previewedItem) = (null, null);
        _spinTarget.LocalPosition = Vector3.Zero;
        if (_spawnedItem.Exists())
            _spawnedItem.SetActive(true);
        else if (Item is not null)
            await SpawnItem(Item);
    }

    /// <summary>Keeps the middle of the creature's body over the axis of rotation.</summary>
    private void CenterAvatar()
    {
        if (_spawnedActor.OrNull()?.BodyBodyPart?.instanceRenderer.OrNull() is not { } body)
            return;
        var actor = _spawnedActor!.Transform;
        var away = _spinTarget.ToLocal(body.Bounds.Center) with { Y = 0 };
        actor.LocalPosition -= away;
    }

    private bool AddPreviewClothingItem()
    {
        if (PreviewLook is not { } look || Item is not { ItemType: ItemType.Clothing } item)
            return false;
        _spawnedActor!.SceneObject.SetActive(true);
        _spawnedItem.OrNull()?.SetActive(false);
        if (_previewedItem == item)
            return true;
        RemovePreviewClothingItem();
        _itemsRemovedForPreview = look.AddClothingItem(item).Removed ?? [];
        _previewedItem = item;
        ShowColorsOnAvatar();
        return true;
    }

    private void RemovePreviewClothingItem()
    {
        if (_previewedItem is { } item && PreviewLook is { } look)
        {
            look.RemoveClothingItem(item);
            _itemsRemovedForPreview.ForEach(look.AddClothingItem);
        }
        _previewedItem = null;
    }

    private void ShowColorsOnAvatar()
    {
        if (_colorableItemComponent is not { } colors || PreviewLook is not { } look
            || look.clothingItems.Find(worn => worn.itemInvID == _previewedItem?.Id) is not { } entry)
        {
            return;
        }
        entry.CopyColors(colors);
        look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
    }
}
