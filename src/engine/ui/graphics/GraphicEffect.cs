using System.Numerics;

namespace Tamsel.Engine;

public enum EffectKind
{
    None,

    /// <summary>Takes the colour out.</summary>
    Grey,

    /// <summary>Turns the hue and stretches saturation and brightness.</summary>
    Hue,

    /// <summary>A band of light that runs over the picture once every few seconds.</summary>
    Shine,

    /// <summary>A picture drawn in red and green: red takes the vertex colour, green the colour in the vertices' free channels.</summary>
    TwoColors,
}

/// <summary>Changes how the graphic beside it is coloured, by a factor from 0 (not at all) to 1.</summary>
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
                Rect.Sheet?.MarkOrder(); // it is drawn in another call
        }
    }

    public float Factor
    {
        get => _factor;
        set
        {
            _factor = value;
            Changed();
        }
    }

    /// <summary>For <see cref="EffectKind.Hue"/>: turn of the hue (1 is the whole circle), factors for saturation and brightness.</summary>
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
