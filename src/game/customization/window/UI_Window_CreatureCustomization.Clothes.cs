// Keeps the creature's clothes in step with the player's things, and makes room for the shop and the dyes.
public partial class UI_Window_CreatureCustomization
{
    /// <summary>The window that covers this one; null if there is none.</summary>
    private UI_Window? _inFront;

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<InventoryItemRemovedEvent>(OnItemRemoved);
        this.Listen<InventoryItemChangedEvent>(OnItemChanged);
        // Players who have gone away would lose everything with the connection. They can still drop the changes when they are back.
        this.Listen<PlayerAwayMessage>(_ =>
        {
            if (!IsDesignerMode)
                SaveChanges(false);
        });
    }

    /// <summary>The look on the stage, and those to which the player can return.</summary>
    private IEnumerable<ActorInfo> KnownLooks =>
        CurrentLook is { } shown ? _looksBefore.Values.Append(shown.ClonedInfo) : _looksBefore.Values;

    /// <summary>The player has sold a piece, taken it apart or lost it in another way. The creature can't go on wearing the last one.</summary>
    private void OnItemRemoved(InventoryItemRemovedEvent removed)
    {
        if (removed.Item.ItemType != ItemType.Clothing || !removed.IsFullyRemoved || IsDesignerMode)
            return;
        foreach (var look in KnownLooks)
            look.RemoveClothingItem(removed.Item);
    }

    private void OnItemChanged(InventoryItemChangedEvent changed)
    {
        if (!changed.HasNewColors)
            return;
        foreach (var look in KnownLooks)
            Recolor(look, changed.Item);
    }

    /// <summary>Gives a piece that a creature wears the colours of the player's item.</summary>
    private static void Recolor(ActorInfo look, Item item)
    {
        if (item.GetComponent<ColorableItemComponent>() is not { } colors
            || look.clothingItems.Find(worn => worn.itemInvID == item.Id) is not { } entry)
            return;
        entry.CopyColors(colors);
        look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
    }

    /// <summary>Updates the clothes of a look that comes onto the stage. They may have been dyed or sold since the look was saved.</summary>
    internal void UpdateClothes(ActorInfo look)
    {
        if (IsDesignerMode || UserManager.Me?.Inventory is not { } inventory)
            return;
        foreach (var worn in look.clothingItems.ToArray())
        {
            if (inventory.GetById(worn.itemInvID) is { } item)
                Recolor(look, item);
            else
                look.RemoveClothingItem(worn);
        }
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
