using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A rectangle with rounded corners, which can also be moved one by one. It can have an outline, a gradient, a shadow and a glow.
/// Its edges are smooth at any size.
/// </summary>
public partial class Shape : Graphic
{
    [Authored] private Vector4 _radius = new(18);
    [Authored] private Vector2[] _corners = new Vector2[4];
    [Authored] private Sprite? _sprite;
    [Authored] private bool _filled = true;

    [Authored] private bool _usesGradient;
    [Authored] private Color _gradientColor = Color.White;
    [Authored] private float _gradientAngle;

    [Authored] private float _outline;
    [Authored] private Color _outlineColor = Color.White;

    [Authored] private Color _shadowColor;
    [Authored] private Vector2 _shadowOffset = new(0, -6);
    [Authored] private float _shadowSoftness = 18;

    [Authored] private Color _glowColor;
    [Authored] private float _glowSize = 16;

    /// <summary>Raised by <see cref="Rebuild"/> after <see cref="Corners"/> were changed.</summary>
    public event Action? CornersChanged;

    /// <summary>The radius of all four corners.</summary>
    public float Radius { get => _radius.X; set => Change(ref _radius, new Vector4(value)); }

    /// <summary>The radius of each corner: top left, top right, bottom right, bottom left.</summary>
    public Vector4 Radii { get => _radius; set => Change(ref _radius, value); }

    /// <summary>
    /// How far each corner is moved from its normal place: top left, top right, bottom right, bottom left. Two shapes may share one
    /// array. Call <see cref="Rebuild"/> after changing its values.
    /// </summary>
    public Vector2[] Corners
    {
        get => _corners;
        set
        {
            if (value.Length != 4)
                throw new ArgumentException($"A shape has 4 corners, not {value.Length}.");
            _corners = value;
            MarkMesh();
        }
    }

    /// <summary>Updates the shape after values in <see cref="Corners"/> were changed.</summary>
    public void Rebuild()
    {
        MarkMesh();
        CornersChanged?.Invoke();
    }

    /// <summary>A picture that is stretched over the shape and tinted with its colour.</summary>
    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (!ReferenceEquals(_sprite, value))
                Change(ref _sprite, value);
        }
    }

    /// <summary>If false, only outline, shadow and glow are drawn, and the shape's colour tints the outline.</summary>
    public bool Filled { get => _filled; set => Change(ref _filled, value); }

    public bool UsesGradient { get => _usesGradient; set => Change(ref _usesGradient, value); }

    /// <summary>The colour where the gradient ends. It begins with the shape's own colour.</summary>
    public Color GradientColor { get => _gradientColor; set => Change(ref _gradientColor, value); }

    /// <summary>In degrees, clockwise. At 0 the gradient runs downward, at 90 to the left.</summary>
    public float GradientAngle { get => _gradientAngle; set => Change(ref _gradientAngle, value); }

    // The vertices of a gradient contain both colours already.
    private protected override Color DrawnColor => _usesGradient ? Color.White : Color;

    private protected override void ColorChanged()
    {
        MarkColor();
        if (_usesGradient)
            MarkMesh();
    }

    /// <summary>The width of a line along the inside of the edge; 0 for none.</summary>
    public float Outline { get => _outline; set => Change(ref _outline, value); }

    public Color OutlineColor { get => _outlineColor; set => Change(ref _outlineColor, value); }

    /// <summary>Transparent for no shadow.</summary>
    public Color ShadowColor { get => _shadowColor; set => Change(ref _shadowColor, value); }

    public Vector2 ShadowOffset { get => _shadowOffset; set => Change(ref _shadowOffset, value); }

    /// <summary>The width over which the shadow's edge fades out.</summary>
    public float ShadowSoftness { get => _shadowSoftness; set => Change(ref _shadowSoftness, value); }

    /// <summary>Transparent for no glow.</summary>
    public Color GlowColor { get => _glowColor; set => Change(ref _glowColor, value); }

    public float GlowSize { get => _glowSize; set => Change(ref _glowSize, value); }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkMesh();
    }
}
