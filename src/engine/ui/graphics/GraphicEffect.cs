using System.Numerics;

namespace Tamsel.Engine;

public enum EffectKind
{
    None,

    /// <summary>Removes the colour.</summary>
    Grey,

    /// <summary>Shifts the hue, and changes saturation and brightness.</summary>
    Hue,

    /// <summary>A band of light moves over the picture every few seconds.</summary>
    Shine,

    /// <summary>
    /// For pictures drawn in red and green. Red parts get the vertex colour, green parts the colour in the vertices' extra values.
    /// </summary>
    TwoColors,

    /// <summary>Draws only the shape of the picture, a bit wider, in the graphic's own colour. Behind the picture it looks like an outline.</summary>
    Outline,
}

/// <summary>Changes the colours of the graphic on the same object.</summary>
public sealed class GraphicEffect : Component, IFieldHooks
{
    [Authored] private EffectKind _kind = EffectKind.Grey;
    [Authored] private float _factor = 1;
    [Authored] private Vector3 _shift = new(0, 1, 1);

    public EffectKind Kind
    {
        get => _kind;
        set
        {
            if (_kind == value)
                return;
            _kind = value;
            if (IsOn)
                Rect.Sheet?.MarkOrder(); // graphics with other effects are drawn in other calls
        }
    }

    /// <summary>The strength of the effect: 0 for none, 1 for all.</summary>
    public float Factor
    {
        get => _factor;
        set
        {
            _factor = value;
            Changed();
        }
    }

    /// <summary>
    /// For <see cref="EffectKind.Hue"/>: shift of the hue (1 is the full circle), factor for saturation, factor for brightness. For
    /// <see cref="EffectKind.Outline"/>: the width of the outline, as a share of the texture.
    /// </summary>
    public Vector3 Shift
    {
        get => _shift;
        set
        {
            _shift = value;
            Changed();
        }
    }

    internal Vector4 Values => new(_factor, _shift.X, _shift.Y, _shift.Z);

    void IFieldHooks.AfterRead() => Changed();

    private void Changed() => Rect.Graphic?.MarkColor();

    private protected override void SwitchedOn() => Switched(this);
    private protected override void SwitchedOff() => Switched(null);

    private void Switched(GraphicEffect? effect)
    {
        Rect.Effect = effect;
        Rect.Sheet?.MarkOrder();
    }
}
