/// <summary>A place that a <see cref="VolumetricAudioSource"/> sounds from. It has no effect on anything else.</summary>
public abstract class SoundShape : BehaviourBase
{
    /// <summary>The point that the listener hears the sound from. Null if there is none.</summary>
    public abstract Vector3? FinalPoint(Vector3 listener);
}

/// <summary>A shape with an inside. Scale its object evenly.</summary>
public abstract class SoundVolume : SoundShape
{
    /// <summary>A hollow shape sounds from its surface only. Otherwise, the sound is all around a listener inside.</summary>
    public bool isHollow;

    public bool IsInside(Vector3 listener) => Contains(Transform.ToLocal(listener));

    /// <summary>The point of the surface that is closest to the listener. Null if there is no surface.</summary>
    public Vector3? OuterPoint(Vector3 listener) => Surface(Transform.ToLocal(listener)) is { } point ? Transform.ToWorld(point) : null;

    public override Vector3? FinalPoint(Vector3 listener) => !isHollow && IsInside(listener) ? listener : OuterPoint(listener);

    private protected abstract bool Contains(Vector3 local);

    private protected abstract Vector3? Surface(Vector3 local);
}

public class SoundSphere : SoundVolume
{
    public float radius = 1;

    private protected override bool Contains(Vector3 local) => local.LengthSquared() < radius * radius;

    private protected override Vector3? Surface(Vector3 local) => Outwards(local) * radius;

    internal static Vector3 Outwards(Vector3 from) => from.LengthSquared() > 1e-9f ? Vector3.Normalize(from) : Vector3.UnitX;
}

public class SoundBox : SoundVolume
{
    public Vector3 size = Vector3.One;

    private protected override bool Contains(Vector3 local) => Vector3.Clamp(local, -size / 2, size / 2) == local;

    private protected override Vector3? Surface(Vector3 local)
    {
        var half = size / 2;
        if (!Contains(local))
            return Vector3.Clamp(local, -half, half);
        var left = half - Vector3.Abs(local);
        var side = new Vector3(MathF.CopySign(half.X, local.X), MathF.CopySign(half.Y, local.Y), MathF.CopySign(half.Z, local.Z));
        return left.X <= left.Y && left.X <= left.Z ? local with { X = side.X }
            : left.Y <= left.Z ? local with { Y = side.Y } : local with { Z = side.Z };
    }
}

/// <summary>A capsule from one point to another.</summary>
public class SoundCapsule : SoundVolume
{
    public Vector3 from = -Vector3.UnitY;
    public Vector3 to = Vector3.UnitY;
    public float radius = 0.5f;

    private protected override bool Contains(Vector3 local) => (local - Middle(local)).LengthSquared() < radius * radius;

    private protected override Vector3? Surface(Vector3 local) => Middle(local) + SoundSphere.Outwards(local - Middle(local)) * radius;

    /// <summary>The closest point on the line in the middle.</summary>
    private Vector3 Middle(Vector3 local) => SoundMesh.OnEdge(local, from, to);
}
