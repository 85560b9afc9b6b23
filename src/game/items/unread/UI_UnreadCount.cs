/// <summary>A badge with the number of unread items of some types. It is hidden if there are none.</summary>
public class UI_UnreadCount : BehaviourBase
{
    /// <summary>
    /// The numbers are written out, so a new type can go between two others without changing their
    /// values.
    /// </summary>
    public enum UnreadItemType
    {
        /// <summary>All types that belong into the player's chest.</summary>
        AllChest = 0,
        Ingredient = 5,
        Dye = 10,
        Clothing = 15,
        Charm = 20,
        Furniture = 25,
        Enigma = 30,
        AllBodyPart = 200,
        BodyPart_Body = 205,
        BodyPart_Ears = 210,
        BodyPart_Head = 215,
        BodyPart_Horn = 220,
        BodyPart_Legs = 225,
        BodyPart_Tail = 235,
        BodyPart_Wings = 240,
    }

    [Authored] private bool _autoSetup = true;
    [Authored] private List<UnreadItemType> _itemTypes = [];
    [Authored] private KxTextLabel? _unreadCountText;

    /// <summary>
    /// This badge's own copy, not the manager's list. It holds just the items that match
    /// _itemTypes, so a successful Remove tells that the item was counted here.
    /// </summary>
    private readonly List<Item> _unreadItems = [];
    /// <summary>
    /// A plain number without items behind it, such as the one for the wing unlock.
    /// </summary>
    private int _extraUnreadCount;

    public bool IsSetup { get; private set; }

    /// <summary>Called after each setup. Other code can add its own numbers here.</summary>
    public event Action? OnPostSetup;

    protected override void OnStart()
    {
        // Listens even without _autoSetup. Until other code calls Setup, new items are matched
        // against the authored types. Setup then replaces what was collected.
        this.Listen<ItemReadMessage>(OnItemRead);
        this.Listen<ItemUnreadMessage>(OnItemUnread);
        if (_autoSetup)
            Setup(_itemTypes, 0);
    }

    /// <summary>
    /// Starts the count anew, so it can be called repeatedly. With 3 matching items, an extra count
    /// of 0 and one handler that adds 1, the badge shows 4, and a second call gives 4 again, not 5.
    /// </summary>
    public void Setup(List<UnreadItemType> inItemTypes, int inExtraUnreadCount)
    {
        (_itemTypes, _extraUnreadCount) = (inItemTypes, inExtraUnreadCount);
        _unreadItems.Clear();
        _unreadItems.AddRange(InventoryHelperManager.instance.OrNull()?.UnreadItems.Where(Counts) ?? []);
        // Comes after the extra count is set, because handlers raise that count and the assignment
        // would overwrite their share.
        OnPostSetup?.Invoke();
        // Handlers may have refreshed the text already, but without any handler this is the only
        // refresh.
        RefreshText();
        // Tells code that subscribes to OnPostSetup later that it has missed the event and must
        // add its number itself.
        IsSetup = true;
    }

    private void OnItemRead(ItemReadMessage message)
    {
        if (_unreadItems.Remove(message.item!))
            RefreshText();
    }

    private void OnItemUnread(ItemUnreadMessage message)
    {
        // The manager sends this message only for items that were not in its list yet, so the type
        // is checked here, but not whether the item is a duplicate.
        if (!Counts(message.item!))
            return;
        _unreadItems.Add(message.item!);
        RefreshText();
    }

    public void AddToUnreadCount()
    {
        _extraUnreadCount++;
        RefreshText();
    }

    public void RemoveFromUnreadCount()
    {
        _extraUnreadCount--;
        RefreshText();
    }

    public void RefreshText()
    {
        int count = _unreadItems.Count + _extraUnreadCount;
        if (_unreadCountText.Exists())
            _unreadCountText.Text = $"{count}";
        // Hides the whole badge at zero or below, and shows it again once the sum is positive.
        SceneObject.SetActive(count > 0);
    }

    /// <summary>
    /// One matching type is enough, and an item counts once even if several match: a dye adds 1 to
    /// a badge for both AllChest and Dye. An empty list matches nothing.
    /// </summary>
    private bool Counts(Item item) => _itemTypes.Exists(type => IsOfType(item, type));

    private static bool IsOfType(Item item, UnreadItemType type) => type switch
    {
        UnreadItemType.AllChest => item.ItemType is ItemType.Clothing or ItemType.Furniture or ItemType.Ingredient or ItemType.Charm
            or ItemType.Dye or ItemType.Enigma,
        UnreadItemType.Ingredient => item.ItemType == ItemType.Ingredient,
        UnreadItemType.Dye => item.ItemType == ItemType.Dye,
        UnreadItemType.Clothing => item.ItemType == ItemType.Clothing,
        UnreadItemType.Charm => item.ItemType == ItemType.Charm,
        UnreadItemType.Furniture => item.ItemType == ItemType.Furniture,
        UnreadItemType.Enigma => item.ItemType == ItemType.Enigma,
        UnreadItemType.AllBodyPart => item.ItemType == ItemType.BodyPart,
        UnreadItemType.BodyPart_Body => IsBodyPart(item, ActorBodyPartNodeDefDefines.BODY),
        UnreadItemType.BodyPart_Ears => IsBodyPart(item, ActorBodyPartNodeDefDefines.EARS),
        UnreadItemType.BodyPart_Head => IsBodyPart(item, ActorBodyPartNodeDefDefines.HEAD),
        UnreadItemType.BodyPart_Horn => IsBodyPart(item, ActorBodyPartNodeDefDefines.HORNS),
        UnreadItemType.BodyPart_Legs => IsBodyPart(item, ActorBodyPartNodeDefDefines.LEGS),
        UnreadItemType.BodyPart_Tail => IsBodyPart(item, ActorBodyPartNodeDefDefines.TAIL),
        UnreadItemType.BodyPart_Wings => IsBodyPart(item, ActorBodyPartNodeDefDefines.WINGS),
        _ => false,
    };

    /// <summary>
    /// The body part's node is in the item's definition. Without that component the comparison is
    /// with null, so the item matches none of the nodes.
    /// </summary>
    private static bool IsBodyPart(Item item, string nodeDefId) =>
        item.ItemType == ItemType.BodyPart && item.GetDefComponent<ActorBodyPartDefComponent>()?.bodyPartNodeDefID == nodeDefId;
}
