using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>What two clients tell each other before a voice call.</summary>
public enum EChatMessage
{
    NONE = 0,
    INVITE = 1,

    /// <summary>The invited player is joining.</summary>
    ACCEPTED = 2,
    DECLINED = 3,
    ALREADYINGROUP = 4,

    /// <summary>The invited player has said yes. Is there still room?</summary>
    CANJOIN = 5,
    CANJOINYES = 6,
    CANJOINNO_CHANNELCLOSED = 7,
    CANJOINNO_FULLGROUP = 8,
    PRIVACYDISABLED = 9,
    PRIVACYFOLLOWERS = 10,
}

/// <summary>One step on the way to a voice call. It travels as the text of a <see cref="DirectGenericMessageRequest"/>.</summary>
/// <param name="UUID">The player who gets the message.</param>
/// <param name="DisplayName">The name of the player who sends it.</param>
/// <param name="Channel">The call.</param>
/// <param name="Message">The step of the invitation that this message stands for.</param>
public sealed record TempChatMessage(string UUID, string DisplayName, string Channel, EChatMessage Message)
{
    public string Write() => XtText.ToText(new JsonObject
    {
        ["uuid"] = UUID, ["displayName"] = DisplayName, ["channel"] = Channel, ["message"] = (int)Message,
    });

    /// <summary>Returns null if the text is something else.</summary>
    public static TempChatMessage? Read(string text)
    {
        try
        {
            return JsonNode.Parse(text) is JsonObject data
                ? new TempChatMessage((string?)data["uuid"] ?? "", (string?)data["displayName"] ?? "", (string?)data["channel"] ?? "",
                    (EChatMessage)((int?)data["message"] ?? 0))
                : null;
        }
        catch (Exception problem) when (problem is JsonException or InvalidOperationException or FormatException or ArgumentException)
        {
            return null;
        }
    }
}
