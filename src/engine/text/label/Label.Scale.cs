using System.Numerics;

namespace Tamsel.Engine;

// Glyphs are drawn for the pixels that they cover. A canvas tells when its scale changes; scales of single elements, and the distance
// of text in the world, are looked at in turn, and followed once they rest: no glyph is drawn for the steps of a tween.
public partial class Label
{
    /// <summary>Frames in which every label is looked at once.</summary>
    private const int Round = 16;

    private static readonly List<Label> _shown = [];
    private static int _next;

    private int _place = -1;

    /// <summary>By how much the element itself is enlarged; in the world the pixels that one unit covers. 0 until it was looked at.</summary>
    private float _ownScale;
    private float _lastScale;

    private bool IsInWorld => Canvas is { Kind: CanvasKind.World };

    /// <summary>Pixels for one unit of the element's axes, as glyphs are drawn now.</summary>
    private float GlyphScale
    {
        get
        {
            if (_ownScale == 0)
                _ownScale = IsInWorld ? MathF.Max(SeenScale(), 1e-3f) : 1;
            return IsInWorld ? _ownScale : PixelScale * _ownScale;
        }
    }

    /// <summary>What <see cref="_ownScale"/> would be by the look of this moment.</summary>
    private float SeenScale()
    {
        if (Canvas is not { } canvas)
            return 1;
        float own = SizeOf(Rect.WorldScale);
        if (!IsInWorld)
            return own / MathF.Max(SizeOf(canvas.Outermost.Rect.WorldScale), 1e-6f);
        if ((canvas.Camera ?? Camera.Main.OrNull()) is not { } camera)
            return own;
        float high = camera.IsOrthographic
            ? 2 * camera.OrthographicSize
            : 2 * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2) * MathF.Max(Vector3.Distance(camera.Transform.Position, Rect.Position), camera.Near);
        return own * camera.PixelSize.Y / high;
    }

    private static float SizeOf(Vector3 scale) => MathF.Max(MathF.Abs(scale.X), MathF.Abs(scale.Y));

    private void CheckScale()
    {
        float seen = SeenScale(), ratio = seen / (_ownScale == 0 ? 1 : _ownScale);
        bool rests = MathF.Abs(seen - _lastScale) <= seen * 0.01f;
        _lastScale = seen;
        // Far off, it follows even while it moves.
        if (seen < 1e-3f || MathF.Abs(ratio - 1) < 0.03f || !rests && ratio is > 0.6f and < 1.6f)
            return;
        _ownScale = seen;
        MarkMesh();
    }

    internal static void CheckScales()
    {
        for (int count = (_shown.Count + Round - 1) / Round; count > 0 && _shown.Count > 0; count--)
        {
            _next = (_next + 1) % _shown.Count;
            _shown[_next].CheckScale();
        }
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        _place = _shown.Count;
        _shown.Add(this);
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        // The last one takes its place.
        _shown[_place] = _shown[^1];
        _shown[_place]._place = _place;
        _shown.RemoveAt(_shown.Count - 1);
    }
}
