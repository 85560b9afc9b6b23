/// <summary>Shows what the player has just found, in short lines that disappear after a while.</summary>
public class UI_Window_GameplayNotifications : UI_Window
{
    /// <summary>On narrower screens, windows reach over the place that the notifications have in the world.</summary>
    private const float NarrowBelow = 1600;

    [Authored] private int _maxShownNotifications = 3;
    [Authored] private float _notificationDisplayTime = 1;
    [Authored] private UI_GameplayNotificationItem _notificationAlertItemTemplate;
    [Authored] private LazyLayoutGroup _layout;

    /// <summary>Where the notifications are while a window covers the HUD: away from the window's tabs and buttons.</summary>
    [Authored] private Rect _placeInWindows;
    /// <summary>
    /// The authored place of the layout, kept because Place overwrites it.
    /// </summary>
    private RectPlace _placeInWorld;

    /// <summary>In the world, the notifications move out of the way of the chat.</summary>
    [Authored] private HudObstacles _obstacles;

    /// <summary>
    /// Notifications that found no free line, oldest first. They are shown when a line has gone.
    /// </summary>
    private readonly List<Notification> _notificationQueue = [];
    private readonly List<UI_GameplayNotificationItem> _shownNotifications = [];
    /// <summary>
    /// Seconds left for each shown line. Its keys must match _shownNotifications, because MUpdate
    /// looks up each shown line without checking.
    /// </summary>
    private readonly Dictionary<UI_GameplayNotificationItem, float> _notificationTimers = [];

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_GameplayNotifications>(static window => window.Setup());
    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_GameplayNotifications>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_GameplayNotifications>();

    /// <summary>
    /// The listener is static, so it also works while the window isn't loaded. Tell then loads the
    /// window if it can.
    /// </summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<NotificationSentMessage>(OnNotificationSent);

    private static void OnNotificationSent(NotificationSentMessage message)
    {
        if (message.notification.notificationGroup == NotificationGroup.Gameplay)
            NotificationViews.Tell<UI_Window_GameplayNotifications>(window => window.AddNotification(message.notification));
    }

    public void Setup() { }

    protected override void MAwake()
    {
        base.MAwake();
        // Must be read before the first Place, which may already move the layout.
        _placeInWorld = _layout.Rect.Place;
        this.Listen<WindowOpenCompleteMessage>(_ => Place());
        this.Listen<HideHUDCommand>(_ => Place());
        // Hides the lines during a film. MUpdate stops their timers for the same time, so none
        // runs out unseen.
        this.Listen<PhotoFilmMessage>(_ => canvas.OrNull()?.Enabled = !NotificationViews.IsInFilm);
    }

    private void Place()
    {
        // A hidden HUD is enough at any width. Otherwise the screen must be narrower than 1600 and
        // the focused window must hold the input, so a width of exactly 1600 keeps the place in
        // the world.
        bool isInWindow = HideHUDCommand.Hidden
            || Rect.Area.Width < NarrowBelow && CoreWindowManager.GetFocusedWindow() is UI_Window { IsHoldingInput: true };
        _layout.Rect.Place = isInWindow ? _placeInWindows.Place : _placeInWorld;
        _layout.childAlignment = isInWindow ? Alignment.BottomLeft : Alignment.TopLeft;
        // The place has just been set back to the authored one, so the shift starts from there and
        // doesn't add up over several calls.
        if (!isInWindow)
            _layout.Rect.AnchoredPosition += _obstacles.WayOut(Rect, Rect.AreaOf(_layout.Rect));
    }

    /// <summary>Adds a notification. If there is already one about the same thing, only its number grows.</summary>
    public void AddNotification(Notification inNotification)
    {
        // Waiting notifications are checked first. A match takes over the number, so 2 waiting and
        // 3 new become one line with 5. The sum is written into the waiting notification itself.
        if (_notificationQueue.Find(waiting => waiting.baseDef == inNotification.baseDef && SaysTheSame(waiting, inNotification)) is { } queued)
        {
            queued.quantity += inNotification.quantity;
            return;
        }
        if (_shownNotifications.Find(toast => SaysTheSame(toast.Notification, inNotification)).OrNull() is { } shown)
        {
            // The full display time starts again, so that the player can read the new number.
            _notificationTimers[shown] = _notificationDisplayTime;
            shown.Notification.quantity += inNotification.quantity;
            shown.RefreshText(inAnimate: true);
            return;
        }
        if (_shownNotifications.Count < _maxShownNotifications)
            ShowNotification(inNotification);
        else
            _notificationQueue.Add(inNotification);
    }

    private static bool SaysTheSame(Notification a, Notification b) => a.messageText == b.messageText && a.imageDefId == b.imageDefId;

    public void ShowNotification(Notification inNotification)
    {
        // The first line after a pause looks for the place anew, since obstacles may have moved.
        // Further lines join the group where it stands.
        if (_shownNotifications.Count == 0)
            Place();
        var toast = _notificationAlertItemTemplate.SceneObject.Copy(_layout.SceneObject, active: true).Get<UI_GameplayNotificationItem>()!;
        toast.Setup(inNotification, this);
        _layout.AddChild(toast.Rect);
        _layout.SetDirty();
        toast.Show();
        _shownNotifications.Add(toast);
        // From here on MUpdate counts the line down, including the time it takes to slide in.
        _notificationTimers[toast] = _notificationDisplayTime;
    }

    public void ShowNextNotification()
    {
        if (_notificationQueue.Count == 0)
            return;
        var next = _notificationQueue[0];
        _notificationQueue.RemoveAt(0);
        ShowNotification(next);
    }

    /// <summary>
    /// Takes the line out of the list and the timers at once, but out of the layout only after the
    /// fade. While it fades, it no longer counts towards the maximum, and an equal notification
    /// gets a line of its own.
    /// </summary>
    public void RemoveNotification(UI_GameplayNotificationItem inNotification)
    {
        _shownNotifications.Remove(inNotification);
        _notificationTimers.Remove(inNotification);
        inNotification.Hide(() =>
        {
            // The window may have been destroyed during the fade, and its layout with it.
            if (!this.Exists())
                return;
            _layout.RemoveChild(inNotification.Rect);
            _layout.SetDirty();
            inNotification.SceneObject.Destroy();
            // Another notification may have taken the place in the meantime.
            if (_shownNotifications.Count < _maxShownNotifications)
                ShowNextNotification();
        });
    }

    protected override void MUpdate()
    {
        // The index grows only if the line stays. If the line at 0 is removed, the next one moves
        // to 0 and must be checked in the same pass. During a film the loop doesn't run, so the
        // timers stand still.
        for (int i = 0; i < _shownNotifications.Count && !NotificationViews.IsInFilm;)
        {
            var toast = _shownNotifications[i];
            if ((_notificationTimers[toast] -= Clock.DeltaTime) <= 0)
                RemoveNotification(toast);
            else
                i++;
        }
        base.MUpdate();
    }
}
