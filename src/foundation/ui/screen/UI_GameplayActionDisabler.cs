/// <summary>Switches gameplay input off while its object is active.</summary>
public class UI_GameplayActionDisabler : BehaviourBase
{
    /// <summary>If false, it does nothing by itself: events call its methods.</summary>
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
        // Before the input manager has started, the request would get lost. The later release would then cancel another
        // feature's request.
        if (CoreMessageManager.coreInstance.Exists() && TamselInputManager.instance.OrNull() is { Inited: true })
            _hold.Take();
    }

    [Callable]
    public void EnableGameplayActions() => _hold.Release();
}
