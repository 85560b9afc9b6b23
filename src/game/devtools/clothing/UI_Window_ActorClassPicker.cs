/// <summary>Lets people who make clothing choose one of the creatures that players can be.</summary>
public class UI_Window_ActorClassPicker : UI_Window_DefPicker<ActorClassDefComponent>
{
    [Authored] private UI_LazyItemList_ActorClassPicker _itemList;

    protected override UI_LazyItemList<ActorClassDefComponent> ItemList => _itemList;

    /// <summary>
    /// The callback gets the chosen class. The accessory viewer passes its OnClassChosen here.
    /// </summary>
    public static void OpenWindow(Action<ActorClassDefComponent>? callback) =>
        CoreWindowManager.OpenWindow<UI_Window_ActorClassPicker>(window => window.Setup(callback));

    public static void QueueWindow(Action<ActorClassDefComponent>? callback) =>
        CoreWindowManager.QueueWindow<UI_Window_ActorClassPicker>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(callback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ActorClassPicker>();
}

/// <summary>
/// Supplies the picker with its classes. The accessory viewer also steps through PlayableClasses
/// with its keys for the previous and next creature, so a change to that filter or its order
/// affects both. The filter compares whole parts of the name between slashes: "NPC/Guard" and
/// "Fox/TestFox" are left out, but "Fox/NPC" stays, because "NPC" counts only as the first part and
/// "TestFox" only as the second.
/// </summary>
public class UI_LazyItemList_ActorClassPicker : UI_LazyItemList_DefPicker<ActorClassDefComponent>
{
    [Authored] private UI_LazyListItem_ActorClassPicker _itemTemplateReference;

    /// <summary>The creatures that players can be. Characters of the world and creatures for tests are left out by their names.</summary>
    public static IEnumerable<ActorClassDefComponent> PlayableClasses =>
        CraftableItemChartData.GetDefsWithComponent<ActorClassDefComponent>()
            .Where(static def => def.defName.Split('/') is not (["NPC", ..] or [_, "TestFox", ..]));

    protected override IEnumerable<ActorClassDefComponent> FindItems() => PlayableClasses;
    protected override UI_LazyListItem<ActorClassDefComponent> GetListItemPrefab() => _itemTemplateReference;
}

public class UI_LazyListItem_ActorClassPicker : UI_LazyListItem<ActorClassDefComponent>
{
    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;

    /// <summary>
    /// Fills the row from its class. A class without a localized name shows its defName, so the
    /// label still tells the classes apart.
    /// </summary>
    public override void Setup(Action<UI_LazyListItem<ActorClassDefComponent>> inOnClicked, ActorClassDefComponent inData,
        UI_LazyItemList<ActorClassDefComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _itemImage.Setup(inData.def);
        _nameText.Text = inData.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inData.defName;
    }
}
