namespace Ardmoth;

/// <summary>Activates a camera modifier for a fixed time when the player enters.</summary>
public class CameraStateModifierTimedTrigger : CameraSystemTriggerBase
{
    [Authored] private CameraStateModifierBase _cameraStateModifierTarget;

    /// <summary>How long the modifier stays on, in seconds.</summary>
    [Authored] private float _enabledDuration = 1;

    protected override void TriggerEntered()
    {
        _cameraStateModifierTarget.Enable();
        StartRoutine(DisableLater());
    }

    protected override void TriggerExited() { }

    private IEnumerator DisableLater()
    {
        yield return Wait.Seconds(_enabledDuration);
        if (_cameraStateModifierTarget.Exists())
            _cameraStateModifierTarget.Disable();
        if (IsSingleUse)
            SceneObject.SetActive(false);
    }
}
