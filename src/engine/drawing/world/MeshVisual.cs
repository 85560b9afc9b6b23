/*
 * Draws one mesh at its object's world matrix. A mesh that no longer exists reads as null, so the
 * box becomes default and nothing is drawn.
 */
namespace Tamsel.Engine;

/// <summary>Shows a mesh at its object's position.</summary>
public sealed class MeshVisual : Visual
{
    [Authored] private Mesh? _mesh;

    public Mesh? Mesh
    {
        get => _mesh.Exists() ? _mesh : null;
        set
        {
            _mesh = value;
            BoundsChanged();
        }
    }

    public override Bounds LocalBounds => Mesh?.Bounds ?? default;

    internal override void Collect(DrawList list)
    {
        if (Mesh is { } mesh)
            list.Add(mesh, this, new Instance(Transform.LocalToWorld));
    }
}
