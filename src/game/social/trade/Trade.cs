using Services.Chat;

/// <summary>A trade with another player, or the request for one.</summary>
public class Trade
{
    public required UserInfo targetUser;

    /// <summary>The player who has asked for the trade.</summary>
    public required UserInfo initiatedByUser;

    /// <summary>The player has seen the request for this trade. Requests can come later than they were sent, such as after a film.</summary>
    public bool isAsked;

    /// <summary>The server has passed the player's own request on. It has declined what others asked before.</summary>
    public bool isSent;

    /// <summary>The request has been accepted.</summary>
    public bool isStarted;

    /// <summary>Copies of the player's items, with the numbers of pieces that are offered.</summary>
    public readonly List<Item> itemsToGive = [];
    public readonly List<Item> itemsToReceive = [];
    public bool readyStatusMe;
    public bool readyStatusThem;

    /// <summary>True once both players are ready. Both must then agree to the swap.</summary>
    public bool isConfirming;

    /// <summary>Whether the player agrees to the swap. Null while they think.</summary>
    public bool? isAcceptedByMe;
    public bool? isAcceptedByThem;

    /// <summary>The conversation of the two. Empty until it is known.</summary>
    public string chatConversationId = "";

    /// <summary>What the two have said to each other so far. The window with the chat may open only after the first line.</summary>
    internal readonly List<ChatEntry> said = [];

    /// <summary>
    /// Whether a message belongs to this trade. If both have asked each other, each may have made a conversation: so the sender counts, too.
    /// </summary>
    internal bool IsPartOf(ChatConversationServiceMessage message) => message.ChatEntry is { } entry && message.ConversationId is { Length: > 0 } id
        && (id == chatConversationId || entry.ConversationType == ConversationTypes.Transient && (entry.IsMe || entry.sourceUUID == targetUser.UUID));

    public bool IsInitiatedByMe => initiatedByUser.UUID == UserManager.Me?.UUID;
}
