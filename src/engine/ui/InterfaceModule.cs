namespace Tamsel.Engine;

/// <summary>The interface's places in the frame.</summary>
internal sealed class InterfaceModule : Module
{
    internal readonly CanvasPainter Painter = new();

    internal override void Start(LoopOptions options)
    {
        Sheet.Builds = !options.Headless;
        Modules.Drawing.Canvases = Painter;
    }

    internal override void Settle()
    {
        Fades.Step();
        Canvases.Update();
    }

    internal override void Stop()
    {
        Painter.Free();
        Canvases.Clear();
        Layout.Clear();
        Fades.Clear();
        SpriteSpots.Clear();
        Atlas.Clear();
        Glyphs.Clear();
    }
}
