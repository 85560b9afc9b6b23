using System.Text.Json.Nodes;

/// <summary>The answer to a change of looks: the item with the look, or empty if the server refused.</summary>
public abstract class LookResponse : ServerMessage
{
    protected LookResponse(string itemId) => ItemId = itemId;

    protected LookResponse(INetMessageReader data) : base(data) => ItemId = data.ReadString();

    public string ItemId { get; }
    public bool Success => ItemId.Length > 0;

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId);
}

public class AvatarLookSwitchResponse : LookResponse
{
    public AvatarLookSwitchResponse(string itemId) : base(itemId) { }

    public AvatarLookSwitchResponse(INetMessageReader data) : base(data) { }
}

[RoutedMessage(XtCmd.AvatarLookCustomize)]
public class AvatarLookCustomizeResponse : LookResponse
{
    public AvatarLookCustomizeResponse(string itemId) : base(itemId) { }

    public AvatarLookCustomizeResponse(INetMessageReader data) : base(data) { }
}

/// <summary>The player saves a look.</summary>
public class LookRequest : ServerMessage
{
    /// <summary>The server cuts longer names of looks.</summary>
    public const int LongestName = 32;

    /// <summary>The server refuses longer looks, in characters. One with the most decals has half of that.</summary>
    public const int LongestLook = 50_000;

    private readonly bool _hasItem;

    /// <param name="itemId">The item that keeps the look; null for the first creature, which has none yet.</param>
    /// <param name="look">JSON.</param>
    public LookRequest(string? itemId, string? name, int gender, string look) =>
        (_hasItem, ItemId, Name, Gender, Look) = (itemId is not null, itemId ?? "", name ?? "", gender, look);

    protected LookRequest(INetMessageReader data, bool hasItem) : base(data) =>
        (ItemId, Name, Gender, Look) = (hasItem ? data.ReadString() : "", XtText.FromField(data.ReadString()), data.ReadInt(), data.ReadString());

    public string ItemId { get; }
    public string Name { get; }
    public int Gender { get; }
    public string Look { get; }

    public override bool Compress => true;

    public override void Write(INetMessageWriter fields)
    {
        if (_hasItem)
            fields.WriteString(ItemId);
        fields.WriteString(Name).WriteInt(Gender).WriteString(XtText.JsonToField(Look));
    }
}

/// <summary>As the server reads a changed look.</summary>
public class AvatarLookCustomizeRequest(INetMessageReader data) : LookRequest(data, hasItem: true);

/// <summary>As the server reads the look of the first creature.</summary>
public class TutorialCompleteRequest(INetMessageReader data) : LookRequest(data, hasItem: false);

/// <summary>Whether the first creature has been accepted.</summary>
public class TutorialCompleteResponse : ServerMessage
{
    /// <param name="itemId">The item with its look; null if the server refused.</param>
    public TutorialCompleteResponse(string? itemId) => (Success, AvatarLookItemId) = (itemId is not null, itemId ?? "");

    public TutorialCompleteResponse(INetMessageReader data) : base(data) => (Success, AvatarLookItemId) = (data.ReadBool(), data.ReadString());

    public bool Success { get; }
    public string AvatarLookItemId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Success ? "true" : "0").WriteString(AvatarLookItemId);
}

/// <summary>The look of a player, in JSON. The tag is the player's id: several looks can be asked for at once.</summary>
public class PlayerLookResponse : ServerMessage, ITaggedMessage
{
    public PlayerLookResponse(string userUUID, JsonObject look) => (UserUUID, Look) = (userUUID, look);

    public PlayerLookResponse(INetMessageReader data) : base(data) =>
        (Look, UserUUID) = (data.ReadJsonCompressed(), data.HasNext ? data.ReadString() : "");

    public string UserUUID { get; }
    public JsonNode? Look { get; }

    public string GetTag() => UserUUID;

    public override void Write(INetMessageWriter fields) => fields.WriteString(XtText.Pack(Look?.ToJsonString() ?? "{}")).WriteString(UserUUID);
}
