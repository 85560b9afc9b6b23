// What the server hears of the player's own creature.
public static partial class WorldXtHandler
{
    /// <summary>Games that players play against each other tell the server of moves in their own way.</summary>
    private static bool MovesAreShared =>
        NetworkManager.IsLoggedIn && RoomManager.instance.OrNull()?.CurrentLevelDef is { levelType: not ELevelType.MINIGAME };

    [MessageSender(XtCmd.WorldObjectUpdate)]
    public static void RequestUpdate(WorldObjectMoverNodeType nodeType, Vector3 position, Vector3 direction, Quaternion rotation, float speed,
        ActorActionType actionType)
    {
        if (MovesAreShared)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectUpdate, new WorldObjectMoveRequest(nodeType, position, direction, rotation, speed, actionType));
    }

    /// <summary>The player goes to a place of the map, or to another player.</summary>
    [MessageSender(XtCmd.WorldObjectUpdate)]
    public static void RequestUpdate(WorldObjectMoverNodeType nodeType, ActorActionType actionType, string? uniqueMapId, string? userToGoTo)
    {
        if (MovesAreShared)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectUpdate, new WorldObjectMoveRequest(nodeType, uniqueMapId, userToGoTo));
    }

    /// <summary>Where the creature comes back to when something happens to it.</summary>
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

    /// <summary>The player flies into an updraft that carries several, or out of it.</summary>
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
