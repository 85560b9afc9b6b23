/// <summary>The connection to the game server. Used on the main thread only.</summary>
public abstract class ServerConnection
{
    public enum ConnectionState { None = 0, Disconnecting = 1, Connecting = 2, Connected = 3, LoggingIn = 4, LoggedIn = 5, Switching = 6 }

    public ConnectionState State { get; protected set; }

    /// <summary>The random key from the handshake.</summary>
    public string? Cipher { get; protected set; }

    /// <summary>The host of the last attempt to connect.</summary>
    public string? RemoteAddress { get; protected set; }
    public TamselServerEnvironment? Environment { get; protected set; }

    /// <summary>The room that the player is in. The network manager reads and sets it.</summary>
    public int RoomId { get; set; } = -1;
    public string? RoomDefId { get; set; }

    /// <summary>The user's number on the server; 0 without a user.</summary>
    public virtual int UserId => 0;

    public virtual bool IsConnected => State > ConnectionState.Connecting;
    public virtual bool IsLoggedIn => State == ConnectionState.LoggedIn;

    /// <summary>When the last message came, by <see cref="Clock.UnscaledTime"/>.</summary>
    public virtual double LastHeard => Clock.UnscaledTime;

    /// <summary>True if the game itself answers, because it plays without a server.</summary>
    public virtual bool IsFake => false;

    public abstract void Init(TamselServerEnvironment environment);

    /// <returns>True if the handshake was completed in time.</returns>
    public abstract Task<bool> Connect(string? address);

    /// <summary>Completes when the end of the connection has been handled.</summary>
    public abstract Task DisconnectAsync();
    public abstract Task<ServerLoginResponse> Login(string? uuid, string? authToken, int sessionId);
    public abstract void Logout();

    /// <summary>Announces that the player changes to another server, so that the loss of this connection is expected.</summary>
    [NotYetUsed("For several game servers. There is only one.")]
    public abstract void Switching();

    public abstract void ProcessEventQueue();
    public abstract void Send(INetMessageWriter writer);

    /// <summary>Takes a request to the chat or the voice service, if the game itself answers.</summary>
    public virtual void Send(PersistentServiceRequest request) { }

    public virtual void Disconnect() => DisconnectAsync().FireAndForget();
}
