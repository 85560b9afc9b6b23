namespace Tamsel.Engine;

internal sealed class InputModule : Module
{
    internal override void Start(LoopOptions options) => Devices.Clear();
    internal override void Input() => Devices.BeginFrame();
    internal override void Stop() => Devices.Clear();
}
