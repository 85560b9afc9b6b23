/// <summary>Shows a thing that the player has made, and the rare one that came with it.</summary>
public class UI_Window_SecretCraftingItemPopup : UI_MessageWindow<bool>
{
    /// <summary>
    /// Stands in for a name or a description when the item's def lacks that component.
    /// </summary>
    private const string Unknown = "???";

    [Authored] private UI_ItemImage _commonItemImage;
    [Authored] private KxTextLabel _commonItemName;
    [Authored] private KxTextLabel _commonItemDescr;
    [Authored] private UI_RarityBadge _commonItemRarityBadge;
    [Authored] private UI_ItemImage _rareItemImage;
    [Authored] private UI_ItemImage _rareItemOutlineImage;
    [Authored] private KxTextLabel _rareItemName;
    [Authored] private KxTextLabel _rareItemDescr;
    [Authored] private UI_RarityBadge _rareItemRarityBadge;

    /// <summary>
    /// True from OnOpen until OnClose, so that the command to enable the controls goes out only
    /// after one that disabled them.
    /// </summary>
    private bool _holdsControls;

    /// <summary>
    /// Passes 1 for both counts, so neither name gets a number. A caller with larger counts has to
    /// run Setup itself, as the shop's Reveal does.
    /// </summary>
    public static void OpenWindow(BaseDef inCommonItem, BaseDef inRareItem, Action? inButtonCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_SecretCraftingItemPopup>(popup => popup.Setup(inCommonItem, inRareItem, 1, 1, inButtonCallback));

    public static void QueueWindow(BaseDef inCommonItem, BaseDef inRareItem, Action? inButtonCallback) =>
        CoreWindowManager.QueueWindow<UI_Window_SecretCraftingItemPopup>(CoreWindowManager.QueuePriority.Lowest,
            popup => popup.Setup(inCommonItem, inRareItem, 1, 1, inButtonCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SecretCraftingItemPopup>();

    public void Setup(BaseDef inCommonItem, BaseDef inRareItem, int inCommonItemCount, int inRareItemCount, Action? inButtonCallback)
    {
        // The callback may be null. It isn't told which answer came, because the lambda drops the
        // value.
        Expect(_ => inButtonCallback?.Invoke(), ifClosed: false);
        Show(inCommonItem, inCommonItemCount, _commonItemImage, _commonItemName, _commonItemDescr, _commonItemRarityBadge);
        Show(inRareItem, inRareItemCount, _rareItemImage, _rareItemName, _rareItemDescr, _rareItemRarityBadge);
        _rareItemOutlineImage.Setup(inRareItem);
    }

    /// <summary>
    /// Fills one half of the popup. With a count of 3, the title "Rope" becomes "Rope x3"; with 1
    /// or less it stays bare.
    /// </summary>
    private static void Show(BaseDef item, int count, UI_ItemImage image, KxTextLabel name, KxTextLabel about, UI_RarityBadge rarity)
    {
        image.Setup(item);
        string title = item.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? Unknown;
        name.Text = count > 1 ? $"{title} x{count}" : title;
        about.Text = item.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? Unknown;
        // An item without a rarity component gets the badge for Common.
        rarity.Setup(item.GetComponent<RarityDefComponent>()?.rarity ?? Rarity.Common);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        HoldControls(true);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        HoldControls(false);
    }

    private void HoldControls(bool holds)
    {
        // A repeated call with the same state sends nothing, so closing a window that never took
        // the controls doesn't enable them.
        if (_holdsControls == holds)
            return;
        _holdsControls = holds;
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(!holds));
    }

    /// <summary>
    /// Back gives the same answer as the OK button.
    /// </summary>
    public override void OnBackButton() => BtnClicked_Ok();

    [Callable]
    public void BtnClicked_Ok() => Answer(true);
}
