namespace Tamsel.Engine;

/// <summary>Runs the parts of the interface at their points of the frame.</summary>
internal sealed class InterfaceModule : Module
{
    internal readonly CanvasPainter Painter = new();
    internal readonly PointerTracker Pointers = new();
    private readonly KeyNavigation _keys = new();

    internal override void Start(LoopOptions options)
    {
        Sheet.BuildsMeshes = !options.Headless;
        Modules.Drawing.Canvases = Painter;
    }

    internal override void Input()
    {
        Pointers.Step();
        _keys.Step();
    }

    internal override void Settle()
    {
        Fades.Step();
        Springs.Step();
        Label.CheckScales();
        Canvases.Update();
    }

    internal override void Stop()
    {
        Painter.Free();
        Pointers.Clear();
        Focus.Clear();
        Canvases.Clear();
        Layout.Clear();
        Fades.Clear();
        Springs.Clear();
        SpriteSpots.Clear();
        Atlas.Clear();
        Glyphs.Clear();
    }
}
