using System.Text.Json.Nodes;

/// <summary>A gift for the player, opened or not.</summary>
public class GiftItemComponent : ItemComponent
{
    public ItemType giftItemType;
    public string giftItemDefId = "";
    public GiftFromType fromType;

    /// <summary>The text that says what the gift is for. 0 if its kind says enough.</summary>
    public int fromId;
    public int count;

    /// <summary>The player has what was inside, and may not have read of it yet.</summary>
    public bool isEmpty;

    /// <summary>True from the moment when a popup for this gift is planned. Such gifts get no second popup.</summary>
    [Runtime] public bool isQueuedForRedemption;

    /// <summary>The ids of the items from the gift. Null until the gift is opened.</summary>
    public Dictionary<string, string>? redeemedItemIds { get; private set; }

    public bool IsRedeemed => redeemedItemIds is not null;

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        ReadFields(jsonData);
        if ((string?)jsonData?["redeemedItemIds"] is { } ids && JsonNode.Parse(ids) is JsonObject redeemed)
            redeemedItemIds = redeemed.ToDictionary(static entry => entry.Key, static entry => (string)entry.Value!["_uuid"]!);
        return this;
    }
}
