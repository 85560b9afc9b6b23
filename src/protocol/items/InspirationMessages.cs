/// <summary>The player combines inspirations.</summary>
public class InspirationCombineRequest : ServerMessage
{
    public InspirationCombineRequest(string[] inspirationDefIds) => InspirationDefIds = inspirationDefIds;

    public InspirationCombineRequest(INetMessageReader data) : base(data) => InspirationDefIds = data.ReadStringArray();

    public string[] InspirationDefIds { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(InspirationDefIds.Length).WriteArray(InspirationDefIds);
}

[RoutedMessage(XtCmd.ItemInspirationCombine)]
public class InspirationCombineResponse : ServerMessage
{
    /// <summary>
    /// Sent as numbers, so a new status needs a new value and the old ones must stay.
    /// </summary>
    public enum Status { SUCCESS = 0, ALREADY_OWNED = 1, INVALID_COMBO = 2 }

    /// <summary>
    /// Leave out the enigma when nothing was made; null keeps the field out of the message.
    /// </summary>
    public InspirationCombineResponse(Status status, string? enigmaDefId = null) => (CombineStatus, EnigmaDefId) = (status, enigmaDefId);

    /// <summary>
    /// The enigma is optional and has no flag of its own: HasNext tells whether it was sent. It
    /// therefore has to stay the last field.
    /// </summary>
    public InspirationCombineResponse(INetMessageReader data) : base(data) =>
        (CombineStatus, EnigmaDefId) = (data.ReadEnum<Status>(), data.HasNext ? data.ReadDefId() : null);

    public Status CombineStatus { get; }

    /// <summary>What the combination made.</summary>
    public string? EnigmaDefId { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)CombineStatus);
        // A message without an enigma ends after the status, which the reader turns back into
        // null.
        if (EnigmaDefId is not null)
            fields.WriteDefId(EnigmaDefId);
    }
}
