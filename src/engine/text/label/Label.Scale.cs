using System.Numerics;

namespace Tamsel.Engine;

// Glyphs are drawn for the exact pixels that they cover. If a canvas changes its scale, it tells its labels. The scale of single
// elements and the distance of text in the world are checked for a few labels each frame. A new scale is only used when it has
// stopped changing, so that an animation doesn't draw new glyphs in every frame.
public partial class Label
{
    /// <summary>The number of frames in which every label is checked once.</summary>
    private const int FramesPerRound = 16;

    /// <summary>
    /// Glyphs have at least this many pixels per unit. In the world, they would have less than one from very far away, and their soft edges
    /// would be large clouds for a camera that comes near at once, as in films.
    /// </summary>
    private const float LeastScale = 0.2f;

    private static readonly List<Label> _visible = [];
    private static int _nextChecked;

    private int _index = -1;

    /// <summary>
    /// The element's own enlargement. For labels in the world: the size of one unit in pixels. 0 until the first check.
    /// </summary>
    private float _ownScale;
    private float _lastScale;

    private bool IsInWorld => Canvas is { Kind: CanvasKind.World };

    /// <summary>The number of pixels per unit that glyphs are drawn for.</summary>
    private float GlyphScale
    {
        get
        {
            if (_ownScale == 0)
                _ownScale = IsInWorld ? CurrentScale() : 1;
            return IsInWorld ? _ownScale : PixelScale * _ownScale;
        }
    }

    /// <summary>The value that <see cref="_ownScale"/> should have now.</summary>
    private float CurrentScale()
    {
        if (Canvas is not { } canvas)
            return 1;
        float own = SizeOf(Rect.WorldScale);
        if (!IsInWorld)
            return own / MathF.Max(SizeOf(canvas.Outermost.Rect.WorldScale), 1e-6f);
        // Something that is about to pop up is still scaled to 0. Letters drawn for that size would look blurred until the next check.
        if (own == 0)
            own = FullSize();
        return MathF.Max(LeastScale, own * PixelsPerMetre(canvas.Camera ?? Camera.Main.OrNull()));
    }

    /// <summary>The size that the element has in the world once nothing is scaled to 0 any more.</summary>
    private float FullSize()
    {
        float size = 1;
        for (SceneObject? at = SceneObject; at is not null; at = at.Parent)
        {
            float own = SizeOf(at.Transform.LocalScale);
            if (own > 0)
                size *= own;
        }
        return size;
    }

    /// <summary>How many pixels on the screen a metre takes at the label's distance from the camera.</summary>
    private float PixelsPerMetre(Camera? camera)
    {
        if (!camera.Exists())
            return 1;
        if (camera.IsOrthographic)
            return camera.PixelSize.Y / (2 * camera.OrthographicSize);
        float distance = MathF.Max(Vector3.Distance(camera.Transform.Position, Rect.Position), camera.Near);
        return camera.PixelSize.Y / (2 * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2) * distance);
    }

    private static float SizeOf(Vector3 scale) => MathF.Max(MathF.Abs(scale.X), MathF.Abs(scale.Y));

    private void CheckScale()
    {
        float current = CurrentScale(), ratio = current / (_ownScale == 0 ? 1 : _ownScale);
        bool isStable = MathF.Abs(current - _lastScale) <= current * 0.01f;
        _lastScale = current;
        // A large difference is corrected even while the scale is still changing. But something that pops up on the screen begins very small:
        // its text would be a blur until the next check.
        if (current < LeastScale || MathF.Abs(ratio - 1) < 0.03f || !isStable && ratio < 1.6f && (ratio > 0.6f || !IsInWorld))
            return;
        _ownScale = current;
        MarkMesh();
    }

    internal static void CheckScales()
    {
        for (int count = (_visible.Count + FramesPerRound - 1) / FramesPerRound; count > 0 && _visible.Count > 0; count--)
        {
            _nextChecked = (_nextChecked + 1) % _visible.Count;
            _visible[_nextChecked].CheckScale();
        }
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        _index = _visible.Count;
        _visible.Add(this);
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        // Moves the last label to the free index.
        _visible[_index] = _visible[^1];
        _visible[_index]._index = _index;
        _visible.RemoveAt(_visible.Count - 1);
    }
}
