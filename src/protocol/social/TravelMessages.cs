/*
 * Carries two answers of the server: whether the player can jump to another one's room, and which
 * id belongs to a name. In both classes Write emits the fields in the order in which the reading
 * constructor takes them. A failed answer ends after its first field, so success decides whether
 * the rest is there.
 */
using System.Globalization;

/// <summary>Whether the player can go to another one, and to which room.</summary>
[RoutedMessage(XtCmd.RelationshipFollowerJumpToRoom)]
public class RelationshipFollowerJumpToRoomResponse : ServerMessage
{
    public readonly bool success;

    /// <summary>-1 if the other player is in the same room.</summary>
    public readonly int roomIssId;
    public readonly string? otherNode;

    public RelationshipFollowerJumpToRoomResponse(bool success, int roomIssId = -1) => (this.success, this.roomIssId) = (success, roomIssId);

    public RelationshipFollowerJumpToRoomResponse(INetMessageReader data) : base(data)
    {
        success = data.ReadInt() == 1;
        // After a failed answer is read, roomIssId is 0, not -1, so success must be checked first.
        if (!success)
            return;
        string room = data.ReadString();
        // Empty text gives -1 and "57" gives 57; other text that is no whole number throws.
        roomIssId = room.Length == 0 ? -1 : int.Parse(room, CultureInfo.InvariantCulture);
        if (room.Length > 0 && data.HasNext)
            otherNode = data.ReadString();
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(success ? 1 : 0);
        if (success)
            fields.WriteString(roomIssId < 0 ? "" : roomIssId.ToString(CultureInfo.InvariantCulture));
        // The reader looks for a node only after a room number, so none is written without one.
        if (success && roomIssId >= 0 && otherNode is not null)
            fields.WriteString(otherNode);
    }
}

/// <summary>The player with a given name.</summary>
public class RelationshipFollowingFindPlayerUUIDResponse : ServerMessage
{
    public readonly bool success;
    public readonly string foundUUID = "";

    /// <param name="foundUUID">Null if nobody has that name.</param>
    public RelationshipFollowingFindPlayerUUIDResponse(string? foundUUID) => (success, this.foundUUID) = (foundUUID is not null, foundUUID ?? "");

    public RelationshipFollowingFindPlayerUUIDResponse(INetMessageReader data) : base(data)
    {
        success = data.ReadBool();
        // On failure foundUUID stays empty, not null.
        if (success)
            foundUUID = data.ReadString();
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteBool(success);
        if (success)
            fields.WriteString(foundUUID);
    }
}
