/// <summary>A chat line that stands by itself, outside of the lazy list.</summary>
[NotYetUsed("The chat window lists its lines as UI_LazyListItem_ChatEntry. This row is for layouts with only a few lines.")]
public class UI_ChatItem : BehaviourBase, ISelect
{
    private const float FadeSeconds = 0.25f;

    [Authored] private KxTextLabel _contentText;
    [Authored] private AlphaGroup? _canvasGroup;
    [Authored] private Color _nameTextColorMe = Color.White;
    [Authored] private Color _nameTextColorOther = Color.White;

    private Action<UI_ChatItem>? _onSelectedAction;

    /// <param name="userId">The writer. Empty for a line without a name.</param>
    /// <param name="content">Shown literally.</param>
    public async Task Setup(string userId, string content, Action<UI_ChatItem>? onSelected = null)
    {
        _onSelectedAction = onSelected;
        if (_canvasGroup.Exists())
            _canvasGroup.Alpha = 0;
        // Stays empty for a line without a writer, which also skips the wait for the user's data.
        string name = "";
        if (userId.Length > 0)
        {
            var user = await UserManager.GetUserInfoAsync(userId);
            // The line may have been destroyed during the wait, and its labels must not be touched
            // then.
            if (!this.Exists())
                return;
            var color = userId == UserManager.Me?.UUID ? _nameTextColorMe : _nameTextColorOther;
            // The name and the content are made literal separately, so that only the color and
            // size set here act as markup. A user who is not found appears as "Name Missing".
            name = $"<color=#{color.ToHex()}><size=100%>{Markup.Literal(user?.Name ?? "Name Missing")}:</size></color> ";
        }
        _contentText.Text = name + Markup.Literal(content);
        // Waits 0.25 seconds and then fades for another 0.25, so the line is fully visible half a
        // second after its text was set.
        if (_canvasGroup.Exists())
            Tweens.Call(FadeSeconds, () => _canvasGroup.TweenAlpha(1, FadeSeconds), _canvasGroup);
    }

    /// <summary>
    /// Passes the line itself, so that one action can serve several lines.
    /// </summary>
    public virtual void OnSelect() => _onSelectedAction?.Invoke(this);

    public void SetTextSize(int textSize) => _contentText.FontSize = textSize;
}
