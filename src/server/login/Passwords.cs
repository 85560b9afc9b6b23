using System.Globalization;
using System.Security.Cryptography;

namespace Tamsel.Server;

/// <summary>
/// Hashes passwords, as "rounds:salt:hash". One hash keeps a core busy for a tenth of a second, so a few threads of their own do it:
/// many logins at once must not hold up the game.
/// </summary>
[ServerPart]
internal sealed class Passwords(ServerOptions options) : IDisposable
{
    private const int SaltLength = 16, HashLength = 32;

    private readonly SemaphoreSlim _free = new(Math.Max(1, Environment.ProcessorCount / 4));

    /// <summary>
    /// A hash that fits no password. It is checked for addresses without an account, so that the time doesn't tell whether an account exists.
    /// </summary>
    private readonly string _dummy =
        $"{options.PasswordRounds}:{Convert.ToBase64String(new byte[SaltLength])}:{Convert.ToBase64String(new byte[HashLength])}";

    public Task<string> Hash(string password, CancellationToken cancel) => OnOwnThread(() => HashHere(password), cancel);

    /// <summary>Hashes on the calling thread. Only for the server's start, when nobody plays yet.</summary>
    public string HashHere(string password)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(SaltLength);
        return $"{options.PasswordRounds}:{Convert.ToBase64String(salt)}:{Convert.ToBase64String(Derive(password, salt, options.PasswordRounds))}";
    }

    /// <param name="hash">The stored hash; null if there is no such account.</param>
    public Task<bool> Fits(string password, string? hash, CancellationToken cancel) => OnOwnThread(() => FitsHere(password, hash ?? _dummy), cancel);

    /// <summary>Like <see cref="Fits"/>, on the calling thread. Only for the server's start.</summary>
    public static bool FitsHere(string password, string hash) => hash.Split(':') is [var rounds, var salt, var expected]
        && CryptographicOperations.FixedTimeEquals(
            Derive(password, Convert.FromBase64String(salt), int.Parse(rounds, CultureInfo.InvariantCulture)), Convert.FromBase64String(expected));

    private async Task<T> OnOwnThread<T>(Func<T> work, CancellationToken cancel)
    {
        await _free.WaitAsync(cancel);
        try
        {
            return await Task.Factory.StartNew(work, cancel, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        }
        finally
        {
            _free.Release();
        }
    }

    private static byte[] Derive(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA256, HashLength);

    public void Dispose() => _free.Dispose();
}
