using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>Opens window and device, and draws each frame.</summary>
internal sealed class DrawingModule : Module
{
    /// <summary>Called by the renderer when it is time for the interface.</summary>
    internal ICanvasPainter? Canvases { get; set; }

    internal override void Start(LoopOptions options)
    {
        Atmosphere.Reset();
        VirtualCamera.Reset();
        PictureFinish.Reset();
        Shader.ResetGlobals();
        Sketch.Reset();
        ScreenPicture.Reset();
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
        DrawAll();
        Tamsel.Engine.Draw.EndFrame();
        Sketch.EndFrame();
        DrawStats.Milliseconds = (float)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (!Gpu.IsReady)
            return;
        ScreenPicture.Show();
        ReadBacks.Step();
    }

    /// <summary>All cameras in their order, then the canvases that lie over everything.</summary>
    internal void DrawAll()
    {
        var cameras = Camera.All;
        bool isCovered = false;
        for (int i = 0; i < cameras.Count; i++)
            isCovered |= !cameras[i].Target.Exists() && cameras[i].Clear != ClearMode.Depth;
        // Without a camera that fills the window nobody would wipe away the last frame's canvases.
        if (!isCovered && Gpu.IsReady)
            ScreenPicture.Clear();
        for (int i = 0; i < cameras.Count; i++)
            CameraPass.Render(cameras[i]);
        if (Gpu.IsReady)
            Canvases?.Paint(new CanvasPass(null, ScreenPicture.PointsToClip, ScreenPicture.Target));
    }

    internal override void Stop()
    {
        VisualWorld.Clear();
        RenderTarget.ClearPool();
        ReadBacks.Clear();
        Gpu.Stop();
        Window.Close();
    }
}
