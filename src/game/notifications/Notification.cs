public enum NotificationGroup { Gameplay = 0, System = 1, Critical = 2 }

public enum NotificationType { General = 0, Pickup = 1 }

/// <summary>One short message about what has just happened. The log and whatever shows it share it.</summary>
public class Notification
{
    private const string UserPlaceholder = "{0}";
    private const string UserFormat = "<color=#FCFF76><b>{0}</b></color>{1}";

    public NotificationGroup notificationGroup;
    public NotificationType notificationType;

    /// <summary>Stays in the log.</summary>
    public bool isLogged;

    /// <summary>What it is about: it gives the name and the picture where there are no others.</summary>
    public BaseDef? baseDef;
    public readonly DateTime timeStamp = CoreDateUtils.Now;

    /// <summary>May begin with "{0}" for the name of <see cref="userInfo"/>.</summary>
    public string? messageText;
    public UserInfo? userInfo;
    public string? imageDefId;
    public int? quantity;

    public Notification(BaseDef? inDef) => baseDef = inDef;

    public Notification(string? inMessageText, string? inImageDefId) => (messageText, imageDefId) = (inMessageText, inImageDefId);

    public bool IsUnread { get; private set; } = true;

    /// <summary>Its picture is that of its def.</summary>
    public bool HasRawImage => baseDef is not null && (baseDef.HasComponent<Icon2DDefComponent>() || baseDef.HasComponent<Icon3DDefComponent>());

    /// <summary>It has a picture of its own.</summary>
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

    /// <summary>When it was, as short as its age allows.</summary>
    public string GetTimeStampUIString() => Services.Chat.ChatEntry.TimeStampUIString(timeStamp);
}
