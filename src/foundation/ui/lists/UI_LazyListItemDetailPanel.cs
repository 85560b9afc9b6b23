/// <summary>Base of the panels that show details of a list's selected entry.</summary>
public abstract class UI_LazyListItemDetailPanel<T> : BehaviourBase where T : class
{
    private const float FadeSeconds = 0.25f;

    private UI_LazyItemList<T>? _list;

    /// <summary>The entry that the panel shows; null if nothing is selected.</summary>
    protected T? Data { get; private set; }

    /// <summary>
    /// The element of this entry, for example to point at it; null while it is out of view. Don't keep it: it is reused for other entries.
    /// </summary>
    protected UI_LazyListItem<T>? Row => _list.OrNull()?.RowOf(Data);

    protected bool IsSearchMode { get; private set; }

    /// <summary>Shows the details of an entry.</summary>
    /// <param name="inDataSrc">The element of the selected entry; null if nothing is selected.</param>
    public virtual void Setup(UI_LazyListItem<T>? inDataSrc) => (Data, _list) = (inDataSrc.OrNull()?.Data, inDataSrc.OrNull()?.ItemList);

    public virtual void Refresh() { }

    public virtual void SetSearchMode(bool inIsSearchMode) => IsSearchMode = inIsSearchMode;

    /// <summary>
    /// Connects the panel's controls with the entries above and below, so that arrow keys and gamepads can reach them.
    /// </summary>
    public virtual void CalculateUINavigation(List<Widget> inItemsAbove, List<Widget> inItemsBelow) { }

    public virtual List<Widget>? GetSelectables() => null;

    /// <summary>Fades the panel in when it opens in the list.</summary>
    internal void FadeIn()
    {
        if (Get<AlphaGroup>() is not { } group)
            return;
        Tweens.Kill(group);
        group.Alpha = 0;
        group.TweenAlpha(1, FadeSeconds);
    }
}
