namespace Server.Fake;

/// <summary>Lets the player into their own home.</summary>
[MessageRouteHandler]
public static class SanctuaryHandler
{
    [FakeMessageRoute(XtCmd.SanctuaryJoin)]
    public static void HandleSanctuaryJoin(SanctuaryJoinFakeRequest request)
    {
        var answer = new RoomJoinMessage(LevelDefDefines.SANCTUARY, RoomType.SANCTUARY, RoomHandler.RoomNumber, FakeChatService.Room)
        {
            SanctuaryJoinOwnerUUID = UserManager.Me!.UUID,
        };
        FakeServer.Send(XtCmd.RoomJoin, answer);
    }

    /// <summary>Describes the house and its land, from which the client builds the home.</summary>
    internal static void ShowHome()
    {
        if (UserManager.Me?.ActiveSanctuaryLookItem is not { } look || look.GetHouseItem() is not { } house)
            return;
        Show(house.item.Id, new SanctuaryObjectDetails(SanctuaryType.House, house.ToJsonOverride()));
        Show(look.info.islandInvId, new SanctuaryObjectDetails(SanctuaryType.Land, null));
    }

    private static void Show(string item, SanctuaryObjectDetails details) => FakeServer.Send(XtCmd.WorldObjectInfo, new WorldObjectInfoMessage(
        item, WorldObjectDefDefines.SANCTUARYOBJECTBASE, UserManager.Me!.UUID,
        new() { nodeType = WorldObjectMoverNodeType.InitPosition, rotation = Quaternion.Identity }, details));
}

/// <summary>The client's request for a home. Without a server there is only the player's own.</summary>
public class SanctuaryJoinFakeRequest(INetMessageReader data) : ServerMessage(data);
