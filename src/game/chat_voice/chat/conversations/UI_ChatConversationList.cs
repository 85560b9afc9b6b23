/// <summary>Updates the list of conversations whenever it opens. Hides the text field meanwhile.</summary>
public class UI_ChatConversationList : BehaviourBase
{
    [Authored] private UI_LazyItemList_ChatConversation _itemList;
    [Authored] private SceneObject? _chatInputGroup;
    [Authored] private TamselButton? _emojiBtn;
    [Authored] private AlphaGroup? _textSizeControl;

    protected override void OnStart() => this.Listen<ChatConversationJoinedMessage>(OnConversationJoined);

    protected override void OnEnable()
    {
        _chatInputGroup.OrNull()?.SetActive(false);
        // The click toggles the button, so it is made only while the button is on. Otherwise it
        // would open the emojis instead of closing them.
        if (_emojiBtn.OrNull() is { IsOn: true } emojis)
            emojis.SimulateClick();
        // Stays off only while the list is open. OnDisable turns it on again.
        _textSizeControl.OrNull()?.Interactable = false;
        // Reads the conversations anew, so changes that came while the list was closed show up
        // now.
        _itemList.ManualSetup();
    }

    protected override void OnDisable() => _textSizeControl.OrNull()?.Interactable = true;

    private void OnConversationJoined(ChatConversationJoinedMessage message)
    {
        // The item list also adds conversations by itself when they enter the cache, so one that
        // is already there must not get a second row.
        if (IsOn && message.Conversation is { } conversation && !_itemList.DataItems.Contains(conversation))
            _itemList.AddItem(conversation);
    }
}
