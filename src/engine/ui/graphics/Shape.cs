using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A rectangle with round corners that can each be pulled out of place; with outline, gradient, shadow and glow. Its edges are soft
/// at any size.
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

    /// <summary>After <see cref="Corners"/> were changed and <see cref="Rebuild"/> was called.</summary>
    public event Action? CornersChanged;

    // --- Form ---------------------------------------------------------------------------------------------------

    /// <summary>All four corners alike.</summary>
    public float Radius { get => _radius.X; set => Change(ref _radius, new Vector4(value)); }

    /// <summary>Top left, top right, bottom right, bottom left.</summary>
    public Vector4 Radii { get => _radius; set => Change(ref _radius, value); }

    /// <summary>
    /// How far each corner is pulled out of place, in the same order. Two shapes may share one array. After writing into it call
    /// <see cref="Rebuild"/>.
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

    /// <summary>Shows new <see cref="Corners"/>.</summary>
    public void Rebuild()
    {
        MarkMesh();
        CornersChanged?.Invoke();
    }

    // --- Fill ---------------------------------------------------------------------------------------------------

    /// <summary>Stretched over the shape, in its colour.</summary>
    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (!ReferenceEquals(_sprite, value))
                Change(ref _sprite, value);
        }
    }

    /// <summary>Off leaves outline, shadow and glow; the shape's colour then tints the outline.</summary>
    public bool Filled { get => _filled; set => Change(ref _filled, value); }

    public bool UsesGradient { get => _usesGradient; set => Change(ref _usesGradient, value); }

    /// <summary>The colour at the far end; the shape's own colour is at the near one.</summary>
    public Color GradientColor { get => _gradientColor; set => Change(ref _gradientColor, value); }

    /// <summary>Degrees, clockwise: at 0 the gradient runs downward, at 90 to the left.</summary>
    public float GradientAngle { get => _gradientAngle; set => Change(ref _gradientAngle, value); }

    // A gradient has both its colours in the vertices.
    private protected override Color DrawnColor => _usesGradient ? Color.White : Color;

    private protected override void ColorChanged()
    {
        MarkColor();
        if (_usesGradient)
            MarkMesh();
    }

    // --- Around it ----------------------------------------------------------------------------------------------

    /// <summary>Width of a line along the inside of the edge; 0 for none.</summary>
    public float Outline { get => _outline; set => Change(ref _outline, value); }

    public Color OutlineColor { get => _outlineColor; set => Change(ref _outlineColor, value); }

    /// <summary>None while it is clear.</summary>
    public Color ShadowColor { get => _shadowColor; set => Change(ref _shadowColor, value); }

    public Vector2 ShadowOffset { get => _shadowOffset; set => Change(ref _shadowOffset, value); }

    /// <summary>How wide the shadow's edge fades.</summary>
    public float ShadowSoftness { get => _shadowSoftness; set => Change(ref _shadowSoftness, value); }

    /// <summary>None while it is clear.</summary>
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
