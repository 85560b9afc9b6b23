// The player's creature on the stage. It tries on the clothing that is shown. Other things take its place.
public partial class UI_Stage_3DItem
{
    private const float AppearSeconds = 0.25f;

    private ActorBase? _spawnedActor;
    private Item? _previewedItem;
    private List<ActorInfoClothingItem> _itemsRemovedForPreview = [];
    private bool _isSpawningAvatar;
    private int _avatarRequest;

    public bool IsShowingAvatar => _isSpawningAvatar || _spawnedActor.Exists();

    /// <summary>The look of the creature on the stage; null until it is built.</summary>
    private ActorInfo? PreviewLook => _isSpawningAvatar ? null : _spawnedActor.OrNull()?.Info;

    /// <summary>Brings the player's creature onto the stage, dressed as in the open bag. Blocks the input until it is built.</summary>
    public Task SpawnAvatar()
    {
        if (IsShowingAvatar)
            return Task.CompletedTask;
        // The spinner turns where the creature will stand.
        var place = Camera.Main.OrNull()?.WorldToViewport(_spinTarget.Position) ?? default;
        return UI_LoadingBlocker.instance!.BlockInputFor(
            () => SpawnAvatar(UI_Window_Inventory.Draft ?? UserManager.Me?.ActiveAvatarAppearance), new Vector2(place.X, place.Y));
    }

    /// <summary>Brings a creature onto the stage, unless there is one. Ends when it is built or was sent away.</summary>
    /// <param name="inLook">The creature gets a copy of this look.</param>
    public async Task SpawnAvatar(ActorInfo? inLook)
    {
        if (IsShowingAvatar || inLook is null)
            return;
        int request = ++_avatarRequest;
        _isSpawningAvatar = true;
        var spawned = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, inLook.Clone<ActorInfo>(), Vector3.Zero, Quaternion.Identity,
            (creature, _) =>
            {
                if (!this.Exists() || !SceneObject.Active || request != _avatarRequest)
                    creature.Destroy();
                else
                    Place(creature);
            });
        // The creature may also fail to load, or be destroyed before it is built.
        await Pause.Until(() => !this.Exists() || !_isSpawningAvatar || request != _avatarRequest || !spawned.Exists());
        if (!this.Exists() || request != _avatarRequest)
            return;
        _isSpawningAvatar = false;
        // While the creature was being built, the player may have dyed or changed its clothes.
        SetClothing(inLook);
        ArrangeAvatar();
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

    /// <summary>Sends the creature away. Clothing that it wore for the preview is shown on its own again.</summary>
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

    /// <summary>Moves the creature so that it turns about the middle of its body.</summary>
    private void CenterAvatar()
    {
        if (_spawnedActor.OrNull()?.BodyBodyPart?.instanceRenderer.OrNull()?.Mesh.OrNull() is not { } body)
            return;
        var actor = _spawnedActor!.Transform;
        // The body trails behind when the creature is moved. Measured in the world, its middle would never come to rest.
        actor.LocalPosition = -(body.Bounds.Center * actor.LocalScale) with { Y = 0 };
    }

    /// <summary>Lets the creature try on the shown item. If the item can't be worn, hides the creature.</summary>
    private void ArrangeAvatar()
    {
        if (PreviewLook is null || AddPreviewClothingItem())
            return;
        RemovePreviewClothingItem();
        _spawnedActor!.SceneObject.SetActive(Item is null);
    }

    /// <summary>Dresses the creature in copies of a look's clothing. The creature no longer tries on the shown item.</summary>
    public void SetClothing(ActorInfo inLook)
    {
        if (PreviewLook is not { } look)
            return;
        (_previewedItem, _itemsRemovedForPreview) = (null, []);
        var worn = look.clothingItems;
        // Pieces that the creature wears already keep their entries. Otherwise they would be loaded again.
        look.clothingItems = [.. inLook.Clone<ActorInfo>().clothingItems.Select(entry =>
        {
            if (worn.Find(old => old.itemInvID == entry.itemInvID) is not { } known)
                return entry;
            known.CopyColors(entry);
            return known;
        })];
        look.SetDirty(ActorInfoDirtyType.ClothingItems, true);
        look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
    }

    private bool AddPreviewClothingItem()
    {
        if (PreviewLook is not { } look || Item is not { ItemType: ItemType.Clothing } item)
            return false;
        _spawnedActor!.SceneObject.SetActive(true);
        _spawnedItem.OrNull()?.SetActive(false);
        if (_previewedItem != item)
        {
            RemovePreviewClothingItem();
            _itemsRemovedForPreview = look.AddClothingItem(ColorableItemComponent.CopyOf(item).item).Removed ?? [];
            _previewedItem = item;
            TurnCreature(item.GetDefComponent<ActorClothingDefComponent>()?.IsOnTail == true);
        }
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
            return;
        entry.CopyColors(colors);
        look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
    }
}
