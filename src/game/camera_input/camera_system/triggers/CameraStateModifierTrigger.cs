namespace Ardmoth;

/// <summary>Activates a camera modifier while the player is inside. The modifier is off while the player takes selfies.</summary>
public class CameraStateModifierTrigger : CameraSystemTriggerBase
{
    [Authored] private CameraStateModifierBase _cameraStateModifierTarget;

    /// <summary>If true, the modifier stays active when the player leaves.</summary>
    [Authored] private bool _ignoreTriggerExit;

    private bool _inTrigger, _selfieCamActive;

    public bool InTrigger
    {
        get => _inTrigger;
        set
        {
            if (_inTrigger == value)
                return;
            _inTrigger = value;
            if (SelfieCamActive)
                return;
            if (value)
                EnableMod();
            else if (!_ignoreTriggerExit)
                DisableMod();
        }
    }

    public bool SelfieCamActive
    {
        get => _selfieCamActive;
        set
        {
            if (_selfieCamActive == value)
                return;
            _selfieCamActive = value;
            if (!InTrigger)
                return;
            if (value)
                DisableMod();
            else
                EnableMod();
        }
    }

    protected override void OnCreate() => this.Listen<PlayerCameraMessage>(OnPlayerCamera);

    private void OnPlayerCamera(PlayerCameraMessage message) => SelfieCamActive = message.mode == PlayerCameraMode.Selfie;

    protected override void TriggerEntered() => InTrigger = true;
    protected override void TriggerExited() => InTrigger = false;

    public void EnableMod() => AtEndOfFrame(true);
    public void DisableMod() => AtEndOfFrame(false);

    private void AtEndOfFrame(bool enable)
    {
        // Deactivated objects can't run routines, so there is no way to wait for the end of the frame.
        if (SceneObject.Active)
            StartRoutine(Switch(enable));
        else
            Set(enable);
    }

    private IEnumerator Switch(bool enable)
    {
        yield return Wait.EndOfFrame;
        Set(enable);
    }

    private void Set(bool enable)
    {
        if (!_cameraStateModifierTarget.Exists())
            return;
        if (enable)
            _cameraStateModifierTarget.Enable();
        else
            _cameraStateModifierTarget.Disable();
    }
}
