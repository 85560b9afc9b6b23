/// <summary>Lists all emojis. A click adds one to the text that the player is writing.</summary>
public class UI_ChatEmojiList : BehaviourBase
{
    [Authored] private UI_ChatEmojiItem _emojiItem;
    [Authored] private SceneObject _emojiParent;
    [Authored] private InputField? _chatInput;
    [Authored] private TamselButton? _toggleEmojiBtn;

    protected override void OnStart() => SpawnListItems();

    /// <summary>
    /// Adds a full set of emojis on each call and removes none, so a second call would list them
    /// twice. Without a chat manager the list stays empty.
    /// </summary>
    public void SpawnListItems()
    {
        foreach (var emoji in ChatManager.instance.OrNull()?.ChatEmojis ?? [])
        {
            // The copy starts inactive, so that it has its emoji and its click action before it
            // appears.
            var item = _emojiItem.SceneObject.Copy(_emojiParent, active: false).Get<UI_ChatEmojiItem>()!;
            item.Setup(emoji, OnEmojiClicked);
            item.SceneObject.SetActive(true);
        }
    }

    public void OnEmojiClicked(ChatEmojiDefComponent emoji)
    {
        if (!_chatInput.Exists())
            return;
        // Added at the end of the text, wherever the caret was.
        _chatInput.Text += emoji.GetDisplayString();
        // Toggles the button as a click by the player would, which closes the emojis again.
        _toggleEmojiBtn.OrNull()?.SimulateClick();
        // Go back to the text field, so that the player can continue to write.
        _chatInput.Activate();
        // Set after the text has grown. "Hi" plus an emoji of two UTF-16 units gives a length of
        // 4, so the caret stands behind the emoji.
        _chatInput.Caret = _chatInput.Text.Length;
    }
}

/// <summary>
/// One emoji in the list. It does not know the text field: a click only passes the emoji to the
/// action that Setup received.
/// </summary>
public class UI_ChatEmojiItem : BehaviourBase
{
    [Authored] private KxTextLabel _text;
    [Authored] private UI_Tooltip? _tooltip;

    private ChatEmojiDefComponent? _emoji;
    private Action<ChatEmojiDefComponent>? _onClickedAction;

    public void Setup(ChatEmojiDefComponent emoji, Action<ChatEmojiDefComponent> onClicked)
    {
        (_emoji, _onClickedAction) = (emoji, onClicked);
        // Only the first command is used as the tooltip. Without one, the tooltip is left as it
        // is.
        if (_tooltip.Exists() && emoji.localizedChatCommandDefIds.Count > 0)
            _tooltip.SetLocalizationDefId(emoji.localizedChatCommandDefIds[0]);
        _text.Text = emoji.GetDisplayString();
    }

    [Callable]
    public void BtnClicked_Emoji()
    {
        // Does nothing on a click before Setup.
        if (_emoji is not null)
            _onClickedAction?.Invoke(_emoji);
    }
}
