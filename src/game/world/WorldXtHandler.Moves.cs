// Messages that tell the server where the player's own creature is and what it does.
public static partial class WorldXtHandler
{
    /// <summary>False in minigames. They send the moves of players in their own messages.</summary>
    private static bool MovesAreShared =>
        NetworkManager.IsLoggedIn && RoomManager.instance.OrNull()?.CurrentLevelDef is { levelType: not ELevelType.MINIGAME };

    [MessageSender(XtCmd.WorldObjectUpdate)]
    public static void RequestUpdate(WorldObjectMoverNodeType nodeType, Vector3 position, Vector3 direction, Quaternion rotation, float speed,
        ActorActionType actionType)
    {
        if (MovesAreShared)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectUpdate,
                new WorldObjectMoveRequest(nodeType, position, direction, rotation, speed, actionType));
    }

    /// <summary>Tells the server that the player travels to a place of the map or to another player.</summary>
    [MessageSender(XtCmd.WorldObjectUpdate)]
    public static void RequestUpdate(WorldObjectMoverNodeType nodeType, ActorActionType actionType, string? uniqueMapId, string? userToGoTo)
    {
        if (MovesAreShared)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectUpdate, new WorldObjectMoveRequest(nodeType, uniqueMapId, userToGoTo));
    }

    /// <summary>Sets the place to which the server brings the creature back after an accident, such as a fall into the sea.</summary>
    [MessageSender(XtCmd.WorldObjectRespawnSet)]
    public static void RequestWorldObjectRespawnSet(Vector3 position, Quaternion rotation)
    {
        if (NetworkManager.IsLoggedIn)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectRespawnSet, new RespawnSetRequest(position, rotation));
    }

    [MessageSender(XtCmd.WorldObjectRespawnRequest)]
    public static void RequestRespawn()
    {
        if (MovesAreShared)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectRespawnRequest);
    }

    [MessageSender(XtCmd.WorldObjectGlide)]
    public static void RequestGlide(string updraftUUID)
    {
        if (NetworkManager.IsLoggedIn)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectGlide, new WorldObjectRequest(updraftUUID));
    }

    /// <summary>Tells the server that the player has entered or left an updraft.</summary>
    [MessageSender(XtCmd.WorldObjectGlideEnterExit)]
    public static void RequestGlideEnterExit(string updraftUUID, bool entering)
    {
        if (NetworkManager.IsLoggedIn)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectGlideEnterExit, new GlideEnterExitRequest(updraftUUID, entering));
    }

    [MessageSender(XtCmd.WorldObjectUpdate)]
    public static void RequestUpdate(WorldObjectMoverNodeType nodeType)
    {
        if (MovesAreShared)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectUpdate, new WorldObjectMoveRequest(nodeType));
    }
}
