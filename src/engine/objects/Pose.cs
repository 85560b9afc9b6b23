using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A position and a rotation, without scale.</summary>
[Authored]
public readonly record struct Pose([field: Authored] Vector3 Position, [field: Authored] Quaternion Rotation)
{
    public static Pose Identity => new(Vector3.Zero, Quaternion.Identity);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>Converts a point from this pose's own axes to those that the pose is given in.</summary>
    public Vector3 Apply(Vector3 point) => Position + Vector3.Transform(point, Rotation);
}
