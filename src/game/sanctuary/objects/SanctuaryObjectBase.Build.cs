// Loads the model of the object, and puts it in its place.
public partial class SanctuaryObjectBase
{
    /// <summary>
    /// The body of a creature, a little slimmer than it is, so that it touches no furniture beside it: the heights of its round ends, and their
    /// radius.
    /// </summary>
    private const float LowEnd = 0.28f, HighEnd = 0.58f, SlimRadius = 0.2f;

    private static readonly Collider[] _found = new Collider[32];
    private static readonly Vector3[] _sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitY];

    protected override IEnumerator Build()
    {
        if (!FindItem())
            yield break;
        switch (item!.ItemType)
        {
            case ItemType.House:
                StartRoutine(SpawnHouse(item));
                break;
            case ItemType.Land:
                StartRoutine(SpawnIsland(item, land => Home.OrNull()?.SpawnWorldPortal(land.Transform.FindChildByName("Portal", exactName: true))));
                break;
            case ItemType.Furniture:
                StartRoutine(SpawnPlacedObject(item));
                break;
            case ItemType.SanctuaryLook:
                break;
            default:
                SanctuaryManager.instance!.LogError("Type not supported: " + item.ItemType);
                break;
        }
    }

    /// <summary>Finds the item: the server sends those of other players, and the player's own are in the inventory.</summary>
    private bool FindItem()
    {
        if (Info?.item is { } sent)
        {
            item = sent;
            return true;
        }
        if (inventoryId.Length == 0)
            return false;
        item = UserManager.Me?.Inventory.GetById(inventoryId) ?? item;
        if (item is null)
            SanctuaryManager.instance!.LogError($"The server has not sent the item of object {inventoryId}, and the player doesn't own it.");
        return item is not null;
    }

    public IEnumerator SpawnHouse(Item inItem, Action<List<SceneObject>>? inHouseBases = null)
    {
        // The owner may save a new light while a guest's game still builds the home. It is shown when the home is complete.
        while (houseDefComponent is not null && Home.OrNull() is { hasInitialized: false })
            yield return null;
        houseDefComponent = inItem.GetDefComponent<SanctuaryHouseDefComponent>();
        while (!Home.Exists())
            yield return null;
        SceneObject.SetParent(Home.mySanctuaryHouse);
        if (inItem.GetDefComponent<SanctuaryHouseGetModelDefComponent>() is not { } builder)
        {
            SanctuaryManager.instance!.LogError($"The house {defName} has no model.");
            yield break;
        }
        yield return builder.GetModel(SceneObject, Transform, bases =>
        {
            if (bases is null || Home.OrNull() is not { } home)
                return;
            SetupHouse(bases, inItem, inventoryId, null, Info);
            home.SetActiveHouse(this);
            inHouseBases?.Invoke(bases);
        }, inItem, null, true, -1);
    }

    public IEnumerator SpawnIsland(Item inItem, Action<SceneObject>? inResult = null)
    {
        while (!(Home.OrNull()?.layoutData).Exists())
            yield return null;
        // After a lost connection, the server describes the land once more.
        if (Home!.hasInitialized && model.Exists())
            yield break;
        SceneObject.SetParent(Home.mySanctuaryIsland);
        if (inItem.GetDefComponent<SanctuaryIslandGetModelDefComponent>() is not { } loader)
        {
            SanctuaryManager.instance!.LogError($"The land {defName} has no model.");
            yield break;
        }
        yield return loader.GetModel(SceneObject, SceneObject, land =>
        {
            if (!land.Exists() || Home.OrNull() is not { } home)
                return;
            SetupIsland(land, inItem, inventoryId, null, Info);
            home.SetActiveIsland(this);
            inResult?.Invoke(land);
        }, inItem, null, true);
    }

    public IEnumerator SpawnPlacedObject(Item inItem, Action<SceneObject>? inResult = null)
    {
        while (Home.OrNull() is not { hasInitializedInterior: true } ready || !ready.activeSanctuaryObjectBaseHouse.Exists()
            || isRoomMaterial && !ready.defaultMaterialsInitialized)
            yield return null;
        var placing = inItem.GetDefComponent<SanctuaryItemDefComponent>();
        var loader = isRoomMaterial ? inItem.GetDefComponent<SanctuaryMaterialGetModelDefComponent>()
            : inItem.GetDefComponent<GetModelDefComponent>();
        if (loader is null)
        {
            SanctuaryManager.instance!.LogError($"The object {defName} has no model.");
            yield break;
        }
        // An object that is built again keeps its model.
        var loaded = model;
        bool isLoaded = loaded.Exists();
        if (!isLoaded)
            loader.GetModel(SceneObject, SceneObject, made => (loaded, isLoaded) = (made, true), null, inItem, null, Info);
        else if (!isRoomMaterial)
            ShowColors();
        while (!isLoaded)
            yield return null;
        if (loaded.Exists() && Home.OrNull() is { } home)
        {
            SetupPlacedObject(loaded, inItem, inventoryId, placing, Info!);
            home.AddActiveSanctuaryObject(this);
            if (Info?.parentItemId is { Length: > 0 })
                home.AddChildSanctuaryObject(this);
            inResult?.Invoke(loaded);
        }
    }

    public void SetupHouse(List<SceneObject> inModels, Item inItem, string inInventoryId, SanctuaryItemDefComponent? inItemDefComponent,
        SanctuaryObjectBaseInfo? inInfo)
    {
        models = inModels;
        Take(inItem, inInventoryId, inItemDefComponent);
    }

    public void SetupIsland(SceneObject inModel, Item inItem, string inInventoryId, SanctuaryItemDefComponent? inItemDefComponent,
        SanctuaryObjectBaseInfo? inInfo)
    {
        model = inModel;
        Take(inItem, inInventoryId, inItemDefComponent);
    }

    private void Take(Item owned, string id, SanctuaryItemDefComponent? placing)
    {
        item ??= owned;
        inventoryId = id;
        if (placing is not null)
            SetSanctuaryItemDefComponent(placing);
    }

    public void SetSanctuaryItemDefComponent(SanctuaryItemDefComponent inComponent) => _data = inComponent;

    /// <summary>Puts a loaded object in its place. Also used for objects that the owner has just placed.</summary>
    public void SetupPlacedObject(SceneObject inModel, Item? inItem, string inInventoryId, SanctuaryItemDefComponent? inItemDefComponent,
        SanctuaryObjectBaseInfo inInfo)
    {
        item ??= inItem ?? inInfo.item;
        model = inModel;
        inventoryId = inInventoryId;
        sanctuaryMaterialRoomIndex = inInfo.index;
        if (inItemDefComponent is null)
        {
            SanctuaryManager.instance!.LogError($"The definition of {defName} does not say how it can be placed.");
            return;
        }
        _data = inItemDefComponent;
        if (Home.OrNull() is not { } home)
            return;
        ChangeInteractableState(true, inInfo.stateId);
        UpdateDayNight(home.currentTime);
        if (isRoomMaterial)
            home.SetIndoorMaterials(itemCategory!.Value, item!, this, inInfo.index);
        else
            SetSanctuarySurface(home.GetSanctuarySurface(inInfo.index));
        home.SetPositionAndRotation(this, inInfo.index, inInfo.position, inInfo.rotation);
        CreateMeshCollider();
        CreateTouchCollider();
        UpdateMeshCollider(home.currentState);
        SetTouchColliderActive(true);
        StartRoutine(InitPlacedObject());
    }

    private IEnumerator InitPlacedObject()
    {
        AssumeGoodPlace();
        while (!Home.Exists() || inventoryId.Length == 0)
            yield return null;
        if (isRoomMaterial && GetInChildren<MeshVisual>(inactive: true).OrNull() is { } sample)
            sample.Enabled = false;
        Home.AddSanctuaryObject(this);
    }

    /// <summary>Shows the colours that the item has now.</summary>
    private void ShowColors()
    {
        if (item is null || !model.Exists())
            return;
        if (isRoomMaterial)
            Home.OrNull()?.SetIndoorMaterials(itemCategory!.Value, item, this, sanctuaryMaterialRoomIndex);
        else
            ModelLoader.Dye(model.Transform, item);
    }

    public void CreateMeshCollider()
    {
        meshCollider = SanctuaryController.CreateMeshCollider(SceneObject);
        // New furniture grows and bounces. Only what one sees of it, or others would find room there.
        meshCollider.SceneObject.SetParent(SceneObject);
        if (isCarpet)
            SanctuaryColliders.ForPaws(SceneObject, meshCollider);
    }

    public void CreateTouchCollider() => touchCollider = SanctuaryController.CreateTouchCollider(SceneObject);

    /// <summary>Lets creatures walk through carpets and what stands on other objects. While the owner decorates, all objects are solid.</summary>
    public void UpdateMeshCollider(SanctuaryController.EState inState)
    {
        bool isSolid = inState != SanctuaryController.EState.None || string.IsNullOrEmpty(Info?.parentItemId) && data.collideWithPlayer;
        meshCollider.OrNull()?.SceneObject.SetActive(isSolid && !isRoomMaterial);
    }

    public void SetTouchColliderActive(bool inActive) => touchCollider.OrNull()?.SceneObject.SetActive(inActive && !isRoomMaterial);

    /// <summary>Whether a creature that stands on this ground is inside the object. Nobody can be inside a covering or a thing on a table.</summary>
    public bool Covers(Vector3 ground)
    {
        var (low, high) = (ground + Vector3.UnitY * LowEnd, ground + Vector3.UnitY * HighEnd);
        if (!data.collideWithPlayer || meshCollider.OrNull() is not { IsOn: true } shape
            || Vector3.Distance(shape.Bounds.Nearest(high), high) > ActorStride.BodyHeight)
            return false;
        int count = Physics.Overlaps(Probe.Capsule(low, high, SlimRadius), _found, 1 << shape.SceneObject.Layer, TriggerRule.Ignore);
        return Array.IndexOf(_found, shape, 0, count) >= 0 || Encloses(shape, (low + high) / 2);
    }

    /// <summary>Large furniture can be hollow. A creature is inside if one doesn't see it from any side.</summary>
    private static bool Encloses(MeshCollider shape, Vector3 point)
    {
        float reach = shape.Bounds.Size.Length();
        return Array.TrueForAll(_sides, side =>
        {
            var outward = Vector3.Transform(side, shape.Transform.Rotation) * reach;
            return shape.Cast(new Ray(point + outward, -outward), out _, reach);
        });
    }
}
