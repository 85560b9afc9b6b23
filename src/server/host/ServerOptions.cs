using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>Settings of the program that starts the server. The owner's settings are in <see cref="Settings"/>.</summary>
public sealed record ServerOptions
{
    /// <summary>Folder for everything that the server must still know after a restart.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The asset builder's output, which clients download.</summary>
    public required string ContentFolder { get; init; }

    /// <summary>More rounds make passwords harder to guess from stolen data, and logins slower. Tests use few.</summary>
    public int PasswordRounds { get; init; } = 600_000;

    /// <summary>The server's clock and timers. Tests step them together with the game.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>
    /// The first day of the first season, in UTC. The seasons follow each other without a gap. Tests and scripted players always come in the
    /// same week of a season.
    /// </summary>
    public DateTime FirstSeason { get; init; } = new(2026, 1, 5, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// True if a developer started the program. Every account that logs in on this machine then counts as a developer's; otherwise only those in
    /// the settings.
    /// </summary>
    public bool IsForDevelopers { get; init; }

    /// <summary>Makes what reads and writes definitions. Null if nobody can change them here.</summary>
    public Func<IDefinitionFiles>? DefinitionFiles { get; init; }

    /// <summary>
    /// False for a server that opens no ports: clients on this machine reach it through files. This is also so if the machine has no network at all,
    /// not even with itself.
    /// </summary>
    public bool UsesNetwork { get; init; } = true;

    /// <summary>The address of a server that has ended. The new one takes its place, so clients find it without being told.</summary>
    public ServerAddress? GoesOnAs { get; init; }
}
