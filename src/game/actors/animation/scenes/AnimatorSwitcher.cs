/// <summary>Plays states of the animator below it, one after the other, with pauses of random length.</summary>
public class AnimatorSwitcher : ManagedBehaviour
{
    [Authored]
    public class StateInfo
    {
        public string stateName = "";

        /// <summary>The length of the pause after the state, in seconds.</summary>
        public float waitMin = 1, waitMax = 3;

        /// <summary>Starts the state only once. It goes on until another state is played.</summary>
        public bool looped;

        [Runtime] public bool isLooping;

        /// <summary>Called when the state begins.</summary>
        public WiredEvent OnState = new();
    }

    public List<StateInfo> stateInfos = [];
    public bool repeatForever = true;

    /// <summary>How often to play the list, unless it repeats for ever.</summary>
    public int repeats;
    [Runtime] public int repeatsSoFar;

    private Animator? _animator;
    private int _stateIndex;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        repeatsSoFar = 0;
        StartRoutine(AnimCoroutine());
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        StopAllRoutines();
    }

    public void SetAnimator() => _animator = SceneObject.GetInChildren<Animator>();

    public IEnumerator AnimCoroutine()
    {
        while (true)
        {
            if (stateInfos.Count == 0)
                Enabled = false;
            while (!_animator.Exists())
            {
                SetAnimator();
                yield return null;
            }
            if (_stateIndex < stateInfos.Count && stateInfos[_stateIndex] is { stateName.Length: > 0, isLooping: false } state)
            {
                _animator.Play(state.stateName);
                state.OnState.Invoke();
                yield return Wait.Seconds(_animator.CurrentState().Length);
                yield return Wait.Seconds(Rng.Range(state.waitMin, state.waitMax));
                state.isLooping = state.looped;
            }
            if (++_stateIndex >= stateInfos.Count)
            {
                _stateIndex = 0;
                if (!repeatForever && ++repeatsSoFar >= repeats)
                    yield break;
            }
            yield return null;
        }
    }
}
