using System.Numerics;

namespace Tamsel.Engine;

public partial class InputField : IPointerDown, IPointerUp, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    private const float DragStep = 0.04f;

    private bool _isPressed, _isDragged;
    private Vector2 _dragPoint;
    private float _lastDrag;

    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary || !IsOn)
            return;
        _isPressed = true;
        Activate();
        if (!IsEditing)
            return;
        int place = PlaceAt(pointer.Position);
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
        Show();
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer) => _isPressed = _isDragged = false;

    // Letters are small: the selection follows the first movement.
    void IPotentialDrag.OnInitializePotentialDrag(PointerEvent pointer) => pointer.UseDragThreshold = false;

    void IBeginDrag.OnBeginDrag(PointerEvent pointer) => _isDragged = IsEditing && pointer.Button == PointerButton.Primary && pointer.ClickCount < 2;

    void IDrag.OnDrag(PointerEvent pointer)
    {
        _dragPoint = pointer.Position;
        if (_isDragged)
            SelectTo(_dragPoint);
    }

    void IEndDrag.OnEndDrag(PointerEvent pointer) => _isDragged = false;

    /// <summary>Held beyond the edge, the text goes on scrolling.</summary>
    private void StepDrag()
    {
        if (!_isDragged || Clock.UnscaledTime - _lastDrag < DragStep)
            return;
        _lastDrag = Clock.UnscaledTime;
        SelectTo(_dragPoint);
    }

    private void SelectTo(Vector2 point)
    {
        int place = PlaceAt(point);
        if (place == _editor.Caret)
            return;
        _editor.MoveTo(place, extend: true);
        Show();
    }
}
