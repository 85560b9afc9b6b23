/// <summary>Sent by the game server after all messages that belong to the login.</summary>
[RoutedMessage(XtCmd.LoginComplete)]
public class LoginCompleteResponse(INetMessageReader data) : ServerMessage(data);

/// <summary>Sent when the login is complete.</summary>
public class LoginCompleteMessage : Message;

/// <summary>
/// Sent after a lost connection, when the player's items are up to date again. Other messages of the server may have been lost with it.
/// </summary>
public class ItemsRefreshedMessage : Message;
