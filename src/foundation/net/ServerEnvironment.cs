using Tamsel.Protocol;

/// <summary>The addresses of the servers of one tier.</summary>
public class ServerEnvironment : Asset, IFieldHooks
{
    public ServerTier tier;
    public string webAPIHost = "";

    /// <summary>If set, the connection to the game server goes through this host.</summary>
    public string ingressHost = "";
    public string gameServerHost = "";
    public int gameServerPort;
    public string tunnelHost = "";
    public int tunnelPort;

    /// <summary>If true, the connections log everything that they send and receive.</summary>
    public bool isDebug;
    public bool useSecure;

    /// <summary>True if the environment names its game server. Otherwise the client asks the director for one.</summary>
    [Runtime] public bool OverrideGameServerHost;

    /// <summary>Eleven characters that prove to the web services that this is a genuine client.</summary>
    public string clientKey = "";

    public bool IsIngress => ingressHost.Length > 0;

    void IFieldHooks.AfterRead()
    {
        FindLocalServer();
        OverrideGameServerHost = gameServerHost.Length > 0;
    }

    /// <summary>Takes the addresses of the server on this machine, if this environment uses it. The server can move while the game runs.</summary>
    public void FindLocalServer()
    {
        if (tier == ServerTier.LOCAL && ServerAddress.Current is { } server)
            UseLocal(server);
    }

    /// <summary>Takes the addresses of the server on this machine. Its ports are different after each start.</summary>
    protected virtual void UseLocal(ServerAddress server) { }

    public override string ToString() => $"webApi={webAPIHost}  issURL={gameServerHost}";
}
