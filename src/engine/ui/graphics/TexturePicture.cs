using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Shows any texture, such as a camera's picture or a download, or a part of it.</summary>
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

    /// <summary>The lower left corner of the visible part, as shares of the texture.</summary>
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

    /// <summary>
    /// The size of the visible part, as shares of the texture. Values above 1 repeat a texture that wraps, negative ones mirror it.
    /// </summary>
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

    /// <summary>Sets the element's size to the number of visible pixels.</summary>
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
