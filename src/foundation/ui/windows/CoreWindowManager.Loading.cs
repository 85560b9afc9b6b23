// Windows come from bundles of their own.
public partial class CoreWindowManager
{
    public const string WindowBundles = "UI/Windows/";
    private const string FailureText = "40055";

    /// <summary>Ids that <c>OpenWindow</c> is loading.</summary>
    private readonly List<string> _loadingWindows = [];

    /// <summary>Whether there is anything to open for an id.</summary>
    public static bool HasBundle(string id) => CoreBundleManager2.BundleExists(WindowBundles + id);

    /// <summary>Loads a window and opens it. Until it is there, nothing can be pressed.</summary>
    public IEnumerator OpenBundledWindow<T>(string id, Action<T>? callback = null, bool animate = true) where T : UI_Window
    {
        while (CoreLoadingManager.IsLoading)
            yield return null;
        if (_loadingWindows.Contains(id))
        {
            Dbg.LogError($"Window already loading: {id}");
            yield break;
        }
        _loadingWindows.Add(id);
        BlockInput(true);
        T? window = null;
        yield return GCR.instance!.StartRoutine(LoadBundledWindow<T>(id, loaded => window = loaded));
        if (window.Exists())
        {
            window.Open(false, animate);
            Tell(callback, window);
        }
        else
            TellOfFailure(id);
        _loadingWindows.Remove(id);
        while (window.Exists() && window.OpenAnimationIsDelaying)
            yield return null;
        BlockInput(false);
    }

    /// <summary>The player has asked for a window that there is, and sees nothing come.</summary>
    private static void TellOfFailure(string id)
    {
        Dbg.Log($"Window is NULL: {id}");
        if (HasBundle(id) && id != nameof(UI_Window_OkErrorPopup))
            UI_Window_OkErrorPopup.QueueWindow(inMessage: LocalizationChartData.GetString(FailureText));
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

    /// <summary>A caller's failure must leave neither the input blocked nor the id taken.</summary>
    private static void Tell<T>(Action<T>? callback, T window) where T : UI_Window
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

    /// <summary>Loads a window, puts it on its canvas and registers it, closed.</summary>
    /// <param name="callback">Gets nothing if there is no such window.</param>
    public IEnumerator LoadBundledWindow<T>(string id, Action<T?>? callback = null) where T : UI_Window
    {
        if (Core.IsResetting)
            yield break;
        if (!Core.instance.Exists())
        {
            Dbg.LogError("Core is NULL! Can't Load Bundled Window!");
            yield break;
        }
        SceneObject? made = null;
        if (HasBundle(id))
            yield return CoreBundleManager2.InstantiateBundledAssetAndWait<SceneObject>(WindowBundles + id, null, null, true, copy => made = copy,
                AssetQualityLevel.None, BundlePriority.High);
        var window = made.OrNull()?.Get<T>();
        if (window.Exists())
            Register(window, id);
        else
        {
            made.OrNull()?.Destroy();
            // Nobody waits for it any more.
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
