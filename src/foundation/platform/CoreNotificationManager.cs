/// <summary>Notifications that the operating system shows while the game is closed. Not built yet.</summary>
public class CoreNotificationManager : CoreManagerBase<CoreNotificationManager>
{
    /// <summary>Cancels all planned notifications and plans them again.</summary>
    public virtual void ClearAndScheduleAllLocalNotifications() { }
}
