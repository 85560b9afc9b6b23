/// <summary>Moves the player to another node of the game server: the game resets, then logs in there without asking.</summary>
[MessageRouteHandler]
public static class NodeHopXtHandler
{
    [MessageSender(XtCmd.NodeHopDrain)]
    public static void RequestDrainNodeHop() => NetworkManager.SendServerMessage(XtCmd.NodeHopDrain);

    [MessageRoute(XtCmd.NodeHopDrainGo)]
    public static void HandleNodeHopDrainGo(NodeHopDrainGoResponse nhdgResponse) => NodeHopGo(nhdgResponse.newIssIP);

    public static void NodeHopGo(string newIssIP) => doNodeHopGo(newIssIP).FireAndForget();

    private static async Task doNodeHopGo(string newIssIP)
    {
        CoreLoadingManager.ShowProgressScreen();
        await Pause.Until(static () => UI_ProgressScreen.instance.OrNull() is { IsFading: false });
        NetworkManager.nodeHopNewHost = newIssIP;
        NetworkManager.nodeHopUUID = NetworkManager.UUID;
        NetworkManager.AutoLogin = NetworkManager.AutoLoginState.NodeHopAutoLogin;
        CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.NodeHop);
    }
}

/// <summary>Tells whether this node of the game server will be shut down soon.</summary>
[RoutedMessage(XtCmd.UserDataVersion)]
public class UserDataVersionResponse(INetMessageReader data) : ServerMessage(data)
{
    public readonly bool isDraining = data.ReadString() == "1";
}
