namespace Tamsel.Protocol;

/// <summary>The ports of the local server, all on this machine.</summary>
public sealed record ServerAddress
{
    /// <summary>The server that this program uses. Set before the game starts, and null while content is built.</summary>
    public static ServerAddress? Current { get; set; }

    public const string Host = "127.0.0.1";

    /// <summary>Web services, definitions and bundles.</summary>
    public required int Web { get; init; }
    public int Game { get; init; }
    public int Chat { get; init; }
    public int Voice { get; init; }

    /// <summary>The certificate of the chat and voice links (PEM). Clients must trust it, because the server makes it itself.</summary>
    public string Certificate { get; init; } = "";

    /// <summary>Eleven characters that tell the web services that this is a genuine client.</summary>
    public string ClientKey { get; init; } = "";

    /// <summary>The folder into which the server puts its e-mails, because they never leave this machine.</summary>
    public string MailFolder { get; init; } = "";

    /// <summary>Ends with a slash.</summary>
    public string WebURL => $"http://{Host}:{Web}/";
}
