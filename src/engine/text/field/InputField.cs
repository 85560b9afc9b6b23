namespace Tamsel.Engine;

/// <summary>What may be typed into a field.</summary>
public enum InputKind
{
    Text,

    /// <summary>Digits, and a minus in front.</summary>
    Whole,

    /// <summary>The same with one decimal point.</summary>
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
/// Looks at one character before it is inserted. Enter comes as a line feed.
/// </summary>
/// <returns>The character to insert, or '\0' for none.</returns>
public delegate char CharacterCheck(string text, int at, char typed);

/// <summary>A text that a person can edit. Its words are always shown literally.</summary>
public partial class InputField : Behaviour
{
    [Authored] private Label? _label;
    [Authored] private Graphic? _placeholder;
    [Authored] private string _text = "";
    [Authored] private InputKind _kind;
    [Authored] private InputLines _lines;
    [Authored] private int _limit;
    [Authored] private bool _readOnly;

    /// <summary>After each change, by whomever.</summary>
    public WiredEvent<string> onChange = new();

    /// <summary>By Enter, or <see cref="Submit"/>.</summary>
    public WiredEvent<string> onSubmit = new();

    /// <summary>The person has finished: by Enter, Escape or by going elsewhere.</summary>
    public WiredEvent<string> onEndEdit = new();

    public WiredEvent<string> onSelect = new();

    /// <summary>Also raised when the field is switched off while it is selected.</summary>
    public WiredEvent<string> onDeselect = new();

    /// <summary>The words. Setting them raises <see cref="onChange"/>.</summary>
    public string Text
    {
        get => _text;
        set => throw new NotImplementedException();
    }

    /// <summary>Sets the words without raising <see cref="onChange"/>.</summary>
    public void SetSilently(string? text) => throw new NotImplementedException();

    /// <summary>How many characters a person may type; 0 for any number. An emoji counts as one.</summary>
    public int Limit
    {
        get => _limit;
        set => _limit = value;
    }

    /// <summary>Password and plain can be switched at any time.</summary>
    public InputKind Kind
    {
        get => _kind;
        set => _kind = value;
    }

    public InputLines Lines
    {
        get => _lines;
        set => _lines = value;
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
        set => _placeholder = value;
    }

    /// <summary>Shows the words; a child of the field that clips it.</summary>
    public Label? Label
    {
        get => _label;
        set => _label = value;
    }

    /// <summary>Whether keys go into it.</summary>
    public bool IsEditing => throw new NotImplementedException();

    /// <summary>Selects the field and begins to edit.</summary>
    [Callable]
    public void Activate() => throw new NotImplementedException();

    /// <summary>Ends the edit; the field stays selected.</summary>
    [Callable]
    public void Deactivate() => throw new NotImplementedException();

    /// <summary>As Enter does.</summary>
    [Callable]
    public void Submit() => throw new NotImplementedException();

    /// <summary>Place of the caret in <see cref="Text"/>; setting it drops the selection.</summary>
    public int Caret
    {
        get => throw new NotImplementedException();
        set => throw new NotImplementedException();
    }

    public void MoveCaretToEnd() => Caret = _text.Length;

    public void SelectAll() => throw new NotImplementedException();
}
