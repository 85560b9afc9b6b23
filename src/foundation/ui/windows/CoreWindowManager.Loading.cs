using Kx.Waiters;

// Loads windows. Each has a bundle of its own.
public partial class CoreWindowManager
{
    public const string WindowBundles = "UI/Windows/";

    /// <summary>If a server is lost, downloads may fail before the connection to the game server does.</summary>
    private const float SecondsUntilLossIsKnown = 0.5f;

    /// <summary>The ids of windows that <c>OpenWindow</c> is loading now.</summary>
    private readonly List<string> _loadingWindows = [];

    /// <summary>Whether the content has a window with this id.</summary>
    public static bool HasBundle(string id) => CoreBundleManager2.BundleExists(WindowBundles + id);

    /// <summary>Loads and opens a window that nobody has asked for and that takes no keys, such as a banner. The player goes on meanwhile.</summary>
    public static void OpenQuietly<T>(Action<T> callback) where T : UI_Window
    {
        if (!Core.IsResetting && coreInstance.Exists())
            GCR.instance.OrNull()?.StartRoutine(coreInstance.OpenBundledWindow(GetTypeName(typeof(T)), callback, blocksInput: false));
    }

    /// <summary>Loads a window and opens it. Input is blocked until it is open.</summary>
    public IEnumerator OpenBundledWindow<T>(
        string id, Action<T>? callback = null, bool animate = true, Action? failed = null, bool blocksInput = true) where T : UI_Window
    {
        bool isExpected = KxButton.IsPressedNow;
        while (CoreLoadingManager.IsLoading)
            yield return null;
        // Two messages at the same time are two windows. For others, this is a second click.
        if (_loadingWindows.Contains(id) && !typeof(T).IsAssignableTo(typeof(IMessageWindow)))
        {
            Dbg.LogError($"Window already loading: {id}");
            yield break;
        }
        _loadingWindows.Add(id);
        if (blocksInput)
            BlockInput(true);
        T? window = null;
        yield return GCR.instance!.StartRoutine(LoadBundledWindow<T>(id, loaded => window = loaded));
        if (window.Exists())
        {
            Open(window, animate, isExpected || !IsMessage(window));
            InvokeSafely(callback, window);
        }
        else
        {
            WaitController.DoAfterWait(SecondsUntilLossIsKnown, () => ShowLoadingError(id)).SetID(this);
            failed?.Invoke();
        }
        _loadingWindows.Remove(id);
        while (window.Exists() && window.OpenAnimationIsDelaying)
            yield return null;
        if (blocksInput)
            BlockInput(false);
    }

    /// <summary>
    /// Tells the player that a window couldn't be loaded. Silent if the content has no such window, and while the game deals with a lost
    /// connection: that has its own message.
    /// </summary>
    private static void ShowLoadingError(string id)
    {
        Dbg.Log($"Window is NULL: {id}");
        bool isConnectionLost = LocalPlayer.Current.UserId is not null && !NetworkManager.IsLoggedIn;
        if (!isConnectionLost && HasBundle(id) && id != nameof(UI_Window_OkErrorPopup))
            UI_Window_OkErrorPopup.QueueWindow(inMessage: LocalizationChartData.GetString(LocalizationDefDefines.UI_CANNOTBEOPENED));
    }

    private static void BlockInput(bool block)
    {
        UI_CanvasRoot.instance.OrNull()?.BlockInput(block);
        var blocker = UI_LoadingBlocker.instance;
        if (!blocker.Exists())
            return;
        if (block)
            blocker.Show();
        else
            blocker.Hide();
    }

    /// <summary>
    /// Calls the caller's function. Its exceptions are only logged: the input must not stay blocked because of them.
    /// </summary>
    private static void InvokeSafely<T>(Action<T>? callback, T window) where T : UI_Window
    {
        try
        {
            callback?.Invoke(window);
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception, window);
        }
    }

    /// <summary>Loads a window and registers it, without opening it.</summary>
    /// <param name="id">The window's id.</param>
    /// <param name="callback">Gets the window, or null if it couldn't be loaded.</param>
    public IEnumerator LoadBundledWindow<T>(string id, Action<T?>? callback = null) where T : UI_Window
    {
        if (Core.IsResetting)
            yield break;
        if (!Core.instance.Exists())
        {
            Dbg.LogError("Core is NULL! Can't Load Bundled Window!");
            yield break;
        }
        SceneObject? copy = null;
        if (HasBundle(id))
        {
            yield return CoreBundleManager2.InstantiateBundledAssetAndWait<SceneObject>(
                WindowBundles + id, null, null, false, created => copy = created, AssetQualityLevel.None, BundlePriority.High);
        }
        var window = copy.OrNull()?.Get<T>();
        if (window.Exists())
            Register(window, id);
        else
        {
            copy.OrNull()?.Destroy();
            // A reset has begun meanwhile, so nobody waits for the window any more.
            if (Core.IsResetting)
                yield break;
            Dbg.LogError($"Unable to load bundled window: {id}");
        }
        callback?.Invoke(window);
    }

    private void Register<T>(T window, string id) where T : UI_Window
    {
        window.SceneObject.Name = id;
        UI_CanvasRoot.instance.OrNull()?.AttachWindow<T>(window);
        AddWindow(window);
        foreach (var part in window.GetAllInChildren<UI_Window>(inactive: true))
            _windows.TryAdd(part.Name, part);
    }
}
