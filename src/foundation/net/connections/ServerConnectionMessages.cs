namespace Server;

/// <summary>Sent when the handshake with the game server has ended.</summary>
public class ServerConnectResponse(bool success, string message) : Message
{
    public readonly bool Success = success;

    /// <summary>The reason for a failure.</summary>
    public readonly string Message = message;
}

/// <summary>The game server's answer to a login.</summary>
public class ServerLoginResponse(LoginStatus status, LoginData? data = null) : Message
{
    public readonly LoginStatus Status = status;
    public readonly LoginData? Data = data;

    public bool Success => Status == LoginStatus.Success;
}

/// <summary>Sent when the connection to the game server has ended, no matter who ended it.</summary>
public class ServerConnectionLostMessage : Message;
