/// <summary>Keeps gameplay input off while its object is shown.</summary>
public class UI_GameplayActionDisabler : BehaviourBase
{
    /// <summary>By itself; otherwise others call it.</summary>
    [Authored] private bool _isAutomated;

    private GameplayInputHold _hold;

    protected override void OnEnable()
    {
        if (_isAutomated)
            DisableGameplayActions();
    }

    protected override void OnDisable()
    {
        if (_isAutomated)
            EnableGameplayActions();
    }

    [Callable]
    public void DisableGameplayActions()
    {
        // Nobody would count the request, and the release would take back somebody else's.
        if (CoreMessageManager.coreInstance.Exists() && TamselInputManager.instance.OrNull() is { Inited: true })
            _hold.Take();
    }

    [Callable]
    public void EnableGameplayActions() => _hold.Release();
}
