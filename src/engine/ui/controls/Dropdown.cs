namespace Tamsel.Engine;

/// <summary>A control that shows the current choice, and opens a list of all choices when it is clicked.</summary>
public partial class Dropdown : Widget, IPointerClick, ISubmit, ICancel
{
    [Authored] private Label? _caption;
    [Authored] private Picture? _captionPicture;
    [Authored] private Rect? _list;
    [Authored] private DropdownItem? _item;
    [Authored] private List<DropdownOption> _options = [];
    [Authored] private int _value;

    /// <summary>Raised after each change of the value, unless it was set silently.</summary>
    public WiredEvent<int> onChange = new();

    /// <summary>The label that shows the text of the current choice.</summary>
    public Label? Caption { get => _caption.OrNull(); set => _caption = value; }

    /// <summary>The template of the open list: an inactive element that is copied each time the dropdown opens.</summary>
    public Rect? List { get => _list.OrNull(); set => _list = value; }

    /// <summary>The template of a row: an element inside the list that is copied for each choice.</summary>
    public DropdownItem? Item { get => _item.OrNull(); set => _item = value; }

    public IReadOnlyList<DropdownOption> Options => _options;

    public void SetOptions(IEnumerable<DropdownOption> options)
    {
        _options = [.. options];
        _value = Math.Clamp(_value, 0, Math.Max(0, _options.Count - 1));
        ShowValue();
    }

    public void SetOptions(IEnumerable<string> texts) => SetOptions(texts.Select(static text => new DropdownOption(text)));

    /// <summary>The index of the current choice.</summary>
    public int Value
    {
        get => _value;
        set
        {
            int old = _value;
            SetSilently(value);
            if (_value != old)
                onChange.Invoke(_value);
        }
    }

    /// <summary>Sets the value without raising <see cref="onChange"/>.</summary>
    public void SetSilently(int value)
    {
        _value = Math.Clamp(value, 0, Math.Max(0, _options.Count - 1));
        ShowValue();
    }

    private void ShowValue()
    {
        var option = _value < _options.Count ? _options[_value] : null;
        if (_caption.Exists())
            _caption.Text = option?.text.ToString() ?? "";
        if (_captionPicture.Exists())
        {
            _captionPicture.Sprite = option?.sprite;
            _captionPicture.Enabled = option?.sprite is not null;
        }
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            Show();
    }

    public virtual void OnSubmit() => Show();
    public virtual void OnCancel() => Hide();

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ShowValue();
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        Close(instant: true);
    }
}
