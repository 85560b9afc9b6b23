using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Changes a graphic's vertices after it has built them. Sits on the same object; enabled ones run in authored order.</summary>
public interface IMeshHook : IComponent
{
    void Modify(MeshWriter mesh);
}

/// <summary>
/// Something an interface element shows: at most one an object. Its vertices are built in the element's own axes and kept;
/// place, colour, alpha and clipping are applied when it is drawn, so that changing them costs next to nothing.
/// </summary>
public abstract class Graphic : Behaviour
{
    [Authored] private Color _color = Color.White;
    [Authored] private bool _takesPointer = true;

    public Color Color
    {
        get => _color;
        set => _color = value;
    }

    /// <summary>Whether the pointer finds it; otherwise it goes through to what lies behind.</summary>
    public bool TakesPointer
    {
        get => _takesPointer;
        set => _takesPointer = value;
    }

    /// <summary>The nearest canvas above; none while the element is on none.</summary>
    public Canvas? Canvas => GetInParents<Canvas>(inactive: true);

    /// <summary>Pixels of the window that one unit of the element's axes covers, its canvas's scale included. Glyphs are drawn at this size.</summary>
    public float PixelScale => Canvas?.PixelScale ?? 1;

    /// <summary>Has the vertices built anew before the next picture: after a change of text, shape or picture, not of place, size or colour.</summary>
    public void MarkMesh() { }

    /// <summary>Writes the triangles. Runs after <see cref="MarkMesh"/>, a change of the rectangle's size or pivot, or of <see cref="PixelScale"/>.</summary>
    protected abstract void Build(MeshWriter mesh);

    /// <summary>Whether a point of its rectangle, in its own axes, belongs to it. Asked only for points within the rectangle.</summary>
    public virtual bool Covers(Vector2 point) => true;
}
