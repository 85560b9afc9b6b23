using Kx.Waiters;

// Windows that must not stand over each other: of each priority one at a time, and none while a more urgent one is open.
public partial class CoreWindowManager
{
    private readonly record struct QueuedWindow(string windowID, Action<UI_Window>? OnWindowOpenedCallback, int priority, bool animate);

    // By priority value.
    private readonly List<Queue<QueuedWindow>> _queuedWindows = [];
    private readonly List<UI_Window?> _openQueuedWindows = [];

    /// <summary>Windows whose turn has come, but which are not open yet.</summary>
    private readonly List<(int Priority, string WindowID)> _loadingQueuedWindowIDs = [];

    /// <param name="callback">Gets the window just before it opens.</param>
    public static void QueueWindow<T>(QueuePriority priority = QueuePriority.Low, Action<T>? callback = null, bool animate = true) where T : UI_Window =>
        QueueWindow(GetTypeName(typeof(T)), priority, callback is null ? null : window => callback((T)window), animate);

    public static void QueueWindow(string id, QueuePriority priority = QueuePriority.Low, Action<UI_Window>? callback = null, bool animate = true)
    {
        if (!coreInstance.Exists())
            return;
        var queued = new QueuedWindow(id, callback, (int)priority, animate);
        while (coreInstance._queuedWindows.Count <= queued.priority)
        {
            coreInstance._queuedWindows.Add(new Queue<QueuedWindow>());
            coreInstance._openQueuedWindows.Add(null);
        }
        if (coreInstance.IsBusy(queued.priority))
            coreInstance._queuedWindows[queued.priority].Enqueue(queued);
        else
        {
            coreInstance._loadingQueuedWindowIDs.Add((queued.priority, id));
            coreInstance.OpenQueuedWindow(queued);
        }
    }

    private bool IsBusy(int priority)
    {
        for (int i = priority; i < _openQueuedWindows.Count; i++)
        {
            if (_openQueuedWindows[i].Exists())
                return true;
        }
        return _loadingQueuedWindowIDs.Exists(loading => loading.Priority >= priority);
    }

    private void OpenQueuedWindow(QueuedWindow queued)
    {
        var window = GetWindow(queued.windowID);
        // One that already shows somebody's message stays as it is; another copy opens over it.
        if (window.Exists() && !_openQueuedWindows.Contains(window))
            OpenQueuedWindow(queued, window);
        else
            GCR.instance.OrNull()?.StartRoutine(LoadBundledWindow<UI_Window>(queued.windowID, loaded =>
            {
                if (loaded.Exists())
                {
                    OpenQueuedWindow(queued, loaded);
                    return;
                }
                _loadingQueuedWindowIDs.Remove((queued.priority, queued.windowID));
                OpenNextQueuedWindow(queued.priority);
            }));
    }

    private void OpenQueuedWindow(QueuedWindow queued, UI_Window window)
    {
        _loadingQueuedWindowIDs.Remove((queued.priority, queued.windowID));
        _openQueuedWindows[queued.priority] = window;
        window.SceneObject.MoveLast();
        window.OnCloseCompleteEvent.Add(OnQueuedWindowClosed);
        Tell(queued.OnWindowOpenedCallback, window);
        window.Open(false, queued.animate);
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

    /// <summary>The most urgent one that waits, from a priority downward.</summary>
    private void OpenNextQueuedWindow(int from)
    {
        for (int priority = from; priority >= 0; priority--)
        {
            if (_queuedWindows[priority].Count == 0 || IsBusy(priority))
                continue;
            // It counts from now on, so that nothing slips in during the frame that it waits.
            var next = _queuedWindows[priority].Dequeue();
            _loadingQueuedWindowIDs.Add((priority, next.windowID));
            WaitController.DoAfterFrames(1, () => OpenQueuedWindow(next)).SetID(this);
            return;
        }
    }

    public static void QueueOkWindow(string message, QueuePriority priority = QueuePriority.Low, Action? okCallback = null, bool animate = true) =>
        QueueOkWindow("", message, "", priority, okCallback, animate);

    public static void QueueOkWindow(string title, string message, QueuePriority priority = QueuePriority.Low, Action? okCallback = null, bool animate = true) =>
        QueueOkWindow(title, message, "", priority, okCallback, animate);

    public static void QueueOkWindow(string title, string message, string okBtnText, QueuePriority priority = QueuePriority.Low, Action? okCallback = null,
        bool animate = true) =>
        QueueWindow<UI_Window_OkPopup>(priority, popup => popup.Setup(title, message, okBtnText, okCallback), animate);

    public static void QueueYesNoWindow(string title, string message, string yesBtnText, string noBtnText, QueuePriority priority = QueuePriority.Low,
        Action<bool>? responseCallback = null, bool animate = true) =>
        QueueWindow<UI_Window_YesNoPopup>(priority, popup => popup.Setup(title, message, yesBtnText, noBtnText, responseCallback), animate);
}
