/// <summary>Asks the player something.</summary>
public class UI_Window_YesNoPopup : UI_Window
{
    [Authored] private SceneObject _headerGroup;
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _yesBtnText;
    [Authored] private KxTextLabel _noBtnText;

    private Action<bool>? _responseCallback;

    public static void OpenWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null) =>
        CoreWindowManager.OpenWindow<UI_Window_YesNoPopup>(popup => popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback));

    public static void QueueWindow(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "",
        Action<bool>? inResponseCallback = null) =>
        CoreWindowManager.QueueWindow<UI_Window_YesNoPopup>(CoreWindowManager.QueuePriority.Lowest,
            popup => popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_YesNoPopup>();

    /// <summary>Without a title there is no header; without button texts, those of the template stay.</summary>
    public void Setup(string inTitle = "", string inMessage = "", string inYesBtnText = "", string inNoBtnText = "", Action<bool>? inResponseCallback = null)
    {
        if (inTitle.Length == 0)
            _headerGroup.SetActive(false);
        _titleText.Text = inTitle;
        _messageText.Text = inMessage;
        if (inYesBtnText.Length > 0)
            _yesBtnText.Text = inYesBtnText;
        if (inNoBtnText.Length > 0)
            _noBtnText.Text = inNoBtnText;
        _responseCallback = inResponseCallback;
    }

    [Callable]
    public void BtnClicked_Response(bool inResponse) => PopupAnswer.Give(this, ref _responseCallback, inResponse);
}
