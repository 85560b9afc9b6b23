using System.Globalization;

/// <summary>Limits of the shops that client and server must know.</summary>
public static class ShopLimits
{
    /// <summary>The most of one thing that a player can buy at once.</summary>
    public const int MaxQuantity = 99;

    /// <summary>
    /// How many of something the player gets back for taking apart one piece that costs the given number: 30 percent, rounded up.
    /// </summary>
    public static int RecycleCount(int cost) => (int)Math.Ceiling(cost * 0.3);
}

/// <summary>How a purchase has ended. Sent as its number.</summary>
public enum PurchaseResult
{
    Unknown = -1,
    Success = 1,
    NotAvailable = 2,
    InventoryFull = 3,
    CantAfford = 4,
    MemberRequired = 5,
    LevelRequired = 6,
}

/// <summary>The client asks what a shop offers.</summary>
public class ShopListRequest : ServerMessage
{
    public ShopListRequest(string shopDefId) => ShopDefId = shopDefId;

    public ShopListRequest(INetMessageReader data) : base(data) => ShopDefId = data.ReadDefId();

    public string ShopDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteDefId(ShopDefId);
}

/// <summary>What a shop offers to the player now. The tag is the shop's definition.</summary>
[RoutedMessage(XtCmd.ShopList)]
public class ShopListResponse : ServerMessage, ITaggedMessage
{
    public ShopListResponse(int shopDefId, string[] shopItemIds) => (ShopDefId, ShopItemIds) = (shopDefId, shopItemIds);

    public ShopListResponse(INetMessageReader data) : base(data) => (ShopDefId, ShopItemIds) = (data.ReadInt(), data.ReadStringArray());

    public int ShopDefId { get; }

    /// <summary>Definitions of the things.</summary>
    public string[] ShopItemIds { get; }

    public string GetTag() => $"{ShopDefId}";

    public override void Write(INetMessageWriter fields) => fields.WriteInt(ShopDefId).WriteInt(ShopItemIds.Length).WriteArray(ShopItemIds);
}

/// <summary>The player buys or makes something.</summary>
public class BuyItemRequest : ServerMessage
{
    public BuyItemRequest(string itemDefId, string shopDefId, int quantity, string? price = null) =>
        (ItemDefId, ShopDefId, Quantity, Price) = (itemDefId, shopDefId, quantity, price);

    public BuyItemRequest(INetMessageReader data) : base(data)
    {
        (ItemDefId, ShopDefId, Quantity) = (data.ReadDefId(), data.ReadDefId(), data.ReadInt());
        Price = data.HasNext ? data.ReadString() : null;
    }

    public string ItemDefId { get; }
    public string ShopDefId { get; }
    public int Quantity { get; }

    /// <summary>
    /// The price of one piece that the player has seen, see <see cref="PriceOf"/>. If the server's price is another one, it refuses the
    /// purchase. Null if the client doesn't send a price.
    /// </summary>
    public string? Price { get; }

    /// <summary>Writes a price as a text that can be compared.</summary>
    public static string PriceOf(IEnumerable<(string Item, int Count)> cost) =>
        string.Join(' ', cost.Select(static entry => string.Create(CultureInfo.InvariantCulture, $"{entry.Item}x{entry.Count}")));

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteDefId(ItemDefId).WriteDefId(ShopDefId).WriteInt(Quantity);
        if (Price is not null)
            fields.WriteString(Price);
    }
}

/// <summary>The result of a purchase. The server sends the new items themselves before this message.</summary>
[RoutedMessage(XtCmd.ShopBuyItem)]
public class BuyItemResponse : ServerMessage
{
    public BuyItemResponse(PurchaseResult result) => Result = result;

    /// <param name="itemIds">The items, as the player's inventory names them.</param>
    /// <param name="purchaseCount">How many pieces that are.</param>
    public BuyItemResponse(string[] itemIds, int purchaseCount) : this(PurchaseResult.Success) =>
        (ItemIds, PurchaseCount) = (itemIds, purchaseCount);

    public BuyItemResponse(INetMessageReader data) : base(data)
    {
        Result = data.ReadEnum<PurchaseResult>();
        if (!Success)
            return;
        (ItemIds, PurchaseCount) = (data.ReadStringArray(), data.ReadInt());
        if (data.HasNext)
            (RareItemIds, RareItemCount) = (data.ReadStringArray(), data.ReadInt());
    }

    public PurchaseResult Result { get; }
    public bool Success => Result == PurchaseResult.Success;
    public string[] ItemIds { get; } = [];
    public int PurchaseCount { get; }

    /// <summary>Items that the player has got in addition, by luck.</summary>
    public string[] RareItemIds { get; init; } = [];
    public int RareItemCount { get; init; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)Result);
        if (!Success)
            return;
        fields.WriteInt(ItemIds.Length).WriteArray(ItemIds).WriteInt(PurchaseCount);
        if (RareItemCount > 0)
            fields.WriteInt(RareItemIds.Length).WriteArray(RareItemIds).WriteInt(RareItemCount);
    }
}

/// <summary>How the purchase of a pack has ended.</summary>
[RoutedMessage(XtCmd.ShopBuyBundle)]
public class BuyBundleResponse : ServerMessage
{
    public BuyBundleResponse(PurchaseResult status) => Status = status;

    public BuyBundleResponse(INetMessageReader data) : base(data) => Status = data.ReadEnum<PurchaseResult>();

    public PurchaseResult Status { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt((int)Status);
}

/// <summary>A shop has begun to offer more to the player.</summary>
[RoutedMessage(XtCmd.ShopUnlockItem)]
public class ShopUnlockItemResponse : ServerMessage
{
    public ShopUnlockItemResponse(string shopId, string[] itemsUnlocked) => (Success, ShopId, ItemsUnlocked) = (true, shopId, itemsUnlocked);

    public ShopUnlockItemResponse(INetMessageReader data) : base(data)
    {
        Success = data.ReadBool();
        if (Success)
            (ShopId, ItemsUnlocked) = (data.ReadString(), data.ReadStringArray());
    }

    public bool Success { get; }
    public string ShopId { get; } = "";

    /// <summary>Definitions of the new offers.</summary>
    public string[] ItemsUnlocked { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteBool(Success);
        if (Success)
            fields.WriteString(ShopId).WriteInt(ItemsUnlocked.Length).WriteArray(ItemsUnlocked);
    }
}

/// <summary>The player makes something from ingredients.</summary>
[RoutedMessage(XtCmd.ItemCraft)]
public class ItemCraftResponse : ServerMessage
{
    public ItemCraftResponse(string itemId) => ItemId = itemId;

    public ItemCraftResponse(INetMessageReader data) : base(data) => ItemId = data.ReadString();

    /// <summary>The new item; empty if the server refused.</summary>
    public string ItemId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId);
}
