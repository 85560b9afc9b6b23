/// <summary>Base of the popups that ask the player a question with the buttons "yes" and "no". Closing one in another way means "no".</summary>
public abstract class YesNoQuestion : UI_MessageWindow<bool>
{
    [Authored] private SceneObject _headerGroup;
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private KxTextLabel _yesBtnText;
    [Authored] private KxTextLabel _noBtnText;

    /// <summary>Sets the texts. An empty title hides the header; empty button texts keep the template's own.</summary>
    /// <param name="prefersNo">Whether "no" is selected first and looks chosen, because "yes" costs something or can't be undone.</param>
    protected void SetQuestion(string title, string message, string yesText, string noText, Action<bool>? responseCallback, bool prefersNo)
    {
        if (title.Length == 0)
            _headerGroup.SetActive(false);
        _titleText.Text = title;
        _messageText.Text = message;
        if (yesText.Length > 0)
            _yesBtnText.Text = yesText;
        if (noText.Length > 0)
            _noBtnText.Text = noText;
        Expect(responseCallback, ifClosed: false);
        if (!prefersNo)
            return;
        // Questions that wait for their turn get their texts before they open, while they are still inactive.
        Widget? no = _noBtnText.GetInParents<Widget>(inactive: true), yes = _yesBtnText.GetInParents<Widget>(inactive: true);
        if (!no.Exists() || !yes.Exists())
            return;
        foreach (var (one, other) in no.GetAllInChildren<UI_ThemeApplier>(inactive: true).Zip(yes.GetAllInChildren<UI_ThemeApplier>(inactive: true)))
            one.SwapStyle(other);
        _selectOnFocus = no.SceneObject;
    }

    /// <summary>Players may just be gathering something with the same key. They don't mean "no".</summary>
    protected override bool CanLeadOn => Focus.Selected.OrNull()?.IsBelowOrSame(_noBtnText.GetInParents<Widget>()!.SceneObject) != true;

    [Callable]
    public void BtnClicked_Response(bool inResponse) => Answer(inResponse);
}
