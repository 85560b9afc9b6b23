/// <summary>
/// Items that the player has got and not looked at yet. Nobody stores it: after the next login all is known. It also knows
/// whether the player may have wings, which is news of its own.
/// </summary>
public class InventoryHelperManager : SingletonManagerBase<InventoryHelperManager>
{
    private readonly List<Item> _unreadItems = [];
    private bool _hasUnlockedWings;
    private bool _wingUnlockIsUnread;

    /// <summary>In the order in which they came.</summary>
    public List<Item> UnreadItems => _unreadItems;

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void Init()
    {
        base.Init();
        CoreMessageManager.AddListener<InventoryItemAddedEvent>(OnItemAdded);
        CoreMessageManager.AddListener<InventoryItemRemovedEvent>(OnItemRemoved);
        CoreMessageManager.AddListener<RequestQuestOpenSuccessMessage>(OnQuestOpened);
        CoreMessageManager.AddListener<QuestCompletedMessage>(OnQuestCompleted);
    }

    public override void Deinit()
    {
        base.Deinit();
        CoreMessageManager.RemoveListener<InventoryItemAddedEvent>(OnItemAdded);
        CoreMessageManager.RemoveListener<InventoryItemRemovedEvent>(OnItemRemoved);
        CoreMessageManager.RemoveListener<RequestQuestOpenSuccessMessage>(OnQuestOpened);
        CoreMessageManager.RemoveListener<QuestCompletedMessage>(OnQuestCompleted);
    }

    /// <summary>A stack that has only grown stays as it was.</summary>
    private void OnItemAdded(InventoryItemAddedEvent added)
    {
        var item = added.Item;
        if (UserManager.Me?.Inventory.GetById(item.Id)?.GetComponent<QuantityItemComponent>() is not { } stack || stack.value == added.Quantity)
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

    // --- Unread items -------------------------------------------------------------------------------------------

    public bool ItemIsUnread(Item inItem) => _unreadItems.Contains(inItem);

    public void MarkItemAsRead(Item inItem)
    {
        if (_unreadItems.Remove(inItem))
            CoreMessageManager.SendMessage(ItemReadMessage.Create(inItem));
    }

    /// <summary>Not in tutorials, where the player gets things to try them out.</summary>
    public void MarkItemAsUnread(Item inItem)
    {
        if (ItemIsUnread(inItem) || RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.TUTORIAL)
            return;
        _unreadItems.Add(inItem);
        CoreMessageManager.SendMessage(ItemUnreadMessage.Create(inItem));
    }

    // --- Wings --------------------------------------------------------------------------------------------------

    /// <summary>Once true, it stays so.</summary>
    public bool HasUnlockedWings => _hasUnlockedWings |= UserManager.Me?.Inventory.GetAllOfType(ItemType.Unlock).Any(UnlocksWings) == true;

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
    public static void MarkAsUnread(this Item item) => InventoryHelperManager.instance.OrNull()?.MarkItemAsUnread(item);
}
