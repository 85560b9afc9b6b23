using System.Globalization;
using ELobbyType = LobbyManager.ELobbyType;

/// <summary>Asks the game server for lobbies, and passes its answers on.</summary>
[MessageRouteHandler]
public static class LobbyXtHandler
{
    private const int Timeout = 10000;

    private static string Text(ELobbyType type) => ((int)type).ToString(CultureInfo.InvariantCulture);

    /// <summary>Ends when the server has answered, or when its time is over.</summary>
    [MessageSender(XtCmd.LobbyCreate)]
    public static Task RequestLobbyCreate(ELobbyType inType, string inAssocDefID)
    {
        NetworkManager.SendServerMessage(XtCmd.LobbyCreate, new LobbyCreateRequest(Text(inType), inAssocDefID));
        CoreMessageManager.SendMessage(new RequestLobbyCreateRequestedMessage { type = Text(inType), assocDefId = inAssocDefID });
        return UntilAnswer();
    }

    /// <inheritdoc cref="RequestLobbyCreate"/>
    [MessageSender(XtCmd.LobbyJoin)]
    public static Task RequestLobbyJoin(ELobbyType inType, string inHostUUID)
    {
        NetworkManager.SendServerMessage(XtCmd.LobbyJoin, new LobbyJoinRequest(inHostUUID));
        CoreMessageManager.SendMessage(new RequestLobbyJoinRequestedMessage { type = Text(inType), assocDefId = inHostUUID });
        return UntilAnswer();
    }

    private static Task UntilAnswer() => CoreMessageManager.AwaitEitherMessage<RequestLobbyJoinSuccessMessage, RequestLobbyJoinFailedMessage>(
        static _ => { }, static _ => { }, Timeout);

    /// <summary>The server doesn't answer this.</summary>
    [MessageSender(XtCmd.LobbyLeave)]
    public static void RequestLobbyLeave(ELobbyType inType)
    {
        NetworkManager.SendServerMessage(XtCmd.LobbyLeave);
        CoreMessageManager.SendMessage(new RequestLobbyLeaveRequestedMessage { type = Text(inType) });
    }

    /// <summary>The server answers by bringing the players together.</summary>
    [MessageSender(XtCmd.LobbyStart)]
    public static void RequestLobbyStart(ELobbyType inType)
    {
        NetworkManager.SendServerMessage(XtCmd.LobbyStart);
        CoreMessageManager.SendMessage(new RequestLobbyStartRequestedMessage { type = Text(inType) });
    }

    /// <summary>Answers both requests: whoever creates a lobby also joins it.</summary>
    [MessageRoute(XtCmd.LobbyJoin)]
    public static void HandleLobbyJoin(ReceivedLobbyJoinMessage message) => LobbyManager.HandleLobbyJoinResponse(message);
}
