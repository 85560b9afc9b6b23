// The items and the looks of the player.
public partial class MyUserInfo
{
    private ItemComponentRef<QuantityItemComponent>? _likeQuantity;
    private ItemComponentRef<QuantityItemComponent>? _starFragmentQuantity;
    private ItemComponentRef<QuantityItemComponent>? _lockpickQuantity;

    public Inventory Inventory { get; } = new();

    /// <summary>The current look of the player's creature.</summary>
    public AvatarLookItemComponent? ActiveAvatarLookItem { get; set; }
    public SanctuaryLookItemComponent? ActiveSanctuaryLookItem { get; set; }

    public ActorInfo? ActiveAvatarAppearance
    {
        get => ActiveAvatarLookItem?.info;
        set
        {
            if (value is not null)
                ActiveAvatarLookItem?.info = value;
        }
    }

    public int Likes => QuantityOf(CraftableItemDefDefines.CURRENCY_LIKE, ref _likeQuantity);
    public int StarFragments => QuantityOf(CraftableItemDefDefines.CURRENCY_STARFRAGMENT, ref _starFragmentQuantity);
    public int Lockpicks => QuantityOf(CraftableItemDefDefines.CURRENCY_LOCKPICK, ref _lockpickQuantity);

    private int QuantityOf(string currency, ref ItemComponentRef<QuantityItemComponent>? known)
    {
        if (known?.Ref is null)
            known = Inventory.GetItemByDefId(currency)?.GetComponent<QuantityItemComponent>();
        return known?.Ref?.value ?? 0;
    }

    public bool HasUnlocked(string unlockableDefId) => Inventory.GetItemByDefId(unlockableDefId) is not null;

    /// <summary>How far the player is in an attribute, such as intelligence. Nobody can improve one yet.</summary>
    [NotYetUsed("Belongs to CheckAttribute.")]
    public int GetAttributeValue(string attributeDefId) => 1;

    /// <summary>The values of a variable on the server, by their keys. Null if the player doesn't have the variable.</summary>
    public Dictionary<int, long>? GetUserVar(string defId) => Inventory.GetItemByDefId(defId)?.GetComponent<UserVarItemComponent>()?.values;
}
