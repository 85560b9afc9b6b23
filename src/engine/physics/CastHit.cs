using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What a ray or a moved shape met.</summary>
public readonly struct CastHit
{
    private readonly TriangleTree? _mesh;
    private readonly Vector3 _pointOnMesh;

    internal CastHit(ColliderForm form, Vector3 point, Vector3 normal, float distance)
    {
        (Collider, Point, Normal, Distance, Triangle) = (form.Owner, point, normal, distance, form.LastTriangle);
        if (form is MeshForm mesh)
            (_mesh, _pointOnMesh) = (mesh.Tree, mesh.WorldToMesh(point));
    }

    public Collider Collider { get; }

    public Vector3 Point { get; }

    /// <summary>Away from the collider. For one that was touched from the start: against the way of the cast.</summary>
    public Vector3 Normal { get; }

    /// <summary>How far the ray or shape went.</summary>
    public float Distance { get; }

    /// <summary>Which triangle of a mesh was hit; -1 for other shapes.</summary>
    public int Triangle { get; }

    public SceneObject SceneObject => Collider.SceneObject;

    /// <summary>First texture coordinates of the hit point; zero for what has none.</summary>
    public Vector2 Uv => _mesh?.Uv(Triangle, _pointOnMesh, second: false) ?? Vector2.Zero;

    /// <summary>Second texture coordinates of the hit point; zero for what has none.</summary>
    public Vector2 Uv2 => _mesh?.Uv(Triangle, _pointOnMesh, second: true) ?? Vector2.Zero;
}
