using Kx.Waiters;

/// <summary>Shows one entry of a long list, and another one when that is scrolled away.</summary>
public abstract class UI_LazyListItem<T> : BehaviourBase, IPointerDown, IPointerUp, ISelect where T : class
{
    /// <summary>To reach it by keys is as good as a click.</summary>
    [Authored] private bool _useOnSelect;

    private Action<UI_LazyListItem<T>>? _onClicked;
    private Action<UI_LazyListItem<T>>? _onSelected;
    private TamselButton? _button;
    private bool _pointerIsDown;

    /// <summary>None while it waits for its next entry.</summary>
    public T? Data { get; private set; }

    protected UI_LazyItemList<T>? ItemList { get; private set; }

    /// <summary>The player searches the list: entries can say more about themselves.</summary>
    protected bool IsSearchMode { get; private set; }

    public TamselButton? Button => _button.OrNull() ?? (_button = Get<TamselButton>());

    protected override void OnStart() => Button.OrNull()?.onClick.Add(OnClicked);

    public virtual void Setup(Action<UI_LazyListItem<T>> inOnClicked, T inData, UI_LazyItemList<T> inItemList) =>
        (_onClicked, Data, ItemList) = (inOnClicked, inData, inItemList);

    internal void SetOnSelected(Action<UI_LazyListItem<T>> inOnSelected) => _onSelected = inOnSelected;

    public virtual void ResetData() => Data = null;

    /// <summary>Shows what has changed about its entry.</summary>
    public virtual void Refresh() { }

    public virtual void MarkAsSelected(bool inIsSelected) => Button.OrNull()?.SetIsOnNoNotify(inIsSelected);

    public virtual void SetSearchMode(bool inIsSearchMode) => IsSearchMode = inIsSearchMode;

    public void ClickItem() => OnClicked();

    protected virtual void OnClicked()
    {
        if (Data is not null)
            _onClicked?.Invoke(this);
    }

    public virtual void OnPointerDown(PointerEvent pointer) => _pointerIsDown = true;

    public virtual void OnPointerUp(PointerEvent pointer) => _pointerIsDown = false;

    /// <summary>A press selects it too, and then clicks it: that must not count twice.</summary>
    public virtual void OnSelect() => WaitController.DoAfterFrames(1, () =>
    {
        if (!this.Exists() || _pointerIsDown || Data is null)
            return;
        if (_useOnSelect)
            _onClicked?.Invoke(this);
        else
            _onSelected?.Invoke(this);
    });
}
