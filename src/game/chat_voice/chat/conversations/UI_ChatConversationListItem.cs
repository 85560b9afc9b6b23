/*
 * Names all participants of a conversation in one label of a selectable row. Setup and the
 * messages about players who join or leave lead to RefreshUsersText, which fetches the names and
 * writes them only if the row still shows the same conversation.
 */
using Services.Chat;

/// <summary>A row that names everybody in a conversation, for lists in which players can select several.</summary>
[NotYetUsed("Nobody can select several conversations yet. The chat window lists them as UI_LazyListItem_ChatConversation.")]
public class UI_ChatConversationListItem : UI_SelectableListItem<ChatConversationData>
{
    [Authored] private KxTextLabel _usersText;

    protected override void OnStart()
    {
        this.Listen<ChatConversationJoinedMessage>(message => OnUsersChanged(message.Conversation?.id));
        this.Listen<ChatConversationLeftMessage>(message => OnUsersChanged(message.ConversationId));
    }

    public override void Setup(ChatConversationData inData, Action<UI_SelectableListItem<ChatConversationData>> inOnClicked,
        Action<UI_SelectableListItem<ChatConversationData>> inOnLongPressed)
    {
        // Must come first, because RefreshUsersText reads Data.
        base.Setup(inData, inOnClicked, inOnLongPressed);
        RefreshUsersText().FireAndForget();
    }

    private void OnUsersChanged(string? conversation)
    {
        // A message about joining may carry no conversation. Without the check for null, it would
        // match a row that has no data yet, as null equals null, and RefreshUsersText would then
        // read the participants of nothing.
        if (conversation is not null && conversation == Data?.id)
            RefreshUsersText().FireAndForget();
    }

    private async Task RefreshUsersText()
    {
        // Remembered for the comparison after the wait, since the row may be given other data
        // meanwhile.
        var conversation = Data;
        var users = await UserManager.GetDisplayNamesAsync([.. conversation.participants]);
        // The names are joined to a text such as "Ann, Ben". If no names come back, the label
        // becomes empty.
        if (this.Exists() && Data == conversation)
            _usersText.Text = Markup.Literal(string.Join(", ", (users ?? []).Select(static user => user.display_name)));
    }
}
