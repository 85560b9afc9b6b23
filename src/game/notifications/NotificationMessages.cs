/// <summary>Sent when there is a new notification.</summary>
public class NotificationSentMessage(Notification notification) : Message
{
    public readonly Notification notification = notification;
}

/// <summary>Sent when the player has read all notifications in the log.</summary>
public class NotificationsReadMessage : Message;

/// <summary>Sent when a notification of the system appears at the top of the screen.</summary>
public class SystemNotificationShownMessage : Message;

/// <summary>Sent when the notification at the top of the screen has disappeared.</summary>
public class SystemNotificationClosedMessage : Message;
