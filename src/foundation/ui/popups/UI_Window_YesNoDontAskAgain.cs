/// <summary>Asks the player a question, with a checkbox "don't ask again". The caller has to store the checkbox's value.</summary>
public class UI_Window_YesNoDontAskAgain : YesNoQuestion
{
    [Authored] private KxTextLabel _checkboxText;
    [Authored] private Graphic _checkmarkImage;

    /// <summary>
    /// Replaced in each Setup, even by null, so toggles don't reach the caller of an earlier
    /// question.
    /// </summary>
    private Action<bool>? _checkboxCallback;

    /// <summary>
    /// If the popup can't be opened, the question counts as answered with "no", and the checkbox
    /// callback isn't called.
    /// </summary>
    public static void OpenWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, string inCheckboxText = "", Action<bool>? inCheckboxCallback = null, bool prefersNo = false) =>
        CoreWindowManager.OpenWindow<UI_Window_YesNoDontAskAgain>(popup =>
            popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, inCheckboxText, inCheckboxCallback, prefersNo),
            failed: () => inResponseCallback?.Invoke(false));

    /// <summary>
    /// Has no `prefersNo`, so queued questions use Setup's default, false.
    /// </summary>
    public static void QueueWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, string inCheckboxText = "", Action<bool>? inCheckboxCallback = null) =>
        CoreWindowManager.QueueWindow<UI_Window_YesNoDontAskAgain>(CoreWindowManager.QueuePriority.Lowest, popup =>
            popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, inCheckboxText, inCheckboxCallback),
            failed: () => inResponseCallback?.Invoke(false));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_YesNoDontAskAgain>();

    public void Setup(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, string inCheckboxText = "", Action<bool>? inCheckboxCallback = null, bool prefersNo = false)
    {
        SetQuestion(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, prefersNo);
        // An empty text keeps the label's present one.
        if (inCheckboxText.Length > 0)
            _checkboxText.Text = inCheckboxText;
        _checkboxCallback = inCheckboxCallback;
        // Only hides the checkmark and doesn't call the callback. A caller that hears nothing
        // should take the box as not ticked.
        _checkmarkImage.Enabled = false;
    }

    [Callable]
    public void CheckboxToggled_Response(bool inIsOn)
    {
        // Reports each toggle at once, independently of the yes or no answer. Ticking and then
        // unticking gives true, then false, so the caller has to let the last value count, and may
        // receive it before the question is answered.
        _checkboxCallback?.Invoke(inIsOn);
        _checkmarkImage.Enabled = inIsOn;
    }
}
