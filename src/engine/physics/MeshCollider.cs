using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The triangles of a mesh, solid from the side they are seen from; or, if convex, the tight wrapping around them.
/// A body that moves by itself always takes the wrapping.
/// </summary>
public sealed class MeshCollider : Collider
{
    [Authored] private bool _isConvex;

    public bool IsConvex { get => _isConvex; set => _isConvex = value; }

    /// <summary>Takes a shape made by code. Texture coordinates are answered by casts that hit it.</summary>
    public void Set(Vector3[] positions, int[] triangles, Vector2[]? uv = null, Vector2[]? uv2 = null) => throw new NotImplementedException();
}
