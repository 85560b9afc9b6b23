using Kx.Waiters;

/// <summary>The page of the log. While it is open, notifications count as read, also those that arrive then.</summary>
public class UI_NotificationPanel : BehaviourBase
{
    /// <summary>The list needs this long to show new rows as unread.</summary>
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
