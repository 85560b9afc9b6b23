/// <summary>A place in the world where players find a sketch. Whoever has the sketch no longer sees it there.</summary>
public class Inspiration : BehaviourBase
{
    /// <summary>Shows the sketch.</summary>
    [Authored] private SpriteVisual _paper;

    private string? _sketchDefId;

    /// <summary>By default, the definition of how players take the sketch says which one it is.</summary>
    internal string SketchDefId
    {
        get => _sketchDefId ?? Get<Interactable>()?.interactableDef?.inspirationRef ?? "";
        set => _sketchDefId = value;
    }

    private bool IsFound => UserManager.Me?.Inventory.GetItemByDefId(SketchDefId) is not null;

    protected override void OnStart()
    {
        if (IsFound)
            SceneObject.SetActive(false);
        else
        {
            this.Listen<InventoryItemAddedEvent>(OnItemAdded);
            ShowPicture();
        }
    }

    /// <summary>Places with the same sketch share one picture. Galleries of scenes have no cache, so they show empty paper.</summary>
    private void ShowPicture()
    {
        if (CoreObjectCacheManager.coreInstance.OrNull() is { } cache
            && CraftableItemChartData.GetDefComponentWithDefID<Icon2DDefComponent>(SketchDefId)?.BundleID is { Length: > 0 } picture)
        {
            StartRoutine(cache.GetCachedObject<Sprite>(picture, SceneObject, BundleLoadType.LoadAsset, BundleQueue.Default,
                loaded => _paper.Sprite = loaded.OrNull() ?? _paper.Sprite, AssetQualityLevel.None));
        }
    }

    private void OnItemAdded(InventoryItemAddedEvent _)
    {
        if (SceneObject.ActiveSelf)
            StartRoutine(LeaveOnceFound());
    }

    /// <summary>The server ends the player's interaction after it has given the sketch. Until then, the object must stay.</summary>
    private IEnumerator LeaveOnceFound()
    {
        if (!IsFound)
            yield break;
        while (InteractionManager.instance.OrNull() is { CanInteract: false })
            yield return null;
        SceneObject.SetActive(false);
    }
}
