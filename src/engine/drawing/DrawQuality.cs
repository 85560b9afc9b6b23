using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Settings that trade the quality of the picture against speed.</summary>
public static class DrawQuality
{
    private static int _level;

    static DrawQuality() => Level = 2;

    /// <summary>The levels, from the fastest to the most beautiful.</summary>
    public static IReadOnlyList<string> Levels { get; } = ["Low", "Medium", "High", "Epic"];

    /// <summary>Index in <see cref="Levels"/>. Sets all other properties too.</summary>
    public static int Level
    {
        get => _level;
        set
        {
            _level = Math.Clamp(value, 0, Levels.Count - 1);
            HasShadows = SmoothEdges = _level > 0;
            ShadowDistance = 30 + 10 * _level;
            ShadowSize = _level > 2 ? 2048 : 1024;
        }
    }

    public static bool HasShadows { get; set; }

    /// <summary>Up to this distance from the camera, objects cast shadows.</summary>
    public static float ShadowDistance { get; set; }

    /// <summary>Width and height of the shadow map in pixels.</summary>
    public static int ShadowSize { get; set; }

    /// <summary>Smooths the jagged edges of objects.</summary>
    public static bool SmoothEdges { get; set; }

    /// <summary>The samples per pixel that the player wants for smooth edges. 0 leaves the choice to the engine.</summary>
    public static int EdgeSamples { get; set; }

    /// <summary>The size in which the world is drawn, as a share of the window's size. The interface stays sharp.</summary>
    public static Vector2 WorldScale { get; set; } = Vector2.One;

    /// <summary>
    /// Samples per pixel for smooth edges. Four samples look best and cost a graphics card almost nothing. Without a graphics
    /// card they are slow, so the finished picture is smoothed instead, except at the highest level.
    /// </summary>
    internal static int Samples => !SmoothEdges ? 1
        : EdgeSamples > 0 ? Math.Min(EdgeSamples, Gpu.MostSamples)
        : !Gpu.IsSoftware || _level == Levels.Count - 1 ? 4 : 1;
}
