/// <summary>Methods that set one property of a notification and return it, so that calls can be chained.</summary>
public static class NotificationExtensions
{
    public static Notification SetMessageTextByDefId(this Notification it, string inMessageDefId) =>
        it.SetMessageText(LocalizationChartData.GetDefWithDefID(inMessageDefId)?.localizedString ?? "Missing");

    public static Notification SetMessageText(this Notification it, string? inMessageText) => it.With(n => n.messageText = inMessageText);
    public static Notification SetIsLogged(this Notification it) => it.With(n => n.isLogged = true);
    public static Notification SetQuantity(this Notification it, int inQuantity) => it.With(n => n.quantity = inQuantity);
    public static Notification SetTopic(this Notification it, string? topic) => it.With(n => n.topic = topic);

    /// <summary>For what only repeats what the player has just done and seen. Neither the bell nor the log shows it as new.</summary>
    public static Notification SetIsOwnStep(this Notification it) => it.With(static n => n.MarkAsRead());

    public static Notification SetUserInfo(this Notification it, UserInfo? inUserInfo) => it.With(n => n.userInfo = inUserInfo);
    [NotYetUsed("The notifications so far only need the other values.")]
    public static Notification SetBaseDef(this Notification it, BaseDef? inDef) => it.With(n => n.baseDef = inDef);
    [NotYetUsed("The notifications so far only need the other values.")]
    public static Notification SetImageDefId(this Notification it, string? inImageDefId) => it.With(n => n.imageDefId = inImageDefId);
    public static Notification SetNotificationGroup(this Notification it, NotificationGroup inGroup) => it.With(n => n.notificationGroup = inGroup);
    public static Notification SetNotificationType(this Notification it, NotificationType inType) => it.With(n => n.notificationType = inType);

    private static Notification With(this Notification it, Action<Notification> change)
    {
        change(it);
        return it;
    }
}
