/// <summary>Shows or hides objects when a creature enters or leaves its trigger.</summary>
public class EnableDisableVolume : ManagedBehaviour
{
    public enum EState { NONE = 0, ENABLE = 1, DISABLE = 2, TOGGLE = 3 }

    [Authored] private EState _onEnter = EState.ENABLE;
    [Authored] private EState _onExit = EState.DISABLE;
    [Authored] private bool _localPlayerOnly = true;
    [Authored] private SceneObject?[] _objects = [];

    protected override void OnTriggerEnter(Collider other) => Change(other, _onEnter);

    protected override void OnTriggerExit(Collider other) => Change(other, _onExit);

    /// <summary>
    /// Called for both directions, each with its own state. NONE makes a direction do nothing.
    /// </summary>
    private void Change(Collider other, EState state)
    {
        if (state == EState.NONE || _localPlayerOnly && !ControllerBase.IsLocalActor(other))
            return;
        // TOGGLE looks at each object by itself, so in a list with one shown and one hidden object
        // the two swap. An entry that is missing compares as null and gives false.
        foreach (var one in _objects)
            CoreSharedUtils.SetActive(one, state == EState.ENABLE || state == EState.TOGGLE && one.OrNull()?.Active == false);
    }
}
