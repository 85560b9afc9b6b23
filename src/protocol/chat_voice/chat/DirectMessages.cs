/// <summary>A text from one client to another. The feature that sends it decides what it means.</summary>
public class DirectGenericMessageRequest : ServerMessage
{
    /// <summary>Longer texts are dropped by the server.</summary>
    public const int LongestText = 1000;

    public DirectGenericMessageRequest(string toUUID, string message) => (ToUUID, Message) = (toUUID, message);

    public DirectGenericMessageRequest(INetMessageReader data) : base(data) => (ToUUID, Message) = (data.ReadString(), data.ReadString());

    public string ToUUID { get; }
    public string Message { get; }

    /// <summary>JSON arrives exactly as it was sent, including percent signs.</summary>
    public override void Write(INetMessageWriter fields) =>
        fields.WriteString(ToUUID).WriteString(Message.StartsWith('{') ? XtText.JsonToField(Message) : Message);
}

/// <summary>The same text as the other client receives it.</summary>
public class ReceivedDirectGenericMessageMessage : ServerMessage
{
    public ReceivedDirectGenericMessageMessage(string fromUUID, string message) => (this.fromUUID, this.message) = (fromUUID, message);

    public ReceivedDirectGenericMessageMessage(INetMessageReader data) : base(data) => (fromUUID, message) = (data.ReadString(), data.ReadString());

    public readonly string fromUUID;
    public readonly string message;

    public override void Write(INetMessageWriter fields) => fields.WriteString(fromUUID).WriteString(message);
}
