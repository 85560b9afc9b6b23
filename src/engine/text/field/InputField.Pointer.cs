namespace Tamsel.Engine;

public partial class InputField : IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    private const float DragStep = 0.04f;

    private bool _isPressing, _isDragged;

    /// <summary>This press has selected the whole number. A small movement of the mouse must not change that.</summary>
    private bool _hasSelectedNumber;
    private PointerEvent? _drag;
    private double _lastDrag;

    public override void OnPointerDown(PointerEvent pointer)
    {
        // If this press selects the field, OnSelect must not select the whole text: the caret goes to the pointer.
        _isPressing = true;
        bool wasEditing = IsEditing;
        base.OnPointerDown(pointer);
        if (pointer.Button == PointerButton.Primary)
            Activate();
        _isPressing = false;
        if (pointer.Button != PointerButton.Primary || !IsEditing)
            return;
        // Players who click into a number want to type another one. With a caret beside the "1", a "3" would become "31" or "13".
        // After Enter, the number is selected already, and the first click keeps it so. The second one puts the caret between the digits.
        _hasSelectedNumber = _kind == InputKind.Whole && (!wasEditing || !_hasSelectedNumber && SelectedText == _text);
        if (_hasSelectedNumber)
        {
            SelectAll();
            return;
        }
        int place = PlaceAt(pointer);
        switch (pointer.ClickCount)
        {
            case 2:
                _editor.SelectWordAt(place);
                break;
            case > 2:
                _editor.MoveTo(place);
                _editor.Select(LineStart(), LineEnd());
                break;
            default:
                _editor.MoveTo(place, (Keyboard.Modifiers & KeyModifiers.Shift) != 0);
                break;
        }
        UpdateLabel();
    }

    // Letters are small, so the selection starts with the first movement.
    void IPotentialDrag.OnInitializePotentialDrag(PointerEvent pointer) => pointer.UseDragThreshold = false;

    void IBeginDrag.OnBeginDrag(PointerEvent pointer) =>
        _isDragged = IsEditing && !_hasSelectedNumber && pointer.Button == PointerButton.Primary && pointer.ClickCount < 2;

    void IDrag.OnDrag(PointerEvent pointer)
    {
        _drag = pointer;
        if (_isDragged)
            SelectTo(pointer);
    }

    void IEndDrag.OnEndDrag(PointerEvent pointer)
    {
        _isDragged = false;
        _drag = null;
    }

    /// <summary>Continues to scroll and select while the pointer rests beyond the field's edge.</summary>
    private void StepDrag()
    {
        if (!_isDragged || _drag is null || Clock.UnscaledTime - _lastDrag < DragStep)
            return;
        _lastDrag = Clock.UnscaledTime;
        SelectTo(_drag);
    }

    private void SelectTo(PointerEvent pointer)
    {
        int place = PlaceAt(pointer);
        if (place == _editor.Caret)
            return;
        _editor.MoveTo(place, extend: true);
        UpdateLabel();
    }
}
