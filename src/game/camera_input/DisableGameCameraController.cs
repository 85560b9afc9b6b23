/// <summary>Decides whether the world must be drawn. Saves the work if a window covers it.</summary>
public class DisableGameCameraController : BehaviourBase
{
    private static DisableGameCameraController? _instance;
    /// <summary>
    /// Open requests to stop drawing. Being static, it outlives a destroyed controller, so the
    /// getter below resets it with each new one.
    /// </summary>
    private static int _disabledCount;

    private readonly List<UI_Window> _disabledGameCameraWindows = [];

    public static DisableGameCameraController instance
    {
        get
        {
            // Creates the controller on first use, or again once it has been destroyed. A new one
            // starts with no requests and an empty window list.
            if (!_instance.Exists())
            {
                _instance = new SceneObject(nameof(DisableGameCameraController)).Add<DisableGameCameraController>();
                _disabledCount = 0;
            }
            return _instance;
        }
    }

    public bool IsEnabled
    {
        // Reading this also cleans the list. The loop runs backwards because RemoveAt shifts later
        // entries down.
        get
        {
            // Windows that were destroyed while they were open don't cover the world any more.
            for (int i = _disabledGameCameraWindows.Count - 1; i >= 0; i--)
            {
                if (!_disabledGameCameraWindows[i].Exists())
                    _disabledGameCameraWindows.RemoveAt(i);
            }
            return _disabledCount == 0 && _disabledGameCameraWindows.Count == 0;
        }
    }

    protected override void OnCreate()
    {
        this.Listen<WindowOpenCompleteMessage>(OnWindowOpened);
        this.Listen<WindowShownMessage>(OnWindowShown);
        this.Listen<WindowClosedMessage>(OnWindowClosed);
        this.Listen<WindowHiddenMessage>(OnWindowHidden);
        this.Listen<DisableGameCameraMessage>(OnRequest);
    }

    private void OnWindowOpened(WindowOpenCompleteMessage message) => Add(message.Window);

    private void OnWindowShown(WindowShownMessage message)
    {
        // A window that is already closing is not added again.
        if (message.Window.OrNull() is { IsClosing: false } window)
            Add(window);
    }

    private void OnWindowClosed(WindowClosedMessage message) => Remove(message.Window);
    private void OnWindowHidden(WindowHiddenMessage message) => Remove(message.Window);

    /// <summary>
    /// Two stops count up to 2, so one take-back leaves 1 and the world stays hidden. A take-back
    /// at 0 stays at 0, so it can't cancel a later stop.
    /// </summary>
    private void OnRequest(DisableGameCameraMessage message) => _disabledCount = Math.Max(0, _disabledCount + (message.IsEnabled ? -1 : 1));

    private void Add(UI_Window? window)
    {
        if (window.Exists() && window.Get<DisableGameCamera>() is not null)
            _disabledGameCameraWindows.AddIfAbsent(window);
    }

    private void Remove(UI_Window? window)
    {
        // Destroyed windows are skipped here. They leave the list when IsEnabled is read.
        if (window.Exists())
            _disabledGameCameraWindows.Remove(window);
    }
}
