using System.Security.Cryptography.X509Certificates;
using Tamsel.Protocol;

/// <summary>The addresses of one server tier.</summary>
public class ServerEnvironment : Asset, IFieldHooks
{
    public ServerTier tier;
    public string webAPIHost = "";

    /// <summary>When set, the connection to the game server goes through it.</summary>
    public string ingressHost = "";
    public string gameServerHost = "";
    public int gameServerPort;
    public string tunnelHost = "";
    public int tunnelPort;

    /// <summary>The connections write what they send and receive to the log.</summary>
    public bool isDebug;
    public bool useSecure;

    /// <summary>It came with a game server of its own: nobody asks the director for one.</summary>
    [Runtime] public bool OverrideGameServerHost;

    /// <summary>Eleven characters that tell the web services that this is a genuine client.</summary>
    public string clientKey = "";

    public bool IsIngress => ingressHost.Length > 0;

    void IFieldHooks.AfterRead()
    {
        if (tier == ServerTier.LOCAL && ServerAddress.Current is { } server)
            UseLocal(server);
        OverrideGameServerHost = gameServerHost.Length > 0;
    }

    /// <summary>Takes the addresses of the server on this machine, whose ports differ from start to start.</summary>
    protected virtual void UseLocal(ServerAddress server) { }

    public override string ToString() => $"webApi={webAPIHost}  issURL={gameServerHost}";
}

/// <summary>The game's environments, with the addresses of its services.</summary>
public class TamselServerEnvironment : ServerEnvironment
{
    public string directorHost = "";
    public string paymentsServiceHost = "";
    public string serviceApiHost = "";
    public string chatHost = "";
    public int chatPort;
    public string voiceChatHost = "";
    public int voiceChatPort;

    /// <summary>Where definitions and bundles lie; ends with a slash.</summary>
    public string contentURL = "";

    /// <summary>Where pictures lie that change without a new build; ends with a slash.</summary>
    public string sharedContentURL = "";

    /// <summary>Pages that answer while there is a connection, asked in this order.</summary>
    public List<string> connectivityURLs = [];

    /// <summary>A certificate (PEM) that secure connections trust besides the machine's own roots; for servers that made theirs themselves.</summary>
    public string extraRootCertificate = "";

    public X509Certificate2? ExtraRoot => extraRootCertificate.Length > 0 ? X509Certificate2.CreateFromPem(extraRootCertificate) : null;

    /// <summary>With a host of its own to write into.</summary>
    public TamselServerEnvironment Copy()
    {
        var copy = new TamselServerEnvironment { Name = Name };
        Copies.CopyFields(this, copy);
        copy.OverrideGameServerHost = copy.gameServerHost.Length > 0;
        return copy;
    }

    /// <summary>The director names the host, as everywhere else.</summary>
    protected override void UseLocal(ServerAddress server)
    {
        string web = server.WebURL.TrimEnd('/');
        (webAPIHost, serviceApiHost, directorHost, paymentsServiceHost) = (web, web, web, web);
        (gameServerPort, useSecure) = (server.Game, false);
        (chatHost, chatPort) = (ServerAddress.Host, server.Chat);
        (voiceChatHost, voiceChatPort) = (ServerAddress.Host, server.Voice);
        (extraRootCertificate, clientKey) = (server.Certificate, server.ClientKey);
        contentURL = $"{server.WebURL}content/";
        sharedContentURL = $"{server.WebURL}content/";
        connectivityURLs = [$"{server.WebURL}connected"];
    }
}
