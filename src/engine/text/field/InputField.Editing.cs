namespace Tamsel.Engine;

public partial class InputField : ISubmit
{
    private bool _isSelected;

    /// <summary>True while typed text goes into the field.</summary>
    public bool IsEditing { get; private set; }

    /// <summary>True if the user has changed the text since it was last set.</summary>
    public bool WasEdited => _editor.CanUndo;

    /// <summary>Selects the field and starts editing.</summary>
    [Callable]
    public void Activate()
    {
        if (!_isSelected && CanBeUsed)
            Focus.Select(SceneObject);
        if (_isSelected)
            BeginEdit();
    }

    /// <summary>Stops editing; the field stays selected.</summary>
    [Callable]
    public void Deactivate()
    {
        if (EndEdit())
            onEndEdit.Invoke(_text);
    }

    /// <summary>Does the same as pressing Enter in a field with one line.</summary>
    [Callable]
    public void Submit()
    {
        bool ended = EndEdit();
        string text = _text;
        onSubmit.Invoke(text);
        if (ended)
            onEndEdit.Invoke(text);
        if (!IsEditing || _kind != InputKind.Whole)
            return;
        // Selects the number, so that the next digits replace it. A click does the same.
        SelectAll();
        _hasSelectedNumber = false;
    }

    /// <summary>The caret's index in <see cref="Text"/>. Setting it clears the selection.</summary>
    public int Caret
    {
        get => _editor.Caret;
        set
        {
            _editor.MoveTo(value);
            UpdateLabel();
        }
    }

    public void MoveCaretToEnd() => Caret = _text.Length;

    public void SelectAll()
    {
        _editor.Select(0, _text.Length);
        UpdateLabel();
    }

    public string SelectedText => _editor.Selected;

    public override void OnSelect()
    {
        base.OnSelect();
        _isSelected = true;
        onSelect.Invoke(_text);
        // A listener may have selected another object, or started editing itself.
        if (!_isSelected || IsEditing)
            return;
        if (!_isPressing)
            SelectAll();
        BeginEdit();
    }

    /// <summary>Also runs when the field is switched off or closed, because listeners wait for the end of the edit.</summary>
    public override void OnDeselect()
    {
        base.OnDeselect();
        if (!_isSelected)
            return;
        _isSelected = false;
        Deactivate();
        onDeselect.Invoke(_text);
    }

    /// <summary>A gamepad's button starts editing. While the player is writing, it does the same as Enter.</summary>
    void ISubmit.OnSubmit()
    {
        if (IsEditing && _lines != InputLines.Multiple)
            Submit();
        else
            Activate();
    }

    private void BeginEdit()
    {
        if (IsEditing || !IsOn || !CanBeUsed)
            return;
        IsEditing = true;
        Typing.Begin(default); // the area of the line follows when the caret is placed
        _blinkStart = Clock.UnscaledTime;
        UpdateLabel();
    }

    private bool EndEdit()
    {
        if (!IsEditing)
            return false;
        IsEditing = false;
        ClearComposition();
        Typing.End();
        UpdateLabel();
        return true;
    }

    protected override void OnCreate()
    {
        _editor.Set(_text);
        UpdateLabel();
    }
}
