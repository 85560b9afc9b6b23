/// <summary>
/// Opens and closes all windows. A window's class, its id, the name of its object and the last folder of its bundle's path are
/// all the same text.
/// </summary>
public partial class CoreWindowManager : CoreManagerBase<CoreWindowManager>
{
    /// <summary>The canvases for windows, from back to front.</summary>
    public enum UILayer { Window = 0, Overlay = 10, Popup = 20, Recording = 30 }

    /// <summary>
    /// <see cref="Aside"/> is for gifts: players may leave one open and go on beside it. Messages and questions of friends open over it.
    /// </summary>
    public enum QueuePriority { Lowest = 0, Aside = 3, Low = 5, Medium = 10, High = 15, Highest = 20 }

    private static readonly Dictionary<Type, string> _typeNames = [];

    private readonly Dictionary<string, UI_Window> _windows = [];

    /// <summary>Windows whose place in <see cref="_windows"/> a newer copy has taken. They get it back when the copy is gone.</summary>
    private readonly List<UI_Window> _olderCopies = [];

    /// <summary>The id of a window class.</summary>
    public static string GetTypeName(Type type)
    {
        if (!_typeNames.TryGetValue(type, out string? name))
            _typeNames[type] = name = type.ToString();
        return name;
    }

    /// <summary>All loaded windows, open or not.</summary>
    public static IReadOnlyCollection<UI_Window> Windows =>
        coreInstance.OrNull() is { _olderCopies.Count: > 0 } manager ? [.. manager._windows.Values, .. manager._olderCopies] : WindowsDict.Values;

    public static Dictionary<string, UI_Window> WindowsDict => coreInstance.OrNull()?._windows ?? [];

    /// <summary>Finds a loaded window by its id.</summary>
    public static UI_Window? GetWindow(string id) =>
        coreInstance.Exists() && coreInstance._windows.TryGetValue(id, out var window) ? window.OrNull() : null;

    public static T? GetWindow<T>() where T : UI_Window => GetWindow<T>(GetTypeName(typeof(T)));

    public static T? GetWindow<T>(string id) where T : UI_Window => GetWindow(id) as T;

    /// <summary>Whether a window is loaded, or <c>OpenWindow</c> is loading it now.</summary>
    public static bool ExistsOrIsLoading(string id) => GetWindow(id).Exists() || IsLoading(id);

    public static bool IsLoading(string id) => coreInstance.Exists() && coreInstance._loadingWindows.Contains(id);

    public static void AddWindow(UI_Window window)
    {
        if (!coreInstance.Exists())
            return;
        if (GetWindow(window.Name).OrNull() is { } older && !ReferenceEquals(older, window))
            coreInstance._olderCopies.Add(older);
        coreInstance._windows[window.Name] = window;
    }

    /// <summary>Removes a window from the list. If an older copy is still there, it takes the place.</summary>
    public static void RemoveWindow(UI_Window window)
    {
        if (!coreInstance.Exists() || coreInstance._olderCopies.Remove(window))
            return;
        if (coreInstance._windows.TryGetValue(window.Name, out var entry) && ReferenceEquals(entry, window))
            RemoveWindow(window.Name);
    }

    public static void RemoveWindow(string id)
    {
        if (!coreInstance.Exists())
            return;
        coreInstance._windows.Remove(id);
        if (coreInstance._olderCopies.FindLast(copy => copy.Name == id).OrNull() is not { } older)
            return;
        coreInstance._olderCopies.Remove(older);
        coreInstance._windows.Add(id, older);
    }

    /// <inheritdoc cref="OpenWindow{T}(string, Action{T}?, bool, Action?)"/>
    public static void OpenWindow<T>(Action<T>? callback = null, bool animate = true, Action? failed = null) where T : UI_Window =>
        OpenWindow(GetTypeName(typeof(T)), callback, animate, failed);

    public static void OpenWindow(string id, Action<UI_Window>? callback = null) => OpenWindow<UI_Window>(id, callback);

    /// <summary>
    /// Opens a window and brings it to the front. Loads it first if necessary. For messages, this is always a window of their own: one that is
    /// open keeps its text, and the answer for which somebody waits.
    /// </summary>
    /// <param name="id">The window's id.</param>
    /// <param name="callback">Gets the window when it starts to open. Not called if that fails.</param>
    /// <param name="animate">Whether it opens with its animation.</param>
    /// <param name="failed">Called if the window can't be loaded.</param>
    public static void OpenWindow<T>(string id, Action<T>? callback, bool animate = true, Action? failed = null) where T : UI_Window
    {
        if (Core.IsResetting || UI_Reset.resetPopup || !coreInstance.Exists())
            return;
        if (GetWindow<T>(id).OrNull() is not { } window || window is IMessageWindow && window.CurrentState != UI_Window.WindowState.Closed)
        {
            GCR.instance.OrNull()?.StartRoutine(coreInstance.OpenBundledWindow(id, callback, animate, failed));
            return;
        }
        // Attaching deactivates a window for a moment. That must not happen to an open one.
        if (window.IsOpenOrOpening)
            UI_CanvasRoot.instance.OrNull()?.MoveWindowToFront(window);
        else
            UI_CanvasRoot.instance.OrNull()?.AttachWindow<T>(window);
        window.Open(false, animate);
        callback?.Invoke(window);
    }

    /// <summary>Opens a window if it is closed, and closes it if it is open.</summary>
    /// <returns>The window, or null if it has to be loaded first.</returns>
    public static T? ToggleWindow<T>() where T : UI_Window => ToggleWindow<T>(GetTypeName(typeof(T)));

    public static T? ToggleWindow<T>(string id, bool animate = true) where T : UI_Window
    {
        var window = GetWindow<T>(id);
        if (window.Exists())
            window.Toggle(animate);
        else
            OpenWindow<T>(id, null, animate);
        return window;
    }

    public static void CloseWindow<T>(bool animate = true) where T : UI_Window => CloseWindow(GetTypeName(typeof(T)), animate);

    /// <summary>Closes a window. Without animation, it closes even if it is just opening or closing.</summary>
    public static void CloseWindow(string id, bool animate = true) => GetWindow(id).OrNull()?.Close(!animate, animate);

    /// <summary>Closes all windows, except for the given one and those on ignored layers.</summary>
    public static void CloseAllWindows(UI_Window? inExceptionWindow = null, bool inIgnoreWindowLayer = false, bool inIgnoreOverlayLayer = false,
        bool inIgnorePopupLayer = false)
    {
        foreach (var window in Windows.ToArray())
        {
            if (!window.Exists() || !window.CanClose || ReferenceEquals(window, inExceptionWindow))
                continue;
            bool isIgnored = window.UILayer switch
            {
                UILayer.Window => inIgnoreWindowLayer,
                UILayer.Overlay => inIgnoreOverlayLayer,
                UILayer.Popup => inIgnorePopupLayer,
                _ => false,
            };
            if (!isIgnored)
                window.Close(true, false);
        }
    }

    [NotYetUsed("For windows that were hidden and not closed. Use OpenWindow.")]
    public static void ShowWindow<T>() where T : UI_Window => Find<T>("show").OrNull()?.Show();

    /// <summary>Makes an open window invisible. It stays open.</summary>
    public static void HideWindow<T>() where T : UI_Window => Find<T>("hide").OrNull()?.Hide();

    private static T? Find<T>(string purpose) where T : UI_Window
    {
        var window = GetWindow<T>();
        if (!window.Exists())
            Dbg.LogError($"Cannot {purpose} {GetTypeName(typeof(T))}. It probably has not been opened");
        return window;
    }
}
