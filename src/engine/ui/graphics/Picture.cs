using System.Numerics;

namespace Tamsel.Engine;

public enum PictureKind
{
    /// <summary>Stretched over the rectangle.</summary>
    Simple,

    /// <summary>The sprite's borders keep their size, the middle is stretched.</summary>
    Sliced,

    /// <summary>The borders keep their size, the middle is repeated.</summary>
    Tiled,

    /// <summary>A part of it, by <see cref="Picture.FillAmount"/>.</summary>
    Filled,
}

public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>A sprite on a canvas; without one, a plain rectangle.</summary>
public partial class Picture : Graphic, IMeasured
{
    [Authored] private Sprite? _sprite;
    [Authored] private PictureKind _kind;
    [Authored] private bool _fillCenter = true;
    [Authored] private bool _keepAspect;
    [Authored] private FillMethod _fillMethod;
    [Authored] private float _fillAmount = 1;
    [Authored] private int _fillOrigin;
    [Authored] private bool _clockwise = true;

    private Sprite? _stateSprite;
    private SpriteSpots.Entry? _spot;

    // --- Sprite -------------------------------------------------------------------------------------------------

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (ReferenceEquals(_sprite, value))
                return;
            _sprite = value;
            SpriteChanged();
        }
    }

    /// <summary>Shown in place of <see cref="Sprite"/> while set: a control's pressed or disabled look.</summary>
    public Sprite? StateSprite
    {
        get => _stateSprite;
        set
        {
            if (ReferenceEquals(_stateSprite, value))
                return;
            _stateSprite = value;
            SpriteChanged();
        }
    }

    public Sprite? ShownSprite => _stateSprite.OrNull() ?? _sprite.OrNull();

    /// <summary>Pixels of the sprite that make one unit of the canvas, for borders, tiles and the preferred size.</summary>
    public virtual float PixelsPerUnit => (ShownSprite?.PixelsPerUnit ?? 100) / (Canvas?.ReferencePixelsPerUnit ?? 100);

    /// <summary>Gives the element the sprite's own size.</summary>
    [Callable]
    public void UseSpriteSize()
    {
        if (ShownSprite is { } sprite)
            Rect.Size = sprite.Size / PixelsPerUnit;
    }

    private void SpriteChanged()
    {
        MarkMesh();
        Layout.Mark(Rect);
    }

    // --- Shape --------------------------------------------------------------------------------------------------

    public PictureKind Kind { get => _kind; set => Change(ref _kind, value); }

    /// <summary>Off leaves the middle of a sliced or tiled picture open.</summary>
    public bool FillCenter { get => _fillCenter; set => Change(ref _fillCenter, value); }

    /// <summary>A simple or filled picture stays undistorted, centred on the pivot.</summary>
    public bool KeepAspect { get => _keepAspect; set => Change(ref _keepAspect, value); }

    public FillMethod FillMethod { get => _fillMethod; set => Change(ref _fillMethod, value); }

    /// <summary>0 to 1.</summary>
    public float FillAmount { get => _fillAmount; set => Change(ref _fillAmount, Maths.Clamp01(value)); }

    /// <summary>
    /// Where the filling begins. Horizontal: left, right. Vertical: bottom, top. A quarter turn: its corner, bottom left first, clockwise.
    /// A half turn: its edge, bottom first, clockwise. A whole turn: bottom, right, top, left.
    /// </summary>
    public int FillOrigin { get => _fillOrigin; set => Change(ref _fillOrigin, value); }

    public bool Clockwise { get => _clockwise; set => Change(ref _clockwise, value); }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkMesh();
    }

    // --- Layout -------------------------------------------------------------------------------------------------

    public virtual LayoutSize Measure(int axis)
    {
        if (ShownSprite is not { } sprite)
            return new LayoutSize(0, 0);
        float pixels = _kind is PictureKind.Sliced or PictureKind.Tiled
            ? axis == 0 ? sprite.Border.X + sprite.Border.Z : sprite.Border.Y + sprite.Border.W
            : sprite.Size[axis];
        return new LayoutSize(0, pixels / PixelsPerUnit);
    }

    private protected override void FieldsChanged() => SpriteChanged();

    // --- Drawing ------------------------------------------------------------------------------------------------

    internal override Texture? OwnTexture => _spot is null ? ShownSprite?.Texture.OrNull() : null;

    private protected override void Left()
    {
        base.Left();
        SpriteSpots.Return(_spot);
        _spot = null;
    }

    protected override void Build(MeshWriter mesh)
    {
        var area = Rect.Area;
        if (ShownSprite is not { Texture: { } texture } sprite)
        {
            if (_kind == PictureKind.Filled)
                Fill(mesh, area, new Area(Atlas.White.Center, Atlas.White.Center), Atlas.White.Page);
            else
                mesh.Quad(area, 0xFFFFFFFF);
            return;
        }
        var old = _spot;
        _spot = SpriteSpots.Take(texture, PixelsShown(sprite, area));
        SpriteSpots.Return(old);
        var uv = sprite.Uv;
        mesh.Page = -1;
        if (_spot?.Spot is { } spot)
        {
            uv = new Area(spot.Uv.At(uv.Min), spot.Uv.At(uv.Max));
            mesh.Page = spot.Page;
        }
        switch (_kind)
        {
            case PictureKind.Sliced when sprite.Border != default:
                Slice(mesh, sprite, area, uv);
                break;
            case PictureKind.Tiled:
                Tile(mesh, sprite, area, uv);
                break;
            case PictureKind.Filled:
                Fill(mesh, Fit(sprite, area), uv, mesh.Page);
                break;
            default:
                mesh.Quad(Fit(sprite, area), uv);
                break;
        }
    }

    private float PixelsShown(Sprite sprite, Area area)
    {
        if (_kind is PictureKind.Sliced or PictureKind.Tiled)
            return PixelScale / PixelsPerUnit;
        var shown = area.Size * PixelScale / sprite.Size;
        return MathF.Max(shown.X, shown.Y);
    }

    private Area Fit(Sprite sprite, Area area)
    {
        if (!_keepAspect || area.IsEmpty || sprite.Size.X <= 0 || sprite.Size.Y <= 0)
            return area;
        var size = sprite.Size * MathF.Min(area.Width / sprite.Size.X, area.Height / sprite.Size.Y);
        var min = area.Min + (area.Size - size) * Rect.Pivot;
        return new Area(min, min + size);
    }
}
