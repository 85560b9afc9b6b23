using System.Numerics;

namespace Tamsel.Engine;

/// <summary>How a rotation tween gets to its angles.</summary>
public enum Turning
{
    /// <summary>Turns by the shortest way.</summary>
    Shortest,

    /// <summary>Each angle runs from its start value to its end value, which can be several full turns.</summary>
    Full,

    /// <summary>Turns by the given angles from the current rotation, around the world's axes.</summary>
    AddedInWorld,

    /// <summary>Turns by the given angles from the current rotation, around the object's own axes.</summary>
    Added,
}

internal sealed class RotationTween(Transform target, Vector3 to, float seconds, Turning turning, bool local) : Tween<Vector3>(target, to, seconds)
{
    private protected override Vector3 Value
    {
        get => local ? target.LocalAngles : target.Angles;
        set => SetRotation(Rotations.FromAngles(value));
    }

    private protected override void Show(float share)
    {
        var start = Rotations.FromAngles(StartValue);
        SetRotation(turning switch
        {
            Turning.Full => Rotations.FromAngles(Vector3.Lerp(StartValue, EndValue, share)),
            Turning.Added => start * Rotations.FromAngles(EndValue * share),
            Turning.AddedInWorld => Rotations.FromAngles(EndValue * share) * start,
            _ => Quaternion.Slerp(start, Rotations.FromAngles(EndValue), share),
        });
    }

    private void SetRotation(Quaternion rotation)
    {
        if (local)
            target.LocalRotation = rotation;
        else
            target.Rotation = rotation;
    }
}
