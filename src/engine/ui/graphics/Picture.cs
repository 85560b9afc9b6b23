namespace Tamsel.Engine;

public enum PictureKind
{
    /// <summary>The sprite is stretched over the rectangle.</summary>
    Simple,

    /// <summary>The sprite's borders keep their size, and the middle is stretched.</summary>
    Sliced,

    /// <summary>The sprite's borders keep their size, and the middle is repeated.</summary>
    Tiled,

    /// <summary>Only a part of the sprite is shown, depending on <see cref="Picture.FillAmount"/>.</summary>
    Filled,
}

public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>Shows a sprite, or a plain rectangle if there is none.</summary>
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

    /// <summary>Replaces <see cref="Sprite"/> while it is set. Controls use it to show that they are pressed or disabled.</summary>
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

    /// <summary>How many pixels of the sprite are one canvas unit. Used for borders, tiles and the preferred size.</summary>
    public virtual float PixelsPerUnit => (ShownSprite?.PixelsPerUnit ?? 100) / (Canvas?.ReferencePixelsPerUnit ?? 100);

    /// <summary>Sets the element's size to that of the sprite.</summary>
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

    public PictureKind Kind { get => _kind; set => Change(ref _kind, value); }

    /// <summary>If false, the middle of a sliced or tiled picture is left out.</summary>
    public bool FillCenter { get => _fillCenter; set => Change(ref _fillCenter, value); }

    /// <summary>Keeps the proportions of a simple or filled picture. The pivot decides where it is placed in the rectangle.</summary>
    public bool KeepAspect { get => _keepAspect; set => Change(ref _keepAspect, value); }

    public FillMethod FillMethod { get => _fillMethod; set => Change(ref _fillMethod, value); }

    /// <summary>The visible share of a filled picture, 0 to 1.</summary>
    public float FillAmount { get => _fillAmount; set => Change(ref _fillAmount, Maths.Clamp01(value)); }

    /// <summary>
    /// The number of the side or corner where a filled picture begins. Horizontal: left, right. Vertical: bottom, top.
    /// Radial90: corners clockwise from the bottom left. Radial180: edges clockwise from the bottom. Radial360: bottom, right, top, left.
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
