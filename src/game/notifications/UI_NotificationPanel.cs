using Kx.Waiters;

/// <summary>The page with the log. While it is open, all notifications count as read, also new ones.</summary>
public class UI_NotificationPanel : BehaviourBase
{
    /// <summary>How long the list needs to show new rows as unread.</summary>
    private const int FramesToShow = 5;

    protected override void OnStart() => this.Listen<NotificationSentMessage>(_ => MarkAsRead());

    protected override void OnEnable() => MarkAsRead();

    protected override void OnDisable() => WaitController.CancelWaitersWithID(this);

    private void MarkAsRead()
    {
        if (SceneObject.Active)
            WaitController.DoAfterFrames(FramesToShow, static () => NotificationManager.instance.OrNull()?.MarkAllAsRead()).SetID(this);
    }
}
