/// <summary>A group of filters in the filter panel of a list. A click on its name folds or unfolds the group.</summary>
public class UI_ListFilterCategory : BehaviourBase
{
    private const float FoldSeconds = 0.25f;

    /// <summary>The button with the name. It is on while the group is unfolded.</summary>
    [Authored] private TamselButton? _button;

    /// <summary>Contains the filters.</summary>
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
        float openHeight = _layoutGroup.Measure(1).Preferred;
        float closedHeight = Math.Max(_layoutElement.MinHeight, 0);
        // A click during the animation continues from the height that the group has at that moment.
        bool isMoving = Tweens.WithId(_layoutElement).GetEnumerator().MoveNext();
        float from = isMoving ? _layoutElement.PreferredHeight : inIsOn ? Math.Max(_layoutElement.PreferredHeight, 0) : openHeight;
        Tweens.Kill(_layoutElement);
        float to = inIsOn ? openHeight : closedHeight;
        var tween = Tweens.Run(from, to, FoldSeconds, height => _layoutElement.PreferredHeight = height, _layoutElement).WithId(_layoutElement);
        // -1 lets the layout decide: an unfolded group is as high as its filters.
        if (inIsOn)
            tween.OnComplete(() => _layoutElement.PreferredHeight = -1);
    }
}
