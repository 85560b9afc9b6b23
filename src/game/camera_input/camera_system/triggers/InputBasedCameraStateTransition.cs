/*
 * Hands the camera system the next state from a wrapping list when a key is pressed.
 */
namespace Ardmoth;

/// <summary>For developers: a key goes through a list of camera states.</summary>
public class InputBasedCameraStateTransition : BehaviourBase
{
    [Authored] private CameraStateDefinition[] _cameraStateDefinitionArray = [];
    [Authored] private Key _transitionKey = Key.C;

    private int _currentStateIndex;

    protected override void OnUpdate()
    {
        if (_cameraStateDefinitionArray.Length == 0 || !Keyboard.WasPressed(_transitionKey) || CameraSystem.Instance.OrNull() is not { } system)
            return;
        system.SetCameraStateTempOverride(_cameraStateDefinitionArray[_currentStateIndex]);
        // With 3 states the presses use index 0, 1, 2, then 0 again, so the index stays inside the
        // array.
        _currentStateIndex = (_currentStateIndex + 1) % _cameraStateDefinitionArray.Length;
    }
}
