/// <summary>Shows a price in a small cell: a picture and a number for each item. For orders, shows what the player gets.</summary>
public class UI_ShopPrice : BehaviourBase
{
    [Authored] private List<UI_ShopPriceEntry> _entries = [];

    public void Setup(PurchaseableDefComponent? price)
    {
        int likes = price?.PaidLikes ?? 0;
        for (int i = 0; i < _entries.Count; i++)
        {
            var cost = likes > 0 ? null : price?.Cost.ElementAtOrDefault(i);
            _entries[i].SceneObject.SetActive(cost is not null || likes > 0 && i == 0);
            if (cost is not null)
                _entries[i].ShowCost(cost);
            else if (likes > 0 && i == 0)
                _entries[i].ShowGain(CraftableItemDefDefines.CURRENCY_LIKE, likes);
        }
    }
}

/// <summary>One item of a price: its picture, and how many of it the player pays.</summary>
public class UI_ShopPriceEntry : BehaviourBase
{
    [Authored] private KxImage _picture;
    [Authored] private KxTextLabel _amountText;

    private string _shown = "";

    public void ShowCost(PurchaseableDefComponent.CostEntry cost) =>
        Show(cost.itemDefID, NumberText.Write(cost.count),
            cost.UserHasEnough ? Color.White : RarityColors.Find(ColorDefDefines.UI_NOTENOUGH, Color.Red));

    public void ShowGain(string itemDefID, int count) => Show(itemDefID, "+" + NumberText.Write(count), Color.White);

    private void Show(string itemDefID, string amount, Color color)
    {
        (_amountText.Text, _amountText.Color) = (amount, color);
        if (_shown == itemDefID)
            return;
        _shown = itemDefID;
        _picture.Enabled = false;
        string image = BaseDef.GetDef(itemDefID)?.GetComponent<Icon2DDefComponent>()?.imageDefID ?? "";
        // The cell may show another thing by the time the picture comes.
        CoreSharedUtils.SetIconUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(image, true), _picture, sprite =>
        {
            if (!_picture.Exists() || _shown != itemDefID || !sprite.Exists())
                return;
            (_picture.Sprite, _picture.Enabled) = (sprite, true);
        }, setSprite: false);
    }
}
