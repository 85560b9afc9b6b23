/// <summary>Asks the player something, and whether to ask it again. The caller keeps that choice.</summary>
public class UI_Window_YesNoDontAskAgain : UI_Window
{
    [Authored] private SceneObject _headerGroup;
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _yesBtnText;
    [Authored] private KxTextLabel _noBtnText;
    [Authored] private KxTextLabel _checkboxText;
    [Authored] private Graphic _checkmarkImage;

    private Action<bool>? _responseCallback;
    private Action<bool>? _checkboxCallback;

    public static void OpenWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, string inCheckboxText = "", Action<bool>? inCheckboxCallback = null) =>
        CoreWindowManager.OpenWindow<UI_Window_YesNoDontAskAgain>(popup =>
            popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, inCheckboxText, inCheckboxCallback));

    public static void QueueWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null, string inCheckboxText = "", Action<bool>? inCheckboxCallback = null) =>
        CoreWindowManager.QueueWindow<UI_Window_YesNoDontAskAgain>(CoreWindowManager.QueuePriority.Lowest, popup =>
            popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback, inCheckboxText, inCheckboxCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_YesNoDontAskAgain>();

    public void Setup(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "", Action<bool>? inResponseCallback = null,
        string inCheckboxText = "", Action<bool>? inCheckboxCallback = null)
    {
        if (inTitle.Length == 0)
            _headerGroup.SetActive(false);
        _titleText.Text = inTitle;
        _messageText.Text = inMessage;
        if (inYesBtnText.Length > 0)
            _yesBtnText.Text = inYesBtnText;
        if (inNoBtnText.Length > 0)
            _noBtnText.Text = inNoBtnText;
        if (inCheckboxText.Length > 0)
            _checkboxText.Text = inCheckboxText;
        _responseCallback = inResponseCallback;
        _checkboxCallback = inCheckboxCallback;
        _checkmarkImage.Enabled = false;
    }

    [Callable]
    public void BtnClicked_Response(bool inResponse) => PopupAnswer.Give(this, ref _responseCallback, inResponse);

    [Callable]
    public void CheckboxToggled_Response(bool inIsOn)
    {
        _checkboxCallback?.Invoke(inIsOn);
        _checkmarkImage.Enabled = inIsOn;
    }
}
