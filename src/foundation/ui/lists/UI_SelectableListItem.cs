/// <summary>Base of the rows of a <see cref="UI_SelectableList{T}"/>.</summary>
public abstract class UI_SelectableListItem<T> : BehaviourBase where T : class
{
    /// <summary>Visible while the row is selected.</summary>
    [Authored] private SceneObject? _groupSelected;

    private T _data = null!;
    private Action<UI_SelectableListItem<T>>? _onClicked;
    private Action<UI_SelectableListItem<T>>? _onLongPressed;

    public T Data => _data;
    public bool IsSelected { get; private set; }

    public virtual void Setup(T inData, Action<UI_SelectableListItem<T>> inOnClicked, Action<UI_SelectableListItem<T>> inOnLongPressed)
    {
        _data = inData;
        _onClicked = inOnClicked;
        _onLongPressed = inOnLongPressed;
        MarkAsSelected(false, false);
    }

    /// <summary>Shows whether the row is selected.</summary>
    /// <param name="inSelected">True if it is.</param>
    /// <param name="inMultiSelectMode">Whether several rows can be selected now. Some rows look different then.</param>
    public virtual void MarkAsSelected(bool inSelected, bool inMultiSelectMode)
    {
        IsSelected = inSelected;
        _groupSelected.OrNull()?.SetActive(inSelected);
    }

    [Callable]
    public void BtnClicked_Select() => _onClicked?.Invoke(this);

    [Callable]
    public void BtnLongClicked_Select() => _onLongPressed?.Invoke(this);
}
