using Kx.Waiters;

/// <summary>Sends notifications to the windows that show them, and keeps the log.</summary>
public class NotificationManager : SingletonManagerBase<NotificationManager>
{
    private readonly List<Notification> _log = [];

    public IReadOnlyList<Notification> loggedNotifications => _log;

    public override void Init()
    {
        base.Init();
        // The window for notifications of the gameplay loads early, so that it is ready for the first one.
        WaitController.DoAfter(static () => WindowManager.instance.Exists() && Core.Loaded, static () =>
        {
            string id = nameof(UI_Window_GameplayNotifications);
            if (!CoreWindowManager.HasBundle(id) || CoreWindowManager.coreInstance.OrNull() is not { } windows)
                return;
            // This doesn't block the player's input, unlike CoreWindowManager.OpenWindow.
            windows.StartRoutine(windows.LoadBundledWindow<UI_Window_GameplayNotifications>(id, static window => window.OrNull()?.Open(false, true)));
        }).SetID(this);
    }

    public override void Deinit()
    {
        WaitController.CancelWaitersWithID(this);
        base.Deinit();
    }

    public void AddNotification(Notification inNotification)
    {
        // Notifications of the system would disturb new players in the tutorial.
        bool isTutorial = RoomManager.instance.OrFail().CurrentLevelDef?.levelType == ELevelType.TUTORIAL;
        if (isTutorial && inNotification.notificationGroup == NotificationGroup.System)
            return;
        if (inNotification.isLogged)
        {
            // "2 of 3" is of no use once there is a "3 of 3".
            _log.RemoveAll(known => known.topic is not null && known.topic == inNotification.topic);
            _log.Add(inNotification);
        }
        CoreMessageManager.SendMessage(new NotificationSentMessage(inNotification));
    }

    public void AddGameplayNotification(Notification inNotification) =>
        AddNotification(inNotification.SetNotificationGroup(NotificationGroup.Gameplay));

    public void AddSystemNotification(Notification inNotification) =>
        AddNotification(inNotification.SetNotificationGroup(NotificationGroup.System));

    [NotYetUsed("For news that nobody may miss. Use CoreWindowManager.QueueOkWindow.")]
    public void AddCriticalNotification(Notification inNotification) =>
        AddNotification(inNotification.SetNotificationGroup(NotificationGroup.Critical));

    /// <param name="inCompletedLevel">A level that the player has passed.</param>
    /// <param name="inCurLevel">The level that the player has now.</param>
    public void AddLevelUpNotification(XPUpdateServerMessage.CompletedLevel inCompletedLevel, IPlayerLevel inCurLevel)
    {
        bool isLast = inCompletedLevel.level == inCurLevel.LevelNumber;
        string text = LocalizationChartData.Format(isLast ? LocalizationDefDefines.XP_LEVELCOMPLETED : LocalizationDefDefines.XP_LEVELREACHED,
            isLast ? inCompletedLevel.level : inCompletedLevel.level + 1);
        var reward = inCompletedLevel.reward is { } given ? BaseDef.GetDef($"{given.rewardItemDefId}") : null;
        AddSystemNotification(new Notification(reward).SetMessageText(text).SetIsLogged().SetIsOwnStep());
    }

    /// <summary>The number on the bell.</summary>
    public int GetUnreadNotificationCount() => _log.Count(static notification => notification.IsUnread);

    public void MarkAllAsRead()
    {
        foreach (var notification in _log)
            notification.MarkAsRead();
        CoreMessageManager.SendMessage(new NotificationsReadMessage());
    }
}
