namespace Tamsel.Engine;

/// <summary>Runs first in each frame: reads the devices, then works out the game's actions.</summary>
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
