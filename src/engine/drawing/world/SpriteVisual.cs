using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Shows a sprite in the world, on the object's x and y axes.</summary>
public sealed class SpriteVisual : Visual
{
    [Authored] private Sprite? _sprite;
    [Authored] private Color _color = Color.White;
    [Authored] private bool _flipX, _flipY;

    public Sprite? Sprite
    {
        get => _sprite.OrNull();
        set
        {
            _sprite = value;
            BoundsChanged();
        }
    }

    public Color Color
    {
        get => _color;
        set => _color = value;
    }

    public bool FlipX
    {
        get => _flipX;
        set
        {
            _flipX = value;
            BoundsChanged();
        }
    }

    public bool FlipY
    {
        get => _flipY;
        set
        {
            _flipY = value;
            BoundsChanged();
        }
    }

    public override Bounds LocalBounds
    {
        get
        {
            if (Sprite is not { } sprite)
                return default;
            var size = sprite.Size / sprite.PixelsPerUnit;
            var pivot = new Vector2(_flipX ? 1 - sprite.Pivot.X : sprite.Pivot.X, _flipY ? 1 - sprite.Pivot.Y : sprite.Pivot.Y);
            return new Bounds(new Vector3(-size * pivot, 0), new Vector3(size * (Vector2.One - pivot), 0));
        }
    }

    internal override void Collect(DrawList list) => throw new NotImplementedException();
}
