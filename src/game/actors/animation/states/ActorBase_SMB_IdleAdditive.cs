/// <summary>
/// Lets creatures look around while they stand. Belongs on the state "Idle Base Add" of an additive layer, which goes to one of its
/// other states when "IdleAddType" changes.
/// </summary>
public class ActorBase_SMB_IdleAdditive : StateBehaviour
{
    public enum IdleAdditiveState { BaseAdditive = 0, LookLeftAdd = 1, LookRightAdd = 2, LookAroundAdd = 3 }

    private const string baseIdleName = "Idle Base Add", Choice = "IdleAddType";

    /// <summary>The layer counts as visible above this weight.</summary>
    private const float VisibleWeight = 0.9f;

    /// <summary>How long the creature looks ahead before it looks somewhere else, in seconds.</summary>
    public float minBaseTime, maxBaseTime = 1;

    /// <summary>The number of the layer with the idle animation. No code reads it: it is a note for people who write content.</summary>
    public int idleBaseLayerIndex;

    /// <summary>How often each <see cref="IdleAdditiveState"/> is chosen, compared with the others.</summary>
    public List<float> weights = [];

    private IdleAdditiveState _currentState;
    private float _noAdditiveTimer;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (!state.Is(baseIdleName))
            return;
        _currentState = IdleAdditiveState.BaseAdditive;
        animator.SetInt(Choice, 0);
        StartTimer();
    }

    public override void OnUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (state.Is(baseIdleName) && _currentState == IdleAdditiveState.BaseAdditive && animator.GetLayerWeight(layer) > VisibleWeight
            && (_noAdditiveTimer -= Clock.DeltaTime) <= 0)
            HandleStateSelection(animator);
    }

    public void HandleStateSelection(Animator animator)
    {
        var chosen = (IdleAdditiveState)ChooseNewState();
        if (chosen != _currentState)
            animator.SetInt(Choice, (int)chosen);
        _currentState = chosen;
        if (chosen == IdleAdditiveState.BaseAdditive)
            StartTimer();
    }

    public int ChooseNewState()
    {
        float left = Rng.Range(0, weights.Sum());
        for (int i = 0; i < weights.Count; i++)
        {
            if (left <= weights[i])
                return i;
            left -= weights[i];
        }
        return 0;
    }

    private void StartTimer() => _noAdditiveTimer = Rng.Range(minBaseTime, maxBaseTime);
}
