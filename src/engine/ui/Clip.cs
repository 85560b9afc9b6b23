using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Cuts everything below its element off at the edges of its rectangle, with round corners if wanted. Its own graphic stays whole.</summary>
public sealed class Clip : Component, IFieldHooks
{
    [Authored] private float _radius;
    [Authored] private Vector2 _margin;

    /// <summary>Of the corners; a large one makes a circle of a square.</summary>
    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            Changed();
        }
    }

    /// <summary>How far the cut lies outside of the rectangle; inside when negative.</summary>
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
