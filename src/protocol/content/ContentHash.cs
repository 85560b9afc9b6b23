using System.Security.Cryptography;

namespace Tamsel.Protocol;

/// <summary>The hash of a file's content. With it, a client finds out whether its copy is current and complete.</summary>
public static class ContentHash
{
    public const int Length = 32;

    public static string Of(Stream content) => Short(SHA256.HashData(content));

    public static string OfFile(string path)
    {
        using var file = File.OpenRead(path);
        return Of(file);
    }

    private static string Short(byte[] hash) => Convert.ToHexStringLower(hash.AsSpan(0, Length / 2));

    /// <summary>True if the hash can be part of a file name. Hashes come from the server, and no name may lead to another folder.</summary>
    public static bool IsSafe(string hash) =>
        hash.Length is > 0 and <= 128 && hash.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_');
}
