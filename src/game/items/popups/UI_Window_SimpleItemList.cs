/// <summary>Lists the items in a pack.</summary>
public class UI_Window_SimpleItemList : UI_Window
{
    /// <summary>A number that makes the list as high as possible.</summary>
    private const int CountForSize = 999;

    [Authored] private KxTextLabel _headerText;
    [Authored] private UI_LazyItemList_ReadonlyItemList _itemList;

    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(string inHeaderText, List<Item> inItemList) =>
        CoreWindowManager.OpenWindow<UI_Window_SimpleItemList>(window => window.Setup(inHeaderText, inItemList));

    public static void QueueWindow(string inHeaderText, List<Item> inItemList) =>
        CoreWindowManager.QueueWindow<UI_Window_SimpleItemList>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inHeaderText, inItemList));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SimpleItemList>();

    public void Setup(string inHeaderText, List<Item> inItemList)
    {
        // An empty header leaves the label with the text that it already has. The item popup
        // passes one for a pack without a name.
        if (inHeaderText.Length > 0)
            _headerText.Text = inHeaderText;
        // The count affects only the height, not the rows. With 4 items per row, 999 is above the
        // two-row limit of 8, so even a single item gets the list's maximum height.
        _itemList.Setup(inItemList, CountForSize);
    }
}
