/// <summary>Sends messages when gamepads are connected or disconnected, and asks the player what to do.</summary>
public class ControllerMessageRouter : ManagedBehaviour
{
    protected override void MAwake()
    {
        base.MAwake();
        Gamepads.Connected += OnConnected;
        Gamepads.Disconnecting += OnDisconnecting;
        Gamepads.Disconnected += OnDisconnected;
        // The prompts hang on the messages, not on the gamepad events. The one for a lost gamepad
        // opens on the message sent for Disconnecting, before the one for Disconnected.
        this.Listen<ControllerConnectedMessage>(UI_Window_ControllerChangedPrompt.OnControllerConnected);
        this.Listen<ControllerPreDisconnectedMessage>(UI_Window_ControllerChangedPrompt.OnControllerPreDisconnected);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // The handlers are static, so they don't end with this object. If they stayed, messages
        // would still be sent after its destruction, and twice once another router wakes.
        Gamepads.Connected -= OnConnected;
        Gamepads.Disconnecting -= OnDisconnecting;
        Gamepads.Disconnected -= OnDisconnected;
    }

    private static void OnConnected(Gamepad pad) =>
        CoreMessageManager.SendMessage(new ControllerConnectedMessage(pad.Name, pad.Id, ControllerKind.Joystick));
    private static void OnDisconnecting(Gamepad pad) =>
        CoreMessageManager.SendMessage(new ControllerPreDisconnectedMessage(pad.Name, pad.Id, ControllerKind.Joystick));
    private static void OnDisconnected(Gamepad pad) =>
        CoreMessageManager.SendMessage(new ControllerDisconnectedMessage(pad.Name, pad.Id, ControllerKind.Joystick));
}
