/*
 * Switches the stage's positioner to a centred, detached view without spin, zoom or pan two frames
 * after the panel is enabled, and reverses each of these settings through the same method when it
 * is disabled.
 */
using Kx.Waiters;

/// <summary>Moves the camera back and stops the rotation of the stage while the player chooses a creature.</summary>
public class UI_Panel_SwitchCreature : BehaviourBase
{
    [Authored] private UI_AvatarPositioner _avatarPositioner;

    private Waiter? _waiter;

    protected override void OnEnable() => _waiter = WaitController.DoAfterFrames(2, () => Frame(true));

    protected override void OnDisable()
    {
        // If the panel closes within two frames, the pending call would otherwise run after the
        // reset and leave the controls off.
        _waiter?.Cancel();
        Frame(false);
    }

    private void Frame(bool choosing)
    {
        if (!_avatarPositioner.Exists() || !_avatarPositioner.AvatarStage.Exists())
            return;
        _avatarPositioner.SetSpinEnabled(!choosing);
        _avatarPositioner.SetZoomEnabled(!choosing);
        _avatarPositioner.SetPanEnabled(!choosing);
        _avatarPositioner.SetCentered(choosing);
        if (choosing)
            _avatarPositioner.ViewDetached();
        else
            _avatarPositioner.ViewGeneral();
    }
}
