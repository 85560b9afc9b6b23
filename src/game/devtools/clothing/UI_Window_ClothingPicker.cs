/*
 * Lets the user pick one clothing definition through a window, its list and the rows of that list.
 * A caller opens or queues the window with a callback; the base window calls it with the clicked
 * piece and then closes. The list gathers the pieces, puts them in order of id and gives each a
 * name and a rarity. List and rows put the same model prefix before the name, so both have to go
 * on using BundlePrefix to stay alike.
 */
using System.Globalization;

/// <summary>Lets people who make clothing choose a piece. All pieces of the game are there, the newest first.</summary>
public class UI_Window_ClothingPicker : UI_Window_DefPicker<ActorClothingDefComponent>
{
    [Authored] private UI_LazyItemList_ClothingPicker _itemList;

    protected override UI_LazyItemList<ActorClothingDefComponent> ItemList => _itemList;

    public static void OpenWindow(Action<ActorClothingDefComponent>? callback) =>
        CoreWindowManager.OpenWindow<UI_Window_ClothingPicker>(window => window.Setup(callback));

    public static void QueueWindow(Action<ActorClothingDefComponent>? callback) =>
        CoreWindowManager.QueueWindow<UI_Window_ClothingPicker>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(callback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ClothingPicker>();

    /// <summary>
    /// The start of the model's file name, by which its makers know it: "hat01_" for the bundle "clothing/hats/hat01_fancy". Empty if the name
    /// has no such start.
    /// </summary>
    public static string BundlePrefix(DefComponent def)
    {
        string path = def.GetComponent<BundleIDDefComponent>()?.BundleID ?? "";
        // LastIndexOf gives -1 for a missing character. In "clothing/hats/hat01_fancy" the slash
        // is at 13 and the underscore at 19, so the range 14..20 yields "hat01_".
        int name = path.LastIndexOf('/'), end = path.LastIndexOf('_');
        // An underscore that stands only in a folder doesn't count: "new_hats/cap" has it at 3,
        // before the slash at 8, and gives "". With several in the file name the last one counts.
        return name >= 0 && end > name ? path[(name + 1)..(end + 1)] : "";
    }

    /// <summary>Higher ids belong to newer definitions.</summary>
    public static int IdOf(DefComponent def) => int.Parse(def.defID, CultureInfo.InvariantCulture);
}

public class UI_LazyItemList_ClothingPicker : UI_LazyItemList_DefPicker<ActorClothingDefComponent>
{
    [Authored] private UI_LazyListItem_ClothingPicker _itemTemplateReference;

    protected override IEnumerable<ActorClothingDefComponent> FindItems() => CraftableItemChartData.GetDefsWithComponent<ActorClothingDefComponent>();

    /// <summary>
    /// The operands are swapped to sort downwards: for a = 7 and b = 12, 12.CompareTo(7) is
    /// positive, so 7 goes behind 12.
    /// </summary>
    protected override void SortData() =>
        Sort(static (a, b) => UI_Window_ClothingPicker.IdOf(b.data).CompareTo(UI_Window_ClothingPicker.IdOf(a.data)));

    protected override string GetDataItemName(ActorClothingDefComponent inData) =>
        UI_Window_ClothingPicker.BundlePrefix(inData) + base.GetDataItemName(inData);

    /// <summary>
    /// A piece without a rarity component counts as Common.
    /// </summary>
    protected override int GetDataItemRarity(ActorClothingDefComponent inData) =>
        (int)(inData.GetComponent<RarityDefComponent>()?.rarity ?? Rarity.Common);
    protected override UI_LazyListItem<ActorClothingDefComponent> GetListItemPrefab() => _itemTemplateReference;
}

public class UI_LazyListItem_ClothingPicker : UI_LazyListItem<ActorClothingDefComponent>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private UI_ItemImage _itemImage;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private UI_RarityBadge? _rarityBadge;
    [Authored] private SceneObject? _memberGroup;

    /// <summary>
    /// Starts from 0 each time, so a row that is enabled again also fades in.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    public override void Setup(Action<UI_LazyListItem<ActorClothingDefComponent>> inOnClicked, ActorClothingDefComponent inData,
        UI_LazyItemList<ActorClothingDefComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _itemImage.Setup(inData.def);
        // Shows LocalizedName, while the list's own item name is built from LocalizedNameUnstyled.
        // Both fall back to defName.
        _nameText.Text = UI_Window_ClothingPicker.BundlePrefix(inData)
            + (inData.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inData.defName);
        // The badge and the member group are optional in the template.
        _rarityBadge.OrNull()?.Setup(inData.def);
        _memberGroup.OrNull()?.SetActive(inData.GetComponent<MemberItemDefComponent>() is not null);
    }

    /// <summary>Does nothing: a click chooses the piece and closes the window.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }
}
