/// <summary>Base of the popups that ask the player a question with the buttons "yes" and "no".</summary>
public abstract class YesNoQuestion : UI_Window
{
    [Authored] private SceneObject _headerGroup;
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _yesBtnText;
    [Authored] private KxTextLabel _noBtnText;

    private Action<bool>? _responseCallback;

    /// <summary>Sets the texts. An empty title hides the header; empty button texts keep the template's own.</summary>
    protected void SetQuestion(string title, string message, string yesText, string noText, Action<bool>? responseCallback)
    {
        if (title.Length == 0)
            _headerGroup.SetActive(false);
        _titleText.Text = title;
        _messageText.Text = message;
        if (yesText.Length > 0)
            _yesBtnText.Text = yesText;
        if (noText.Length > 0)
            _noBtnText.Text = noText;
        _responseCallback = responseCallback;
    }

    /// <summary>Makes "no" the answer to a hasty press of a key. For questions about what can't be undone.</summary>
    protected void PreferNo()
    {
        _selectOnFocus = _noBtnText.GetInParents<Widget>().OrNull()?.SceneObject;
        if (IsFocused)
            Focus.Select(_selectOnFocus);
    }

    [Callable]
    public void BtnClicked_Response(bool inResponse) => PopupAnswer.Give(this, ref _responseCallback, inResponse);
}
