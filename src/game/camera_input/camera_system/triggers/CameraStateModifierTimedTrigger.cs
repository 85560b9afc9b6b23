namespace Ardmoth;

/// <summary>Bends the camera of who comes in for a fixed time, whether they stay or not.</summary>
public class CameraStateModifierTimedTrigger : CameraSystemTriggerBase
{
    [Authored] private CameraStateModifierBase _cameraStateModifierTarget;

    /// <summary>In seconds.</summary>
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
