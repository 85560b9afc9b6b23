// Keeps the creature's clothes in step with the player's things, and makes room for the shop and the dyes.
public partial class UI_Window_CreatureCustomization
{
    /// <summary>The window that covers this one; null if there is none.</summary>
    private UI_Window? _inFront;

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<InventoryItemRemovedEvent>(removed => OnItemRemoved(removed.Item));
        this.Listen<InventoryItemChangedEvent>(changed => OnItemChanged(changed.Item));
    }

    /// <summary>The player has sold the piece, taken it apart or lost it in another way. The creature can't go on wearing it.</summary>
    private void OnItemRemoved(Item item)
    {
        if (item.ItemType == ItemType.Clothing && !IsDesignerMode)
            CurrentLook?.ClonedInfo.RemoveClothingItem(item);
    }

    /// <summary>Shows new colours of a piece that the creature wears.</summary>
    private void OnItemChanged(Item item)
    {
        if (CurrentLook?.ClonedInfo is not { } look || item.GetComponent<ColorableItemComponent>() is not { } colors
            || look.clothingItems.Find(worn => worn.itemInvID == item.Id) is not { } entry)
            return;
        entry.CopyColors(colors);
        look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
    }

    /// <summary>Hides this window as soon as another one covers it, until that closes.</summary>
    /// <param name="inOther">A window with the whole screen that is just opening.</param>
    public void MakeRoomFor(UI_Window inOther)
    {
        inOther.OnOpenCompleteEvent.Add(HideBehind);
        inOther.OnCloseEvent.Add(ReturnAfter);
        if (inOther.IsOpen)
            HideBehind(inOther);
    }

    private void HideBehind(UI_Window other)
    {
        if (!this.Exists() || !IsOpenOrOpening || _inFront.Exists())
            return;
        _inFront = other;
        Hide();
    }

    private void ReturnAfter(UI_Window other)
    {
        other.OnOpenCompleteEvent.Remove(HideBehind);
        other.OnCloseEvent.Remove(ReturnAfter);
        if (!this.Exists() || !ReferenceEquals(_inFront, other))
            return;
        _inFront = null;
        if (IsOpenOrOpening)
            Show();
    }
}
