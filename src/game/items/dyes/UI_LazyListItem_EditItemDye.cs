/// <summary>A row for one dye. Shows how much of it is left.</summary>
public class UI_LazyListItem_EditItemDye : UI_LazyListItem_Item
{
    private UI_EditItemPanel_Dyes? _dyePanel;

    private UI_EditItemPanel_Dyes? Panel => _dyePanel.OrNull() ?? (_dyePanel = SceneObject.GetInParents<UI_EditItemPanel_Dyes>(inactive: true));

    /// <summary>
    /// Takes off the units that the chosen areas would use: with 3 owned and two areas set to
    /// change to this dye, the row shows 1. It is null without data, a base count or a panel.
    /// </summary>
    protected override int? OwnedCount => base.OwnedCount is null || Data is null ? null : Panel.OrNull()?.GetAvailableDyeCount(Data);

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        // A null count fails the comparison. The selected dye stays clickable even at 0 left.
        Button.OrNull()?.Interactable = OwnedCount > 0 || Data == Panel.OrNull()?.SelectedDyeItem;
    }
}
