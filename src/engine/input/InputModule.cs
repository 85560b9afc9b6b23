namespace Tamsel.Engine;

/// <summary>First in the frame: what was done with the devices, then which actions that means.</summary>
internal sealed class InputModule : Module
{
    internal override void Start(LoopOptions options)
    {
        Devices.Clear();
        Cursor.Reset();
        Typing.End();
        ActionInput.Start();
    }

    internal override void Input()
    {
        Devices.BeginFrame();
        ActionInput.Update();
    }

    internal override void Stop() => Devices.Clear();
}
