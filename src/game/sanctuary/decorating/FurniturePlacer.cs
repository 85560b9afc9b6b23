using EState = SanctuaryController.EState;

/// <summary>
/// Brings furniture and coverings from the owner's bag into the home. A click puts a piece where it fits. One that is dragged out of the list goes
/// on with the mouse. New pieces without a place aren't saved, and go back into the bag when the player lets go of them.
/// </summary>
internal sealed class FurniturePlacer(SanctuaryController home, FurnitureEditor editor)
{
    private const float GrowSeconds = 0.25f;

    /// <summary>Until furniture has found its place, it is below the ground. Coverings stay there.</summary>
    private const float Depth = 10;

    /// <summary>A drag that began in the list. It can be over before the piece has loaded.</summary>
    private sealed class Drag
    {
        internal Vector2? DroppedAt { get; set; }
    }

    private Drag? _lastDrag;

    internal FirstPlaces Places { get; } = new(home);

    /// <summary>Call this in each frame, after the editor has moved what the player holds.</summary>
    internal void Update()
    {
        if (Mouse.WasReleased(MouseButton.Left))
            _lastDrag?.DroppedAt ??= Mouse.ReleasePlace(MouseButton.Left);
        bool mayGetPlace = home.currentState == EState.Edit && Mouse.IsHeld(MouseButton.Left);
        if (mayGetPlace || !home.sanctuaryObjectsInScene.Exists(static it => !it.HasPlace))
            return;
        home.sanctuaryObjectsInScene.FindAll(static it => !it.HasPlace).ForEach(home.RemoveSanctuaryObject);
        CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOPLACETITLE),
            LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOPLACE));
    }

    /// <inheritdoc cref="SanctuaryController.SpawnFromUI"/>
    internal void Place(Item item, bool wasDragged, Action<SceneObject> then)
    {
        var drag = _lastDrag = wasDragged ? new Drag() : null;
        bool isCovering = SanctuaryController.IsRoomMaterial(item.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category);
        int index = home.GetCurrentRoomIndex();
        if (isCovering ? !home.isInterior : !Places.FindMiddle(wasDragged, out _, out index).Exists())
        {
            SanctuaryManager.instance!.LogError("SanctuarySurface not found");
            return;
        }
        Build(item, new SanctuaryObjectBaseInfo(index, -Vector3.UnitY * Depth, Quaternion.Identity, -1), made =>
        {
            if (!isCovering)
                Show(made, home.currentState == EState.Edit ? drag : null);
            made.SetIsSpawnedFromUI(true);
            then(made.model!);
        });
    }

    private void Show(SanctuaryObjectBase made, Drag? drag)
    {
        if (!Places.Find(made, wasDragged: drag is not null))
            made.LosePlace();
        editor.SelectNew(made);
        if (drag?.DroppedAt is { } place)
            editor.Drop(made, place);
        else if (drag is not null)
            editor.TakeIntoHand(made);
        home.CheckLimitReached();
        var model = made.model!.Transform;
        var size = model.LocalScale;
        model.LocalScale = Vector3.Zero;
        model.TweenScale(size, GrowSeconds).Eased(Ease.OutBack).OnComplete(() => made.OrNull()?.Settle());
    }

    /// <summary>Creates the object for an item. The server doesn't know it yet.</summary>
    internal void Build(Item item, SanctuaryObjectBaseInfo info, Action<SanctuaryObjectBase> then)
    {
        var category = item.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category;
        GetModelDefComponent? loader = SanctuaryController.IsRoomMaterial(category)
            ? item.GetDefComponent<SanctuaryMaterialGetModelDefComponent>() : item.GetDefComponent<SanctuaryItemGetModelDefComponent>();
        if (loader is null || item.GetDefComponent<SanctuaryItemDefComponent>() is not { } placing)
        {
            SanctuaryManager.instance!.LogError($"{item.Def?.defName} can't be placed: its definition has no model or doesn't say how");
            return;
        }
        var made = new SceneObject($"{item.Def?.defName}_{category}").Add<SanctuaryObjectBase>();
        loader.GetModel(home.SceneObject, made.SceneObject, model =>
        {
            if (!made.Exists() || !model.Exists())
                return;
            made.SetupPlacedObject(model, item, item.Id, placing, info);
            home.AddActiveSanctuaryObject(made);
            then(made);
        }, item: item);
        CoreSharedUtils.ClearAssets();
    }
}
