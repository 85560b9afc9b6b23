/// <summary>What the client tells the game server about its world, and what it hears.</summary>
[MessageRouteHandler]
public static partial class WorldXtHandler
{
    /// <summary>The level stands: the server may send what is in it.</summary>
    /// <param name="uniqueMapId">The place on the map where the player arrives; none for any.</param>
    [MessageSender(XtCmd.WorldReady)]
    public static void RequestReady(string? uniqueMapId, string? jumpToUserId) =>
        NetworkManager.SendServerMessage(NetworkManager.CreateOutgoingMessage(XtCmd.WorldReady).WriteString(uniqueMapId).WriteString(jumpToUserId));
}
