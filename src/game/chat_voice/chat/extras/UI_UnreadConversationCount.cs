/// <summary>A badge with the number of conversations that have unread messages.</summary>
public class UI_UnreadConversationCount : BehaviourBase
{
    [Authored] private KxTextLabel? _unreadCountText;
    [Authored] private TamselAudioInfo? _unreadAudioInfo;

    protected override void OnStart()
    {
        // Messages only report changes, so the starting count is read here. Without a manager it
        // is 0, which hides the badge.
        RefreshText(ChatManager.instance.OrNull()?.UnreadConversations.Count ?? 0);
        this.Listen<ConversationReadStateChangedMessage>(OnConversationReadStateChanged);
    }

    public void RefreshText(int unreadCount)
    {
        if (_unreadCountText.Exists())
            _unreadCountText.Text = $"+{unreadCount}";
        SceneObject.SetActive(unreadCount > 0);
    }

    private void OnConversationReadStateChanged(ConversationReadStateChangedMessage message)
    {
        // This checks the parent, because RefreshText deactivates the badge's own object at 0, and
        // the first unread message must still be heard.
        if (!message.IsRead && SceneObject.Parent.OrNull() is { Active: true })
            _unreadAudioInfo?.Play(SceneObject);
        RefreshText(message.UnreadCount);
    }
}
