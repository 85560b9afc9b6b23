using System.Numerics;

namespace Tamsel.Engine;

public partial class Label
{
    /// <summary>The characters, links and vertices of the current text. Always the same object.</summary>
    public TextInfo Info
    {
        get
        {
            if (_info is null)
                (_info, _isStale) = (new TextInfo(), true);
            if (HasChanged)
                LayOut(_info);
            return _info;
        }
    }

    /// <summary>True if the text, its look or its size has changed since <see cref="Info"/> was last updated.</summary>
    public bool HasChanged => _isStale || _setArea != Rect.Area || _setScale != GlyphScale;

    /// <summary>Shows the positions and colours that were written to <see cref="Info"/>. They are lost when the text changes.</summary>
    public void PushVertices() => MarkMesh();

    /// <summary>The number of visible characters to show. A fraction fades in the next character. All are shown by default.</summary>
    public float Revealed
    {
        get => _revealed;
        set
        {
            if (_revealed == value)
                return;
            _revealed = value;
            MarkMesh();
        }
    }

    /// <summary>The link at a point in the element's own space; null if there is none.</summary>
    public TextLink? LinkAt(Vector2 point)
    {
        var info = Info;
        for (int i = info.Links.Count - 1; i >= 0; i--)
        {
            var link = info.Links[i];
            foreach (ref readonly var character in info.Characters.AsSpan(link.First, link.Count))
            {
                if (point.X >= character.Left && point.X < character.Right && point.Y >= character.Bottom && point.Y < character.Top)
                    return link;
            }
        }
        return null;
    }
}
