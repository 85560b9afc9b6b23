using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The triangles of a mesh, solid only from their front, or the convex hull around them. Triggers and bodies that the
/// physics moves always use the hull. Without a mesh of its own, the collider takes the one that its object shows when
/// the component is added.
/// </summary>
public sealed class MeshCollider : Collider
{
    [Authored] private Mesh? _mesh;
    [Authored] private bool _isConvex;

    /// <summary>Set the mesh again after a change of its triangles.</summary>
    public Mesh? Mesh
    {
        get => _mesh.OrNull();
        set { _mesh = value; Renew(); }
    }

    public bool IsConvex
    {
        get => _isConvex;
        set { _isConvex = value; Renew(); }
    }

    public override Bounds Bounds =>
        Mesh is { } mesh ? mesh.Bounds.Transform(Transform.LocalToWorld) : new Bounds(Transform.Position, Transform.Position);

    internal override bool HasShape => Mesh is { } mesh && !TriangleTree.Of(mesh).IsEmpty;

    internal override ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place)
    {
        if (_isConvex || IsTrigger || Carrier is { IsKinematic: false })
        {
            var hull = old as HullForm ?? new HullForm(this);
            hull.Set(TriangleTree.Of(_mesh!).Hull, place);
            return hull;
        }
        var form = old as MeshForm ?? new MeshForm(this);
        form.Set(_mesh!, place);
        return form;
    }

    private protected override void Joined()
    {
        base.Joined();
        if (!_mesh.Exists())
            _mesh = Get<MeshVisual>()?.Mesh;
    }
}
