using System.Security.Cryptography;

/// <summary>
/// Encrypts texts with AES, and converts between bytes and hexadecimal digits. The login doesn't need it, because it uses tokens.
/// </summary>
[NotYetUsed("For texts that only the game's own programs may read. Nothing is stored that way yet.")]
public static class KxCrypto
{
    /// <summary>Makes the result the same each time. Every client contains this value, so it doesn't protect anything by itself.</summary>
    private const string FixedIv = "8f1d5ac3e07b42966d3c90b1f42ea758";

    /// <returns>The initialisation vector and the encrypted text, in Base64.</returns>
    public static string EncryptPassword(string inPassword, string inKey)
    {
        using var cipher = Aes.Create();
        cipher.Key = CreateEncryptionKeyBytesFromHashKey(inKey);
        return Convert.ToBase64String([.. cipher.IV, .. EncryptStringToBytes(inPassword, cipher)]);
    }

    /// <param name="encryptionKey">16, 24 or 32 bytes as hexadecimal digits.</param>
    public static string EncryptText(string plainText, string encryptionKey)
    {
        using var cipher = Aes.Create();
        cipher.Key = HexStringToByte(encryptionKey);
        cipher.IV = HexStringToByte(FixedIv);
        return Convert.ToBase64String(EncryptStringToBytes(plainText, cipher));
    }

    public static byte[] EncryptStringToBytes(string? plainText, SymmetricAlgorithm rijAlg)
    {
        ArgumentException.ThrowIfNullOrEmpty(plainText);
        return rijAlg.EncryptCbc(Encoding.UTF8.GetBytes(plainText), rijAlg.IV, PaddingMode.PKCS7);
    }

    public static string DecryptStringFromBytes(byte[]? cipherText, byte[]? Key, byte[]? IV)
    {
        Require(cipherText, nameof(cipherText));
        Require(Key, nameof(Key));
        Require(IV, nameof(IV));
        using var cipher = Aes.Create();
        cipher.Key = Key!;
        return Encoding.UTF8.GetString(cipher.DecryptCbc(cipherText!, IV!, PaddingMode.PKCS7));
    }

    private static void Require(byte[]? bytes, string name)
    {
        if (bytes is not { Length: > 0 })
            throw new ArgumentNullException(name);
    }

    public static byte[] CreateEncryptionKeyBytesFromHashKey(string hashKey) => SHA256.HashData(Encoding.UTF8.GetBytes(hashKey));

    public static string StringToHexString(string inInput) => ByteArrayToHexString(Encoding.UTF8.GetBytes(inInput));

    /// <summary>Converts hexadecimal digits into bytes. Ignores the last digit if their number is odd.</summary>
    /// <exception cref="FormatException">The text contains other characters.</exception>
    public static byte[] HexStringToByte(string hexString) => Convert.FromHexString(hexString.AsSpan(0, hexString.Length / 2 * 2));

    public static string ByteArrayToHexString(byte[] ba) => Convert.ToHexStringLower(ba);
}
