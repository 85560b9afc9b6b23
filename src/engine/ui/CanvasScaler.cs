using System.Numerics;

namespace Tamsel.Engine;

public enum ScaleMode
{
    /// <summary>Always the same factor.</summary>
    Constant,

    /// <summary>Grows with the screen, compared to a reference size.</summary>
    ScreenSize,

    /// <summary>Elements keep their physical size.</summary>
    Physical,
}

/// <summary>How the width and the height of the screen are combined to one factor.</summary>
public enum ScreenMatch
{
    /// <summary>A weighted mean of both.</summary>
    Weighted,

    /// <summary>The whole reference size is visible; the canvas may be larger.</summary>
    Expand,

    /// <summary>The reference size covers the whole screen; parts of it may be cut off.</summary>
    Shrink,
}

public enum PhysicalUnit { Centimetres, Millimetres, Inches, Points, Picas }

/// <summary>Sets the scale of an outermost canvas.</summary>
public class CanvasScaler : Behaviour
{
    [Authored] private ScaleMode _mode;
    [Authored] private float _factor = 1;
    [Authored] private Vector2 _referenceSize = new(1920, 1080);
    [Authored] private ScreenMatch _match;
    [Authored] private float _matchHeight = 1;
    [Authored] private float _referencePixelsPerUnit = 100;
    [Authored] private PhysicalUnit _unit = PhysicalUnit.Points;
    [Authored] private float _fallbackDpi = 96;
    [Authored] private float _spriteDpi = 96;

    public ScaleMode Mode { get => _mode; set => _mode = value; }

    /// <summary>The factor for <see cref="ScaleMode.Constant"/>.</summary>
    public float Factor { get => _factor; set => _factor = value; }

    /// <summary>The screen size that the canvas was designed for, in points.</summary>
    public Vector2 ReferenceSize { get => _referenceSize; set => _referenceSize = value; }
    public ScreenMatch Match { get => _match; set => _match = value; }

    /// <summary>The weight for <see cref="ScreenMatch.Weighted"/>: 0 uses only the screen's width, 1 only its height.</summary>
    public float MatchHeight { get => _matchHeight; set => _matchHeight = value; }
    public float ReferencePixelsPerUnit { get => _referencePixelsPerUnit; set => _referencePixelsPerUnit = value; }
    public PhysicalUnit Unit { get => _unit; set => _unit = value; }

    /// <summary>Used if the system doesn't know the screen's dots per inch.</summary>
    public float FallbackDpi { get => _fallbackDpi; set => _fallbackDpi = value; }

    /// <summary>The dots per inch that the sprites were made for.</summary>
    public float SpriteDpi { get => _spriteDpi; set => _spriteDpi = value; }

    protected Canvas? Canvas => Get<Canvas>();

    /// <summary>Runs before each frame is drawn, if the canvas is an outermost one.</summary>
    internal void Scale()
    {
        switch (_mode)
        {
            case ScaleMode.ScreenSize:
                ScaleWithScreen();
                break;
            case ScaleMode.Physical:
                ScalePhysically();
                break;
            default:
                Apply(_factor, _referencePixelsPerUnit);
                break;
        }
    }

    protected virtual void ScaleWithScreen()
    {
        if (Canvas is { } canvas)
            Apply(FactorFor(canvas.DisplaySize), _referencePixelsPerUnit);
    }

    protected virtual void ScalePhysically()
    {
        float dpi = Screen.Dpi > 0 ? Screen.Dpi : _fallbackDpi;
        Apply(dpi / UnitsPerInch, _referencePixelsPerUnit * UnitsPerInch / _spriteDpi);
    }

    /// <summary>The factor that fits the reference size to a screen of this size.</summary>
    protected float FactorFor(Vector2 size)
    {
        var ratio = size / _referenceSize;
        return _match switch
        {
            ScreenMatch.Expand => MathF.Min(ratio.X, ratio.Y),
            ScreenMatch.Shrink => MathF.Max(ratio.X, ratio.Y),
            // The mean of the logarithms: a screen with twice the width and half the height gets the factor 1.
            _ => MathF.Pow(2, Maths.Lerp(MathF.Log2(ratio.X), MathF.Log2(ratio.Y), _matchHeight)),
        };
    }

    protected float UnitsPerInch => _unit switch
    {
        PhysicalUnit.Centimetres => 2.54f,
        PhysicalUnit.Millimetres => 25.4f,
        PhysicalUnit.Inches => 1,
        PhysicalUnit.Points => 72,
        PhysicalUnit.Picas => 6,
        _ => 1,
    };

    protected void Apply(float factor, float pixelsPerUnit)
    {
        if (Canvas is not { } canvas)
            return;
        canvas.ScaleFactor = factor;
        canvas.ReferencePixelsPerUnit = pixelsPerUnit;
    }
}
