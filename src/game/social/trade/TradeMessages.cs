/// <summary>Base of the messages about the player's trade.</summary>
public abstract class TradeMessage(Trade trade) : Message
{
    public readonly Trade trade = trade;
}

/// <summary>The other player has got the request.</summary>
public class TradeRequestSentMessage(Trade trade) : TradeMessage(trade);

/// <summary>Another player wants to trade.</summary>
public class TradeRequestReceivedMessage(Trade trade) : TradeMessage(trade);

/// <summary>A request has ended before the trade began.</summary>
public class TradeRequestEndedMessage(Trade trade, TradeRequestEndedMessage.Reason reason) : TradeMessage(trade)
{
    public enum Reason { Cancelled = 0, Rejected = 1, Timeout = 2, UserNotAvailable = 3 }

    public readonly Reason reason = reason;
}

public class TradeStartedMessage(Trade trade) : TradeMessage(trade);

/// <summary>A trade has ended, and nothing has changed hands.</summary>
public class TradeEndedMessage(Trade trade) : TradeMessage(trade);

/// <summary>Base of the messages about a change of one of the two offers.</summary>
public abstract class TradeItemMessage(Trade trade, Item item, string owner) : TradeMessage(trade)
{
    public readonly Item Item = item;
    public readonly string ItemOwnerUUID = owner;

    public bool ItemOwnerIsMe => ItemOwnerUUID == UserManager.Me?.UUID;
}

public class ItemAddedToTradeMessage(Trade trade, Item item, string owner) : TradeItemMessage(trade, item, owner);

public class ItemRemovedFromTradeMessage(Trade trade, Item item, string owner) : TradeItemMessage(trade, item, owner);

/// <summary>One of the two is content with the offers, or no longer.</summary>
public class UserReadyStateChangedMessage(Trade trade, bool isReady, string user) : TradeMessage(trade)
{
    public readonly bool IsReady = isReady;
    public readonly string UserUUID = user;

    public bool UserIsMe => UserUUID == UserManager.Me?.UUID;
}

/// <summary>Both are ready, and must agree to the swap now.</summary>
public class TradeConfirmationInitiatedMessage(Trade trade) : TradeMessage(trade);

/// <summary>One of the two has agreed or not. Both values are false after a "no": then the offers can change again.</summary>
public class TradeConfirmationUpdatedMessage(Trade trade, bool? isAcceptedByMe, bool? isAcceptedByThem) : TradeMessage(trade)
{
    public readonly bool? IsAcceptedByMe = isAcceptedByMe;
    public readonly bool? IsAcceptedByThem = isAcceptedByThem;

    public bool IsRejected => IsAcceptedByMe == false && IsAcceptedByThem == false;
    public bool IsDone => IsAcceptedByMe == true && IsAcceptedByThem == true;
}

/// <summary>The offers have changed hands.</summary>
public class TradeCompletedMessage(Trade trade) : TradeMessage(trade);

/// <summary>The conversation of the two who trade is known.</summary>
public class TradeChatConversationJoinedMessage(string chatConversationId) : Message
{
    [NotYetUsed("The trade itself keeps it in Trade.chatConversationId.")]
    public readonly string ChatConversationId = chatConversationId;
}
