using System.IO.Compression;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>
/// Converts texts for frames. There, '%' ends a field and NUL ends the frame, and neither can be escaped. So a percent sign is sent as
/// the wide percent sign, which looks the same, and NUL is left out.
/// </summary>
public static class XtText
{
    private static readonly JsonSerializerOptions _compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private const char Percent = '%';
    private const char WidePercent = '\uFF05';

    public static string ToField(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return "";
        return text.AsSpan().IndexOfAny(Percent, '\0') < 0 ? text : text.Replace(Percent, WidePercent).Replace("\0", "");
    }

    /// <summary>Returns the text as the player typed it.</summary>
    public static string FromField(string field) => field.Replace(WidePercent, Percent);

    /// <summary>Writes JSON as short as possible.</summary>
    public static string ToText(JsonNode? json) => json?.ToJsonString(_compact) ?? "null";

    /// <summary>Escapes percent signs, which JSON allows. Readers of JSON turn them back by themselves.</summary>
    public static string JsonToField(string json) => json.Replace("%", "\\u0025");

    /// <summary>Compresses a text with gzip, and writes the result in Base64.</summary>
    public static string Pack(string text)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            gzip.Write(Encoding.UTF8.GetBytes(text));
        return Convert.ToBase64String(packed.GetBuffer().AsSpan(0, (int)packed.Length));
    }

    /// <param name="limit">The most bytes that the text may unpack to. Without a limit, a short text could unpack to gigabytes.</param>
    /// <exception cref="FormatException">No Base64.</exception>
    /// <exception cref="InvalidDataException">No gzip, or too long.</exception>
    public static string Unpack(ReadOnlySpan<char> text, int limit = 64 << 20)
    {
        byte[] packed = new byte[text.Length / 4 * 3 + 3];
        if (!Convert.TryFromBase64Chars(text, packed, out int length))
            throw new FormatException("A compressed text is no Base64.");
        using var gzip = new GZipStream(new MemoryStream(packed, 0, length), CompressionMode.Decompress);
        using var unpacked = new MemoryStream();
        byte[] part = new byte[8192];
        while (gzip.Read(part) is > 0 and var read)
        {
            if (unpacked.Length + read > limit)
                throw new InvalidDataException($"A compressed text is longer than {limit} bytes.");
            unpacked.Write(part, 0, read);
        }
        return Encoding.UTF8.GetString(unpacked.GetBuffer(), 0, (int)unpacked.Length);
    }
}
