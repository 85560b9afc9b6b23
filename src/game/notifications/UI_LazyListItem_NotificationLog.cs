/// <summary>A row of the log: the text, the time, and a player or a picture.</summary>
public class UI_LazyListItem_NotificationLog : UI_LazyListItem<Notification>
{
    [Authored] private Shape _bgRectangle;
    [Authored] private KxTextLabel _messageText;
    [Authored] private UI_OnlineStatus _onlineStatus;
    [Authored] private SceneObject _groupImage;
    [Authored] private KxImage _iconImage;
    [Authored] private TexturePicture _iconRawImage;
    [Authored] private KxTextLabel _timeStampText;
    [Authored] private Color _readColor = new(0.5f, 0.5f, 0.5f);
    [Authored] private Color _unreadColor = Color.White;

    /// <summary>
    /// Null if the row belongs to another kind of list. Refresh then leaves the background as it
    /// is.
    /// </summary>
    private UI_LazyItemList_NotificationLog? _list;

    public override void Setup(Action<UI_LazyListItem<Notification>> inOnClicked, Notification inData, UI_LazyItemList<Notification> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _list = inItemList as UI_LazyItemList_NotificationLog;
        Setup();
    }

    /// <summary>
    /// Runs for new data and again whenever the row is enabled, because OnDisable releases the
    /// picture and it has to be requested anew.
    /// </summary>
    private void Setup()
    {
        var shown = Data!;
        Refresh();
        _messageText.Text = shown.Text;
        _timeStampText.Text = shown.GetTimeStampUIString();
        _timeStampText.Style = shown.IsUnread ? FontStyle.Bold : FontStyle.Normal;
        _timeStampText.Color = shown.IsUnread ? _unreadColor : _readColor;
        bool isAboutUser = shown.userInfo is not null;
        _onlineStatus.SceneObject.SetActive(isAboutUser);
        // A player takes precedence: if the notification has both a player and a picture, only the
        // player's status is shown.
        _groupImage.SetActive(!isAboutUser && (shown.HasImage || shown.HasRawImage));
        if (isAboutUser)
            _onlineStatus.Setup(shown.userInfo!.UUID).FireAndForget();
        else
            NotificationViews.ShowPicture(shown, _iconImage, _iconRawImage, () => Data == shown);
    }

    /// <summary>Gives every other row another background. The element between read and unread rows doesn't count as a row.</summary>
    public override void Refresh()
    {
        base.Refresh();
        if (!_list.Exists())
            return;
        // Rows below the marker are one place too far down. With the marker at 3, the row at 2 has
        // no background, and the row at 4 counts as 3 and gets one, so the stripes continue across
        // the marker. Without an active marker, mark is -1 and nothing is corrected.
        int index = _list.Layout.GetTrackedSiblingIndex(Rect);
        int mark = _list.AllCaughtUpElement is { isActive: true } element ? _list.Layout.GetTrackedSiblingIndex(element) : -1;
        if (mark > 0 && mark < index)
            index--;
        _bgRectangle.Enabled = index % 2 == 1;
    }

    protected override void OnEnable()
    {
        // The row can be enabled before it has been given data. Setup then follows with the data.
        if (Data is not null)
            Setup();
    }

    /// <summary>
    /// Gives back only a raw image. Without data, there is nothing to release.
    /// </summary>
    protected override void OnDisable() => NotificationViews.ReleasePicture(Data, _iconRawImage);
}
