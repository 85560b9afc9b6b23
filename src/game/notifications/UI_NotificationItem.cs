/// <summary>A plain row with the text of a notification, for windows that don't need the log's list.</summary>
[NotYetUsed("The log shows its notifications in a list of its own. Other windows can use this row.")]
public class UI_NotificationItem : BehaviourBase, ISelect
{
    [Authored] private KxTextLabel _messageText;

    private Widget? _selectable;
    private Action<Rect>? _onSelectedAction;

    public Notification? Notification { get; private set; }
    public Widget? Selectable => _selectable.Exists() ? _selectable : _selectable = Get<Widget>();
    public string Message { get => _messageText.Text; set => _messageText.Text = value; }

    /// <param name="inNotification">The notification.</param>
    /// <param name="inSelectedAction">Called with the row when the player selects it.</param>
    public void Setup(Notification inNotification, Action<Rect>? inSelectedAction)
    {
        (Notification, _onSelectedAction) = (inNotification, inSelectedAction);
        Message = inNotification.messageText ?? "";
    }

    public void OnSelect() => _onSelectedAction?.Invoke(Rect);
}
