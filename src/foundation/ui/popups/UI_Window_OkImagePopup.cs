/// <summary>Shows a message with a picture and an OK button.</summary>
public class UI_Window_OkImagePopup : OkMessage
{
    [Authored] private KxTextLabel _headerText;
    [Authored] private KxTextLabel _messageTitleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _okBtnText;
    [Authored] private KxImage _iconImage;

    /// <summary>
    /// The callback serves as `failed` too, so the caller's next step doesn't depend on the popup
    /// opening.
    /// </summary>
    public static void OpenWindow(string inHeader = "", string inMessageTitle = "", string inMessage = "", string inOkBtnText = "",
        string inImageDefID = "-1", Action? inOkCallback = null) =>
        CoreWindowManager.OpenWindow<UI_Window_OkImagePopup>(
            popup => popup.Setup(inHeader, inMessageTitle, inMessage, inOkBtnText, inImageDefID, inOkCallback), failed: inOkCallback);

    public static void QueueWindow(string inHeader = "", string inMessageTitle = "", string inMessage = "", string inOkBtnText = "",
        string inImageDefID = "-1", Action? inOkCallback = null) =>
        CoreWindowManager.QueueWindow<UI_Window_OkImagePopup>(CoreWindowManager.QueuePriority.Lowest,
            popup => popup.Setup(inHeader, inMessageTitle, inMessage, inOkBtnText, inImageDefID, inOkCallback), failed: inOkCallback);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_OkImagePopup>();

    public void Setup(string inHeader = "", string inMessageTitle = "", string inMessage = "", string inOkBtnText = "", string inImageDefID = "-1",
        Action? inOkCallback = null)
    {
        // Unlike UI_Window_OkPopup.Setup, this writes empty texts as well, so an omitted title or
        // button text leaves its label blank.
        _headerText.Text = inHeader;
        _messageTitleText.Text = inMessageTitle;
        _messageText.Text = inMessage;
        _okBtnText.Text = inOkBtnText;
        ExpectOk(inOkCallback);
        // Null if the ID has no image component. The icon's object is then switched off and
        // nothing is loaded.
        var image = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(inImageDefID);
        // Nothing is loaded for an inactive object, so only the component is off meanwhile.
        _iconImage.SceneObject.SetActive(image is not null);
        // Hides the icon's earlier content until ShowPicture runs. This has to come before the
        // request, because switching the component off afterwards could hide a picture that had
        // already arrived.
        _iconImage.Enabled = false;
        if (image is not null)
            CoreSharedUtils.SetIconUsingImageDefComponent(image, _iconImage, CoreSharedUtils.EImageQuality.HQ, ShowPicture);
    }

    private void ShowPicture(Sprite? sprite)
    {
        // The picture may arrive after the popup has been destroyed, and then there is nothing
        // left to show it on.
        if (!_iconImage.Exists())
            return;
        // Without a sprite, both the component and its object go off, so no blank image is left in
        // the popup.
        _iconImage.Enabled = sprite.Exists();
        _iconImage.SceneObject.SetActive(sprite.Exists());
    }
}
