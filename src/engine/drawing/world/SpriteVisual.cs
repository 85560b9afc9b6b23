/*
 * Draws the mesh of a sprite, handing its texture, tint and mirroring to the draw list with each
 * instance, so that sprites without a material can share one default.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Shows a sprite in the world, along the object's x and y axes. The material's shader must have a texture "_MainTex".</summary>
public sealed class SpriteVisual : Visual
{
    private static readonly Material _defaultMaterial = new("Tamsel/Sprite");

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
        // Needs no new measurement, because the tint only goes into the instance and leaves the
        // box alone.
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

    /// <summary>The scale that mirrors the sprite at its pivot.</summary>
    private Vector3 Flip => new(_flipX ? -1 : 1, _flipY ? -1 : 1, 1);

    /// <summary>
    /// Mirrored like the drawing in Collect: with FlipX, a box from x -1 to 3 becomes -3 to 1.
    /// </summary>
    public override Bounds LocalBounds => Sprite is { } sprite ? sprite.Mesh.Bounds.Transform(Matrix4x4.CreateScale(Flip)) : default;

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows || Sprite is not { } sprite)
            return;
        // The flip comes first in the product, so it acts in the object's own axes, before
        // rotation and position.
        var place = _flipX || _flipY ? Matrix4x4.CreateScale(Flip) * Transform.LocalToWorld : Transform.LocalToWorld;
        var mesh = sprite.Mesh;
        list.Add(mesh.Uploaded, mesh.Data.Part(0), Material ?? _defaultMaterial, new Instance(place, _color), order: Order, picture: sprite.Texture);
    }
}
