/// <summary>Shows an error message with an OK button.</summary>
public class UI_Window_OkErrorPopup : UI_Window_OkPopup
{
    /// <summary>
    /// The callback is also passed as `failed`, so a caller that waits for OK can go on if the
    /// popup can't be opened.
    /// </summary>
    public static new void OpenWindow(string inTitle = "", string inMessage = "", string inOkBtnText = "", Action? inOkCallback = null) =>
        CoreWindowManager.OpenWindow<UI_Window_OkErrorPopup>(
            popup => popup.Setup(inTitle, inMessage, inOkBtnText, inOkCallback), failed: inOkCallback);

    public static new void QueueWindow(string inTitle = "", string inMessage = "", string inOkBtnText = "", Action? inOkCallback = null) =>
        CoreWindowManager.QueueMessage<UI_Window_OkErrorPopup>(inTitle, inMessage, inOkBtnText, CoreWindowManager.QueuePriority.Lowest, inOkCallback);

    /// <summary>
    /// Hides the inherited method, which would close UI_Window_OkPopup even when called through
    /// this class.
    /// </summary>
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_OkErrorPopup>();
}
