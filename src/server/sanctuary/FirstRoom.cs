using System.Numerics;

namespace Tamsel.Server;

/// <summary>Where things stand and hang in the first room of a home.</summary>
internal static class FirstRoom
{
    internal const int Floor = SanctuaryLimits.SurfacesPerRoom;

    /// <summary>The number of the wall that players see when they come in.</summary>
    internal const int BackWall = Floor + 3;

    /// <summary>The distance of a wall from the middle of the room.</summary>
    private const float Wall = 5;

    /// <summary>Things for walls are modelled lying on their back. This turns them upright.</summary>
    private static readonly Quaternion _upright = new(0, MathF.Sqrt(0.5f), -MathF.Sqrt(0.5f), 0);

    /// <param name="x">To the right, from the middle of the wall.</param>
    /// <param name="y">The height above the floor.</param>
    // The wall looks the other way than the room.
    internal static Spot OnBackWall(float x, float y) => new(new Vector3(-x, y, -Wall), _upright);
}
