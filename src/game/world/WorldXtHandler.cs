/// <summary>Messages to and from the game server about the objects of a room.</summary>
[MessageRouteHandler]
public static partial class WorldXtHandler
{
    /// <summary>Tells the server that the level is loaded, so that it sends the objects of the room.</summary>
    /// <param name="uniqueMapId">The place on the map where the player arrives. Null if the server may choose.</param>
    [MessageSender(XtCmd.WorldReady)]
    public static void RequestReady(string? uniqueMapId, string? jumpToUserId) =>
        NetworkManager.SendServerMessage(XtCmd.WorldReady, new WorldReadyRequest(uniqueMapId, jumpToUserId));

    /// <summary>
    /// The id travels as text because WorldObjectRequest carries a string: object 42 is asked for
    /// as "42".
    /// </summary>
    [MessageSender(XtCmd.WorldObjectInfo, allowRedundant: true)]
    public static void RequestWorldObjectInfo(int objectId)
    {
        // Without a login the request is dropped, not kept for later, and the caller isn't told.
        if (NetworkManager.IsLoggedIn)
            NetworkManager.SendServerMessage(XtCmd.WorldObjectInfo, new WorldObjectRequest($"{objectId}"));
    }

    /// <summary>
    /// Sends the object's name followed by one more value, which is "0" for every object.
    /// </summary>
    [MessageSender(XtCmd.WorldObjectAction, allowRedundant: true)]
    public static void RequestWorldObjectAction(string objectName) => Send(XtCmd.WorldObjectAction, objectName, "0");

    /// <summary>
    /// The answer takes the place after the name, where RequestWorldObjectAction puts its "0".
    /// </summary>
    [MessageSender(XtCmd.WorldObjectAskResponse, allowRedundant: true)]
    public static void RequestWorldObjectAskResponse(string objectName, string askResponse) =>
        Send(XtCmd.WorldObjectAskResponse, objectName, askResponse);

    /// <summary>
    /// Only the name is sent. The list of further values is then empty, not null.
    /// </summary>
    [MessageSender(XtCmd.WorldObjectActionStart, allowRedundant: true)]
    public static void RequestWorldObjectInteractionStart(string objectName) => Send(XtCmd.WorldObjectActionStart, objectName);

    [MessageSender(XtCmd.WorldObjectActionCancel, allowRedundant: true)]
    public static void RequestWorldObjectInteractionCancel(string objectName) => Send(XtCmd.WorldObjectActionCancel, objectName);

    [MessageSender(XtCmd.WorldObjectActionFinish, allowRedundant: true)]
    public static void RequestWorldObjectInteractionFinish(string objectName) => Send(XtCmd.WorldObjectActionFinish, objectName, "0");

    /// <summary>
    /// Puts the name first and the further values after it in the order given, so the order of
    /// arguments in the callers is part of what the server receives.
    /// </summary>
    private static void Send(XtCmd cmd, string objectName, params string[] more) =>
        NetworkManager.SendServerMessage(cmd, new WorldObjectRequest(objectName, more));

    /// <summary>
    /// Takes one of two ways. If the id is that of the local avatar, the pose is set at once and no
    /// message goes out, so listeners don't learn of the correction. Otherwise, also while there is
    /// no local avatar, the move goes to the listeners.
    /// </summary>
    [MessageRoute(XtCmd.WorldObjectUpdate)]
    public static void HandleMove(WorldObjectMoveMessage message)
    {
        // The server sends a move of the player's own creature only to correct its position.
        if (Avatar_Local.instance.OrNull() is { } local && local.Id == message.ObjectId)
            local.Transform.Pose = new Pose(message.Node.position, message.Node.rotation);
        else
            CoreMessageManager.SendTaggedMessage(message);
    }

    /// <summary>
    /// Goes out through SendMessage, while the other handlers here use SendTaggedMessage for what
    /// they pass on. Whoever changes the call must look at the listeners too.
    /// </summary>
    [MessageRoute(XtCmd.WorldObjectGlide)]
    public static void HandleGlide(WorldObjectGlideMessage message) => CoreMessageManager.SendMessage(message);

    [MessageRoute(XtCmd.WorldObjectGlideEnterExit)]
    public static void HandleGlideEnterExit(WorldObjectGlideEnterExitMessage message)
    {
        // Comes before the message is sent, so FormerRoom has been given the UUID by the time a
        // listener reacts.
        FormerRoom.Mention(XtCmd.WorldObjectGlideEnterExit, message.UUID);
        CoreMessageManager.SendTaggedMessage(message);
    }

    [MessageRoute(XtCmd.WorldObjectAction)]
    public static void HandleAction(WorldObjectActionMessage message) => CoreMessageManager.SendTaggedMessage(message);

    /// <summary>
    /// Start, cancel and finish each have their own message type, so a listener can wait for just
    /// one of them.
    /// </summary>
    [MessageRoute(XtCmd.WorldObjectActionStart)]
    public static void HandleActionStart(WorldObjectActionStartMessage message) => CoreMessageManager.SendTaggedMessage(message);

    [MessageRoute(XtCmd.WorldObjectActionCancel)]
    public static void HandleActionCancel(WorldObjectActionCancelMessage message) => CoreMessageManager.SendTaggedMessage(message);

    [MessageRoute(XtCmd.WorldObjectActionFinish)]
    public static void HandleActionFinish(WorldObjectActionFinishMessage message) => CoreMessageManager.SendTaggedMessage(message);

    /// <summary>
    /// RequestRespawn sends the same command without content. Unlike HandleMove, this moves nothing
    /// itself and leaves that to the listeners.
    /// </summary>
    [MessageRoute(XtCmd.WorldObjectRespawnRequest)]
    public static void HandleRecievedRespawn(WorldObjectRecievedRespawnMessage message) => CoreMessageManager.SendTaggedMessage(message);
}
