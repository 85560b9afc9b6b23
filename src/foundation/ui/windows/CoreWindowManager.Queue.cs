using Kx.Waiters;

// Queues windows that must not cover each other, such as messages. Only one of each priority is open at a time, and none while
// one with a higher priority is open.
public partial class CoreWindowManager
{
    /// <param name="isExpected">True if the player has just pressed a button for it, or closed another queued window.</param>
    private readonly record struct QueuedWindow(
        string windowID, Action<UI_Window>? OnWindowOpenedCallback, int priority, bool animate, Action? failed, bool isExpected);

    // The index of these lists is the priority.
    private readonly List<Queue<QueuedWindow>> _queuedWindows = [];
    private readonly List<UI_Window?> _openQueuedWindows = [];

    /// <summary>True while nothing should take the keys from the player, such as in a glide. Windows that would do so wait in the queue.</summary>
    public static Func<bool> NeedsKeys { get; set; } = static () => false;

    /// <summary>True while the player watches a film. It goes on behind messages, so they wait for its end.</summary>
    public static Func<bool> IsFilmPlaying { get; set; } = static () => false;

    /// <summary>False while the player writes, glides or watches a film.</summary>
    public static bool IsGoodMoment => !Typing.IsBusy && !NeedsKeys() && !IsFilmPlaying();

    /// <summary>Windows that are next to open, but not open yet.</summary>
    private readonly List<QueuedWindow> _loadingQueuedWindows = [];

    /// <summary>
    /// True while a message opens, or is loaded because the player has just pressed a button. It gets the keys only when it is open.
    /// </summary>
    public static bool IsMessageComing => coreInstance.OrNull() is { } manager
        && (manager._loadingQueuedWindows.Exists(static window => window.isExpected)
            || Windows.Any(static window => window.OrNull() is { IsOpening: true } and IMessageWindow));

    /// <summary>Whether a queued window is open or about to open.</summary>
    public static bool HasQueuedWindow => coreInstance.OrNull() is { } manager
        && (manager._loadingQueuedWindows.Count > 0 || manager._openQueuedWindows.Exists(static window => window.Exists()));

    /// <summary>Whether the player sees a queued window. One that is just opening doesn't count.</summary>
    public static bool HasOpenQueuedWindow => coreInstance.OrNull() is { } manager
        && manager._openQueuedWindows.Exists(static window => window.OrNull() is { IsOpen: true });

    /// <summary>Opens a window as soon as no other queued window is in the way.</summary>
    /// <param name="priority">Higher priorities open first.</param>
    /// <param name="callback">Gets the window just before it opens.</param>
    /// <param name="animate">Whether it opens with its animation.</param>
    /// <param name="failed">Called if the window can't be loaded.</param>
    public static void QueueWindow<T>(
        QueuePriority priority = QueuePriority.Low, Action<T>? callback = null, bool animate = true, Action? failed = null)
        where T : UI_Window
    {
        // Help with the lowest priority may stay open for long. A message, such as that a purchase has worked, opens over it.
        if (priority == QueuePriority.Lowest && typeof(T).IsAssignableTo(typeof(IMessageWindow)))
            priority = QueuePriority.Low;
        QueueWindow(GetTypeName(typeof(T)), priority, callback is null ? null : window => callback((T)window), animate, failed);
    }

    public static void QueueWindow(
        string id, QueuePriority priority = QueuePriority.Low, Action<UI_Window>? callback = null, bool animate = true, Action? failed = null)
    {
        if (!coreInstance.Exists())
            return;
        var queued = new QueuedWindow(id, callback, (int)priority, animate, failed, KxButton.IsPressedNow);
        while (coreInstance._queuedWindows.Count <= queued.priority)
        {
            coreInstance._queuedWindows.Add(new Queue<QueuedWindow>());
            coreInstance._openQueuedWindows.Add(null);
        }
        if (coreInstance.IsBusy(queued.priority))
            coreInstance._queuedWindows[queued.priority].Enqueue(queued);
        else
        {
            coreInstance._loadingQueuedWindows.Add(queued);
            coreInstance.OpenQueuedWindow(queued);
        }
    }

    /// <summary>
    /// Whether a queued window with this id waits for its turn or is being loaded. What the player may leave open, such as gifts, doesn't count.
    /// </summary>
    public static bool IsQueued(string id) => coreInstance.Exists()
        && (coreInstance._loadingQueuedWindows.Exists(loading => loading.windowID == id)
            || coreInstance._queuedWindows.Exists(windows =>
                windows.Any(window => window.windowID == id && window.priority != (int)QueuePriority.Aside)));

    private bool IsBusy(int priority)
    {
        for (int i = priority; i < _openQueuedWindows.Count; i++)
        {
            if (_openQueuedWindows[i].Exists())
                return true;
        }
        return _loadingQueuedWindows.Exists(loading => loading.priority >= priority);
    }

    private void OpenQueuedWindow(QueuedWindow queued)
    {
        // Nothing opens behind the screen for fatal errors. The game starts over after it.
        if (UI_Reset.resetPopup)
            return;
        var window = GetWindow(queued.windowID);
        // If the loaded window already shows another message, a second copy is loaded instead.
        if (window.Exists() && !_openQueuedWindows.Contains(window)
            && (window.UILayer != UILayer.Popup || window.CurrentState == UI_Window.WindowState.Closed))
        {
            OpenQueuedWindow(queued, window);
        }
        else
            GCR.instance.OrNull()?.StartRoutine(LoadBundledWindow<UI_Window>(queued.windowID, loaded =>
            {
                if (loaded.Exists())
                {
                    OpenQueuedWindow(queued, loaded);
                    return;
                }
                _loadingQueuedWindows.Remove(queued);
                queued.failed?.Invoke();
                OpenNextQueuedWindow(queued.priority);
            }));
    }

    private void OpenQueuedWindow(QueuedWindow queued, UI_Window window)
    {
        if (window.TakesFocus && Typing.IsBusy || window.StopsPlayer && NeedsKeys() || window is IMessageWindow && IsFilmPlaying())
        {
            _loadingQueuedWindows.Remove(queued);
            var later = queued with { isExpected = false };
            _loadingQueuedWindows.Add(later);
            // Another message may take this window meanwhile. Then this one gets a copy of its own.
            WaitController.DoAfter(static () => IsGoodMoment, () => OpenQueuedWindow(later)).SetID(this);
            return;
        }
        _loadingQueuedWindows.Remove(queued);
        _openQueuedWindows[queued.priority] = window;
        window.StandsAside = queued.priority == (int)QueuePriority.Aside;
        window.SceneObject.MoveLast();
        window.OnCloseCompleteEvent.Add(OnQueuedWindowClosed);
        InvokeSafely(queued.OnWindowOpenedCallback, window);
        Open(window, queued.animate, queued.isExpected);
    }

    /// <summary>Opens a window. If the player hasn't asked for it, a press that was meant for something else must not answer it.</summary>
    private static void Open(UI_Window window, bool animate, bool isExpected)
    {
        window.Open(false, animate);
        // Behind another window, a gift disturbs nobody.
        if (!isExpected && (window.IsFocused || !window.StandsAside))
            KxButton.IgnoreHastyPresses();
    }

    private void OnQueuedWindowClosed(UI_Window window)
    {
        window.OnCloseCompleteEvent.Remove(OnQueuedWindowClosed);
        int priority = _openQueuedWindows.IndexOf(window);
        if (priority < 0)
        {
            Dbg.LogError("OnQueuedWindowClosed fired from a window that is not the current queued window!!!");
            return;
        }
        _openQueuedWindows[priority] = null;
        OpenNextQueuedWindow(priority);
    }

    /// <summary>Opens the next waiting window with the given priority or a lower one.</summary>
    private void OpenNextQueuedWindow(int from)
    {
        for (int priority = from; priority >= 0; priority--)
        {
            if (_queuedWindows[priority].Count == 0 || IsBusy(priority))
                continue;
            // Count it as open already, so that no other window opens during the frame of waiting.
            var next = _queuedWindows[priority].Dequeue() with { isExpected = true };
            _loadingQueuedWindows.Add(next);
            WaitController.DoAfterFrames(1, () => OpenQueuedWindow(next)).SetID(this);
            return;
        }
    }

    [NotYetUsed("Use the overload with a title.")]
    public static void QueueOkWindow(string message, QueuePriority priority = QueuePriority.Low, Action? okCallback = null, bool animate = true) =>
        QueueOkWindow("", message, "", priority, okCallback, animate);

    public static void QueueOkWindow(
        string title, string message, QueuePriority priority = QueuePriority.Low, Action? okCallback = null, bool animate = true) =>
        QueueOkWindow(title, message, "", priority, okCallback, animate);

    public static void QueueOkWindow(
        string title,
        string message,
        string okBtnText,
        QueuePriority priority = QueuePriority.Low,
        Action? okCallback = null,
        bool animate = true) =>
        QueueMessage<UI_Window_OkPopup>(title, message, okBtnText, priority, okCallback, animate);

    /// <summary>Messages that the player hasn't closed yet.</summary>
    private readonly HashSet<(string Title, string Message)> _unreadMessages = [];

    /// <summary>Queues a message, unless the player still has to read the same one: another copy would only be one more window to close.</summary>
    internal static void QueueMessage<T>(
        string title, string message, string okBtnText, QueuePriority priority, Action? okCallback, bool animate = true)
        where T : UI_Window_OkPopup
    {
        if (okCallback is null && coreInstance.OrNull()?._unreadMessages is { } unread)
        {
            if (!unread.Add((title, message)))
                return;
            okCallback = () => unread.Remove((title, message));
        }
        QueueWindow<T>(priority, popup => popup.Setup(title, message, okBtnText, okCallback), animate, okCallback);
    }

    public static void QueueYesNoWindow(string title, string message, string yesBtnText, string noBtnText, QueuePriority priority = QueuePriority.Low,
        Action<bool>? responseCallback = null, bool animate = true) =>
        QueueWindow<UI_Window_YesNoPopup>(priority, popup => popup.Setup(title, message, yesBtnText, noBtnText, responseCallback),
            animate, () => responseCallback?.Invoke(false));
}
