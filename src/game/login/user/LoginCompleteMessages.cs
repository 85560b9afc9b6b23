/// <summary>Sent by the game server after all messages that belong to the login.</summary>
[RoutedMessage(XtCmd.LoginComplete)]
public class LoginCompleteResponse(INetMessageReader data) : ServerMessage(data);

/// <summary>Sent when the login is complete.</summary>
public class LoginCompleteMessage : Message;
