namespace Tamsel.Engine;

public enum LightKind
{
    /// <summary>Shines on everything from the same direction: the object's forward axis.</summary>
    Sun,

    Point,

    /// <summary>Shines in a cone along the object's forward axis.</summary>
    Spot,
}

/// <summary>A light at its object's position.</summary>
public sealed class Light : Component
{
    [Authored] private LightKind _kind = LightKind.Point;
    [Authored] private Color _color = Color.White;
    [Authored] private float _intensity = 1;
    [Authored] private float _range = 10;
    [Authored] private float _angle = 45;
    [Authored] private float _bounce = 1;
    [Authored] private bool _castsShadows;
    [Authored] private bool _castsStandingShadows;
    [Authored] private LayerMask _layers = LayerMask.All;

    public LightKind Kind
    {
        get => _kind;
        set => _kind = value;
    }

    public Color Color
    {
        get => _color;
        set => _color = value;
    }

    public float Intensity
    {
        get => _intensity;
        set => _intensity = value;
    }

    /// <summary>The distance that the light reaches.</summary>
    public float Range
    {
        get => _range;
        set => _range = value;
    }

    /// <summary>For spots: the full angle of the cone in degrees.</summary>
    public float Angle
    {
        get => _angle;
        set => _angle = value;
    }

    /// <summary>How strongly the light brightens shady places, as if it came back from lit surfaces.</summary>
    public float Bounce
    {
        get => _bounce;
        set => _bounce = value;
    }

    /// <summary>Only has an effect on suns.</summary>
    public bool CastsShadows
    {
        get => _castsShadows;
        set => _castsShadows = value;
    }

    /// <summary>Lets only what stands still cast shadows. Suns with <see cref="CastsShadows"/> do that anyway.</summary>
    public bool CastsStandingShadows
    {
        get => _castsStandingShadows;
        set => _castsStandingShadows = value;
    }

    /// <summary>The light only has an effect on these layers.</summary>
    public LayerMask Layers
    {
        get => _layers;
        set => _layers = value;
    }

    /// <summary>All lights that are switched on.</summary>
    internal static readonly List<Light> Shining = [];

    private protected override void SwitchedOn() => Shining.Add(this);
    private protected override void SwitchedOff() => Shining.Remove(this);
}
