namespace Tamsel.Engine;

/// <summary>A choice of a dropdown.</summary>
[Authored]
public sealed class DropdownOption
{
    public LocalizedText text = new("");
    public Sprite? sprite;

    public DropdownOption() { }

    public DropdownOption(string text, Sprite? sprite = null) => (this.text, this.sprite) = (new LocalizedText(text), sprite);
}

/// <summary>Shows one of several choices, and all of them in a list when it is clicked.</summary>
public partial class Dropdown : Widget, IPointerClick, ISubmit, ICancel
{
    [Authored] private Label? _caption;
    [Authored] private Picture? _captionPicture;
    [Authored] private Rect? _list;
    [Authored] private DropdownItem? _item;
    [Authored] private List<DropdownOption> _options = [];
    [Authored] private int _value;

    /// <summary>After each change, by whomever.</summary>
    public WiredEvent<int> onChange = new();

    /// <summary>Shows the text of the choice.</summary>
    public Label? Caption { get => _caption.OrNull(); set => _caption = value; }

    /// <summary>What opens: an inactive element that is copied each time.</summary>
    public Rect? List { get => _list.OrNull(); set => _list = value; }

    /// <summary>The row inside the list that is copied for each choice.</summary>
    public DropdownItem? Item { get => _item.OrNull(); set => _item = value; }

    // --- Choices ------------------------------------------------------------------------------------------------

    public IReadOnlyList<DropdownOption> Options => _options;

    public void SetOptions(IEnumerable<DropdownOption> options)
    {
        _options = [.. options];
        _value = Math.Clamp(_value, 0, Math.Max(0, _options.Count - 1));
        ShowValue();
    }

    public void SetOptions(IEnumerable<string> texts) => SetOptions(texts.Select(static text => new DropdownOption(text)));

    /// <summary>The number of the choice, from 0.</summary>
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

    /// <summary>Sets it without raising <see cref="onChange"/>.</summary>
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

    // --- Use ----------------------------------------------------------------------------------------------------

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
