/*
 * Sends sample messages through the wire format and back. Each one is written to fields, read
 * again by the reader that MessageRouteInfo finds for its type, and written once more. Both lists
 * of fields must match, and so must the public properties of both objects. The test runs once per
 * entry of Messages, so a new message is covered only when an entry for it is added there.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace Tamsel.Net.Tests;

/// <summary>Writes and reads every shared message. The result must be equal.</summary>
public class MessageTests
{
    /// <summary>
    /// Has length 1, as 0.36 + 0.64 = 1.
    /// </summary>
    private static readonly Quaternion _turn = new(0, 0.6f, 0, 0.8f);
    /// <summary>
    /// Must stay below _turn: static fields are initialized in the order of the text, so above it
    /// this would copy a rotation of zeros.
    /// </summary>
    private static readonly WorldObjectMoveNodeData _move = new()
    {
        nodeType = WorldObjectMoverNodeType.Action, serverTime = 7, position = new(1, 2, 3), direction = Vector3.UnitX, rotation = _turn,
        speed = 2.5f, actionType = ActorActionType.Dance,
    };

    /// <summary>
    /// Optional arguments appear both given and left out. The value 1L &lt;&lt; 40 doesn't fit into
    /// 32 bits, so it would be lost if it were read as an int.
    /// </summary>
    public static TheoryData<ServerMessage> Messages =>
    [
        new PlayerRequest("a"),
        new RelationshipFollowOnlineStatusUpdateResponse("a", OnlineStatus.Offline),
        new OnlineStatusResponse("a", OnlineStatus.Logging_In),
        new RelationshipFollowerJumpToRoomResponse(true, 12), new RelationshipFollowerJumpToRoomResponse(true),
        new RelationshipFollowerJumpToRoomResponse(false),
        new RelationshipFollowingFindPlayerUUIDResponse("a"), new RelationshipFollowingFindPlayerUUIDResponse((string?)null),
        new DirectGenericMessageRequest("a", """{"rate":5}"""),
        new ReportPlayerRequest("a", "b", "100 % rude"),
        new SystemAnnouncementMessage("7390", "5"), new SystemAnnouncementMessage("7390"),
        new WorldObjectMoveMessage("a", _move), new WorldObjectMoveMessage("a", _move with { serverTime = 0, direction = default, speed = 0 }),
        new WorldObjectMoveRequest(WorldObjectMoverNodeType.Move, Vector3.One, Vector3.UnitZ, _turn, 3, ActorActionType.None),
        new WorldObjectMoveRequest(WorldObjectMoverNodeType.Action, Vector3.One, Vector3.UnitZ, _turn, 3, ActorActionType.Eat),
        new WorldObjectMoveRequest(WorldObjectMoverNodeType.Teleporter, "quay", null), new WorldObjectMoveRequest(WorldObjectMoverNodeType.Slide),
        new WorldObjectActionFinishMessage("a", 31, InteractableState.Snooze), new WorldObjectActionFinishMessage("a", 1, InteractableState.Active),
        new WorldObjectRecievedRespawnMessage("a", Vector3.One, _turn),
        new RoomJoinMessage("820", RoomType.WORLD, 3, "room3", "a"), new RoomJoinMessage(RoomJoinError.RoomFull),
        new ItemDyeRequest("a", ["b", "b"], [0, 2], [1]),
        new InspirationCombineResponse(InspirationCombineResponse.Status.SUCCESS, "5"),
        new InspirationCombineResponse(InspirationCombineResponse.Status.INVALID_COMBO),
        new UserVarSetRequest("9", new UserVarChange(3, 1L << 40, 2)), new UserVarSetBatchRequest("9", [new(1, 2, 0), new(3, 4, 0)]),
        new UserVarSetBatchMessage("9", [new(1, 2, 0)]), new UserVarSetBatchMessage(),
    ];

    [Theory, MemberData(nameof(Messages))]
    public void Messages_read_what_they_write(ServerMessage message)
    {
        string[] fields = XtFrame.Write(XtCmd.RoomJoin, message).Data;
        // The reader gets a command and "-1" in front of the fields, as in a received frame, and
        // starts behind them.
        var read = (ServerMessage)MessageRouteInfo.ReaderOf(message.GetType()).Invoke(new XtReader(["rj", "-1", .. fields], XtReader.FirstField))!;
        Assert.Equal(fields, XtFrame.Write(XtCmd.RoomJoin, read).Data);
        // Equal fields alone would not reveal a value that is never written, so the properties are
        // compared as well.
        foreach (var property in message.GetType().GetProperties()
            .Where(property => property.DeclaringType != typeof(ServerMessage) && property.DeclaringType != typeof(NetworkMessage)))
            Assert.Equal(JsonText(property.GetValue(message)), JsonText(property.GetValue(read)));
    }

    private static string JsonText(object? value) =>
        value is JsonNode json ? json.ToJsonString() : System.Text.Json.JsonSerializer.Serialize(value, _withFields);

    /// <summary>
    /// Vector3 and Quaternion keep their numbers in fields, which the serializer skips by default.
    /// Different positions would then look equal.
    /// </summary>
    private static readonly System.Text.Json.JsonSerializerOptions _withFields = new() { IncludeFields = true };
}
