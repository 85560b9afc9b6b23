using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Draws lines in the world, as a help for developers. The overlay can be switched on and off.</summary>
public static class Sketch
{
    private static readonly List<(Vector3 From, Vector3 To, uint Color, double Until)> _lines = [];
    private static readonly List<SurfaceVertex> _corners = [];
    private static readonly Material _material = new("Hidden/Sketch");
    private static GpuMesh? _gpu;

    public static bool IsShown { get; set; }

    /// <summary>A transformation for all following lines. Reset after each frame.</summary>
    public static Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    /// <param name="seconds">How long the line stays. With 0, it is visible for one frame.</param>
    public static void Line(Vector3 from, Vector3 to, Color color, float seconds = 0)
    {
        if (IsShown)
            _lines.Add((Vector3.Transform(from, Place), Vector3.Transform(to, Place), color.Packed, Clock.Time + seconds));
    }

    public static void Box(Vector3 center, Vector3 size, Color color, float seconds = 0)
    {
        for (int i = 0; i < 4; i++)
        {
            // Take one corner of a side, and draw the edge through it along each axis.
            var side = new Vector3(i & 1, i >> 1, 0) * 2 - new Vector3(1, 1, 0);
            Edge(new Vector3(side.X, side.Y, -1), new Vector3(side.X, side.Y, 1));
            Edge(new Vector3(side.X, -1, side.Y), new Vector3(side.X, 1, side.Y));
            Edge(new Vector3(-1, side.X, side.Y), new Vector3(1, side.X, side.Y));
        }

        void Edge(Vector3 from, Vector3 to) => Line(center + from * size / 2, center + to * size / 2, color, seconds);
    }

    /// <summary>Draws a ball as three rings.</summary>
    public static void Sphere(Vector3 center, float radius, Color color, float seconds = 0)
    {
        const int pieces = 24;
        for (int i = 0; i < pieces; i++)
        {
            var (y, x) = MathF.SinCos(i * MathF.Tau / pieces);
            var (nextY, nextX) = MathF.SinCos((i + 1) * MathF.Tau / pieces);
            Line(center + new Vector3(x, y, 0) * radius, center + new Vector3(nextX, nextY, 0) * radius, color, seconds);
            Line(center + new Vector3(x, 0, y) * radius, center + new Vector3(nextX, 0, nextY) * radius, color, seconds);
            Line(center + new Vector3(0, x, y) * radius, center + new Vector3(0, nextX, nextY) * radius, color, seconds);
        }
    }

    /// <summary>Draws the lines over the picture of the current camera.</summary>
    internal static void Paint()
    {
        if (!IsShown || _lines.Count == 0)
            return;
        _corners.Clear();
        foreach (var (from, to, color, _) in _lines)
        {
            _corners.Add(new SurfaceVertex(from, Vector3.UnitY, default, color));
            _corners.Add(new SurfaceVertex(to, Vector3.UnitY, default, color));
        }
        if (_gpu is not { IsAlive: true })
            _gpu = new GpuMesh(changing: true);
        _gpu.Write(CollectionsMarshal.AsSpan(_corners), []);
        _material.Prepare();
        DrawList.SetUp(_material);
        _material.Shader.Program(skinned: false).Use(0);
        GpuState.Use(_gpu.Array);
        Gpu.Api.DrawArrays(PrimitiveType.Lines, 0, (uint)_corners.Count);
        DrawStats.DrawCalls++;
    }

    internal static void EndFrame()
    {
        _lines.RemoveAll(static line => line.Until <= Clock.Time);
        Place = Matrix4x4.Identity;
    }

    internal static void Reset()
    {
        _lines.Clear();
        IsShown = false;
        Place = Matrix4x4.Identity;
    }
}
