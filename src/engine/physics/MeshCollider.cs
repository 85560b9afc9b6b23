using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The triangles of a mesh, solid from the side they are seen from; or, if convex, the tight wrapping around them.
/// A body that moves by itself always takes the wrapping.
/// </summary>
public sealed class MeshCollider : Collider
{
    [Authored] private Mesh? _mesh;
    [Authored] private bool _isConvex;

    /// <summary>The shape as an asset. <see cref="Set"/> takes one made by code instead.</summary>
    public Mesh? Mesh { get => _mesh.OrNull(); set => _mesh = value; }

    public bool IsConvex { get => _isConvex; set => _isConvex = value; }

    /// <summary>Takes a shape made by code. Texture coordinates are answered by casts that hit it.</summary>
    public void Set(Vector3[] positions, int[] triangles, Vector2[]? uv = null, Vector2[]? uv2 = null) => throw new NotImplementedException();
}
