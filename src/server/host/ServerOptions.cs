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

    /// <summary>The server's clock and timers. Tests step them together with the game.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>The address of a server that has ended, to go on under: its clients find the new one where the old one was.</summary>
    public Tamsel.Protocol.ServerAddress? GoesOnAs { get; init; }
}
