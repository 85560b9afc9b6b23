/// <summary>One dye, and how many of it go.</summary>
public class UI_DyeCostItem : BehaviourBase
{
    [Authored] private KxTextLabel _itemNameText;
    [Authored] private KxTextLabel _itemCountText;
    [Authored] private Color _redColor = Color.Red;
    [Authored] private Color _defaultColor = Color.White;

    /// <param name="dye">None for areas that get their own colour back.</param>
    public void Setup(Item? dye, int count)
    {
        _itemNameText.Text = dye is null ? LocalizationChartData.GetString(LocalizationDefDefines.INVENTORY_OWNCOLOR) : dye.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _itemCountText.Text = $"{(dye is null ? count : -count)}";
        _itemNameText.Color = _itemCountText.Color = dye is null ? _defaultColor : _redColor;
    }
}
