/// <summary>The game server has told everything that belongs to a login.</summary>
[RoutedMessage(XtCmd.LoginComplete)]
public class LoginCompleteResponse(INetMessageReader data) : ServerMessage(data);

/// <summary>The player is in.</summary>
public class LoginCompleteMessage : Message;
