/// <summary>Shows the player several items that they have got.</summary>
public class UI_Window_MultiItemPopup : UI_MessageWindow<bool>, IItemPopupStylable
{
    [Authored] private Shape? _bodyRectangle;
    [Authored] private SceneObject? _shinyEffect;
    [Authored] private KxTextLabel _titleText;
    [Authored] private Rect _itemParent;
    [Authored] private UI_MultiItemPopupListItem _itemTemplate;
    [Authored] private Rect _body;
    [Authored] private int _largeBodyItemCount = 10;
    [Authored] private float _smallBodyHeight = 300;
    [Authored] private float _largeBodyHeight = 600;
    [Authored] private SceneObject _btnBotRight;
    [Authored] private KxTextLabel _btnBotRightText;
    [Authored] private List<ItemPopupStyleData> _styleData = [];

    /// <summary>
    /// The rows that Setup has copied from the template. They are kept so that the next Setup can
    /// destroy them.
    /// </summary>
    private readonly List<SceneObject> _lines = [];

    public Shape? BodyRectangle => _bodyRectangle;
    public SceneObject? ShinyEffect => _shinyEffect;

    public static void OpenWindow(BundlePackDefComponent inBundlePack, ItemPopupStyle inStyle = ItemPopupStyle.Normal) =>
        OpenWindow(ContentsOf(inBundlePack), TitleOf(inBundlePack), inStyle);

    /// <summary>
    /// Contents and title are read from the pack at this call, not when the popup's turn in the
    /// queue comes.
    /// </summary>
    public static void QueueWindow(BundlePackDefComponent inBundlePack, ItemPopupStyle inStyle = ItemPopupStyle.Normal) =>
        QueueWindow(ContentsOf(inBundlePack), TitleOf(inBundlePack), inStyle);

    public static void OpenWindow(List<(BaseDef Def, int Count)> inItems, string inTitle = "", ItemPopupStyle inStyle = ItemPopupStyle.Normal) =>
        CoreWindowManager.OpenWindow<UI_Window_MultiItemPopup>(popup => popup.Setup(inItems, inTitle, inStyle));

    public static void QueueWindow(List<(BaseDef Def, int Count)> inItems, string inTitle = "", ItemPopupStyle inStyle = ItemPopupStyle.Normal) =>
        CoreWindowManager.QueueWindow<UI_Window_MultiItemPopup>(CoreWindowManager.QueuePriority.Lowest,
            popup => popup.Setup(inItems, inTitle, inStyle));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_MultiItemPopup>();

    /// <summary>
    /// A pack without a name gives an empty title, which Setup replaces with its general heading.
    /// </summary>
    private static string TitleOf(BundlePackDefComponent pack) => pack.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";

    /// <summary>The items of a pack. The rarest ones come first, and items without a rarity last.</summary>
    private static List<(BaseDef, int)> ContentsOf(BundlePackDefComponent pack) =>
        [.. pack.CraftableItems
            .Select(entry => (Def: CraftableItemChartData.GetDefWithDefID(entry.itemDefID, true)!, entry.count))
            .Where(entry => entry.Def?.HasComponent<ItemDefComponent>() == true)
            .OrderByDescending(entry => (int?)entry.Def.GetComponent<RarityDefComponent>()?.rarity ?? -1)];

    /// <summary>
    /// Rows appear in the order of the list. ContentsOf has already sorted a pack by rarity, but a
    /// list given directly stays as it is.
    /// </summary>
    public void Setup(List<(BaseDef Def, int Count)> inItems, string inTitle, ItemPopupStyle inStyle)
    {
        // Without this, a second Setup on the same window would add its rows below the old ones.
        _lines.ForEach(static line => line.Destroy());
        _lines.Clear();
        foreach (var (def, count) in inItems)
        {
            var line = _itemTemplate.SceneObject.Copy(_itemParent.SceneObject, active: true);
            line.Get<UI_MultiItemPopupListItem>()!.Setup(def, count);
            _lines.Add(line);
        }
        _titleText.Text = inTitle.Length > 0 ? inTitle : LocalizationChartData.GetString(LocalizationDefDefines.INVENTORY_GOTITEMS);
        // Each Setup hides the button again, so SetupBotRightBtn has an effect only if it is
        // called afterwards.
        _btnBotRight.SetActive(false);
        // Only the number of entries counts, not their quantities. With the default values, 9
        // entries give a height of 300 and 10 give 600.
        _body.Height = inItems.Count < _largeBodyItemCount ? _smallBodyHeight : _largeBodyHeight;
        // If no entry has the style, Find returns a default struct: the outline gets the default
        // colour and the shiny effect is switched off.
        _styleData.Find(data => data.style == inStyle).ApplyStyleTo(this);
    }

    [NotYetUsed("For popups with a second button.")]
    public void SetupBotRightBtn(Action? inCallback, string inText)
    {
        _btnBotRight.SetActive(true);
        _btnBotRightText.Text = inText;
        // The popup's answer is a bool: true comes from the button and runs the callback, while
        // closing in another way gives false and runs nothing.
        Expect(isPressed =>
        {
            if (isPressed)
                inCallback?.Invoke();
        }, ifClosed: false);
    }

    /// <summary>
    /// The answer goes to the function that SetupBotRightBtn has passed to Expect, which then calls
    /// the callback if there is one.
    /// </summary>
    [Callable]
    public void BtnClicked_BotRight() => Answer(true);
}
