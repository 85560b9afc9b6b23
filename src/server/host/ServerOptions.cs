namespace Tamsel.Server;

/// <summary>What a server is started with.</summary>
public sealed record ServerOptions
{
    /// <summary>Keeps everything that the server must know after its next start.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The asset builder's output, which the clients download.</summary>
    public required string ContentFolder { get; init; }

    /// <summary>How hard it is to try passwords out, once somebody has stolen the data. Tests take fewer.</summary>
    public int PasswordRounds { get; init; } = 600_000;
}
