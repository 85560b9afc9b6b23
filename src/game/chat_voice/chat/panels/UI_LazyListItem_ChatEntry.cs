/*
 * Binds a reusable list row to one chat entry at a time. Setup releases the previous entry, takes
 * the new one, fills the label and fades the row in, while ResetData and OnDestroy end the
 * subscription. When the entry's display data changes, the row rebuilds its text and gives the
 * list's layout a new height.
 */
using Services.Chat;

/// <summary>A row for one chat message. Shows the name of the player, in their colour, and the text.</summary>
public class UI_LazyListItem_ChatEntry : UI_LazyListItem<ChatEntry>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private KxTextLabel _contentText;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private Color _nameTextColorMe = Color.White;
    [Authored] private Color _nameTextColorOther = Color.White;

    /// <summary>If true, messages of blocked players are shown too.</summary>
    [Authored] private bool _ignoreBlockState = true;

    public override void Setup(Action<UI_LazyListItem<ChatEntry>> inOnClicked, ChatEntry inData, UI_LazyItemList<ChatEntry> inItemList)
    {
        Tweens.Kill(_canvasGroup);
        _canvasGroup.Alpha = 0;
        // This must come before base.Setup, while Data still holds the previous entry. Otherwise a
        // reused row would go on reacting to that entry.
        LetGo();
        base.Setup(inOnClicked, inData, inItemList);
        RefreshText();
        inData.OnDisplayDataChanged += OnChatDisplayDataChanged;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    public override void ResetData()
    {
        LetGo();
        base.ResetData();
    }

    private void LetGo()
    {
        if (Data is { } entry)
            entry.OnDisplayDataChanged -= OnChatDisplayDataChanged;
    }

    /// <summary>Rows that the player leaves while they fade in are there when the player comes back.</summary>
    protected override void OnDisable() => Tweens.Kill(_canvasGroup, complete: true);

    protected override void OnDestroy() => LetGo();

    public float TextSize => _contentText.FontSize;

    public void SetTextSize(int textSize) => _contentText.FontSize = textSize;

    public void RefreshText()
    {
        if (Data is not { } entry)
            return;
        var shown = entry.DisplayData;
        // An empty name also drops the colon and the space, so that only the message is shown.
        string name = shown.DisplayName.Length == 0 ? ""
            : $"<color=#{(entry.IsMe ? _nameTextColorMe : _nameTextColorOther).ToHex()}><size=100%>{shown.DisplayName}:</size></color> ";
        _contentText.Text = $"{name}<noparse>{(_ignoreBlockState ? shown.DisplayMessageWithBlockIgnored : shown.DisplayMessage)}</noparse>";
    }

    private void OnChatDisplayDataChanged(ChatEntry.ChatDisplayData data)
    {
        RefreshText();
        // Without a list or a layout element there is no height to update, but the text is already
        // new.
        if (ItemList.OrNull() is not { } list || list.Layout.GetChild(Rect) is not { } element)
            return;
        // The width stays and only the height is measured again, since a changed text may wrap
        // into more or fewer lines.
        element.layoutInfo.preferredHeight = _contentText.PreferredSize(element.layoutInfo.preferredWidth).Y;
        list.Layout.SetDirty();
    }
}
