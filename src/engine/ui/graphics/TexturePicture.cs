using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Any texture on a canvas: a camera's picture, a download. A window into it can slide; a negative width mirrors.</summary>
public class TexturePicture : Graphic
{
    [Authored] private Texture? _texture;
    [Authored] private Vector2 _windowPosition;
    [Authored] private Vector2 _windowSize = Vector2.One;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            if (ReferenceEquals(_texture, value))
                return;
            _texture = value;
            MarkMesh();
        }
    }

    /// <summary>Lower left corner of what is shown, as shares of the texture.</summary>
    public Vector2 WindowPosition
    {
        get => _windowPosition;
        set
        {
            if (_windowPosition == value)
                return;
            _windowPosition = value;
            MarkMesh();
        }
    }

    /// <summary>1 by 1 for the whole texture; more repeats one that wraps.</summary>
    public Vector2 WindowSize
    {
        get => _windowSize;
        set
        {
            if (_windowSize == value)
                return;
            _windowSize = value;
            MarkMesh();
        }
    }

    /// <summary>Gives the element the texture's size in pixels.</summary>
    [Callable]
    public void UseTextureSize()
    {
        if (_texture.Exists())
            Rect.Size = _texture.Size * Vector2.Abs(_windowSize);
    }

    internal override Texture? OwnTexture => _texture.OrNull();

    protected override void Build(MeshWriter mesh)
    {
        if (_texture.Exists())
            mesh.Quad(Rect.Area, new Area(_windowPosition, _windowPosition + _windowSize));
        else
            mesh.Quad(Rect.Area, 0xFFFFFFFF);
    }
}
