/// <summary>A button for one decal that the player can choose.</summary>
public class UI_DecalItem : BehaviourBase
{
    [Authored] private Picture _decalIconImage;
    [Authored] private TamselButton _button;

    public TamselButton Button => _button;
    public BaseDef? DecalDef { get; private set; }

    public void Setup(BaseDef inDef)
    {
        DecalDef = inDef;
        SceneObject.Name = inDef.defName;
        // No saturation and full value make white, so the picture keeps its own colors.
        DecalPictures.Show(_decalIconImage, inDef.defID, new HSVColor(0, 0, 1));
    }
}

/// <summary>Lets the player choose a decal.</summary>
public class UI_Window_SelectDecal : UI_Window
{
    [Authored] private UI_DecalItem _decalItemTemplate;
    [Authored] private SceneObject _grid;

    /// <summary>
    /// Holds only the copies made by Setup, so clearing the grid leaves the template alone.
    /// </summary>
    private readonly List<SceneObject> _shown = [];

    public Action<BaseDef>? OnDecalSelected;

    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    /// <summary>
    /// Opens the window without a callback. A click on a decal then only closes it.
    /// </summary>
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SelectDecal>(static window => window.Setup(null));

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_SelectDecal>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup(null));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SelectDecal>();

    /// <summary>
    /// Can run again on the same window: the new callback replaces the old one, and the old buttons
    /// are destroyed before new ones are made. If the list of decals is missing, the grid stays
    /// empty.
    /// </summary>
    public void Setup(Action<BaseDef>? inOnDecalSelected)
    {
        OnDecalSelected = inOnDecalSelected;
        foreach (var old in _shown)
            old.Destroy();
        _shown.Clear();
        foreach (var def in BaseDef.GetDefComponent<ListDefComponent>(ListDefDefines.DECALS_USERAVAILABLE_BODY)?.Defs ?? [])
        {
            var item = _decalItemTemplate.SceneObject.Copy(_grid, active: true).Get<UI_DecalItem>()!;
            item.Setup(def);
            // Each button keeps its own item. The callback is read at the click and not stored
            // here.
            item.Button.onClick.Add(() => OnDecalItemClicked(item));
            _shown.Add(item.SceneObject);
        }
    }

    public void OnDecalItemClicked(UI_DecalItem inItem)
    {
        // The second click of a double click comes while the window is closing.
        if (inItem.DecalDef is { } def && CanClose)
            OnDecalSelected?.Invoke(def);
        // Comes after the callback, which therefore runs while the window is still open. A click
        // that reports no decal gets here as well.
        Close(false);
    }
}
