using Kx.Waiters;

/// <summary>An entry of a long list, whatever the class of its data.</summary>
public interface IListEntry;

/// <summary>
/// Base of the elements that show the entries of a long list. When an entry scrolls out of view, its element is reused for
/// another one.
/// </summary>
public abstract class UI_LazyListItem<T> : BehaviourBase, IListEntry, IPointerDown, IPointerUp, ISelect where T : class
{
    /// <summary>Whether selecting the element by keyboard counts as a click.</summary>
    [Authored] private bool _useOnSelect;

    /// <summary>What players hear when their click selects the entry.</summary>
    [Authored] private TamselAudioInfo? _selectedAudioInfo;

    /// <summary>What players hear when their click clears the selection.</summary>
    [Authored] private TamselAudioInfo? _deselectedAudioInfo;

    private Action<UI_LazyListItem<T>>? _onClicked;
    private Action<UI_LazyListItem<T>>? _onSelected;
    private TamselButton? _button;
    private bool _pointerIsDown;

    /// <summary>The data of the entry; null while the element is unused.</summary>
    public T? Data { get; private set; }

    protected internal UI_LazyItemList<T>? ItemList { get; private set; }

    /// <summary>Whether the player is searching. Elements can show more details then.</summary>
    protected bool IsSearchMode { get; private set; }

    public TamselButton? Button => _button.OrNull() ?? (_button = Get<TamselButton>());

    protected override void OnStart() => Button.OrNull()?.onClick.Add(OnClicked);

    public virtual void Setup(Action<UI_LazyListItem<T>> inOnClicked, T inData, UI_LazyItemList<T> inItemList)
    {
        _onClicked = inOnClicked;
        Data = inData;
        ItemList = inItemList;
    }

    internal void SetOnSelected(Action<UI_LazyListItem<T>> inOnSelected) => _onSelected = inOnSelected;

    public virtual void ResetData() => Data = null;

    /// <summary>Updates the element after the entry's data has changed.</summary>
    public virtual void Refresh() { }

    public virtual void MarkAsSelected(bool inIsSelected) => Button.OrNull()?.SetIsOnNoNotify(inIsSelected);

    internal void PlaySelection(bool isSelected) => (isSelected ? _selectedAudioInfo : _deselectedAudioInfo)?.Play(SceneObject);

    public virtual void SetSearchMode(bool inIsSearchMode) => IsSearchMode = inIsSearchMode;

    [NotYetUsed("For code that clicks an entry. Players do it themselves.")]
    public void ClickItem() => OnClicked();

    protected virtual void OnClicked()
    {
        if (Data is not null)
            _onClicked?.Invoke(this);
    }

    public virtual void OnPointerDown(PointerEvent pointer) => _pointerIsDown = true;

    public virtual void OnPointerUp(PointerEvent pointer) => _pointerIsDown = false;

    /// <summary>
    /// Handles selection by keyboard. A pointer press also selects the element, but its click is handled elsewhere and must not
    /// count twice.
    /// </summary>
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
