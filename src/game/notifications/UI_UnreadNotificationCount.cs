/// <summary>Shows the number of unread notifications on a button.</summary>
public class UI_UnreadNotificationCount : BehaviourBase
{
    private const int Many = 100;

    [Authored] private KxTextLabel? _unreadCountText;
    [Authored] private bool _includeSystemNotifications = true;

    /// <summary>Also counts finished quests that the player hasn't seen in the quest log.</summary>
    [Authored] private bool _includeLinearQuestAlerts = true;

    /// <summary>
    /// Starts at -1 so that the first Count differs even from 0. It then writes the text and hides
    /// the button if nothing is unread.
    /// </summary>
    private int _unreadCount = -1;

    protected override void OnStart()
    {
        if (_includeSystemNotifications)
        {
            this.Listen<NotificationSentMessage>(OnSent);
            this.Listen<NotificationsReadMessage>(OnRead);
        }
        if (_includeLinearQuestAlerts)
            this.Listen<LinearQuestAlertsUpdatedMessage>(_ => Count());
        Count();
    }

    private void OnSent(NotificationSentMessage message) => Count();
    private void OnRead(NotificationsReadMessage message) => Count();

    /// <summary>
    /// Asks the managers for the totals each time instead of adding one per message, so repeated
    /// messages can't distort the number. A missing manager counts as 0.
    /// </summary>
    private void Count()
    {
        int count = _includeSystemNotifications ? NotificationManager.instance.OrNull()?.GetUnreadNotificationCount() ?? 0 : 0;
        if (_includeLinearQuestAlerts)
            count += QuestManager.instance.OrNull()?.LinearQuestAlerts ?? 0;
        // Many messages leave the total as it was, and then text and object stay untouched.
        if (count == _unreadCount)
            return;
        _unreadCount = count;
        // 99 and everything above it are shown as "+99", which keeps the text at three characters.
        if (_unreadCountText.Exists())
            _unreadCountText.Text = count < Many ? $"+{count}" : "+99";
        SceneObject.SetActive(count > 0);
    }
}
