/*
 * Switches between the list of conversations and a single one. _conversation holds the state: null
 * means that the list is shown. A click on a row, the close button and other callers go through
 * SetSelectedConversation, which fades the three groups and fills the private panel when a
 * conversation opens.
 */
using Services.Chat;

/// <summary>The second tab of the chat window. Shows the list of private conversations, or one of them.</summary>
public class UI_ChatPanel_Conversations : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _conversationListGroup;
    [Authored] private AlphaGroup _messageListGroup;
    [Authored] private AlphaGroup _closeConversationButtonGroup;
    [Authored] private UI_ChatPanel_Private _privateChatPanel;
    [Authored] private UI_LazyItemList_ChatConversation _conversationItemList;

    private ChatConversationData? _conversation;

    protected override void OnStart()
    {
        // A conversation may have been selected before the panel starts, and it must stay open
        // then. Otherwise the groups need their first state. As _conversation is null already,
        // only inFromSetup keeps the call from returning at once.
        if (_conversation is null)
            SetSelectedConversation(null, inFromSetup: true);
        _conversationItemList.OnItemClicked += OnConversationItemClicked;
    }

    protected override void OnDestroy() => _conversationItemList.OnItemClicked -= OnConversationItemClicked;

    /// <param name="conversation">The conversation to show. Null for the list.</param>
    /// <param name="inFromSetup">Updates the panel even if it shows this conversation already.</param>
    public void SetSelectedConversation(ChatConversationData? conversation, bool inFromSetup)
    {
        if (conversation == _conversation && !inFromSetup)
            return;
        _conversation = conversation;
        Fade(_conversationListGroup, conversation is null);
        Fade(_messageListGroup, conversation is not null);
        Fade(_closeConversationButtonGroup, conversation is not null);
        if (conversation is not null)
            _privateChatPanel.Setup(conversation).FireAndForget();
    }

    /// <summary>
    /// A group that gets hidden is switched off only after its fade has ended. If it is inactive
    /// already, the fade takes 0 seconds instead of 0.25, as nobody would see it.
    /// </summary>
    private static void Fade(AlphaGroup group, bool shown)
    {
        // An earlier fade may still be running. If a group is shown again within the 0.25 seconds
        // of its hiding, the end of the old fade would switch it off again.
        Tweens.Kill(group);
        if (shown)
        {
            // Made transparent before it is switched on, so that it does not flash up at its old
            // alpha.
            group.Alpha = 0;
            group.SceneObject.SetActive(true);
            group.TweenAlpha(1, FadeSeconds);
        }
        else
            group.TweenAlpha(0, group.SceneObject.Active ? FadeSeconds : 0).OnComplete(() => group.OrNull()?.SceneObject.SetActive(false));
    }

    [Callable]
    public void BtnClicked_CloseConversation() => SetSelectedConversation(null, inFromSetup: false);

    [Callable]
    public void BtnClicked_FindPlayer() => UI_Window_FindPlayer.OpenWindow();

    private void OnConversationItemClicked(ChatConversationData conversation)
    {
        // The open conversation is kept in _conversation, so the list does not need a selected
        // row.
        _conversationItemList.DeselectCurrentItem();
        SetSelectedConversation(conversation, inFromSetup: false);
        // Does nothing if the panel is not inside a chat window.
        GetInParents<UI_Window_Chat>().OrNull()?.BeginToWriteSoon();
    }

    /// <summary>
    /// Updates both parts, whichever is shown, so that the hidden one fits when the player switches
    /// to it.
    /// </summary>
    public void RecalculateLayout()
    {
        _conversationItemList.RecalculateLayout();
        _privateChatPanel.RecalculateLayout();
    }
}
