namespace Tamsel.Engine;

/// <summary>The characters that can be typed into a field.</summary>
public enum InputKind
{
    Text,

    /// <summary>Whole numbers: digits and a leading minus.</summary>
    Whole,

    /// <summary>Numbers with one decimal point. A typed comma becomes a point.</summary>
    Decimal,

    /// <summary>Any text. It is shown as dots and can't be copied.</summary>
    Password,
}

public enum InputLines
{
    Single,

    /// <summary>Long text wraps. Enter submits the text.</summary>
    Wrapped,

    /// <summary>Long text wraps. Enter starts a new line.</summary>
    Multiple,
}

/// <summary>
/// Checks a typed character before it is inserted. Enter is passed as a line feed; if it is refused, the field isn't submitted.
/// </summary>
/// <returns>The character to insert, or '\0' for none.</returns>
public delegate char CharacterCheck(string text, int at, char typed);

/// <summary>A text that the user can edit. Tags in it are shown as they were typed.</summary>
public partial class InputField : Widget
{
    /// <summary>The label that shows the text. Its parent should have a <see cref="Clip"/>, and the label should fill it.</summary>
    [Authored] private Label? _label;
    [Authored] private Graphic? _placeholder;
    [Authored] private string _text = "";
    [Authored] private InputKind _kind;
    [Authored] private InputLines _lines;
    [Authored] private int _limit;
    [Authored] private bool _readOnly;
    [Authored] private Color _selectionColor = new(0.56f, 0.83f, 1, 0.4f);

    private readonly TextEditor _editor = new();

    /// <summary>Raised after each change of the text, unless it was set silently.</summary>
    public WiredEvent<string> onChange = new();

    /// <summary>Raised by Enter or <see cref="Submit"/>. To continue editing afterwards, call <see cref="Activate"/> here.</summary>
    public WiredEvent<string> onSubmit = new();

    /// <summary>Raised when editing ends: by Enter, by Escape, or because another object is selected.</summary>
    public WiredEvent<string> onEndEdit = new();

    public WiredEvent<string> onSelect = new();

    /// <summary>Also raised when the field is switched off while it is selected.</summary>
    public WiredEvent<string> onDeselect = new();

    /// <summary>Setting a different text raises <see cref="onChange"/>.</summary>
    public string Text
    {
        get => _text;
        set
        {
            if (Assign(value))
                onChange.Invoke(_text);
        }
    }

    /// <summary>Sets the text without raising <see cref="onChange"/>.</summary>
    public void SetSilently(string? text) => Assign(text);

    private bool Assign(string? text)
    {
        string clean = Clean(text ?? "");
        if (clean == _text && _editor.Text == clean)
            return false;
        _text = clean;
        _editor.Set(clean);
        ClearComposition();
        UpdateLabel();
        return true;
    }

    /// <summary>Removes control characters. Line breaks become spaces unless the field has several lines.</summary>
    private string Clean(string text)
    {
        if (!text.AsSpan().ContainsAny(MarkedText.Special))
            return text;
        var kept = new System.Text.StringBuilder(text.Length);
        foreach (char c in text.Replace("\r\n", "\n"))
        {
            if (c is '\n' or '\r' or '\t')
                kept.Append(c != '\t' && _lines == InputLines.Multiple ? '\n' : ' ');
            else if (c >= ' ' && c is not ('\x7F' or Markup.Guard or Markup.Begin or Markup.End))
                kept.Append(c);
        }
        return kept.ToString();
    }

    /// <summary>The maximum length of text typed by the user, as counted by <see cref="string.Length"/>; 0 for no limit.</summary>
    public int Limit
    {
        get => _limit;
        set => _limit = value;
    }

    /// <summary>Can be changed at any time, for example to show a password.</summary>
    public InputKind Kind
    {
        get => _kind;
        set
        {
            _kind = value;
            UpdateLabel();
        }
    }

    public InputLines Lines
    {
        get => _lines;
        set
        {
            _lines = value;
            UpdateLabel();
        }
    }

    /// <summary>The text can be selected and copied, but not changed by the user.</summary>
    public bool ReadOnly
    {
        get => _readOnly;
        set => _readOnly = value;
    }

    public CharacterCheck? Check { get; set; }

    /// <summary>A graphic that is visible while the field is empty.</summary>
    public Graphic? Placeholder
    {
        get => _placeholder;
        set
        {
            _placeholder = value;
            UpdateLabel();
        }
    }

    /// <summary>The label that shows the text.</summary>
    public Label? Label
    {
        get => _label;
        set
        {
            _label = value;
            UpdateLabel();
        }
    }
}
