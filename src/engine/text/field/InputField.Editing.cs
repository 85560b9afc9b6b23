namespace Tamsel.Engine;

public partial class InputField : ISubmit
{
    private bool _isSelected;

    /// <summary>Whether keys go into it.</summary>
    public bool IsEditing { get; private set; }

    /// <summary>Selects the field and begins to edit.</summary>
    [Callable]
    public void Activate()
    {
        if (!_isSelected && CanBeUsed)
            Focus.Select(SceneObject);
        if (_isSelected)
            BeginEdit();
    }

    /// <summary>Ends the edit; the field stays selected.</summary>
    [Callable]
    public void Deactivate()
    {
        if (EndEdit())
            onEndEdit.Invoke(_text);
    }

    /// <summary>As Enter does.</summary>
    [Callable]
    public void Submit()
    {
        bool ended = EndEdit();
        string text = _text;
        onSubmit.Invoke(text);
        if (ended)
            onEndEdit.Invoke(text);
    }

    // --- Caret --------------------------------------------------------------------------------------------------

    /// <summary>Place of the caret in <see cref="Text"/>; setting it drops the selection.</summary>
    public int Caret
    {
        get => _editor.Caret;
        set
        {
            _editor.MoveTo(value);
            Show();
        }
    }

    public void MoveCaretToEnd() => Caret = _text.Length;

    public void SelectAll()
    {
        _editor.Select(0, _text.Length);
        Show();
    }

    public string SelectedText => _editor.Selected;

    // --- Selection of the field ---------------------------------------------------------------------------------

    public override void OnSelect()
    {
        base.OnSelect();
        _isSelected = true;
        onSelect.Invoke(_text);
        // A listener may have sent the selection elsewhere, or begun the edit itself.
        if (!_isSelected || IsEditing)
            return;
        if (!_isPressing)
            SelectAll();
        BeginEdit();
    }

    /// <summary>Also when the field is switched off or closed: others wait for this word.</summary>
    public override void OnDeselect()
    {
        base.OnDeselect();
        if (!_isSelected)
            return;
        _isSelected = false;
        Deactivate();
        onDeselect.Invoke(_text);
    }

    void ISubmit.OnSubmit() => Activate();

    private void BeginEdit()
    {
        if (IsEditing || !IsOn || !CanBeUsed)
            return;
        IsEditing = true;
        Typing.Begin(default); // its place follows with the caret's
        _shownSince = Clock.UnscaledTime;
        Show();
    }

    private bool EndEdit()
    {
        if (!IsEditing)
            return false;
        IsEditing = false;
        DropComposition();
        Typing.End();
        Show();
        return true;
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void OnCreate()
    {
        _editor.Set(_text);
        Show();
    }
}
