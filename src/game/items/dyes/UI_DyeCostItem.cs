/// <summary>A row that shows a dye and how much of it will be used up.</summary>
public class UI_DyeCostItem : BehaviourBase
{
    [Authored] private KxTextLabel _itemNameText;
    [Authored] private KxTextLabel _itemCountText;
    [Authored] private Color _redColor = Color.Red;
    [Authored] private Color _defaultColor = Color.White;

    /// <param name="dye">The dye. Null for areas that get their original colour back.</param>
    /// <param name="count">The number of areas.</param>
    public void Setup(Item? dye, int count)
    {
        _itemNameText.Text = dye is null
            ? LocalizationChartData.GetString(LocalizationDefDefines.INVENTORY_OWNCOLOR)
            : dye.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _itemCountText.Text = $"{(dye is null ? count : -count)}";
        _itemNameText.Color = _itemCountText.Color = dye is null ? _defaultColor : _redColor;
    }
}
