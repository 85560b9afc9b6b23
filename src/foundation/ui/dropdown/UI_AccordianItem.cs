/// <summary>A row with a name that can be selected.</summary>
[NotYetUsed("For short lists whose owner selects the rows itself. Other lists use UI_SelectableList.")]
public class UI_AccordianItem : BehaviourBase
{
    [Authored] private KxTextLabel _nameText;
    [Authored] private TamselButton? _button;

    /// <summary>
    /// Null until Setup is called, and clicks do nothing until then. A later Setup replaces the
    /// action.
    /// </summary>
    private Action<UI_AccordianItem>? _onClicked;

    /// <summary>
    /// Looked up on first use, so MarkAsSelected also works before OnStart.
    /// </summary>
    public TamselButton? Button => _button.OrNull() ?? (_button = Get<TamselButton>());

    protected override void OnStart() => Button.OrNull()?.onClick.Add(OnClicked);

    public void Setup(string inName, Action<UI_AccordianItem> inOnClicked)
    {
        _nameText.Text = inName;
        _onClicked = inOnClicked;
    }

    /// <summary>
    /// OnClicked only reports the row, so the owner has to unmark the previous row as well as mark
    /// the new one.
    /// </summary>
    public void MarkAsSelected(bool inIsSelected)
    {
        if (Button.OrNull() is { } button)
            button.IsOn = inIsSelected;
    }

    public void ClickItem() => OnClicked();

    public void OnClicked() => _onClicked?.Invoke(this);
}
