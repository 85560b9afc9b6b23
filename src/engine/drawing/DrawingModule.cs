using System.Diagnostics;
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Opens the window and the graphics device, and draws each frame.</summary>
internal sealed class DrawingModule : Module
{
    /// <summary>Draws the interface. Set by the interface module.</summary>
    internal ICanvasPainter? Canvases { get; set; }

    internal override void Start(LoopOptions options)
    {
        Atmosphere.Reset();
        VirtualCamera.Reset();
        CameraImpulse.Reset();
        PictureFinish.Reset();
        Shader.ResetGlobals();
        Sketch.Reset();
        DrawFailures.Reset();
        ScreenPicture.Reset();
        DrawQuality.WorldScale = Vector2.One;
        DrawStats.TimesGraphics = false;
        if (options.Headless)
            return;
        Window.Open(options);
        Gpu.Start();
    }

    internal override void Draw()
    {
        long start = Stopwatch.GetTimestamp();
        DrawStats.Begin();
        VisualWorld.BeginFrame();
        GpuResource.FreeDropped();
        GpuTimer.Begin();
        DrawAll();
        GpuTimer.End();
        Tamsel.Engine.Draw.EndFrame();
        Sketch.EndFrame();
        DrawStats.Milliseconds = (float)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (!Gpu.IsReady)
            return;
        ScreenPicture.Show();
        ReadBacks.Step();
    }

    /// <summary>Draws all cameras in their order, and then the canvases on top of everything.</summary>
    internal void DrawAll()
    {
        var cameras = Camera.All;
        bool isCovered = false;
        for (int i = 0; i < cameras.Count; i++)
            isCovered |= FramePace.DrawsWorld && ReplacesPicture(cameras[i]);
        // If no camera draws the whole window, clears it first. Otherwise, the last frame's windows and buttons would stay visible.
        if (!isCovered && Gpu.IsReady)
            ScreenPicture.Clear();
        for (int i = 0; i < cameras.Count; i++)
        {
            if (cameras[i].Target.Exists() || FramePace.DrawsWorld && !IsCovered(cameras, i))
                Render(cameras[i]);
        }
        Capture.TakeFilmFrame();
        if (Gpu.IsReady)
            Canvases?.Paint(new CanvasPass(null, ScreenPicture.PointsToClip, ScreenPicture.Target));
    }

    /// <summary>Whether a later camera replaces the whole picture of this one. Drawing it would cost a second frame for nothing.</summary>
    private static bool IsCovered(IReadOnlyList<Camera> cameras, int index)
    {
        for (int i = index + 1; i < cameras.Count; i++)
        {
            if (ReplacesPicture(cameras[i]))
                return true;
        }
        return false;
    }

    private static bool ReplacesPicture(Camera camera) => camera.FillsPicture && camera.Clear != ClearMode.Depth && !camera.Target.Exists();

    private static void Render(Camera camera)
    {
        try
        {
            CameraPass.Render(camera);
        }
        catch (Exception exception)
        {
            DrawFailures.Report(exception, camera);
        }
    }

    internal override void Stop()
    {
        VisualWorld.Clear();
        RenderTarget.ClearPool();
        ReadBacks.Clear();
        GpuTimer.Clear();
        Gpu.Stop();
        Window.Close();
    }
}
