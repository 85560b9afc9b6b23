namespace Ardmoth;

/// <summary>Activates a camera state while the player is inside.</summary>
public class CameraStateTransitionTrigger : CameraSystemTriggerBase
{
    [Authored] private CameraStateDefinition _targetCameraStateDefinition;

    private bool _isInside, _takesPhotos;

    public CameraStateDefinition TargetCameraStateDefinition
    {
        get => _targetCameraStateDefinition;
        set => _targetCameraStateDefinition = value;
    }

    protected override void OnCreate() => this.Listen<PlayerCameraMessage>(OnPlayerCamera);

    /// <summary>The photo mode has a view of its own. Afterwards, the view of this place returns.</summary>
    private void OnPlayerCamera(PlayerCameraMessage message)
    {
        bool takesPhotos = message.mode == PlayerCameraMode.Selfie;
        if (takesPhotos == _takesPhotos)
            return;
        _takesPhotos = takesPhotos;
        if (_isInside && takesPhotos)
            CameraSystem.Instance.OrNull()?.UnregisterCameraState(_targetCameraStateDefinition);
        else if (_isInside)
        {
            // The player's own view comes first.
            this.DoNextFrame(Refresh);
        }
    }

    private void Refresh()
    {
        if (_isInside && !_takesPhotos)
            CameraSystem.Instance.OrNull()?.RegisterCameraState(_targetCameraStateDefinition);
    }

    protected override void TriggerEntered()
    {
        _isInside = true;
        Refresh();
    }

    protected override void TriggerExited()
    {
        _isInside = false;
        if (!_takesPhotos)
            CameraSystem.Instance.OrNull()?.UnregisterCameraState(_targetCameraStateDefinition);
    }
}
