using System.Numerics;

namespace Tamsel.Engine;

/// <summary>How a tween reaches its angles.</summary>
public enum Turning
{
    /// <summary>By the shorter way.</summary>
    Shortest,

    /// <summary>Each angle runs through all values between; more than a full turn is possible.</summary>
    Full,

    /// <summary>The angles are added to the rotation there is, about the world's axes.</summary>
    AddedInWorld,

    /// <summary>The angles are added to the rotation there is, about its own axes.</summary>
    Added,
}

internal sealed class RotationTween(Transform target, Vector3 to, float seconds, Turning turning, bool local) : Tween<Vector3>(target, to, seconds)
{
    private protected override Vector3 Value
    {
        get => local ? target.LocalAngles : target.Angles;
        set => Put(Rotations.FromAngles(value));
    }

    private protected override void Show(float share)
    {
        var start = Rotations.FromAngles(StartValue);
        Put(turning switch
        {
            Turning.Full => Rotations.FromAngles(Vector3.Lerp(StartValue, EndValue, share)),
            Turning.Added => start * Rotations.FromAngles(EndValue * share),
            Turning.AddedInWorld => Rotations.FromAngles(EndValue * share) * start,
            _ => Quaternion.Slerp(start, Rotations.FromAngles(EndValue), share),
        });
    }

    private void Put(Quaternion rotation)
    {
        if (local)
            target.LocalRotation = rotation;
        else
            target.Rotation = rotation;
    }
}
