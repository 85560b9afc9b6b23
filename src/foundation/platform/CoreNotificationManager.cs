/// <summary>Notifications that the system shows while the game is closed.</summary>
public class CoreNotificationManager : CoreManagerBase<CoreNotificationManager>
{
    /// <summary>Takes back what was planned and plans anew.</summary>
    public virtual void ClearAndScheduleAllLocalNotifications() { }
}
