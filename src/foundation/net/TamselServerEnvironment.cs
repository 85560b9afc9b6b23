using System.Security.Cryptography.X509Certificates;
using Tamsel.Protocol;

/// <summary>An environment with the addresses of this game's services.</summary>
public class TamselServerEnvironment : ServerEnvironment
{
    public string directorHost = "";
    public string paymentsServiceHost = "";
    public string serviceApiHost = "";
    public string chatHost = "";
    public int chatPort;
    public string voiceChatHost = "";
    public int voiceChatPort;

    /// <summary>The address of definitions and bundles. Ends with a slash.</summary>
    public string contentURL = "";

    /// <summary>The address of pictures that can change without a new build. Ends with a slash.</summary>
    public string sharedContentURL = "";

    /// <summary>Pages for testing the connection, in the order in which they are tried.</summary>
    public List<string> connectivityURLs = [];

    /// <summary>
    /// A root certificate (PEM) that secure connections trust beside those of the system, for servers that created their own.
    /// </summary>
    public string extraRootCertificate = "";

    /// <summary>True if the servers run on the player's own machine.</summary>
    public bool IsOnThisMachine => Uri.TryCreate(serviceApiHost, UriKind.Absolute, out var address) && address.IsLoopback;

    public X509Certificate2? ExtraRoot => extraRootCertificate.Length > 0 ? X509Certificate2.CreateFromPem(extraRootCertificate) : null;

    /// <summary>A copy, so that a game server can be written into it without changing this asset.</summary>
    public TamselServerEnvironment Copy()
    {
        var copy = new TamselServerEnvironment { Name = Name };
        Copies.CopyFields(this, copy);
        copy.OverrideGameServerHost = copy.gameServerHost.Length > 0;
        return copy;
    }

    /// <summary>Leaves the game server's host empty: the director names it, as for all other tiers.</summary>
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
