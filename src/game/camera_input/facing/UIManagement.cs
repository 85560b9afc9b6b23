/*
 * Writes three labels anew each frame: the controls in use, the camera's state and the names of
 * its modifiers. It only reads from CameraSystem and the input, and leaves the labels as they are
 * while there is no camera system. Controls and the list of modifiers share one text builder, so
 * each clears it first and turns it into a string before the other begins.
 */
using Ardmoth;

/// <summary>For developers: shows the camera's current state and modifiers.</summary>
public class UIManagement : BehaviourBase
{
    [Authored] private KxTextLabel _currentControlsText, _cameraStateText, _cameraModifierText;

    private readonly StringBuilder _text = new();

    protected override void OnUpdate()
    {
        if (CameraSystem.Instance.OrNull() is not { } system)
            return;
        _currentControlsText.Text = Controls();
        // During a transition, the state that the camera is heading for is shown, not the one it
        // leaves.
        var shown = system.SystemStatus == CameraSystem.CameraSystemStatus.Transitioning
            ? system.NextCameraStateDefinition
            : system.CurrentCameraStateDefinition;
        _cameraStateText.Text = shown.OrNull()?.State?.StateType.ToString() ?? "";
        _text.Clear();
        foreach (var modifier in system.CameraStateModifiers)
            _text.Append(modifier.Name).Append('\n');
        _cameraModifierText.Text = _text.ToString();
    }

    private string Controls()
    {
        _text.Clear();
        var player = TamselInputManager.InputPlayer;
        // Values within 0.01 of zero count as no movement. A diagonal move shows two arrows.
        var move = player.Axes(InputMapConsts.Move_Horizontal, InputMapConsts.Move_Vertical);
        Add(move.Y > 0.01f, "▲");
        Add(move.Y < -0.01f, "▼");
        Add(move.X > 0.01f, "►");
        Add(move.X < -0.01f, "◄");
        Add(player.WasPressed(InputMapConsts.Jump), "Jump");
        Add(Keyboard.IsHeld(Key.LeftShift), "Run");
        Add(Keyboard.IsHeld(Key.C), "Crouch");
        Add(Keyboard.IsHeld(Key.E), "Use");
        return _text.ToString();
    }

    private void Add(bool isOn, string name)
    {
        if (isOn)
            _text.Append(name).Append(", ");
    }
}
