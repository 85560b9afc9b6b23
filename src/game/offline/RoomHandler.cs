namespace Server.Fake;

/// <summary>Lets the player into every level.</summary>
[MessageRouteHandler]
public static class RoomHandler
{
    internal const int RoomNumber = 12345;

    [FakeMessageRoute(XtCmd.RoomJoin)]
    public static void HandleRoomJoin(RoomJoinFakeRequest request)
    {
        if (request.LevelDef is { } level)
            FakeServer.Send(XtCmd.RoomJoin, new RoomJoinMessage(level.defID, RoomType.WORLD, RoomNumber, FakeChatService.Room));
    }

    /// <summary>The level is loaded: the player's creature appears, at home the house, and everywhere the things that can be used.</summary>
    [FakeMessageRoute(XtCmd.WorldReady)]
    public static void HandleWorldReady(WorldReadyRequest request)
    {
        if (RoomManager.PlaceToArrive(request.UniqueMapId).OrNull() is { } place)
            FakeServer.Send(XtCmd.WorldObjectInfoAvatarLocal, new WorldObjectInfoAvatarLocalMessage(place.Position, place.Rotation));
        if (SanctuaryManager.inSanctuary)
            SanctuaryHandler.ShowHome();
        foreach (var thing in Objects.All<NetworkedObjectInfo>().Where(static thing => thing.uuid.Length > 0))
            ShowThing(thing);
    }

    private static void ShowThing(NetworkedObjectInfo thing)
    {
        bool canBeUsedUp = WorldObjectActionFinishMessage.CanBeUsedUp((int)thing.actorType);
        var place = new WorldObjectMoveNodeData
        {
            nodeType = WorldObjectMoverNodeType.InitPosition, position = thing.Transform.Position, rotation = Quaternion.Identity,
        };
        FakeServer.Send(XtCmd.WorldObjectInfo, new WorldObjectInfoMessage(
            thing.uuid, "0", ownerId: "", place, canBeUsedUp ? new ThingDetails(CoolDown: 0, IsUsed: false) : null));
    }
}

/// <summary>The client's request for a room.</summary>
public class RoomJoinFakeRequest : ServerMessage
{
    public RoomJoinFakeRequest(INetMessageReader data) : base(data)
    {
        string level = data.ReadString();
        LevelDef = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(level)
            ?? LevelChartData.GetDefComponentWithDefName<LevelDefComponent>(level.Replace('.', '/'));
    }

    /// <summary>The level that the request names, by its id or its name. Null if there is none.</summary>
    public LevelDefComponent? LevelDef { get; }
}
