using System.Numerics;

namespace Tamsel.Engine;

public enum AspectFit
{
    Free,

    /// <summary>The height follows the width.</summary>
    HeightFollows,

    /// <summary>The width follows the height.</summary>
    WidthFollows,

    /// <summary>As large as fits into the parent.</summary>
    Inside,

    /// <summary>As small as possible while covering the whole parent.</summary>
    Around,
}

/// <summary>Keeps a fixed ratio between its element's width and height.</summary>
public sealed class AspectFitter : LayoutBehaviour, IFitter
{
    [Authored] private AspectFit _fit = AspectFit.HeightFollows;
    [Authored] private float _aspect = 1;

    public AspectFit Fit
    {
        get => _fit;
        set => Change(ref _fit, value);
    }

    /// <summary>Width divided by height.</summary>
    public float Aspect
    {
        get => _aspect;
        set => Change(ref _aspect, MathF.Max(value, 0.001f));
    }

    void IFitter.Fit(int axis)
    {
        switch (_fit)
        {
            case AspectFit.HeightFollows when axis == 1:
                Rect.SetSize(1, Rect.Width / _aspect);
                break;
            case AspectFit.WidthFollows when axis == 0:
                Rect.SetSize(0, Rect.Height * _aspect);
                break;
            case AspectFit.Inside or AspectFit.Around when axis == 0 && Rect.ParentRect is { } parent:
                bool byWidth = parent.Width / _aspect <= parent.Height == (_fit == AspectFit.Inside);
                var size = byWidth ? new Vector2(parent.Width, parent.Width / _aspect) : new Vector2(parent.Height * _aspect, parent.Height);
                // Anchored to all sides of the parent, so that the element is told when the parent's size changes.
                var offset = size - parent.Size;
                Rect.Place = new RectPlace(Vector2.Zero, Vector2.One, Rect.Pivot, offset * (Rect.Pivot - new Vector2(0.5f)), offset);
                break;
        }
    }
}
