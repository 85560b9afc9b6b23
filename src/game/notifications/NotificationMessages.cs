/// <summary>There is something to tell the player.</summary>
public class NotificationSentMessage(Notification notification) : Message
{
    public readonly Notification notification = notification;
}

/// <summary>The player has seen all that the log holds.</summary>
public class NotificationsReadMessage : Message;

/// <summary>News has come down from the upper edge.</summary>
public class SystemNotificationShownMessage : Message;

/// <summary>It has gone up again.</summary>
public class SystemNotificationClosedMessage : Message;
