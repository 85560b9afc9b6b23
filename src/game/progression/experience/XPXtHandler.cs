/// <summary>Asks the game server for experience. It listens only to developers.</summary>
public static class XPXtHandler
{
    /// <summary>The server sends the player's level again.</summary>
    [MessageSender(XtCmd.XPUpdateDEBUG)]
    public static void RequestXPUpdateDEBUG() => NetworkManager.SendServerMessage(XtCmd.XPUpdateDEBUG, new ServerMessage());

    [MessageSender(XtCmd.XPGiveDEBUG)]
    public static void RequestXPGiveDEBUG() => NetworkManager.SendServerMessage(XtCmd.XPGiveDEBUG, new ServerMessage());
}
