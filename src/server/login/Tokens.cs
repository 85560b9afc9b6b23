using System.Security.Cryptography;
using System.Text;

namespace Tamsel.Server;

internal enum TokenKind
{
    /// <summary>Proves that the sender is a genuine client. It belongs to no account.</summary>
    Client = 1,

    /// <summary>Proves that the sender has logged in to an account.</summary>
    Account = 2,

    /// <summary>Gets new tokens for an account.</summary>
    Refresh = 3,

    /// <summary>Allows one change of the display name.</summary>
    Rename = 4,

    /// <summary>Allows one new password for an account whose password is forgotten.</summary>
    Reset = 5,

    /// <summary>Lets a developer change definitions.</summary>
    Authoring = 6,
}

/// <summary>Makes and checks random texts that prove something for a while. The store only keeps their hashes.</summary>
[ServerPart]
internal sealed class Tokens(Turns turns, Store store, TimeProvider time)
{
    /// <summary>
    /// The most tokens of one kind for an account, and for all clients without one. Each further token ends the oldest, so that nobody can
    /// fill the disk with them. Nothing else deletes tokens whose time is over, because the machine's date may be wrong for a moment. A client
    /// whose token has ended asks for a new one by itself.
    /// </summary>
    internal const int MaxOfAccount = 100, MaxOfClients = 100_000;

    private static readonly Dictionary<TokenKind, TimeSpan> _lifetimes = new()
    {
        [TokenKind.Client] = TimeSpan.FromHours(12),
        [TokenKind.Account] = TimeSpan.FromHours(24),
        [TokenKind.Refresh] = TimeSpan.FromDays(30),
        [TokenKind.Rename] = TimeSpan.FromHours(1),
        [TokenKind.Reset] = TimeSpan.FromHours(1),
        [TokenKind.Authoring] = TimeSpan.FromHours(12),
    };

    /// <summary>All tokens of an account have ended. Whoever holds a connection of that account must close it.</summary>
    public event Action<string>? Revoked;

    private long Now => time.GetUtcNow().ToUnixTimeSeconds();

    public string Make(TokenKind kind, string? account = null)
    {
        string token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        store.Run("INSERT INTO tokens (hash, kind, account, ends) VALUES (?, ?, ?, ?)",
            Hash(token), (int)kind, account, Now + (long)_lifetimes[kind].TotalSeconds);
        if (account is null)
        {
            store.Run("DELETE FROM tokens WHERE account IS NULL AND kind = ? AND rowid <= (SELECT max(rowid) FROM tokens) - ?",
                (int)kind, MaxOfClients);
        }
        else
        {
            store.Run("""
                DELETE FROM tokens WHERE account = ? AND kind = ? AND rowid <=
                    (SELECT rowid FROM tokens WHERE account = ? AND kind = ? ORDER BY rowid DESC LIMIT 1 OFFSET ?)
                """, account, (int)kind, account, (int)kind, MaxOfAccount);
        }
        return token;
    }

    public bool IsValid(TokenKind kind, string? token) =>
        store.First("SELECT 1 FROM tokens WHERE hash = ? AND kind = ? AND ends > ?", row => true, Hash(token), (int)kind, Now);

    /// <summary>The account that a token belongs to; null if the token is unknown, of another kind or has expired.</summary>
    public string? AccountOf(TokenKind kind, string? token) => store.First("SELECT account FROM tokens WHERE hash = ? AND kind = ? AND ends > ?",
        row => row.IsDBNull(0) ? null : row.GetString(0), Hash(token), (int)kind, Now);

    /// <summary>Lets a token last from now on for as long as a new one.</summary>
    public void Renew(TokenKind kind, string token) =>
        store.Run("UPDATE tokens SET ends = ? WHERE hash = ? AND kind = ?", Now + (long)_lifetimes[kind].TotalSeconds, Hash(token), (int)kind);

    /// <summary>
    /// Moves the end of valid tokens when the machine's date was changed, for example because it was wrong. So nobody is logged out by that.
    /// Tokens that end too late even for a new one were made while the date was wrong in another way. They stay as they are.
    /// </summary>
    /// <param name="change">How far the date was moved.</param>
    public void FollowDate(TimeSpan change)
    {
        long seconds = (long)change.TotalSeconds, before = Now - seconds;
        store.Run("UPDATE tokens SET ends = ends + ? WHERE ends > ? AND ends <= ?",
            seconds, before, before + (long)_lifetimes[TokenKind.Refresh].TotalSeconds);
    }

    public void End(string token) => store.Run("DELETE FROM tokens WHERE hash = ?", Hash(token));

    /// <summary>Logs an account out everywhere, such as after a new password.</summary>
    public void Revoke(string account)
    {
        store.Run("DELETE FROM tokens WHERE account = ?", account);
        turns.Tell(Revoked, hear => hear(account));
    }

    internal static string Hash(string? token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token ?? "")));
}
