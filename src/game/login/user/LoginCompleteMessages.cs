/// <summary>Sent by the game server after all messages that belong to the login.</summary>
[RoutedMessage(XtCmd.LoginComplete)]
public class LoginCompleteResponse(INetMessageReader data) : ServerMessage(data);

/// <summary>Sent when the login is complete.</summary>
public class LoginCompleteMessage : Message;

/// <summary>
/// Sent after a lost connection, when the player's items have been loaded again. Whoever shows other news of the server should ask for them
/// again, too: their messages may have been lost.
/// </summary>
public class ItemsRefreshedMessage : Message;
