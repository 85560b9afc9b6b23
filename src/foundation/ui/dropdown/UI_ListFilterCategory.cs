/// <summary>A group of switches with its name. A click folds them up or out.</summary>
public class UI_ListFilterCategory : BehaviourBase
{
    private const float FoldSeconds = 0.25f;

    /// <summary>On while the group is open.</summary>
    [Authored] private TamselButton? _button;

    /// <summary>Holds the switches.</summary>
    [Authored] private LayoutGroup _layoutGroup;
    [Authored] private LayoutItem _layoutElement;
    [Authored] private KxTextLabel _categoryNameText;

    public string Category { get; private set; } = "";

    internal SceneObject Rows => _layoutGroup.SceneObject;

    protected override void OnCreate() => _button.OrNull()?.toggleEvent.Add(ToggleBtnClicked_Category);

    public void Setup(string inCategory)
    {
        Category = inCategory;
        _button.OrNull()?.SetIsOnNoNotify(true);
        _categoryNameText.Text = inCategory;
    }

    public void ToggleBtnClicked_Category(bool inIsOn)
    {
        // Measured first: on its way the group stands at a height between.
        float open = _layoutGroup.Measure(1).Preferred;
        float from = Tweens.WithId(_layoutElement).GetEnumerator().MoveNext() ? _layoutElement.PreferredHeight : inIsOn ? Math.Max(_layoutElement.PreferredHeight, 0) : open;
        Tweens.Kill(_layoutElement);
        var fold = Tweens.Run(from, inIsOn ? open : Math.Max(_layoutElement.MinHeight, 0), FoldSeconds, height => _layoutElement.PreferredHeight = height, _layoutElement)
            .WithId(_layoutElement);
        // Open, it is as high as its switches are.
        if (inIsOn)
            fold.OnComplete(() => _layoutElement.PreferredHeight = -1);
    }
}
