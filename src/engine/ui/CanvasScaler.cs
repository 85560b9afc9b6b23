using System.Numerics;

namespace Tamsel.Engine;

public enum ScaleMode
{
    /// <summary>A fixed factor.</summary>
    Constant,

    /// <summary>Grows with the screen, against a reference size.</summary>
    ScreenSize,

    /// <summary>Keeps a physical size.</summary>
    Physical,
}

/// <summary>How the screen's two sides make one factor.</summary>
public enum ScreenMatch
{
    /// <summary>Between width and height, by a weight.</summary>
    Weighted,

    /// <summary>The whole reference size is seen.</summary>
    Expand,

    /// <summary>The reference size fills the screen.</summary>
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

    /// <summary>For <see cref="ScaleMode.Constant"/>.</summary>
    public float Factor { get => _factor; set => _factor = value; }

    /// <summary>The screen for which the canvas was designed, in points.</summary>
    public Vector2 ReferenceSize { get => _referenceSize; set => _referenceSize = value; }
    public ScreenMatch Match { get => _match; set => _match = value; }

    /// <summary>0 follows the screen's width, 1 its height.</summary>
    public float MatchHeight { get => _matchHeight; set => _matchHeight = value; }
    public float ReferencePixelsPerUnit { get => _referencePixelsPerUnit; set => _referencePixelsPerUnit = value; }
    public PhysicalUnit Unit { get => _unit; set => _unit = value; }

    /// <summary>Stands in for a screen that does not tell its own.</summary>
    public float FallbackDpi { get => _fallbackDpi; set => _fallbackDpi = value; }

    /// <summary>Dots per inch for which sprites were made.</summary>
    public float SpriteDpi { get => _spriteDpi; set => _spriteDpi = value; }

    protected Canvas? Canvas => Get<Canvas>();

    /// <summary>Before each picture, while the canvas is the outermost one.</summary>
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

    /// <summary>The factor at which the reference size meets a screen of this size.</summary>
    protected float FactorFor(Vector2 size)
    {
        var ratio = size / _referenceSize;
        return _match switch
        {
            ScreenMatch.Expand => MathF.Min(ratio.X, ratio.Y),
            ScreenMatch.Shrink => MathF.Max(ratio.X, ratio.Y),
            // Between the logarithms, so that twice as wide and half as high even out.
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
