/// <summary>The owner saves the home as it is now into a slot for looks.</summary>
public class SanctuaryLookSaveRequest : ServerMessage
{
    /// <summary>
    /// A null name becomes empty text, so Name is never null when Write sends it.
    /// </summary>
    public SanctuaryLookSaveRequest(string itemId, string? name) => (ItemId, Name) = (itemId, name ?? "");

    /// <summary>
    /// The fields are read from left to right, so the id must come before the name, as in Write.
    /// Only the name goes through XtText.FromField; the id is kept as read.
    /// </summary>
    public SanctuaryLookSaveRequest(INetMessageReader data) : base(data) =>
        (ItemId, Name) = (data.ReadString(), XtText.FromField(data.ReadString()));

    public string ItemId { get; }
    public string Name { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId).WriteString(Name);
}

/// <summary>The look that the player's home has now.</summary>
public class SanctuarySwitchResponse : ServerMessage
{
    /// <param name="itemId">Null if the server refuses.</param>
    public SanctuarySwitchResponse(string? itemId) => (Success, ItemId) = (itemId is not null, itemId ?? "");

    public SanctuarySwitchResponse(INetMessageReader data) : base(data)
    {
        Success = data.ReadBool();
        // A refusal ends after the flag, so the id may only be read after true. Otherwise it stays
        // empty, as in the other constructor when it gets null.
        ItemId = Success ? data.ReadString() : "";
    }

    public bool Success { get; }
    public string ItemId { get; }

    public override void Write(INetMessageWriter fields)
    {
        // The flag goes first because the reader decides by it whether an id follows.
        fields.WriteBool(Success);
        if (Success)
            fields.WriteString(ItemId);
    }
}

[RoutedMessage(XtCmd.SanctuaryLookSave)]
public class SanctuaryLookSaveResponse : LookResponse
{
    public SanctuaryLookSaveResponse(string itemId) : base(itemId) { }

    public SanctuaryLookSaveResponse(INetMessageReader data) : base(data) { }
}

[RoutedMessage(XtCmd.SanctuaryLookLoad)]
public class SanctuaryLookLoadResponse : LookResponse
{
    public SanctuaryLookLoadResponse(string itemId) : base(itemId) { }

    public SanctuaryLookLoadResponse(INetMessageReader data) : base(data) { }
}
