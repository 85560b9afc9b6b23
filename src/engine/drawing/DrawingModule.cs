namespace Tamsel.Engine;

/// <summary>Opens window and device, and draws each frame.</summary>
internal sealed class DrawingModule : Module
{
    /// <summary>Called by the renderer when it is time for the interface.</summary>
    internal ICanvasPainter? Canvases { get; set; }

    internal override void Start(LoopOptions options)
    {
        if (!options.Headless)
        {
            Window.Open(options);
            Gpu.Start();
        }
    }

    internal override void Stop()
    {
        Gpu.Stop();
        Window.Close();
    }
}
