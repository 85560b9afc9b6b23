/*
 * Shows the other participant, the last message and its time for one conversation. Setup stores
 * the conversation, hides the row, waits for the user's data, then fills the labels and fades the
 * row in. Later messages arrive through the listener that OnStart registers, and both ways end in
 * RefreshLastChatEntry. ConversationData ties them together: it decides which messages concern the
 * row and whether an awaited answer still belongs to it.
 */
using Services.Chat;

/// <summary>A row for one conversation that stands by itself, outside of the lazy list.</summary>
[NotYetUsed("The chat window lists conversations as UI_LazyListItem_ChatConversation. This row is for layouts with only a few of them.")]
public class UI_ChatConversationItem : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _participantNameText;
    [Authored] private KxTextLabel _lastChatMessageText;
    [Authored] private KxTextLabel _lastChatTimeText;
    [Authored] private UI_OnlineStatus? _onlineStatus;
    [Authored] private Color _chatTextColorMe = Color.White;
    [Authored] private Color _chatTextColorOther = Color.White;

    public ChatConversationData? ConversationData { get; private set; }

    protected override void OnStart() => this.Listen<ChatConversationMessage>(OnChatMessage);

    public async Task Setup(ChatConversationData conversation)
    {
        // Set before the wait, so that OnChatMessage already accepts messages for the new
        // conversation and the check after the wait has something to compare.
        ConversationData = conversation;
        _canvasGroup.Alpha = 0;
        string other = conversation.OtherParticipant;
        var user = await UserManager.GetUserInfoAsync(other);
        // While waiting, the row may have been destroyed or set up for another conversation. In
        // the second case the later Setup fills the labels, and going on here would put the wrong
        // name on them.
        if (!this.Exists() || ConversationData != conversation)
            return;
        _participantNameText.Text = Markup.Literal(user?.Name);
        if (conversation.MostRecentMessage is { } last)
            RefreshLastChatEntry(last);
        _onlineStatus.OrNull()?.Setup(other).FireAndForget();
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    private void OnChatMessage(ChatConversationMessage message)
    {
        if (message.ConversationId == ConversationData?.id)
            RefreshLastChatEntry(message.ChatEntry);
    }

    public void RefreshLastChatEntry(ChatEntry entry)
    {
        _lastChatMessageText.Text = entry.DisplayData.DisplayMessage;
        // The format "t" gives only the time of day in the player's culture, such as 14:05 or 2:05
        // PM, without a date.
        _lastChatTimeText.Text = entry.localTimeStamp.ToString("t", System.Globalization.CultureInfo.CurrentCulture);
        _lastChatMessageText.Color = entry.IsMe ? _chatTextColorMe : _chatTextColorOther;
    }

    public void SetTextSize(int textSize) => _lastChatTimeText.FontSize = _lastChatMessageText.FontSize = _participantNameText.FontSize = textSize;
}
