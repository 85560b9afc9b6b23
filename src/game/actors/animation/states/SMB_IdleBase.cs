/// <summary>
/// Lets creatures that stand around do something now and then. Belongs on the states "World_Idle_Base" and "Walk". A second layer, which
/// is only visible while the creature stands, can add small movements.
/// </summary>
public class SMB_IdleBase : StateBehaviour
{
    private const string Idle = "World_Idle_Base", Walk = "Walk";
    private const string IdleBreak = "IdleBreak1";
    private const float FadeSeconds = 0.25f;

    /// <summary>The shortest and the longest time between two small movements, in seconds.</summary>
    public float idleBreakMinTime = 5, idleBreakMaxTime = 10;
    public int idleAdditiveLayerIndex = 1;

    /// <summary>Reserved for movements that are added while the creature walks.</summary>
    public int moveAdditiveLayerIndex = 2;

    private float _timer;
    private ActorBase? _cachedActor;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (state.Is(Idle))
        {
            ChooseIdleBreakTime();
            SetIdleAdditiveLayerVisible(animator, true);
        }
        else if (state.Is(Walk))
            SetIdleAdditiveLayerVisible(animator, false);
    }

    public override void OnUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (!state.Is(Idle) || _timer <= 0 || (_timer -= Clock.DeltaTime) > 0)
            return;
        animator.SetTrigger(IdleBreak);
        SetIdleAdditiveLayerVisible(animator, false);
    }

    public void ChooseIdleBreakTime() => _timer = Rng.Range(idleBreakMinTime, idleBreakMaxTime);

    public ActorBase? GetActor(Animator animator) => _cachedActor.Exists() ? _cachedActor : _cachedActor = animator.GetInParents<ActorBase>();

    public void SetIdleAdditiveLayerVisible(Animator animator, bool inVisible) =>
        GetActor(animator).OrNull()?.AnimatorSetLayerVisibility(idleAdditiveLayerIndex, inVisible, FadeSeconds);

    [NotYetUsed("It does nothing.")]
    public void SetMoveAdditiveLayerVisible(Animator animator, bool visible) { }
}
