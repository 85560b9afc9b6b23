namespace Server;

/// <summary>The handshake with the game server has ended.</summary>
public class ServerConnectResponse(bool success, string message) : Message
{
    public readonly bool Success = success;

    /// <summary>What went wrong.</summary>
    public readonly string Message = message;
}

/// <summary>The game server has decided about a login.</summary>
public class ServerLoginResponse(LoginStatus status, LoginData? data = null) : Message
{
    public readonly LoginStatus Status = status;
    public readonly LoginData? Data = data;

    public bool Success => Status == LoginStatus.Success;
}

/// <summary>The connection to the game server is gone, whoever ended it.</summary>
public class ServerConnectionLostMessage : Message;
