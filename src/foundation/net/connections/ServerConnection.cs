/// <summary>The connection to the game server. All of it runs on the main thread.</summary>
public abstract class ServerConnection
{
    public enum ConnectionState { None = 0, Disconnecting = 1, Connecting = 2, Connected = 3, LoggingIn = 4, LoggedIn = 5, Switching = 6 }

    public ConnectionState State { get; protected set; }

    /// <summary>The random key of the handshake.</summary>
    public string? Cipher { get; protected set; }

    /// <summary>The host of the last attempt.</summary>
    public string? RemoteAddress { get; protected set; }
    public TamselServerEnvironment? Environment { get; protected set; }

    /// <summary>The room that the player is in, kept for the network manager.</summary>
    public int RoomId { get; set; } = -1;
    public string? RoomDefId { get; set; }

    /// <summary>What the server calls the user; 0 without one.</summary>
    public virtual int UserId => 0;

    public virtual bool IsConnected => State > ConnectionState.Connecting;
    public virtual bool IsLoggedIn => State == ConnectionState.LoggedIn;

    public abstract void Init(TamselServerEnvironment environment);

    /// <returns>Whether the handshake was completed in time.</returns>
    public abstract Task<bool> Connect(string? address);

    /// <summary>Ends when the loss has been processed.</summary>
    public abstract Task DisconnectAsync();
    public abstract Task<ServerLoginResponse> Login(string? uuid, string? authToken, int sessionId);
    public abstract void Logout();

    /// <summary>The player is about to change to another server: a loss is expected.</summary>
    public abstract void Switching();
    public abstract void ProcessEventQueue();
    public abstract void Send(INetMessageWriter writer);

    public virtual void Disconnect() => DisconnectAsync().FireAndForget();
}
