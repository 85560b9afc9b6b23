namespace Ardmoth;

// The history of states, and the requests to change it. Requests wait for the next update, and for the end of a crossfade.
public partial class CameraSystem
{
    private readonly LinkedList<CameraStateDefinition> _stateDefinitionHistory = [];
    private readonly Queue<CameraStateDefinition> _stateDefinitionsToAdd = [];
    private readonly Queue<CameraStateDefinition> _stateDefinitionsToRemove = [];
    private CameraStateDefinition? _cameraStateOverride;

    /// <summary>Activates a state in the next update. It stays active until it is unregistered or another one is registered.</summary>
    public void RegisterCameraState(CameraStateDefinition newState)
    {
        if (!ShouldUpdate)
            return;
        _cameraStateOverride = null;
        if (CurrentCameraStateDefinition.Exists())
        {
            _stateDefinitionsToAdd.Enqueue(newState);
            return;
        }
        _stateDefinitionHistory.AddLast(newState);
        ActivateTransition(newState, newState);
    }

    public void UnregisterCameraState(CameraStateDefinition oldState)
    {
        if (!ShouldUpdate)
            return;
        if (_stateDefinitionHistory.Contains(oldState))
            _stateDefinitionsToRemove.Enqueue(oldState);
        else
            CancelPush(oldState);
    }

    /// <summary>Removes a state from the queue if it was unregistered before it became active.</summary>
    private void CancelPush(CameraStateDefinition state)
    {
        bool found = false;
        for (int i = _stateDefinitionsToAdd.Count; i > 0; i--)
        {
            var waiting = _stateDefinitionsToAdd.Dequeue();
            if (found || !ReferenceEquals(waiting, state))
                _stateDefinitionsToAdd.Enqueue(waiting);
            else
                found = true;
        }
    }

    /// <summary>Activates a state at once, without changing the history. The next registration ends it.</summary>
    public void SetCameraStateTempOverride(CameraStateDefinition newState)
    {
        _cameraStateOverride = newState;
        ActivateTransition(newState, newState);
    }

    /// <summary>Handles the requests. In each frame, at most one state is added and one removed.</summary>
    private void ManageQueuedTransitions()
    {
        bool isCrossfade = _transitionKind is StateTransitionTypeInternal.Crossfade or StateTransitionTypeInternal.InterpolatedCrossfade;
        if (SystemStatus == CameraSystemStatus.Transitioning && isCrossfade)
            return;
        if (_stateDefinitionsToAdd.TryDequeue(out var pushed) && pushed.Exists())
        {
            var before = _stateDefinitionHistory.Last?.Value;
            _stateDefinitionHistory.AddLast(pushed);
            if (!ReferenceEquals(before, pushed))
                ActivateTransition(pushed, pushed);
        }
        if (_stateDefinitionsToRemove.TryDequeue(out var removed))
            Remove(removed);
    }

    private void Remove(CameraStateDefinition removed)
    {
        if (!ReferenceEquals(_stateDefinitionHistory.Last?.Value, removed) || _cameraStateOverride.Exists())
        {
            _stateDefinitionHistory.Remove(removed);
            return;
        }
        _stateDefinitionHistory.RemoveLast();
        // Skip states whose scene has been unloaded.
        while (_stateDefinitionHistory.Last is { } last && !last.Value.Exists())
            _stateDefinitionHistory.RemoveLast();
        if ((_stateDefinitionHistory.Last?.Value).OrNull() is not { } top)
            return;
        bool isBottom = _stateDefinitionHistory.Count == 1;
        if (isBottom || !ReferenceEquals(top, removed))
            ActivateTransition(top, isBottom ? top : removed);
    }
}
