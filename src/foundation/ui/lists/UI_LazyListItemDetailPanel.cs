/// <summary>Tells more of the selected entry.</summary>
public abstract class UI_LazyListItemDetailPanel<T> : BehaviourBase where T : class
{
    private const float FadeSeconds = 0.25f;

    protected UI_LazyListItem<T>? _dataSrc;

    protected bool IsSearchMode { get; private set; }

    /// <param name="inDataSrc">None if nothing is selected any more.</param>
    public virtual void Setup(UI_LazyListItem<T>? inDataSrc) => _dataSrc = inDataSrc;

    public virtual void Refresh() { }

    public virtual void SetSearchMode(bool inIsSearchMode) => IsSearchMode = inIsSearchMode;

    /// <summary>Joins its controls with the entries above and below it, for keys and gamepads.</summary>
    public virtual void CalculateUINavigation(List<Widget> inItemsAbove, List<Widget> inItemsBelow) { }

    public virtual List<Widget>? GetSelectables() => null;

    /// <summary>It opens between the entries.</summary>
    internal void FadeIn()
    {
        if (Get<AlphaGroup>() is not { } group)
            return;
        Tweens.Kill(group);
        group.Alpha = 0;
        group.TweenAlpha(1, FadeSeconds);
    }
}
