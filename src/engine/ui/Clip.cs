using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Cuts off everything below its element at the edges of the element's rectangle, which may have round corners.
/// The element's own graphic isn't cut.
/// </summary>
public sealed class Clip : Component, IFieldHooks
{
    [Authored] private float _radius;
    [Authored] private Vector2 _margin;

    /// <summary>The radius of the corners. A large radius turns a square into a circle.</summary>
    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            Changed();
        }
    }

    /// <summary>Moves the cut outward from the rectangle, or inward if negative.</summary>
    public Vector2 Margin
    {
        get => _margin;
        set
        {
            _margin = value;
            Changed();
        }
    }

    void IFieldHooks.AfterRead() => Changed();

    private void Changed()
    {
        if (IsOn)
            Rect.Sheet?.MarkOrder();
    }

    private protected override void SwitchedOn()
    {
        Rect.Clip = this;
        Sheet.MarkOrder(Rect);
    }

    private protected override void SwitchedOff()
    {
        Rect.Clip = null;
        Rect.Sheet?.MarkOrder();
    }
}
