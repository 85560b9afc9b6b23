/// <summary>Shows a message with a picture and an OK button.</summary>
public class UI_Window_OkImagePopup : UI_Window
{
    [Authored] private KxTextLabel _headerText;
    [Authored] private KxTextLabel _messageTitleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _okBtnText;
    [Authored] private KxImage _iconImage;

    private Action? _okCallback;

    protected override bool HoldsInput => true;

    public static void OpenWindow(string inHeader = "", string inMessageTitle = "", string inMessage = "", string inOkBtnText = "",
        string inImageDefID = "-1", Action? inOkCallback = null) =>
        CoreWindowManager.OpenWindow<UI_Window_OkImagePopup>(
            popup => popup.Setup(inHeader, inMessageTitle, inMessage, inOkBtnText, inImageDefID, inOkCallback));

    public static void QueueWindow(string inHeader = "", string inMessageTitle = "", string inMessage = "", string inOkBtnText = "",
        string inImageDefID = "-1", Action? inOkCallback = null) =>
        CoreWindowManager.QueueWindow<UI_Window_OkImagePopup>(CoreWindowManager.QueuePriority.Lowest,
            popup => popup.Setup(inHeader, inMessageTitle, inMessage, inOkBtnText, inImageDefID, inOkCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_OkImagePopup>();

    public void Setup(string inHeader = "", string inMessageTitle = "", string inMessage = "", string inOkBtnText = "", string inImageDefID = "-1",
        Action? inOkCallback = null)
    {
        _headerText.Text = inHeader;
        _messageTitleText.Text = inMessageTitle;
        _messageText.Text = inMessage;
        _okBtnText.Text = inOkBtnText;
        _okCallback = inOkCallback;
        _iconImage.SceneObject.SetActive(false);
        if (ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(inImageDefID) is { } image)
        {
            GCR.instance.OrNull()?.StartRoutine(CoreSharedUtils.DownloadIconUsingImageDefComponent(
                image, _iconImage, CoreSharedUtils.EImageQuality.HQ, sprite => _iconImage.SceneObject.OrNull()?.SetActive(sprite.Exists())));
        }
    }

    [Callable]
    public void BtnClicked_Ok() => PopupAnswer.Give(this, ref _okCallback);
}
