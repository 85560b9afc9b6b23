/// <summary>Moves an element to another place on screens that are too narrow for its usual one.</summary>
public class NarrowScreenPlace : BehaviourBase
{
    /// <summary>The width below which the parent counts as narrow.</summary>
    [Authored] private float _narrowBelow = 1800;

    /// <summary>The place on narrow screens.</summary>
    [Authored] private Vector2 _position;

    private Vector2 _usual;
    private bool _isNarrow;

    protected override void OnCreate() => _usual = Rect.AnchoredPosition;

    protected override void OnUpdate()
    {
        if (Rect.ParentRect.OrNull() is not { } parent || parent.Area.Width < _narrowBelow == _isNarrow)
            return;
        _isNarrow = !_isNarrow;
        Rect.AnchoredPosition = _isNarrow ? _position : _usual;
    }
}
