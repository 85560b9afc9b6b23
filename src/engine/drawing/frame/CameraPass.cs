using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Draws what one camera sees.</summary>
internal static class CameraPass
{
    private static readonly DrawList _list = new(casters: false);
    private static readonly List<Visual> _seen = [];
    private static GpuBuffer? _block;

    internal static void Render(Camera camera)
    {
        VisualWorld.Refresh();
        _seen.Clear();
        VisualWorld.Find(camera.Frustum, camera.Layers, _seen);
        foreach (var visual in _seen)
            visual.SeenAt = VisualWorld.Looks;
        DrawStats.Seen += _seen.Count;
        if (!Gpu.IsReady)
            return;

        var target = camera.Target is { } own ? own.Target : ScreenPicture.Target;
        var eye = camera.Transform.Position;
        _list.Begin(eye, camera.Transform.Forward);
        foreach (var visual in _seen)
            visual.Collect(_list);
        _list.Finish();

        var view = Describe(camera);
        SunLight.Write(camera, ref view);
        if (_block is not { IsAlive: true })
            _block = new GpuBuffer(BufferTargetARB.UniformBuffer, changing: true);
        _block.Write<ViewBlock>(new ReadOnlySpan<ViewBlock>(in view));
        _block.BindBlock(0);

        var place = camera.Viewport;
        bool whole = place.Min == Vector2.Zero && place.Max == Vector2.One;
        var drawn = whole && camera.Clear is ClearMode.Sky or ClearMode.Color ? ScreenPicture.RoughFor(target) : target;
        GpuState.SetTarget(drawn);
        Area? part = whole ? null : new Area(Floor(place.Min * new Vector2(target.Width, target.Height)), Floor(place.Max * new Vector2(target.Width, target.Height)));
        if (part is { } area)
            GpuState.SetViewport(area);
        GpuState.SetScissor(part);
        Clear(camera);

        _list.Draw(0, 2400);
        if (camera.Clear == ClearMode.Sky && Atmosphere.Current.Sky.OrNull() is { } sky)
            DrawSky(sky);
        _list.Draw(2400, int.MaxValue);
        // Here the depth is still known, so that things stand before canvases in the world.
        Modules.Drawing.Canvases?.Paint(new CanvasPass(camera, view.ViewProjection, drawn));
        GpuState.SetScissor(null);
        if (drawn != target)
            ScreenPicture.Smooth(drawn, target);
        if (target.DrawFrame != target.ReadFrame)
            target.Resolve();
    }

    private static Vector2 Floor(Vector2 point) => new(MathF.Floor(point.X), MathF.Floor(point.Y));

    private static ViewBlock Describe(Camera camera)
    {
        var air = Atmosphere.Current;
        var transform = camera.Transform;
        var projection = camera.Projection;
        return new ViewBlock
        {
            ViewProjection = camera.ViewProjection,
            Eye = new Vector4(transform.Position, Clock.Time),
            Ahead = new Vector4(transform.Forward, 0),
            Right = new Vector4(transform.Right / projection.M11, 0),
            Up = new Vector4(transform.Up / projection.M22, 0),
            SkyLight = SunLight.ToLight(air.SkyLight),
            SideLight = SunLight.ToLight(air.SideLight),
            GroundLight = SunLight.ToLight(air.GroundLight),
            FogColor = air.FogColor.WithAlpha(air.HasFog ? 1 : 0),
            FogRange = new Vector4(air.FogStart, 1 / MathF.Max(air.FogEnd - air.FogStart, 0.01f), 0, 0),
        };
    }

    private static void Clear(Camera camera)
    {
        var mode = camera.Clear;
        GpuState.SetDepth(test: true, write: true);
        var what = ClearBufferMask.DepthBufferBit;
        if (mode != ClearMode.Depth)
        {
            what |= ClearBufferMask.ColorBufferBit;
            var color = mode == ClearMode.Sky ? Atmosphere.Current.FogColor : camera.Background;
            // Targets hold colours multiplied by alpha.
            Gpu.Api.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        }
        Gpu.Api.Clear(what);
    }

    /// <summary>A net of cells over the picture, behind everything: see screen.glsl.</summary>
    private static void DrawSky(Material sky)
    {
        sky.Prepare();
        DrawList.SetUp(sky);
        GpuState.Bind(ShaderSource.MaterialUnit, MaterialTable.Uploaded);
        sky.Shader.Program(skinned: false).Use(sky.Row);
        GpuState.Use(ScreenPicture.NoVertices);
        Gpu.Api.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 50, 14);
        DrawStats.DrawCalls++;
    }
}
