/*
 * Draws one camera's picture, from choosing the objects to the finished target. Render calls the
 * watchers on the camera's object around Paint, which keeps a fixed order: find what is in view,
 * fill the draw list, upload the view block, draw solid objects, sky and the rest, then run
 * effects and paint canvases. The two lists and the uniform buffer are static and reused by the
 * next camera.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Draws the picture of one camera.</summary>
internal static class CameraPass
{
    /// <summary>Objects below this queue are solid and hide the sky. The others are drawn over it.</summary>
    private const int SkyQueue = 2400;

    private static readonly DrawList _list = new(forShadows: false);
    private static readonly List<Visual> _visible = [];
    private static GpuBuffer? _block;

    internal static void Render(Camera camera)
    {
        using var lease = ListPool<ICameraWatcher>.Take(out var watchers);
        camera.SceneObject.GetAll(watchers);
        // Counts the watchers that were passed without an exception. If the third one throws, this
        // is 2, and only the first two can get AfterPicture.
        int prepared = 0;
        try
        {
            for (; prepared < watchers.Count; prepared++)
            {
                if (watchers[prepared] is Component { IsOn: true })
                    watchers[prepared].BeforePicture(camera);
            }
            Paint(camera);
        }
        finally
        {
            // Watchers change the scene for one picture only. They must put it back even if painting has failed.
            for (int i = 0; i < prepared; i++)
            {
                if (watchers[i] is Component { IsOn: true })
                    watchers[i].AfterPicture(camera);
            }
        }
    }

    private static void Paint(Camera camera)
    {
        VisualWorld.Refresh();
        _visible.Clear();
        VisualWorld.Find(camera.Frustum, camera.Layers, _visible);
        // This comes before the check for graphics, so objects count as seen even when nothing can
        // be drawn.
        foreach (var visual in _visible)
            visual.SeenAt = VisualWorld.FrameNumber;
        DrawStats.Seen += _visible.Count;
        if (!Gpu.IsReady)
            return;

        var picture = camera.Target ?? ScreenPicture.Picture;
        var target = picture.Target;
        var sun = SunLight.FindSun(camera.Layers);
        Gather(camera, sun);
        var view = Describe(camera);
        // Takes the block by reference and can still change it, so the upload has to come
        // afterwards.
        SunLight.Write(camera, sun, VisualWorld.Around(_visible), ref view);
        if (_block is not { IsAlive: true })
            _block = new GpuBuffer(BufferTargetARB.UniformBuffer, changing: true);
        _block.Write<ViewBlock>(new ReadOnlySpan<ViewBlock>(in view));
        _block.BindBlock(0);

        // A camera that clears only the depth draws over what is already in the picture. The
        // unsmoothed target lacks that, and copying it back would wipe it out.
        bool smooths = camera.FillsPicture && camera.SmoothEdges && camera.Clear != ClearMode.Depth;
        var drawn = smooths ? ScreenPicture.UnsmoothedTarget(target) : target;
        SetTarget(drawn, camera);
        Clear(camera);
        // The end is excluded: queue 2399 is drawn here, 2400 after the sky. DrawList raises
        // skinned objects to at least 2445, so they follow the sky too.
        _list.Draw(0, SkyQueue);
        if (camera.Clear == ClearMode.Sky)
            DrawSky(Atmosphere.Current.Sky.OrNull() ?? Atmosphere.FairSky);
        _list.Draw(SkyQueue, int.MaxValue);
        if (camera.Target is null)
            Sketch.Paint();
        GpuState.SetScissor(null);
        if (drawn != target)
            ScreenPicture.Smooth(drawn, target);
        RunEffects(camera, picture);
        if (camera.Target is null && camera.FillsPicture && !camera.IsOrthographic && camera.Clear != ClearMode.Depth)
            PictureFinish.Current?.Apply(camera, picture);

        // Canvases are drawn without smoothing, so that they stay sharp. The depth buffer is still there: objects in the world can
        // hide canvases behind them.
        SetTarget(target, camera);
        Modules.Drawing.Canvases?.Paint(new CanvasPass(camera, view.ViewProjection, target));
        GpuState.SetScissor(null);
        target.Resolve();
    }

    /// <summary>Directs drawing to the camera's part of a target.</summary>
    private static void SetTarget(GpuTarget target, Camera camera)
    {
        GpuState.SetTarget(target);
        if (camera.FillsPicture)
        {
            GpuState.SetScissor(null);
            return;
        }
        var place = camera.Viewport;
        var size = new Vector2(target.Width, target.Height);
        // Both corners are rounded down, so cameras side by side share an edge without a gap. Of
        // 1281 pixels, the left half ends at 640 and the right half starts there.
        var part = new Area(Floor(place.Min * size), Floor(place.Max * size));
        GpuState.SetViewport(part);
        GpuState.SetScissor(part);
    }

    private static void Gather(Camera camera, Light? sun)
    {
        var eye = camera.Transform.Position;
        _list.Begin(eye, camera.Transform.Forward);
        _list.SunRays = sun?.Transform.Forward ?? -Vector3.UnitY;
        // Objects smaller than about two pixels are left out.
        float minSize = camera.IsOrthographic ? 0 : 2 / (camera.Projection.M22 * camera.PixelSize.Y);
        foreach (var visual in _visible)
        {
            if (visual.IsHidden)
                continue;
            float distance = VisualWorld.DistanceTo(visual, eye);
            // With M22 = 2 and a height of 1000 pixels, minSize is 2 / 2000 = 0.001, so at
            // distance 100 sizes below 0.1 are skipped. For orthographic cameras it is 0, and size
            // rules nothing out.
            if (VisualWorld.SizeOf(visual) < distance * minSize || IsTooFar(visual, distance, camera.LayerDistances))
                continue;
            // The pixel height cancels out, which leaves 1 / M22, or 0 for orthographic cameras.
            // Objects without levels of detail are collected directly.
            if (visual.Detail is not { } detail || detail.Shows(visual, eye, minSize * camera.PixelSize.Y / 2))
                visual.Collect(_list);
        }
        Draw.Collect(_list, camera.Frustum, camera.Layers);
        _list.Finish();
    }

    private static bool IsTooFar(Visual visual, float distance, IReadOnlyList<float> limits)
    {
        int layer = visual.SceneObject.Layer;
        // A limit of 0 means none, as does a layer past the end of the list. With Farthest 0 and a
        // layer limit of 50, distance 60 is too far.
        return visual.Farthest > 0 && distance > visual.Farthest || layer < limits.Count && limits[layer] > 0 && distance > limits[layer];
    }

    private static void RunEffects(Camera camera, RenderTarget picture)
    {
        using var lease = ListPool<ICameraEffect>.Take(out var effects);
        camera.SceneObject.GetAll(effects);
        foreach (var effect in effects)
        {
            if (effect is Component { IsOn: false })
                continue;
            var changed = RenderTarget.Take(picture.Width, picture.Height, picture.Format, depth: false);
            try
            {
                // Needed for each effect anew, because the copy below changes the picture that the
                // next one reads.
                picture.Target.Resolve();
                effect.Change(picture, changed);
                changed.Target.CopyTo(picture.Target.DrawFrame, picture.Width, picture.Height);
            }
            finally
            {
                changed.Return();
            }
        }
    }

    private static Vector2 Floor(Vector2 point) => new(MathF.Floor(point.X), MathF.Floor(point.Y));

    private static ViewBlock Describe(Camera camera)
    {
        var air = Atmosphere.Current;
        var (fogStart, fogEnd) = air.DrawnFog;
        var transform = camera.Transform;
        var projection = camera.Projection;
        // Right and Up are scaled so that Ahead + x * Right + y * Up points through clip position
        // (x, y) of a perspective camera. Fog from 10 to 60 gives the factor 1 / 50 = 0.02. The
        // minimum of 0.01 avoids dividing by zero if both are equal.
        return new ViewBlock
        {
            ViewProjection = camera.ViewProjection,
            Eye = new Vector4(transform.Position, Clock.Wrap(Clock.Time)),
            Ahead = new Vector4(transform.Forward, 0),
            Right = new Vector4(transform.Right / projection.M11, camera.Near),
            Up = new Vector4(transform.Up / projection.M22, camera.Far),
            SkyLight = SunLight.ToLight(air.SkyLight),
            SideLight = SunLight.ToLight(air.SideLight),
            GroundLight = SunLight.ToLight(air.GroundLight),
            FogColor = air.FogColor.WithAlpha(air.ShowsFog ? 1 : 0),
            FogRange = new Vector4(fogStart, 1 / MathF.Max(fogEnd - fogStart, 0.01f), 0, 0),
        };
    }

    private static void Clear(Camera camera)
    {
        var mode = camera.Clear;
        // OpenGL clears the depth only while depth writing is on, and the last material may have
        // turned it off.
        GpuState.SetDepth(test: true, write: true);
        var buffers = ClearBufferMask.DepthBufferBit;
        if (mode != ClearMode.Depth)
        {
            buffers |= ClearBufferMask.ColorBufferBit;
            var color = mode == ClearMode.Sky ? Atmosphere.Current.FogColor : camera.Background;
            // Targets hold colours multiplied by alpha.
            Gpu.Api.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        }
        // The scissor limits clearing too, so SetTarget must come first.
        Gpu.Api.Clear(buffers);
    }

    /// <summary>Draws the sky behind everything, as a grid over the whole picture; see screen.glsl.</summary>
    private static void DrawSky(Material sky)
    {
        sky.Prepare();
        DrawList.SetUp(sky);
        Draw.DrawScreen(sky, 50, 14);
    }
}
