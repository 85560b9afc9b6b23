using System.Security.Cryptography;

namespace Tamsel.Protocol;

/// <summary>Names a version of a file: the client tells by it whether what it has is current, and whether what it got is whole.</summary>
public static class ContentHash
{
    public const int Length = 32;

    public static string Of(Stream content) => Short(SHA256.HashData(content));

    public static string Of(ReadOnlySpan<byte> content) => Short(SHA256.HashData(content));

    public static string OfFile(string path)
    {
        using var file = File.OpenRead(path);
        return Of(file);
    }

    private static string Short(byte[] hash) => Convert.ToHexStringLower(hash.AsSpan(0, Length / 2));

    /// <summary>It may stand in a file's name: hashes come from the server, and names must not lead to other folders.</summary>
    public static bool IsSafe(string hash) =>
        hash.Length is > 0 and <= 128 && hash.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_');
}
