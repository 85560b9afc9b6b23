using Kx.Debug;

/// <summary>
/// Knows which items the player has got and not looked at yet. This is not saved, so after a login there are none. Also knows whether
/// the player may have wings, which is shown as news, too.
/// </summary>
public class InventoryHelperManager : SingletonManagerBase<InventoryHelperManager>
{
    private readonly List<Item> _unreadItems = [];
    private bool _hasUnlockedWings;
    private bool _wingUnlockIsUnread;

    /// <summary>The items in the order in which the player got them.</summary>
    public List<Item> UnreadItems => _unreadItems;

    public override void Init()
    {
        base.Init();
        this.Listen<InventoryItemAddedEvent>(OnItemAdded);
        this.Listen<InventoryItemRemovedEvent>(OnItemRemoved);
        this.Listen<RequestQuestOpenSuccessMessage>(OnQuestOpened);
        this.Listen<QuestCompletedMessage>(OnQuestCompleted);
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }

    [DebugButton("Add All Furniture", "Inventory")]
    private static void AddAllFurniture() => UserManager.Me?.Inventory.AddAllSanctuaryItemsToInventory();

    [DebugButton("Add Item", "Inventory")]
    private static void AddItem(string defId) => InventoryXtHandler.AddItem(defId);

    [DebugButton("Add Enigma", "Inventory")]
    private static void AddEnigma(string defId) => InventoryXtHandler.AddEnigmaItem(defId);

    [DebugButton("Complete First Quest", "Inventory")]
    private static void CompleteFirstQuest() => UserManager.Me?.Inventory.CompleteTestQuest();

    /// <summary>Marks a new item as unread. An item that the player had before, and now has more of, stays as it was.</summary>
    private void OnItemAdded(InventoryItemAddedEvent added)
    {
        var item = added.Item;
        var stack = UserManager.Me?.Inventory.GetById(item.Id)?.GetComponent<QuantityItemComponent>();
        if (stack is null || stack.value == added.Quantity)
            MarkItemAsUnread(item);
        if (_wingUnlockIsUnread || !UnlocksWings(item))
            return;
        _hasUnlockedWings = true;
        CoreMessageManager.SendMessage(new WingsUnlockedMessage());
        WingUnlockIsUnread = true;
    }

    private void OnItemRemoved(InventoryItemRemovedEvent removed) => MarkItemAsRead(removed.Item);

    private void OnQuestOpened(RequestQuestOpenSuccessMessage opened)
    {
        if (opened.QuestDef is { } quest && UserManager.Me?.Inventory.GetItemByDefId(quest.defID) is { } item)
            MarkItemAsRead(item);
    }

    private void OnQuestCompleted(QuestCompletedMessage completed) => MarkItemAsUnread(completed.questItemComponent.item);

    public bool ItemIsUnread(Item inItem) => _unreadItems.Contains(inItem);

    public void MarkItemAsRead(Item inItem)
    {
        if (_unreadItems.Remove(inItem))
            CoreMessageManager.SendMessage(ItemReadMessage.Create(inItem));
    }

    /// <summary>Marks an item as unread. Does nothing in tutorials, where players get items only to try them out.</summary>
    public void MarkItemAsUnread(Item inItem)
    {
        if (ItemIsUnread(inItem) || RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.TUTORIAL)
            return;
        _unreadItems.Add(inItem);
        CoreMessageManager.SendMessage(ItemUnreadMessage.Create(inItem));
    }

    /// <summary>Whether the player may have wings. Never becomes false again.</summary>
    public bool HasUnlockedWings =>
        _hasUnlockedWings |= UserManager.Me?.Inventory.GetAllOfType(ItemType.Unlock).Any(UnlocksWings) == true;

    public bool WingUnlockIsUnread
    {
        get => _wingUnlockIsUnread;
        set
        {
            if (_wingUnlockIsUnread == value)
                return;
            _wingUnlockIsUnread = value;
            CoreMessageManager.SendMessage(new WingsUnlockUnreadMessage(value));
        }
    }

    private static bool UnlocksWings(Item item) => item.GetDefComponent<UnlockDefComponent>() is { Category: UnlockCategory.WINGS };
}

public static class UnreadItemExtensions
{
    public static void MarkAsRead(this Item item) => InventoryHelperManager.instance.OrNull()?.MarkItemAsRead(item);
    [NotYetUsed("The inventory marks new items itself.")]
    public static void MarkAsUnread(this Item item) => InventoryHelperManager.instance.OrNull()?.MarkItemAsUnread(item);
}
