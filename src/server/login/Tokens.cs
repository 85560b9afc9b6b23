using System.Security.Cryptography;
using System.Text;

namespace Tamsel.Server;

internal enum TokenKind
{
    /// <summary>A genuine client; no account yet.</summary>
    Client = 1,
    Account = 2,

    /// <summary>Gets new tokens for an account.</summary>
    Refresh = 3,

    /// <summary>Allows one change of the display name.</summary>
    Rename = 4,

    /// <summary>Allows one change of a forgotten password.</summary>
    Reset = 5,
}

/// <summary>Random texts that prove something for a while. Only their hashes are kept.</summary>
[ServerPart]
internal sealed class Tokens(Store store, TimeProvider time)
{
    private static readonly Dictionary<TokenKind, TimeSpan> _lives = new()
    {
        [TokenKind.Client] = TimeSpan.FromHours(12),
        [TokenKind.Account] = TimeSpan.FromHours(24),
        [TokenKind.Refresh] = TimeSpan.FromDays(30),
        [TokenKind.Rename] = TimeSpan.FromHours(1),
        [TokenKind.Reset] = TimeSpan.FromHours(1),
    };

    private long Now => time.GetUtcNow().ToUnixTimeSeconds();

    public string Make(TokenKind kind, string? account = null)
    {
        string token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        store.Run("DELETE FROM tokens WHERE ends <= ?", Now);
        store.Run("INSERT INTO tokens (hash, kind, account, ends) VALUES (?, ?, ?, ?)", Hash(token), (int)kind, account, Now + (long)_lives[kind].TotalSeconds);
        return token;
    }

    public bool IsValid(TokenKind kind, string? token) =>
        store.First("SELECT 1 FROM tokens WHERE hash = ? AND kind = ? AND ends > ?", row => true, Hash(token), (int)kind, Now);

    /// <summary>Whose it is; none if it is unknown, of another kind or has run out.</summary>
    public string? AccountOf(TokenKind kind, string? token) =>
        store.First("SELECT account FROM tokens WHERE hash = ? AND kind = ? AND ends > ?", row => row.IsDBNull(0) ? null : row.GetString(0), Hash(token), (int)kind, Now);

    public void End(string token) => store.Run("DELETE FROM tokens WHERE hash = ?", Hash(token));

    /// <summary>Whoever got in with the old password is out.</summary>
    public void EndAll(string account) => store.Run("DELETE FROM tokens WHERE account = ?", account);

    private static string Hash(string? token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token ?? "")));
}
