public enum NotificationGroup { Gameplay = 0, System = 1, Critical = 2 }

public enum NotificationType { General = 0, Pickup = 1 }

/// <summary>A short message to the player about something that has just happened.</summary>
public class Notification
{
    private const string UserPlaceholder = "{0}";
    private const string UserFormat = "<color=#FCFF76><b>{0}</b></color>{1}";

    public NotificationGroup notificationGroup;
    public NotificationType notificationType;

    /// <summary>Keeps the notification in the log.</summary>
    public bool isLogged;

    /// <summary>The definition of the thing that the notification is about. Gives the name and picture if there are no others.</summary>
    public BaseDef? baseDef;
    public readonly DateTime timeStamp = CoreDateUtils.Now;

    /// <summary>The text. "{0}" at the start stands for the name of <see cref="userInfo"/>.</summary>
    public string? messageText;
    public UserInfo? userInfo;
    public string? imageDefId;
    public int? quantity;

    /// <summary>What the notification is about, if only the latest news of it matters, such as a count. Null for all others.</summary>
    public string? topic;

    public Notification(BaseDef? inDef) => baseDef = inDef;

    public Notification(string? inMessageText, string? inImageDefId) => (messageText, imageDefId) = (inMessageText, inImageDefId);

    public bool IsUnread { get; private set; } = true;

    /// <summary>Whether the picture comes from the definition.</summary>
    public bool HasRawImage => baseDef is not null && (baseDef.HasComponent<Icon2DDefComponent>() || baseDef.HasComponent<Icon3DDefComponent>());

    /// <summary>Whether the notification has its own picture.</summary>
    public bool HasImage => !HasRawImage && !string.IsNullOrEmpty(imageDefId);

    public string Text
    {
        get
        {
            if (string.IsNullOrEmpty(messageText))
                return baseDef?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "???";
            if (userInfo is null)
                return messageText;
            string said = messageText.StartsWith(UserPlaceholder, StringComparison.Ordinal) ? messageText[UserPlaceholder.Length..] : messageText;
            return string.Format(UserFormat, Markup.Literal(userInfo.Name), said);
        }
    }

    public void MarkAsRead() => IsUnread = false;

    /// <summary>The time of the notification. The format depends on how long ago it was.</summary>
    public string GetTimeStampUIString() => Services.Chat.ChatEntry.TimeStampUIString(timeStamp);
}
