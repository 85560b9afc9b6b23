/// <summary>Asks the player a question.</summary>
public class UI_Window_YesNoPopup : YesNoQuestion
{
    public static void OpenWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, bool prefersNo = false) =>
        CoreWindowManager.OpenWindow<UI_Window_YesNoPopup>(
            popup => popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, prefersNo),
            failed: () => inResponseCallback?.Invoke(false));

    public static void QueueWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, bool prefersNo = false) =>
        CoreWindowManager.QueueWindow<UI_Window_YesNoPopup>(CoreWindowManager.QueuePriority.Lowest,
            popup => popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, prefersNo),
            failed: () => inResponseCallback?.Invoke(false));

    /// <summary>Asks a question and waits for the answer.</summary>
    /// <param name="prefersNo">Whether "no" is selected at first, because the player would lose something.</param>
    /// <param name="isQueued">Whether the question waits until other popups are closed.</param>
    /// <param name="isSettled">Whether the answer no longer matters. The question closes then.</param>
    /// <param name="ifClosed">The answer if the popup closes without one.</param>
    /// <param name="latestMessage">Words the question anew when the popup opens. While it was queued, something may have changed.</param>
    public static async Task<bool> Ask(string inMessage, string inTitle = "", bool prefersNo = false, bool isQueued = false,
        string inYesBtnText = "", string inNoBtnText = "", Func<bool>? isSettled = null, bool ifClosed = false, Func<string>? latestMessage = null)
    {
        UI_Window_YesNoPopup? shown = null;
        bool? answer = null;
        if (isQueued)
            CoreWindowManager.QueueWindow<UI_Window_YesNoPopup>(CoreWindowManager.QueuePriority.Low, SetUp, failed: GiveUp);
        else
            CoreWindowManager.OpenWindow<UI_Window_YesNoPopup>(SetUp, failed: GiveUp);
        await Pause.Until(() =>
        {
            if (isSettled?.Invoke() == true)
                shown.OrNull()?.Close();
            return answer is not null;
        });
        return answer == true;

        void SetUp(UI_Window_YesNoPopup popup)
        {
            shown = popup;
            popup.Setup(inTitle, latestMessage?.Invoke() ?? inMessage, inYesBtnText, inNoBtnText, prefersNo: prefersNo);
            popup.Expect(given => answer = given, ifClosed);
        }

        void GiveUp() => answer = ifClosed;
    }

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_YesNoPopup>();

    public void Setup(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, bool prefersNo = false) =>
        SetQuestion(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, prefersNo);
}
