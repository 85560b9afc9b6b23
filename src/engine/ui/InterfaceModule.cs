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
        var events = Devices.Events;
        int press = 0;
        while (press < events.Length && events[press].Kind is not (InputEventKind.MouseDown or InputEventKind.TouchDown))
            press++;
        // After a long frame, letters can arrive together with the click that selects the next field. They belong to the field before.
        int typed = press < events.Length ? press : 0;
        _keys.Step(events[..typed]);
        Pointers.Step();
        _keys.Step(events[typed..]);
        _keys.StepPad();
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
