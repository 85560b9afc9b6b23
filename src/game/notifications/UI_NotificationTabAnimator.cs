/// <summary>Moves its object down while a notification is at the top of the screen.</summary>
public class UI_NotificationTabAnimator : BehaviourBase
{
    private const float Seconds = 0.25f, Down = -45;

    protected override void OnStart()
    {
        CoreMessageManager.AddListener<SystemNotificationShownMessage>(OnShown);
        CoreMessageManager.AddListener<SystemNotificationClosedMessage>(OnClosed);
        if (CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().OrNull() is { IsShowing: true })
            Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = Down };
    }

    protected override void OnDestroy()
    {
        CoreMessageManager.RemoveListener<SystemNotificationShownMessage>(OnShown);
        CoreMessageManager.RemoveListener<SystemNotificationClosedMessage>(OnClosed);
    }

    private void OnShown(SystemNotificationShownMessage message) => Rect.TweenAnchoredY(Down, Seconds);
    private void OnClosed(SystemNotificationClosedMessage message) => Rect.TweenAnchoredY(0, Seconds);
}
