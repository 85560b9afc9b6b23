/// <summary>Moves an element to another place on screens that are too narrow for its usual one.</summary>
public class NarrowScreenPlace : BehaviourBase
{
    /// <summary>The width below which the parent counts as narrow.</summary>
    [Authored] private float _narrowBelow = 1800;

    /// <summary>The place on narrow screens.</summary>
    [Authored] private Vector2 _position;

    /// <summary>The width and the place for screens that are too narrow even for that. 0 if there is no such width.</summary>
    [Authored] private float _narrowestBelow;
    [Authored] private Vector2 _narrowest;

    private Vector2 _usual, _place;

    protected override void OnCreate() => _usual = _place = Rect.AnchoredPosition;

    protected override void OnUpdate()
    {
        if (Rect.ParentRect.OrNull() is not { Area.Width: var width })
            return;
        var place = width < _narrowestBelow ? _narrowest : width < _narrowBelow ? _position : _usual;
        if (_place != place)
            Rect.AnchoredPosition = _place = place;
    }
}
