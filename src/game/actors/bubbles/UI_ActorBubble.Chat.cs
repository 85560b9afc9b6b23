// The chat messages of the creature's player.
public partial class UI_ActorBubble
{
    public enum ChatBubbleState { Off = 0, Chat = 1, ChatEllipsis = 2 }

    private const float ChatSeconds = 8;
    private const float ChatWidth = 195, EllipsisWidth = 50;

    [Authored] private Rect _chatBubbleTransform;
    [Authored] private Rect _normalChatBubbleGroup;
    [Authored] private KxTextLabel _chatBubbleText;
    [Authored] private LayoutItem _chatBubbleLayoutElement;

    /// <summary>Longer messages replace all earlier lines.</summary>
    [Authored] private int _charsPerLine = 14;
    [Authored] private int _maxLines = 8;

    /// <summary>Beyond this distance, the bubble shows only three dots.</summary>
    [Authored] private float _ellipseDistance = 100;
    [Authored] private Rect _emojiBubbleTransform;
    [Authored] private KxTextLabel _emojiBubbleText;

    private readonly List<string> _currentChats = [];
    private float? _chatBubbleTimer;
    private ChatBubbleState _currentChatBubbleState;

    public bool IsInChatBubbleState => _currentChatBubbleState != ChatBubbleState.Off;

    /// <summary>Whether the speech bubble is visible. It shows chat, or the quest for which the player looks for a group.</summary>
    private bool ShowsWords => _chatBubbleTransform.SceneObject.Active;

    /// <summary>Where the speech bubble is, in the space of an element. Null while it can't be seen.</summary>
    internal Area? WordsIn(Rect space) => ShowsWords && DestAlpha > FaintAlpha ? space.AreaOf(_chatBubbleTransform) : null;

    [NotYetUsed("Set CurrentChatBubbleState.")]
    public void ShowChatBubble() => CurrentChatBubbleState = ChatBubbleState.Chat;

    [NotYetUsed("Set CurrentChatBubbleState.")]
    public void HideChatBubble() => CurrentChatBubbleState = ChatBubbleState.Off;

    private void OnRoomChat(RoomConversationMessage message)
    {
        if (!message.ChatEntry.allowed || !GameSettingsManager.instance.OrFail().ChatBubblesOn)
            return;
        bool isEmoji = ChatManager.instance.OrFail().IsSingleEmojiChat(message.ChatEntry);
        ShowChatBubbleWithText(Markup.Strip(message.ChatEntry.DisplayData.DisplayMessage), isEmoji);
    }

    /// <summary>Shows a message for a few seconds. Several short messages appear as lines; a single emoji appears large.</summary>
    public void ShowChatBubbleWithText(string text, bool isSingleEmoji)
    {
        _chatBubbleTimer = ChatSeconds;
        if (isSingleEmoji || text.Length > _charsPerLine || _currentChats.Count >= _maxLines)
            _currentChats.Clear();
        if (isSingleEmoji)
            _emojiBubbleText.Text = Markup.Literal(text);
        else
            _currentChats.Add(text);
        _normalChatBubbleGroup.SceneObject.SetActive(!isSingleEmoji);
        _emojiBubbleTransform.SceneObject.SetActive(isSingleEmoji);
        CurrentChatBubbleState = ChatBubbleState.Chat;
    }

    public ChatBubbleState CurrentChatBubbleState
    {
        get => _currentChatBubbleState;
        set
        {
            _currentChatBubbleState = value;
            if (value == ChatBubbleState.Off)
            {
                _chatBubbleTimer = null;
                _currentChats.Clear();
                _chatBubbleTransform.SceneObject.SetActive(false);
                if (_currentGroupTeamJoinState == GroupTeamJoinState.GroupTeamJoinButton)
                    ShowQuestTitle();
                return;
            }
            bool isShort = value == ChatBubbleState.ChatEllipsis;
            ShowInBubble(isShort ? "..." : Markup.Literal(string.Join('\n', _currentChats)), isShort ? EllipsisWidth : ChatWidth);
        }
    }

    private void ShowInBubble(string text, float width)
    {
        _chatBubbleText.Text = text;
        _chatBubbleLayoutElement.PreferredWidth = width;
        _chatBubbleTransform.SceneObject.SetActive(true);
    }

    private void UpdateChat(bool isVisible)
    {
        if (_currentChatBubbleState == ChatBubbleState.Off)
            return;
        if (_chatBubbleTimer is { } left)
            _chatBubbleTimer = left - Clock.DeltaTime;
        if (!isVisible || _chatBubbleTimer <= 0)
            CurrentChatBubbleState = ChatBubbleState.Off;
    }

    private void ShortenChat(float distance)
    {
        if (_currentChatBubbleState == ChatBubbleState.ChatEllipsis && distance < _ellipseDistance)
            CurrentChatBubbleState = ChatBubbleState.Chat;
        else if (_currentChatBubbleState == ChatBubbleState.Chat && distance > _ellipseDistance)
            CurrentChatBubbleState = ChatBubbleState.ChatEllipsis;
    }

    /// <summary>Shows the name of the quest for which the player looks for a group.</summary>
    private void ShowQuestTitle()
    {
        var quest = BaseDef.isValidDefID(_partyQuestDefId) ? QuestChartData.GetDefWithDefID(_partyQuestDefId) : null;
        string? id = quest?.GetComponent<QuestDefComponent>()?.locTitleDefID ?? quest?.GetComponent<QueensQuestEventDefComponent>()?.locTitleDefID
            ?? quest?.GetComponent<LocalizedNameDefComponent>()?.localizedDefID;
        string title = id is null ? "" : LocalizationChartData.GetString(id);
        if (title.Length == 0 || _currentChatBubbleState != ChatBubbleState.Off)
            return;
        // The last message may have been a single emoji.
        _normalChatBubbleGroup.SceneObject.SetActive(true);
        _emojiBubbleTransform.SceneObject.SetActive(false);
        ShowInBubble(title, ChatWidth);
    }
}
