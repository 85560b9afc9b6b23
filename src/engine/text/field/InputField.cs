namespace Tamsel.Engine;

/// <summary>What may be typed into a field.</summary>
public enum InputKind
{
    Text,

    /// <summary>Digits, and a minus in front.</summary>
    Whole,

    /// <summary>The same with one decimal point; a comma becomes one.</summary>
    Decimal,

    /// <summary>Anything; dots are shown, and it cannot be copied.</summary>
    Password,
}

public enum InputLines
{
    Single,

    /// <summary>Long text wraps; Enter submits it.</summary>
    Wrapped,

    /// <summary>Enter begins a new line.</summary>
    Multiple,
}

/// <summary>
/// Looks at a character before it is inserted. Enter comes as a line feed: dropping that one keeps the field from being submitted.
/// </summary>
/// <returns>The character to insert, or '\0' for none.</returns>
public delegate char CharacterCheck(string text, int at, char typed);

/// <summary>A text that a person can edit. Its words are always shown literally.</summary>
public partial class InputField : Widget
{
    /// <summary>Shows the words; a child that lies in a rectangle with a <see cref="Clip"/>, which it fills.</summary>
    [Authored] private Label? _label;
    [Authored] private Graphic? _placeholder;
    [Authored] private string _text = "";
    [Authored] private InputKind _kind;
    [Authored] private InputLines _lines;
    [Authored] private int _limit;
    [Authored] private bool _readOnly;
    [Authored] private Color _selectionColor = new(0.56f, 0.83f, 1, 0.4f);

    private readonly TextEditor _editor = new();

    // --- Events -------------------------------------------------------------------------------------------------

    /// <summary>After each change, by whomever.</summary>
    public WiredEvent<string> onChange = new();

    /// <summary>By Enter, or <see cref="Submit"/>. A field that goes on after that calls <see cref="Activate"/> here.</summary>
    public WiredEvent<string> onSubmit = new();

    /// <summary>The person has finished: by Enter, Escape or by going elsewhere.</summary>
    public WiredEvent<string> onEndEdit = new();

    public WiredEvent<string> onSelect = new();

    /// <summary>Also raised when the field is switched off while it is selected.</summary>
    public WiredEvent<string> onDeselect = new();

    // --- Words --------------------------------------------------------------------------------------------------

    /// <summary>Setting other words raises <see cref="onChange"/>.</summary>
    public string Text
    {
        get => _text;
        set
        {
            if (Assign(value))
                onChange.Invoke(_text);
        }
    }

    /// <summary>Sets the words without raising <see cref="onChange"/>.</summary>
    public void SetSilently(string? text) => Assign(text);

    private bool Assign(string? text)
    {
        string clean = Clean(text ?? "");
        if (clean == _text && _editor.Text == clean)
            return false;
        _text = clean;
        _editor.Set(clean);
        DropComposition();
        Show();
        return true;
    }

    /// <summary>Line breaks only where the field has lines.</summary>
    private string Clean(string text)
    {
        if (!text.AsSpan().ContainsAny(MarkedText.Special))
            return text;
        var kept = new System.Text.StringBuilder(text.Length);
        foreach (char c in text.Replace("\r\n", "\n"))
        {
            if (c is '\n' or '\r' or '\t')
                kept.Append(c != '\t' && _lines == InputLines.Multiple ? '\n' : ' ');
            else if (c >= ' ' && c is not ('\x7F' or Markup.Guard))
                kept.Append(c);
        }
        return kept.ToString();
    }

    // --- Settings -----------------------------------------------------------------------------------------------

    /// <summary>How long a person may make the text, as <see cref="string.Length"/> counts; 0 for any length.</summary>
    public int Limit
    {
        get => _limit;
        set => _limit = value;
    }

    /// <summary>Password and plain can be switched at any time.</summary>
    public InputKind Kind
    {
        get => _kind;
        set
        {
            _kind = value;
            Show();
        }
    }

    public InputLines Lines
    {
        get => _lines;
        set
        {
            _lines = value;
            Show();
        }
    }

    /// <summary>Its text can be selected and copied, but not changed.</summary>
    public bool ReadOnly
    {
        get => _readOnly;
        set => _readOnly = value;
    }

    public CharacterCheck? Check { get; set; }

    /// <summary>Shown while the field is empty.</summary>
    public Graphic? Placeholder
    {
        get => _placeholder;
        set
        {
            _placeholder = value;
            Show();
        }
    }

    /// <summary>Shows the words.</summary>
    public Label? Label
    {
        get => _label;
        set
        {
            _label = value;
            Show();
        }
    }
}
