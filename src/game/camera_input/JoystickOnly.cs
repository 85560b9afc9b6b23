/// <summary>Shows an object only if the player uses a gamepad, or only if they don't.</summary>
public class JoystickOnly : BehaviourBase
{
    public enum JoystickOnlySetting { EnableForJoytick = 0, DisableForJoystick = 1 }

    [Authored] private JoystickOnlySetting _setting;

    protected override void OnCreate()
    {
        // Refresh can switch off this very object, so connection messages matter for bringing it
        // back, not just OnEnable.
        this.Listen<ControllerConnectedMessage>(OnControllerConnected);
        this.Listen<ControllerDisconnectedMessage>(OnControllerDisconnected);
    }

    protected override void OnEnable() => Refresh();

    private void OnControllerConnected(ControllerConnectedMessage message) => Refresh();
    private void OnControllerDisconnected(ControllerDisconnectedMessage message) => Refresh();

    private void Refresh()
    {
        bool joystick = TamselInputManager.instance.OrNull() is { IsUsingJoystick: true };
        // Active when both sides agree: with DisableForJoystick the right side is false, so a
        // gamepad in use hides the object. A missing input manager counts as no gamepad.
        SceneObject.SetActive(joystick == (_setting == JoystickOnlySetting.EnableForJoytick));
    }
}
