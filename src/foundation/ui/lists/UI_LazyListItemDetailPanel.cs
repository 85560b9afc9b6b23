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

    /// <summary>Shows the details of an entry, which may be out of view. Null if nothing is selected.</summary>
    public virtual void Setup(T? inData) => Data = inData;

    internal void Show(T? data, UI_LazyItemList<T> list)
    {
        _list = list;
        Setup(data);
    }

    public virtual void Refresh() { }

    public virtual void SetSearchMode(bool inIsSearchMode) => IsSearchMode = inIsSearchMode;

    /// <summary>
    /// Connects the panel's controls with the entries above and below, so that arrow keys and gamepads can reach them.
    /// </summary>
    [NotYetUsed("For panels with controls of their own.")]
    public virtual void CalculateUINavigation(List<Widget> inItemsAbove, List<Widget> inItemsBelow) { }

    [NotYetUsed("For panels with controls of their own.")]
    public virtual List<Widget>? GetSelectables() => null;

    /// <summary>Fades a panel outside of the list in or out. While nothing is selected, keys can't press its buttons either.</summary>
    protected void FadeWithSelection(AlphaGroup group) => FadeGroup(group, Data is not null);

    /// <summary>Fades a group in or out. While it can't be seen, it takes neither clicks nor keys.</summary>
    protected static void FadeGroup(AlphaGroup group, bool isShown)
    {
        group.BlocksPointer = group.Interactable = isShown;
        Tweens.Kill(group);
        group.TweenAlpha(isShown ? 1 : 0, FadeSeconds);
        if (!isShown)
            UI_LazyItemList.ReleaseKeys(group.SceneObject);
    }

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
