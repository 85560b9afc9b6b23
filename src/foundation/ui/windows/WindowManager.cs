/*
 * Sets up the debug buttons and the answers to popup requests in Init, and takes both fonts and
 * the global bundle through FinishRoutine, one load after another. A popup request arrives as a
 * message, opens a window and ends with a callback once that window's closing event fires. While
 * the global bundle loads, a second routine does the work and this class only copies its progress
 * to the progress screen. The console commands at the end hand window names to the inherited
 * methods.
 */
using Kx.Debug;

/// <summary>The game's window manager. At the start, it also loads the fonts and the global bundle.</summary>
public class WindowManager : CoreWindowManager
{
    private const string GlobalBundle = "Globals/GlobalActor";

    [SetInstance] public static WindowManager? instance;

    [Authored] private List<string> _fontBundlePaths = [];

    public override void Init()
    {
        base.Init();
        DebugConsole.AddDebugButtons(this);
        this.Listen<PopupAndCallbackMessage>(CoreEventID.PopupAndCallback, ShowPopup);
    }

    /// <summary>Shows the popup, and calls the sender back when it has closed, however that happens.</summary>
    private static void ShowPopup(PopupAndCallbackMessage message)
    {
        var (title, text, callback) = (message.title, message.message, message.callback);
        // The handler is attached inside the callback because the popup is only at hand there.
        OpenWindow<UI_Window_OkPopup>(popup =>
        {
            popup.Setup(title, text);
            popup.OnCloseCompleteEvent.Add(Answer);
        });

        void Answer(UI_Window popup)
        {
            // A window that isn't destroyed on closing can open again. Without this line, its next
            // closing would also answer the earlier sender.
            popup.OnCloseCompleteEvent.Remove(Answer);
            callback("Ok");
        }
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }

    public override bool HasFinishRoutine() => true;

    public override IEnumerator FinishRoutine()
    {
        // Each font is waited for before the next begins. The callback ignores the font, since
        // only the loading matters here.
        foreach (string path in _fontBundlePaths)
            yield return SceneObject.LoadBundledAssetAndWait<Font>(path, static _ => { });
        if (CoreBundleManager2.BundleExists(GlobalBundle))
            yield return StartRoutine(LoadGlobalBundle());
    }

    private IEnumerator LoadGlobalBundle()
    {
        CoreBundleManager2.LoadedAssetBundleEntry? entry = null;
        // Runs as a routine of its own, so that the loop below can go on each frame. The callback
        // stores the entry, which is null until then.
        var loading = StartRoutine(CoreBundleManager2.LoadGlobalAsset<Asset>(
            GlobalBundle, SceneObject, null, AssetQualityLevel.None, BundlePriority.High, loaded => entry = loaded).Wait());
        while (loading.IsRunning)
        {
            if (entry is not null && UI_ProgressScreen.instance.OrNull() is { } screen)
            {
                screen.State = UI_ProgressScreen.UI_ProgressState.ProgressBar;
                screen.SetProgressLabelWithIndex(0,
                    LocalizationChartData.Format(LocalizationDefDefines.CONNECTION_DOWNLOADINGGLOBALBUNDLE, (int)MathF.Round(entry.progress)));
                // The bar gets the exact value and the label a rounded one: 41.6 reads as 42.
                screen.SetProgressBar(entry.progress);
            }
            yield return null;
        }
        if (UI_ProgressScreen.instance.Exists())
            UI_ProgressScreen.instance.State = UI_ProgressScreen.UI_ProgressState.Spinner;
    }

    [ConsoleCommand("listwindows", "Prints all open windows")]
    public static string ListWindows() => string.Join('\n', Windows.Select(static window => window.Name).Prepend("Windows:"));

    [ConsoleCommand("closewindow", "Closes window with provided ID")]
    public static string CloseWindow(string inWindowID)
    {
        // The second argument selects the inherited overload. With the name alone, this method
        // would call itself.
        CloseWindow(inWindowID, true);
        return $"Window Closed: {inWindowID}";
    }

    [ConsoleCommand("openwindow", "Opens window with provided ID")]
    public static void OpenWindow(string inWindowID) => OpenWindow<UI_Window>(inWindowID, null);
}
