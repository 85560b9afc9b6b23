/// <summary>
/// Opens and closes all windows. A window's class, its id, the name of its object and the last folder of its bundle's path are
/// all the same text.
/// </summary>
public partial class CoreWindowManager : CoreManagerBase<CoreWindowManager>
{
    /// <summary>The canvases for windows, from back to front.</summary>
    public enum UILayer { Window = 0, Overlay = 10, Popup = 20, Recording = 30 }

    public enum QueuePriority { Lowest = 0, Low = 5, Medium = 10, High = 15, Highest = 20 }

    private static readonly Dictionary<Type, string> _typeNames = [];

    private readonly Dictionary<string, UI_Window> _windows = [];

    /// <summary>The id of a window class.</summary>
    public static string GetTypeName(Type type)
    {
        if (!_typeNames.TryGetValue(type, out string? name))
            _typeNames[type] = name = type.ToString();
        return name;
    }

    /// <summary>All loaded windows, open or not.</summary>
    public static IReadOnlyCollection<UI_Window> Windows => WindowsDict.Values;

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
        if (coreInstance.Exists())
            coreInstance._windows[window.Name] = window;
    }

    /// <summary>Removes a window from the list, unless a newer window with the same name has replaced it.</summary>
    public static void RemoveWindow(UI_Window window)
    {
        if (coreInstance.Exists() && coreInstance._windows.TryGetValue(window.Name, out var entry) && ReferenceEquals(entry, window))
            coreInstance._windows.Remove(window.Name);
    }

    public static void RemoveWindow(string id) => coreInstance.OrNull()?._windows.Remove(id);

    public static void OpenWindow<T>(Action<T>? callback = null, bool animate = true) where T : UI_Window =>
        OpenWindow(GetTypeName(typeof(T)), callback, animate);

    public static void OpenWindow(string id, Action<UI_Window>? callback = null) => OpenWindow<UI_Window>(id, callback);

    /// <summary>Opens a window and brings it to the front. Loads it first if necessary.</summary>
    /// <param name="id">The window's id.</param>
    /// <param name="callback">Gets the window when it starts to open. Not called if that fails.</param>
    /// <param name="animate">Whether it opens with its animation.</param>
    public static void OpenWindow<T>(string id, Action<T>? callback, bool animate = true) where T : UI_Window
    {
        if (Core.IsResetting || !coreInstance.Exists())
            return;
        if (GetWindow<T>(id).OrNull() is not { } window)
        {
            GCR.instance.OrNull()?.StartRoutine(coreInstance.OpenBundledWindow(id, callback, animate));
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
        foreach (string id in WindowsDict.Keys.ToArray())
        {
            if (GetWindow(id).OrNull() is not { CanClose: true } window || ReferenceEquals(window, inExceptionWindow))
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
