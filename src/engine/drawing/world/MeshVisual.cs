namespace Tamsel.Engine;

/// <summary>Shows a mesh where its object stands.</summary>
public sealed class MeshVisual : Visual
{
    [Authored] private Mesh? _mesh;

    public Mesh? Mesh
    {
        get => _mesh.OrNull();
        set => _mesh = value;
    }

    public override Bounds LocalBounds => Mesh?.Bounds ?? default;
}
