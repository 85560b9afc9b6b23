namespace Ardmoth;

/// <summary>Goes through camera states with a key, to try them out.</summary>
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
        _currentStateIndex = (_currentStateIndex + 1) % _cameraStateDefinitionArray.Length;
    }
}
