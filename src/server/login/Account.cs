using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>A player's account, as it was when it was read.</summary>
internal sealed record Account
{
    internal const string Columns =
        "number, uuid, email, password, name, birthday, gender, language, country, voice_chat, flags, suspended, must_rename, look, home_look, made";

    public required int Number { get; init; }
    public required string Uuid { get; init; }
    public required string Email { get; init; }

    /// <summary>See <see cref="Passwords"/>.</summary>
    public required string PasswordHash { get; init; }
    public required string Name { get; init; }
    public string? Birthday { get; init; }
    public string? Gender { get; init; }
    public required string Language { get; init; }
    public required string Country { get; init; }

    /// <summary>Who may call the player: "everybody", "following" or "nobody".</summary>
    public required string VoiceChat { get; init; }
    public required AccountPendingFlag Flags { get; init; }
    public required bool IsSuspended { get; init; }
    public required bool MustRename { get; init; }

    /// <summary>Id of the item with the look that the player wears.</summary>
    public required string Look { get; init; }
    public required string HomeLook { get; init; }

    /// <summary>When the player has made the account, in UTC.</summary>
    public required DateTime Made { get; init; }

    internal static Account Read(SqliteDataReader row) => new()
    {
        Number = row.GetInt32(0),
        Uuid = row.GetString(1),
        Email = row.GetString(2),
        PasswordHash = row.GetString(3),
        Name = row.GetString(4),
        Birthday = row.IsDBNull(5) ? null : row.GetString(5),
        Gender = row.IsDBNull(6) ? null : row.GetString(6),
        Language = row.GetString(7),
        Country = row.GetString(8),
        VoiceChat = row.GetString(9),
        Flags = (AccountPendingFlag)row.GetInt32(10),
        IsSuspended = row.GetBoolean(11),
        MustRename = row.GetBoolean(12),
        Look = row.GetString(13),
        HomeLook = row.GetString(14),
        Made = DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(15)).UtcDateTime,
    };
}
