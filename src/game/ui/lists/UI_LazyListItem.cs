/// <summary>Shows one entry of a long list, and another one when that is scrolled away.</summary>
public abstract class UI_LazyListItem<T> : BehaviourBase where T : class
{
    private Action<UI_LazyListItem<T>>? _onClicked;
    private TamselButton? _button;

    /// <summary>None while it waits for its next entry.</summary>
    public T? Data { get; private set; }

    protected UI_LazyItemList<T>? ItemList { get; private set; }

    public TamselButton? Button => _button.OrNull() ?? (_button = Get<TamselButton>());

    protected override void OnStart() => Button.OrNull()?.onClick.Add(OnClicked);

    public virtual void Setup(Action<UI_LazyListItem<T>> inOnClicked, T inData, UI_LazyItemList<T> inItemList) =>
        (_onClicked, Data, ItemList) = (inOnClicked, inData, inItemList);

    public virtual void ResetData() => Data = null;

    /// <summary>Shows what has changed about its entry.</summary>
    public virtual void Refresh() { }

    public virtual void MarkAsSelected(bool inIsSelected) => Button.OrNull()?.SetIsOnNoNotify(inIsSelected);

    protected virtual void OnClicked()
    {
        if (Data is not null)
            _onClicked?.Invoke(this);
    }
}

/// <summary>Tells more of the selected entry.</summary>
public abstract class UI_LazyListItemDetailPanel<T> : BehaviourBase where T : class
{
    /// <param name="inDataSrc">None if nothing is selected any more.</param>
    public abstract void Setup(UI_LazyListItem<T>? inDataSrc);

    public virtual void Refresh() { }
}
