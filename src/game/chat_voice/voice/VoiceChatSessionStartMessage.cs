/*
 * Reads the token key from the answer to session.start; without one, it is empty.
 */
using System.Text.Json.Nodes;

[RoutedMessage("session.start")]
public class VoiceChatSessionStartMessage(JsonObject data) : PersistentServiceAuthResponse(data)
{
    /// <summary>See <see cref="VoiceInfo.tokenKey"/>.</summary>
    public readonly string TokenKey = data.TextOrNone("token_key") ?? "";
}
