/// <summary>The player wants to go to a home. The answer is a <see cref="RoomJoinMessage"/>.</summary>
public class SanctuaryJoinRequest : ServerMessage
{
    public SanctuaryJoinRequest(string ownerUUID, bool isOwnFirstVisit) => (OwnerUUID, IsOwnFirstVisit) = (ownerUUID, isOwnFirstVisit);

    public SanctuaryJoinRequest(INetMessageReader data) : base(data) => (OwnerUUID, IsOwnFirstVisit) = (data.ReadString(), data.ReadBool());

    public string OwnerUUID { get; }

    /// <summary>The client knows no look of the player's own home yet.</summary>
    public bool IsOwnFirstVisit { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(OwnerUUID).WriteInt(IsOwnFirstVisit ? 1 : 0);
}

[RoutedMessage(XtCmd.SanctuaryJoin)]
public class SanctuaryJoinResponse(INetMessageReader data) : ServerMessage(data);
