/// <summary>The player makes a gesture.</summary>
public class AvatarActionRequest : ServerMessage
{
    /// <summary>
    /// Stays null in a request that was read from a message, because that constructor takes only
    /// the gesture's id.
    /// </summary>
    private readonly string? _locationDefId;

    public AvatarActionRequest(string actionDefId, string? locationDefId) => (ActionDefId, _locationDefId) = (actionDefId, locationDefId);

    public AvatarActionRequest(INetMessageReader data) : base(data) => ActionDefId = data.ReadDefId();

    public string ActionDefId { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteDefId(ActionDefId);
        // Without a location the field is left out, not sent empty, so the command has one field
        // or two. An empty string still counts as a location and is written.
        if (_locationDefId is not null)
            fields.WriteDefId(_locationDefId);
    }
}

/// <summary>Whether the player may make the gesture.</summary>
[RoutedMessage(XtCmd.AvatarAction)]
public class AvatarActionResponse : ServerMessage
{
    /// <param name="actionDefId">Empty if the player may not.</param>
    public AvatarActionResponse(string actionDefId) => this.actionDefId = actionDefId;

    public AvatarActionResponse(INetMessageReader data) : base(data) => actionDefId = data.ReadDefId();

    public readonly string actionDefId;
    /// <summary>
    /// Success has no field of its own: an empty id is the refusal.
    /// </summary>
    public bool Success => actionDefId.Length > 0;

    public override void Write(INetMessageWriter fields) => fields.WriteDefId(actionDefId);
}
