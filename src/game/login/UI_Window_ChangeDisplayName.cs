/// <summary>Where a player chooses another name that others see, when they have to.</summary>
public partial class UI_Window_ChangeDisplayName : UI_Window
{
    /// <summary>
    /// Empty until Setup has run.
    /// </summary>
    private string _renameRequiredKey = "";
    private Action? _renameSuccessCallback;

    /// <param name="inRenameRequiredKey">From the login that was refused.</param>
    public static void OpenWindow(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_ChangeDisplayName>(window => window.Setup(inRenameRequiredKey, inRenameSuccessCallback));

    /// <summary>
    /// Setup is handed over as a callback because the window is the manager's to supply. The key
    /// and the action are captured now, and reach the window when the manager runs the callback.
    /// </summary>
    public static void QueueWindow(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        CoreWindowManager.QueueWindow<UI_Window_ChangeDisplayName>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inRenameRequiredKey, inRenameSuccessCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ChangeDisplayName>();

    /// <summary>
    /// Sets both together, so that a key is not paired with the action of an earlier request.
    /// </summary>
    public void Setup(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        (_renameRequiredKey, _renameSuccessCallback) = (inRenameRequiredKey, inRenameSuccessCallback);
}
