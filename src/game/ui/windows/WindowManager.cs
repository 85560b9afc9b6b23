/*
 * Preloads fonts and adds console commands that list, open and close windows to the base window
 * manager. Init and Deinit add and remove this instance's debug buttons as a pair, each after the
 * base class has done its part.
 */
using Kx.Debug;

/// <summary>The game's windows, with its fonts.</summary>
public partial class WindowManager : CoreWindowManager
{
    private const string GlobalBundle = "Globals/GlobalActor";

    [SetInstance] public static WindowManager? instance;

    [Authored] private List<string> _fontBundlePaths = [];

    public override void Init()
    {
        base.Init();
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }

    // --- Start --------------------------------------------------------------------------------------------------

    public override bool HasFinishRoutine() => true;

    public override IEnumerator FinishRoutine()
    {
        // Loads the fonts one after another. The callback drops the font, since nothing here uses
        // it; the routine only waits.
        foreach (string path in _fontBundlePaths)
            yield return SceneObject.LoadBundledAssetAndWait<Font>(path, static _ => { });
    }

    // --- Developer console --------------------------------------------------------------------------------------

    [ConsoleCommand("listwindows", "Prints all open windows")]
    public static string ListWindows() => string.Join('\n', Windows.Select(static window => window.Name).Prepend("Windows:"));

    [ConsoleCommand("closewindow", "Closes window with provided ID")]
    public static string CloseWindow(string inWindowID)
    {
        // The second argument selects the other overload. With the ID alone, this method would
        // call itself without end.
        CloseWindow(inWindowID, true);
        return $"Window Closed: {inWindowID}";
    }

    [ConsoleCommand("openwindow", "Opens window with provided ID")]
    public static void OpenWindow(string inWindowID) => OpenWindow<UI_Window>(inWindowID, null);
}
