using Kx.Waiters;

/// <summary>Whoever sees it has read everything.</summary>
public class UI_NotificationPanel : BehaviourBase
{
    /// <summary>Until the list below it has shown what is new.</summary>
    private const int FramesToShow = 5;

    protected override void OnEnable() => WaitController.DoAfterFrames(FramesToShow, static () => NotificationManager.instance.OrNull()?.MarkAllAsRead()).SetID(this);

    protected override void OnDisable() => WaitController.CancelWaitersWithID(this);
}
