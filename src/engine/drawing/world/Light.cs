namespace Tamsel.Engine;

public enum LightKind
{
    /// <summary>Far away: the same everywhere, along the object's forward axis.</summary>
    Sun,

    Point,

    /// <summary>A cone along the object's forward axis.</summary>
    Spot,
}

/// <summary>Lights the world from where its object stands.</summary>
public sealed class Light : Component
{
    [Authored] private LightKind _kind = LightKind.Point;
    [Authored] private Color _color = Color.White;
    [Authored] private float _intensity = 1;
    [Authored] private float _range = 10;
    [Authored] private float _angle = 45;
    [Authored] private float _bounce = 1;
    [Authored] private bool _castsShadows;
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

    /// <summary>How far it reaches.</summary>
    public float Range
    {
        get => _range;
        set => _range = value;
    }

    /// <summary>The full angle of a spot's cone in degrees.</summary>
    public float Angle
    {
        get => _angle;
        set => _angle = value;
    }

    /// <summary>How strongly lit surfaces brighten the shade around them.</summary>
    public float Bounce
    {
        get => _bounce;
        set => _bounce = value;
    }

    /// <summary>Only a sun can.</summary>
    public bool CastsShadows
    {
        get => _castsShadows;
        set => _castsShadows = value;
    }

    /// <summary>Objects of other layers are not lit by it.</summary>
    public LayerMask Layers
    {
        get => _layers;
        set => _layers = value;
    }

    /// <summary>Those that are on.</summary>
    internal static readonly List<Light> Shining = [];

    private protected override void SwitchedOn() => Shining.Add(this);
    private protected override void SwitchedOff() => Shining.Remove(this);
}
