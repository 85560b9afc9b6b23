using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What a ray or a moved shape met.</summary>
public readonly struct CastHit
{
    public Collider Collider { get; internal init; }

    public Vector3 Point { get; internal init; }

    /// <summary>Away from the collider. For one that was touched from the start: against the way of the cast.</summary>
    public Vector3 Normal { get; internal init; }

    /// <summary>How far the ray or shape went.</summary>
    public float Distance { get; internal init; }

    /// <summary>Which triangle of a mesh was hit; -1 for other shapes.</summary>
    public int Triangle { get; internal init; }

    public SceneObject SceneObject => Collider.SceneObject;

    /// <summary>First texture coordinates of the hit point; zero for what has none.</summary>
    public Vector2 Uv => throw new NotImplementedException();

    /// <summary>Second texture coordinates of the hit point; zero for what has none.</summary>
    public Vector2 Uv2 => throw new NotImplementedException();
}
