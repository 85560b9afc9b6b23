using System.Buffers.Text;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

/// <summary>
/// Proves for a short time that a player may log in to the sound of calls, or take part in one call. The player's client signs it with a
/// key that the server has given to this player only.
/// </summary>
public static class VoiceToken
{
    private const char Separator = '|';

    /// <param name="key">The player's key.</param>
    /// <param name="issuer">Names the environment of the servers.</param>
    /// <param name="player">The player's id.</param>
    /// <param name="channel">The name of the call; empty for the login.</param>
    /// <param name="ends">When the token ends.</param>
    public static string Write(string key, string issuer, string player, string channel, DateTimeOffset ends)
    {
        string content = string.Join(Separator, issuer, player, channel, ends.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture));
        return content + Separator + Sign(key, content);
    }

    private static string Sign(string key, string content) =>
        Base64Url.EncodeToString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(content)));

    /// <summary>The id of the player whom the token names. It is not proved yet.</summary>
    public static string PlayerOf(string token) => token.Split(Separator) is [_, var player, ..] ? player : "";

    public static bool IsValid(string token, string key, string player, string channel, DateTimeOffset now)
    {
        int end = token.LastIndexOf(Separator);
        return end > 0 && key.Length > 0 && token.Split(Separator) is [_, var ofPlayer, var ofChannel, var ends, var signature]
            && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(Sign(key, token[..end])))
            && ofPlayer == player && ofChannel == channel
            && long.TryParse(ends, CultureInfo.InvariantCulture, out long last) && now.ToUnixTimeSeconds() <= last;
    }
}
