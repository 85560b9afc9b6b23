using System.Text.Json.Nodes;

/// <summary>How a request or a trade ended. The names travel, not the numbers.</summary>
public enum TradeValidationType
{
    SUCCESS = 0,
    GENERIC_ERROR = -1,
    TIMEOUT = -2,
    REJECTED = -3,
    ITEM_NOT_AVAIL = -4,
    USER_NOT_AVAIL = -5,
    INVENTORY_FULL = -6,
    SENDER_CANCELLED = -7,
}

/// <summary>The limits of trades, such as the largest number of offered things. Client and server use the same ones.</summary>
public static class TradeRules
{
    /// <summary>How many different things each of the two can offer.</summary>
    public const int MostOffers = 12;

    public const string Lockpicks = CraftableItemDefDefines.CURRENCY_LOCKPICK;

    /// <summary>
    /// Players trade ingredients, lockpicks, and what has a price. Without a price, clothing, dyes and furniture are gifts and rewards.
    /// </summary>
    public static bool CanBeTraded(ItemType type, string? defId, bool hasPrice) => defId == Lockpicks || type == ItemType.Ingredient
        || hasPrice && type is ItemType.Clothing or ItemType.Dye or ItemType.Furniture;
}

/// <summary>
/// A player wants to trade. The one who is asked gets only the other's id. The one who asks gets the own id, and whether the request has
/// been delivered.
/// </summary>
[RoutedMessage(XtCmd.TradeInitiate)]
public class TradeInitiateResponse : ServerMessage
{
    public TradeInitiateResponse(string userId) => this.userId = userId;

    public TradeInitiateResponse(string userId, TradeValidationType result) : this(userId) => (tradeValidationType, HasResult) = (result, true);

    public TradeInitiateResponse(INetMessageReader data) : base(data)
    {
        userId = data.ReadString();
        if (HasResult = data.HasNext)
            tradeValidationType = Enum.Parse<TradeValidationType>(data.ReadString());
    }

    public readonly string userId;
    public readonly TradeValidationType tradeValidationType;

    public bool HasResult { get; }
    public bool Success => tradeValidationType == TradeValidationType.SUCCESS;

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(userId);
        if (HasResult)
            fields.WriteString($"{tradeValidationType}");
    }
}

/// <summary>A request or a trade has ended, and why.</summary>
[RoutedMessage(XtCmd.TradeInitiateFail)]
public class TradeFailResponse : ServerMessage
{
    public TradeFailResponse(TradeValidationType reason, string otherUser) => (tradeValidationType, OtherUserUUID) = (reason, otherUser);

    public TradeFailResponse(INetMessageReader data) : base(data) =>
        (tradeValidationType, OtherUserUUID) = (Enum.Parse<TradeValidationType>(data.ReadString()), data.ReadString());

    public readonly TradeValidationType tradeValidationType;

    public string OtherUserUUID { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString($"{tradeValidationType}").WriteString(OtherUserUUID);
}

/// <summary>The other player has accepted the request: the trade begins.</summary>
[RoutedMessage(XtCmd.TradeInitiateAccept)]
public class TradeInitiateAcceptResponse : ServerMessage
{
    public TradeInitiateAcceptResponse() { }
    public TradeInitiateAcceptResponse(INetMessageReader data) : base(data) { }
}

/// <summary>The other player has declined the request.</summary>
[RoutedMessage(XtCmd.TradeInitiateReject)]
public class TradeInitiateRejectResponse : ServerMessage
{
    public TradeInitiateRejectResponse() { }
    public TradeInitiateRejectResponse(INetMessageReader data) : base(data) { }
}

/// <summary>The other player has withdrawn the request.</summary>
[RoutedMessage(XtCmd.TradeInitiateCancel)]
public class TradeInitiateCancelResponse : ServerMessage
{
    public TradeInitiateCancelResponse() { }
    public TradeInitiateCancelResponse(INetMessageReader data) : base(data) { }
}

/// <summary>The player offers an item, or takes it out of the offer again.</summary>
public class TradeAddRemoveItemRequest : ServerMessage
{
    public TradeAddRemoveItemRequest(bool isAdding, string itemId, int quantity) => (IsAdding, ItemId, Quantity) = (isAdding, itemId, quantity);

    public TradeAddRemoveItemRequest(INetMessageReader data) : base(data) =>
        (IsAdding, ItemId, Quantity) = (data.ReadBool(), data.ReadString(), data.ReadInt());

    public bool IsAdding { get; }
    public string ItemId { get; }
    public int Quantity { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(IsAdding).WriteString(ItemId).WriteInt(Quantity);
}

/// <summary>One of the two has changed their offer. Only the other one gets the item.</summary>
public class TradeOfferMessage : ServerMessage
{
    /// <summary>The server has refused the change.</summary>
    public TradeOfferMessage() { }

    public TradeOfferMessage(string userId, bool isAdding, int quantity, JsonNode? item = null) =>
        (Success, UserId, IsAdding, Quantity, ItemJson) = (true, userId, isAdding, quantity, item);

    public TradeOfferMessage(INetMessageReader data) : base(data)
    {
        Success = data.ReadSuccess();
        if (!Success)
            return;
        (UserId, IsAdding, Quantity) = (data.ReadString(), data.ReadBool(), data.ReadInt());
        if (data.HasNext)
            ItemJson = data.ReadJsonCompressed();
    }

    public bool Success { get; }
    public string UserId { get; } = "";
    public bool IsAdding { get; }
    public int Quantity { get; }
    protected JsonNode? ItemJson { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Success ? "true" : "false");
        if (!Success)
            return;
        fields.WriteString(UserId).WriteBool(IsAdding).WriteInt(Quantity);
        if (ItemJson is not null)
            fields.WriteString(XtText.Pack(ItemJson.ToJsonString()));
    }
}

/// <summary>The player is content with both offers, or no longer.</summary>
public class TradeReadyRequest : ServerMessage
{
    public TradeReadyRequest(bool isReady) => IsReady = isReady;
    public TradeReadyRequest(INetMessageReader data) : base(data) => IsReady = data.ReadBool();

    public bool IsReady { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(IsReady);
}

/// <summary>One of the two is content with both offers, or no longer.</summary>
[RoutedMessage(XtCmd.TradeReady)]
public class TradeReadyResponse : ServerMessage
{
    /// <summary>The server has refused the change.</summary>
    public TradeReadyResponse() { }

    public TradeReadyResponse(string userId, bool isReady) => (Success, UserId, IsReady) = (true, userId, isReady);

    public TradeReadyResponse(INetMessageReader data) : base(data)
    {
        Success = data.ReadSuccess();
        if (Success)
            (UserId, IsReady) = (data.ReadString(), data.ReadBool());
    }

    public bool Success { get; }
    public string UserId { get; } = "";
    public bool IsReady { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Success ? "true" : "false");
        if (Success)
            fields.WriteString(UserId).WriteBool(IsReady);
    }
}

/// <summary>The player has agreed to the swap. If the other one has too, the things have changed hands.</summary>
[RoutedMessage(XtCmd.TradeReadyAccept)]
public class TradeReadyAcceptResponse : ServerMessage
{
    /// <summary>The server has refused: there is nothing to agree to.</summary>
    public TradeReadyAcceptResponse() { }

    /// <param name="addedItems">The ids of what the player has got, with the numbers of pieces. Null while the other player still thinks.</param>
    public TradeReadyAcceptResponse(Dictionary<string, string>? addedItems) =>
        (Success, WaitingOnOtherPlayer, AddedItems) = (true, addedItems is null, addedItems ?? []);

    public TradeReadyAcceptResponse(INetMessageReader data) : base(data)
    {
        Success = data.ReadSuccess();
        if (!Success)
            return;
        WaitingOnOtherPlayer = data.ReadBool();
        if (!WaitingOnOtherPlayer)
            AddedItems = data.ReadDictionaryStringArray();
    }

    public bool Success { get; }
    public bool WaitingOnOtherPlayer { get; }
    public Dictionary<string, string> AddedItems { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Success ? "true" : "false");
        if (!Success)
            return;
        fields.WriteBool(WaitingOnOtherPlayer);
        if (!WaitingOnOtherPlayer)
            fields.WriteInt(2 * AddedItems.Count).WriteArray([.. AddedItems.SelectMany(static item => new[] { item.Key, item.Value })]);
    }
}

/// <summary>One of the two has not agreed. Both can change their offers again.</summary>
[RoutedMessage(XtCmd.TradeReadyReject)]
public class TradeReadyRejectResponse : ServerMessage
{
    public TradeReadyRejectResponse() { }
    public TradeReadyRejectResponse(INetMessageReader data) : base(data) { }
}

/// <summary>The other player has left the trade.</summary>
[RoutedMessage(XtCmd.TradeExit)]
public class TradeExitResponse : ServerMessage
{
    public TradeExitResponse() { }
    public TradeExitResponse(INetMessageReader data) : base(data) { }
}

/// <summary>The player offers an item for trade, or takes it out of the offers. The server answers with the same fields.</summary>
public class TradeListUpdateResponse : ServerMessage
{
    public TradeListUpdateResponse(string itemId, bool isInTradeList) => (ItemId, IsInTradeList) = (itemId, isInTradeList);

    public TradeListUpdateResponse(INetMessageReader data) : base(data) => (ItemId, IsInTradeList) = (data.ReadString(), data.ReadBool());

    public string ItemId { get; }
    public bool IsInTradeList { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId).WriteBool(IsInTradeList);
}
