using Kx.Waiters;

/// <summary>What the player is told in passing. It keeps the log; windows show the rest.</summary>
public class NotificationManager : SingletonManagerBase<NotificationManager>
{
    [Runtime] public List<Notification> loggedNotifications = [];

    public override void Init()
    {
        base.Init();
        // It is there before there is anything to show.
        WaitController.DoAfter(static () => WindowManager.instance.Exists() && Core.Loaded, static () =>
        {
            // Nobody has asked for it: the player goes on meanwhile.
            if (CoreWindowManager.HasBundle(nameof(UI_Window_GameplayNotifications)) && CoreWindowManager.coreInstance.OrNull() is { } windows)
                windows.StartRoutine(windows.LoadBundledWindow<UI_Window_GameplayNotifications>(nameof(UI_Window_GameplayNotifications), static window => window.OrNull()?.Open(false, true)));
        }).SetID(this);
    }

    public override void Deinit()
    {
        WaitController.CancelWaitersWithID(this);
        base.Deinit();
    }

    public void AddNotification(Notification inNotification)
    {
        // Nothing from outside comes between a new player and the first steps.
        if (inNotification.notificationGroup == NotificationGroup.System && RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.TUTORIAL)
            return;
        if (inNotification.isLogged)
            loggedNotifications.Add(inNotification);
        CoreMessageManager.SendMessage(new NotificationSentMessage(inNotification));
    }

    public void AddGameplayNotification(Notification inNotification) => AddNotification(inNotification.SetNotificationGroup(NotificationGroup.Gameplay));
    public void AddSystemNotification(Notification inNotification) => AddNotification(inNotification.SetNotificationGroup(NotificationGroup.System));
    public void AddCriticalNotification(Notification inNotification) => AddNotification(inNotification.SetNotificationGroup(NotificationGroup.Critical));

    public int GetUnreadNotificationCount() => loggedNotifications.Count(static notification => notification.IsUnread);

    public void MarkAllAsRead()
    {
        foreach (var notification in loggedNotifications)
            notification.MarkAsRead();
        CoreMessageManager.SendMessage(new NotificationsReadMessage());
    }
}
