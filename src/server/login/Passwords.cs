using System.Security.Cryptography;

namespace Tamsel.Server;

/// <summary>Passwords as they are stored: "rounds:salt:hash".</summary>
internal static class Passwords
{
    private const int SaltLength = 16;
    private const int HashLength = 32;

    public static string Hash(string password, int rounds)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(SaltLength);
        return $"{rounds}:{Convert.ToBase64String(salt)}:{Convert.ToBase64String(Derive(password, salt, rounds))}";
    }

    public static bool Fits(string password, string stored) => stored.Split(':') is [var rounds, var salt, var hash]
        && CryptographicOperations.FixedTimeEquals(Derive(password, Convert.FromBase64String(salt), int.Parse(rounds)), Convert.FromBase64String(hash));

    private static byte[] Derive(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA256, HashLength);
}
