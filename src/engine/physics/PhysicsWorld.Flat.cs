using System.Numerics;

namespace Tamsel.Engine;

// Interface elements have a world of their own. Its numbers are canvas units, and depth doesn't count.
internal sealed partial class PhysicsWorld
{
    /// <summary>
    /// How many canvas units are one unit of the physics library. The library is made for things of about one unit, and it
    /// limits the speed of things that move hundreds of units in a step.
    /// </summary>
    internal const float FlatUnit = 100;

    internal bool IsFlat { get; }

    /// <summary>
    /// Gravity in the units of the physics library. That of interface elements never changes, because small games must play alike in all
    /// levels.
    /// </summary>
    internal Vector3 Gravity => IsFlat ? new Vector3(0, -9.81f / FlatUnit, 0) : Physics.Gravity;

    /// <summary>The factor for a torque, which is a force times a length.</summary>
    internal float SquareUnit => IsFlat ? FlatUnit * FlatUnit : 1;

    /// <summary>Converts a point, velocity or force from the scene to the physics library.</summary>
    internal Vector3 ToLibrary(Vector3 vector) => IsFlat ? new Vector3(vector.X / FlatUnit, vector.Y / FlatUnit, 0) : vector;

    internal Pose ToLibrary(Pose pose) => IsFlat ? new Pose(ToLibrary(pose.Position), pose.Rotation) : pose;

    /// <param name="depth">The distance from the canvas's plane. The physics library doesn't know it.</param>
    internal Vector3 ToScene(Vector3 vector, float depth = 0) =>
        IsFlat ? new Vector3(vector.X * FlatUnit, vector.Y * FlatUnit, depth) : vector;

    internal Pose ToScene(Pose pose, float depth) => IsFlat ? new Pose(ToScene(pose.Position, depth), pose.Rotation) : pose;
}
