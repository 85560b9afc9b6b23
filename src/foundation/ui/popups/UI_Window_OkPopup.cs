/// <summary>Shows a message with an OK button.</summary>
public class UI_Window_OkPopup : OkMessage
{
    /// <summary>The popup's width for messages up to a certain height.</summary>
    [Authored]
    public struct SizeBucket
    {
        public float heightThreshold;
        public float width;
    }

    [Authored] private Rect _rootLayout;
    [Authored] private Rect _body;
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _okBtnText;
    [Authored] private List<SizeBucket> _sizeBuckets = [];

    /// <param name="inOkCallback">Called when the player has closed the message, whether with the button or not.</param>
    public static void OpenWindow(string inTitle = "", string inMessage = "", string inOkBtnText = "", Action? inOkCallback = null) =>
        CoreWindowManager.OpenWindow<UI_Window_OkPopup>(popup => popup.Setup(inTitle, inMessage, inOkBtnText, inOkCallback), failed: inOkCallback);

    /// <summary>Shows a message whose button does more than closing it. Nothing happens if the player closes the message in another way.</summary>
    public static void OfferAction(string title, string message, string buttonText, Action action) =>
        CoreWindowManager.QueueWindow<UI_Window_OkPopup>(CoreWindowManager.QueuePriority.High, popup =>
        {
            popup.Setup(title, message, buttonText);
            popup.Expect(isPressed =>
            {
                if (isPressed)
                    action();
            }, ifClosed: false);
        });

    public static void QueueWindow(string inTitle = "", string inMessage = "", string inOkBtnText = "", Action? inOkCallback = null) =>
        CoreWindowManager.QueueMessage<UI_Window_OkPopup>(inTitle, inMessage, inOkBtnText, CoreWindowManager.QueuePriority.Lowest, inOkCallback);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_OkPopup>();

    /// <summary>Sets the texts. An empty title or button text keeps the template's own.</summary>
    public void Setup(string inTitle = "", string inMessage = "", string inOkBtnText = "", Action? inOkCallback = null)
    {
        if (inTitle.Length > 0)
            _titleText.Text = inTitle;
        _messageText.Text = inMessage;
        if (inOkBtnText.Length > 0)
            _okBtnText.Text = inOkBtnText;
        ExpectOk(inOkCallback);
        if (SceneObject.Active)
            RefreshBodySize();
        else
            Kx.Waiters.WaitController.DoAfter(() => !this.Exists() || SceneObject.Active, RefreshBodySize).SetID(this);
        Layout.RebuildNow(_rootLayout);
    }

    /// <summary>Makes the popup wider for long messages.</summary>
    public void RefreshBodySize()
    {
        if (_sizeBuckets.Count == 0 || !this.Exists())
            return;
        Layout.RebuildNow(_body);
        float height = Layout.SizeOf(_body, 1).Preferred;
        foreach (var bucket in _sizeBuckets)
        {
            if (bucket.heightThreshold < height)
                continue;
            _body.Width = bucket.width;
            Layout.RebuildNow(_body);
            return;
        }
    }
}
