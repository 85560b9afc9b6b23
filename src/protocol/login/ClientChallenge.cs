using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Modes;
using Org.BouncyCastle.Crypto.Paddings;
using Org.BouncyCastle.Crypto.Parameters;

namespace Tamsel.Protocol;

/// <summary>How a client proves that it knows the client key: it answers a challenge, and the server computes the same.</summary>
public static class ClientChallenge
{
    public const int IvLength = 32;

    private const int KeyLength = 32;
    private const int Rounds = 1000;

    /// <param name="time">The date is part of the secret. The next day begins one minute before midnight (UTC).</param>
    /// <exception cref="ArgumentException">The initialisation vector is not 32 bytes long.</exception>
    public static string Answer(string challenge, string iv, string clientKey, DateTimeOffset time)
    {
        byte[] start = Encoding.UTF8.GetBytes(iv);
        if (start.Length != IvLength)
            throw new ArgumentException($"An initialisation vector has {IvLength} bytes, not {start.Length}.", nameof(iv));
        byte[] secret = Encoding.UTF8.GetBytes(SharedSecret(clientKey, time));
        byte[] key = Rfc2898DeriveBytes.Pbkdf2(secret, Encoding.UTF8.GetBytes(clientKey), Rounds, HashAlgorithmName.SHA1, KeyLength);
        try
        {
            byte[] hidden = Encrypt(Encoding.UTF8.GetBytes(challenge), key, start);
            byte[] all = new byte[sizeof(int) + start.Length + hidden.Length];
            BinaryPrimitives.WriteInt32LittleEndian(all, start.Length);
            start.CopyTo(all, sizeof(int));
            hidden.CopyTo(all, sizeof(int) + start.Length);
            return Convert.ToHexString(MD5.HashData(Encoding.ASCII.GetBytes(Convert.ToBase64String(all))));
        }
        finally
        {
            CryptographicOperations.ZeroMemory(key);
            CryptographicOperations.ZeroMemory(secret);
        }
    }

    public static string SharedSecret(string clientKey, DateTimeOffset time)
    {
        string date = time.UtcDateTime.AddMinutes(1).ToString("MM/dd/yyyy", CultureInfo.InvariantCulture);
        return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(date + clientKey)));
    }

    /// <summary>Blocks of 256 bits: this is not AES, whose blocks have 128.</summary>
    private static byte[] Encrypt(byte[] text, byte[] key, byte[] iv)
    {
        var cipher = new PaddedBufferedBlockCipher(new CbcBlockCipher(new RijndaelEngine(256)), new Pkcs7Padding());
        cipher.Init(true, new ParametersWithIV(new KeyParameter(key), iv));
        return cipher.DoFinal(text);
    }
}
