/// <summary>Moves its object down while a notification is at the top of the screen.</summary>
public class UI_NotificationTabAnimator : BehaviourBase
{
    private const float Seconds = 0.25f, Down = -45;

    protected override void OnStart()
    {
        this.Listen<SystemNotificationShownMessage>(OnShown);
        this.Listen<SystemNotificationClosedMessage>(OnClosed);
        if (CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().OrNull() is { IsShowing: true })
            Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = Down };
    }

    private void OnShown(SystemNotificationShownMessage message) => Rect.TweenAnchoredY(Down, Seconds);
    private void OnClosed(SystemNotificationClosedMessage message) => Rect.TweenAnchoredY(0, Seconds);
}
