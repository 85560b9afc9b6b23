/// <summary>Moves each corner of a shape outwards by a random distance.</summary>
[NotYetUsed("For slanted shapes that look different each time.")]
public class UI_SkewedRect_Randomize : BehaviourBase
{
    [Authored] private Shape? _rectangle;
    [Authored] private float _maxDistance = 5;
    [Authored] private bool _randomizeOnEnable;

    public Action? OnRandomized;

    protected override void OnEnable()
    {
        if (_randomizeOnEnable)
            Randomize();
    }

    /// <summary>
    /// Overwrites the corners instead of adding to them, so repeated calls don't push them further
    /// and further.
    /// </summary>
    [Callable]
    public void Randomize()
    {
        if ((_rectangle.OrNull() ?? Get<Shape>()) is not { } rectangle)
            return;
        // The signs differ by corner. With a distance of 5, this one gets an X from 0 to 5 and a Y
        // from -5 to 0.
        rectangle.Corners[0] = new Vector2(Up(), Down());
        rectangle.Corners[1] = new Vector2(Down(), Down());
        rectangle.Corners[2] = new Vector2(Down(), Up());
        rectangle.Corners[3] = new Vector2(Up(), Up());
        rectangle.Rebuild();
        // Called after the rebuild, so listeners find the new corners in place.
        OnRandomized?.Invoke();

        float Up() => Rng.Range(0, _maxDistance);
        float Down() => Rng.Range(-_maxDistance, 0);
    }
}
