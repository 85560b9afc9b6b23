using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A collider that was hit by a ray or by a moving shape.</summary>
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

    /// <summary>Points away from the collider. If the shape overlapped the collider at its start: against the direction of the cast.</summary>
    public Vector3 Normal { get; }

    /// <summary>How far the ray or shape moved before it hit.</summary>
    public float Distance { get; }

    /// <summary>Index of the triangle that was hit. -1 for colliders without a mesh.</summary>
    public int Triangle { get; }

    public SceneObject SceneObject => Collider.SceneObject;

    /// <summary>First texture coordinates at the hit point. Zero for colliders without a mesh or without such coordinates.</summary>
    public Vector2 Uv => _mesh?.Uv(Triangle, _pointOnMesh, second: false) ?? Vector2.Zero;

    /// <summary>Second texture coordinates at the hit point. Zero for colliders without a mesh or without such coordinates.</summary>
    public Vector2 Uv2 => _mesh?.Uv(Triangle, _pointOnMesh, second: true) ?? Vector2.Zero;
}
