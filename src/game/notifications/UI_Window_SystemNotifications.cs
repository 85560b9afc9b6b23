/// <summary>
/// Shows news about friends and the game at the top of the screen, one after the other. A click on a notification opens the log.
/// </summary>
public class UI_Window_SystemNotifications : UI_Window, IDrag
{
    private const float SlideSeconds = 0.25f, FadeSeconds = 0.1f, SlideDistance = 50;

    [Authored] private float _notificationDisplayTime = 1;

    /// <summary>Players who drag upwards faster than this close the notification.</summary>
    [Authored] private float _dismissalDragThreshold = 10;
    [Authored] private AlphaGroup _everything;
    [Authored] private Rect _panelTransform;
    [Authored] private AlphaGroup _contentCanvasGroup;
    [Authored] private SceneObject _iconGroup;
    [Authored] private KxImage _iconImage;
    [Authored] private TexturePicture _iconRawImage;
    [Authored] private KxTextLabel _messageText;
    [Authored] private UI_OnlineStatus _onlineStatus;

    private readonly List<Notification> _notificationQueue = [];
    private Notification? _notification;
    private float _notificationTimer;

    /// <summary>Set while a notification disappears. Only after that, the window chooses the next one.</summary>
    private bool _isChanging;
    private bool _takesRoom;

    /// <summary>Whether a film is playing. Films have the whole screen, so notifications wait until it is over.</summary>
    [field: CoreResetTarget] public static bool IsFilmPlaying { get; set; }

    /// <summary>Whether a quick game is running. It would go on behind the log, so clicks on notifications go to the game.</summary>
    [field: CoreResetTarget] public static bool IsQuickGameRunning { get; set; }

    /// <summary>False in films, on loading screens, and in talks: news would come between the words of whoever speaks.</summary>
    private static bool IsFree => !IsFilmPlaying && !NotificationViews.IsInFilm && CalmMoment.IsPlayerFree;

    public bool IsShowing => _notification is not null;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SystemNotifications>(static window => window.Setup());
    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_SystemNotifications>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SystemNotifications>();

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<NotificationSentMessage>(OnNotificationSent);

    private static void OnNotificationSent(NotificationSentMessage message)
    {
        var notification = message.notification;
        bool isSeenInLog = notification.isLogged && CoreWindowManager.GetWindow<UI_Window_Notifications>().OrNull() is { IsOpen: true };
        if (notification.notificationGroup == NotificationGroup.System && !isSeenInLog)
            NotificationViews.Tell<UI_Window_SystemNotifications>(window => window.AddNotification(notification));
    }

    public void Setup() { }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<WindowOpenedMessage>(OnLogOpened, nameof(UI_Window_Notifications));
        // Hides notifications as soon as a film begins. One frame later, they would already be in its first picture.
        this.Listen<PhotoFilmMessage>(_ => ShowIfFree());
    }

    public override void OnClose(bool inAnimate)
    {
        LetGo();
        TakeRoom(false);
        base.OnClose(inAnimate);
    }

    /// <summary>Removes all waiting notifications, because the log contains them too.</summary>
    private void OnLogOpened(WindowOpenedMessage message)
    {
        if (!IsOpenOrOpening)
            return;
        _notificationQueue.Clear();
        _notificationTimer = 0;
        ShowNextNotification(false).FireAndForget();
    }

    private void LetGo()
    {
        NotificationViews.ReleasePicture(_notification, _iconRawImage);
        if (_notification is { HasImage: true, imageDefId: { } picture })
            CoreBundleManager2.RemoveAssetBundleReference(picture, _iconImage.SceneObject);
        _notification = null;
    }

    public void AddNotification(Notification inNotification)
    {
        if (!IsOpenOrOpening)
            Open();
        int outdated = inNotification.topic is null ? -1 : _notificationQueue.FindIndex(waiting => waiting.topic == inNotification.topic);
        if (outdated >= 0)
            _notificationQueue[outdated] = inNotification;
        else if (_notification is not null || _isChanging || !IsFree)
            _notificationQueue.Add(inNotification);
        else
            ShowNotification(inNotification, inSlideIn: true);
    }

    public void ShowNotification(Notification inNotification, bool inSlideIn)
    {
        if (inSlideIn)
        {
            TakeRoom(true);
            _contentCanvasGroup.Alpha = 1;
            Slide(SlideDistance, 0);
        }
        else
            _contentCanvasGroup.TweenAlpha(1, FadeSeconds);
        _notification = inNotification;
        _notificationTimer = _notificationDisplayTime + (inSlideIn ? SlideSeconds : FadeSeconds);
        SetupText();
        SetupImage();
        SetupUserStatus();
    }

    /// <summary>Lets other parts of the screen make room for the panel, or move back. Closing the panel always moves them back.</summary>
    private void TakeRoom(bool takes)
    {
        if (takes == _takesRoom)
            return;
        _takesRoom = takes;
        if (takes)
            CoreMessageManager.SendMessage(new SystemNotificationShownMessage());
        else
            CoreMessageManager.SendMessage(new SystemNotificationClosedMessage());
    }

    private void Slide(float from, float to)
    {
        Tweens.Kill(_panelTransform);
        _panelTransform.AnchoredPosition = new Vector2(0, from);
        _panelTransform.TweenAnchoredY(to, SlideSeconds);
    }

    /// <param name="inForceSlideUp">Whether the notification slides up even if another one is waiting.</param>
    public async Task ShowNextNotification(bool inForceSlideUp)
    {
        if (_isChanging)
            return;
        bool slidesIn = inForceSlideUp || _notification is null;
        if (_notification is not null)
        {
            _isChanging = true;
            if (inForceSlideUp || _notificationQueue.Count == 0)
            {
                slidesIn = true;
                Slide(0, SlideDistance);
                TakeRoom(false);
                await Pause.Seconds(SlideSeconds);
            }
            else
            {
                _contentCanvasGroup.TweenAlpha(0, FadeSeconds);
                await Pause.Seconds(FadeSeconds);
            }
            if (!this.Exists())
                return;
            _isChanging = false;
            LetGo();
        }
        // A new notification may have arrived in the meantime.
        if (_notificationQueue.Count == 0)
        {
            Close();
            return;
        }
        var next = _notificationQueue[0];
        _notificationQueue.RemoveAt(0);
        ShowNotification(next, slidesIn);
    }

    private void ShowIfFree() => (_everything.Alpha, _everything.BlocksPointer) = (IsFree ? 1 : 0, IsFree && !IsQuickGameRunning);

    protected override void MUpdate()
    {
        bool isFree = IsFree;
        ShowIfFree();
        if (isFree && _notification is null && !_isChanging && _notificationQueue.Count > 0)
            ShowNextNotification(false).FireAndForget();
        else if (isFree && _notification is not null && _notificationTimer > 0)
        {
            CalmMoment.LetRead();
            _notificationTimer -= Clock.UnscaledDeltaTime;
            if (_notificationTimer <= 0)
                ShowNextNotification(false).FireAndForget();
        }
        base.MUpdate();
    }

    public void SetupText() => _messageText.Text = _notification!.Text;

    public void SetupImage()
    {
        var shown = _notification!;
        _iconGroup.SetActive(shown.HasImage || shown.HasRawImage);
        NotificationViews.ShowPicture(shown, _iconImage, _iconRawImage, () => _notification == shown);
    }

    public void SetupUserStatus()
    {
        var user = _notification!.userInfo;
        _onlineStatus.SceneObject.SetActive(user is not null);
        if (user is not null)
            _onlineStatus.Setup(user.UUID).FireAndForget();
    }

    [Callable]
    public void BtnClicked_OpenNotification()
    {
        // Players may click again while the log is still loading.
        if (!CoreWindowManager.IsLoading(nameof(UI_Window_Notifications))
            && CoreWindowManager.GetWindow<UI_Window_Notifications>().OrNull() is not { IsOpenOrOpening: true })
            UI_Window_Notifications.OpenWindow(UI_Window_Notifications.OpenTarget.Notifications);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Id != PointerEvent.MouseId || pointer.Delta.Y <= _dismissalDragThreshold || _notificationTimer <= 0)
            return;
        _notificationTimer = 0;
        ShowNextNotification(true).FireAndForget();
    }
}
