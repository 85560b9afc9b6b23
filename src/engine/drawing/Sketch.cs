using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Lines for those who build the game: an overlay that can be switched on.</summary>
public static class Sketch
{
    public static bool IsShown { get; set; }

    /// <summary>Moves everything that is drawn after it. Back to the world's axes with each frame.</summary>
    public static Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    /// <param name="seconds">How long it stays; 0 is this frame.</param>
    public static void Line(Vector3 from, Vector3 to, Color color, float seconds = 0) => throw new NotImplementedException();

    public static void Box(Vector3 center, Vector3 size, Color color, float seconds = 0) => throw new NotImplementedException();

    public static void Sphere(Vector3 center, float radius, Color color, float seconds = 0) => throw new NotImplementedException();
}
