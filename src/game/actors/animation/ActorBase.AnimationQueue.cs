// Animates the creatures of other players in turns, only a few of them per frame. Their animations run faster to make up for it.
public partial class ActorBase
{
    private static List<ActorBase> _animatorUpdateRegisteredActors = [];
    private static readonly List<ActorBase> _animatorUpdateCurrentActors = [];
    private static int _animatorUpdateIndex;
    private static QRoutine? _animatorUpdateQRoutine;

    private Dictionary<LegSolver, bool>? _bodyIKDictionaries;
    private Dictionary<SpringJoint, bool>? _boneDictionaries;

    /// <summary>Whether the queue has switched solvers and springs since the last build.</summary>
    private bool _solversTakeTurns;

    public void RegisterForAnimationUpdate()
    {
        if (_animatorUpdateQRoutine is not { Running: true })
            _animatorUpdateQRoutine = QRoutineMaster.StandardGroup.StartQRoutine(UpdateAnimationQueue());
        _animatorUpdateRegisteredActors.AddIfAbsent(this);
    }

    public void UnregisterForAnimationUpdate() => _animatorUpdateRegisteredActors.Remove(this);

    private static void ClearAnimationQueue() => _animatorUpdateRegisteredActors = [];

    /// <summary>The number of creatures to animate per frame. Below 1 means all.</summary>
    private static int AnimationUpdatePerFrame =>
        PlatformManager.instance.OrNull()?.CurrentDeviceQualitySettings.AnimationUpdatePerFrame ?? -1;

    private static bool AllAtOnce => AnimationUpdatePerFrame < 1 || CinematicManager.instance.OrFail().IsCutsceneActive;

    /// <summary>Sets the speed of the animation so that it makes up for the frames without a turn.</summary>
    private void SetAnimationSpeed()
    {
        int perFrame = AnimationUpdatePerFrame;
        int count = _animatorUpdateRegisteredActors.Count;
        float speed = AllAtOnce || count < perFrame ? 1 : (float)count / perFrame;
        foreach (var animator in Animators)
            animator.Speed = speed;
    }

    private static IEnumerator UpdateAnimationQueue()
    {
        while (true)
        {
            if (!PlatformManager.instance.Exists())
            {
                yield return null;
                continue;
            }
            if (AllAtOnce)
            {
                _animatorUpdateCurrentActors.Clear();
                foreach (var actor in _animatorUpdateRegisteredActors)
                {
                    if (!actor.Exists())
                        continue;
                    actor.RestoreSolvers();
                    actor.AnimateOnce();
                }
                yield return null;
                continue;
            }
            _animatorUpdateRegisteredActors.RemoveAll(static actor => !actor.Exists());
            ChooseNextActors(AnimationUpdatePerFrame);
            foreach (var actor in _animatorUpdateCurrentActors)
            {
                actor.SetSolversEnabled(true);
                actor.AnimateOnce();
            }
            yield return null;
            foreach (var actor in _animatorUpdateCurrentActors)
            {
                if (!actor.Exists())
                    continue;
                actor.SetSolversEnabled(false);
                actor.FreezeAnimation(true);
            }
        }
    }

    private static void ChooseNextActors(int count)
    {
        var all = _animatorUpdateRegisteredActors;
        _animatorUpdateCurrentActors.Clear();
        for (int i = 0; i < count && all.Count > 0; i++)
        {
            if (_animatorUpdateIndex >= all.Count)
                _animatorUpdateIndex = 0;
            _animatorUpdateCurrentActors.AddIfAbsent(all[_animatorUpdateIndex++]);
        }
    }

    private void AnimateOnce()
    {
        FreezeAnimation(false);
        try
        {
            MUpdateAnimation();
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
        }
    }

    /// <summary>Remembers which leg solvers and springs are enabled. Others are never enabled by the queue.</summary>
    private void RememberSolvers()
    {
        // While a creature waits for its turn, its solvers are off. Remembered like that, they would stay off.
        RestoreSolvers();
        _bodyIKDictionaries = SceneObject.GetAllInChildren<LegSolver>().ToDictionary(static solver => solver, static solver => solver.Enabled);
        _boneDictionaries = SceneObject.GetAllInChildren<SpringJoint>().ToDictionary(static spring => spring, static spring => spring.Enabled);
    }

    private void SetSolversEnabled(bool on)
    {
        if (_bodyIKDictionaries is null || _boneDictionaries is null)
            return;
        _solversTakeTurns = true;
        foreach (var (solver, wasOn) in _bodyIKDictionaries)
        {
            if (wasOn && solver.Exists())
                solver.Enabled = on;
        }
        if (!on)
            return;
        foreach (var (spring, wasOn) in _boneDictionaries)
        {
            if (wasOn && spring.Exists())
                spring.Enabled = false;
        }
    }

    /// <summary>Lets leg solvers and springs work in each frame again, until the creature's next turn.</summary>
    private void RestoreSolvers()
    {
        if (!_solversTakeTurns)
            return;
        _solversTakeTurns = false;
        foreach (var (solver, wasOn) in _bodyIKDictionaries ?? [])
        {
            if (wasOn && solver.Exists())
                solver.Enabled = true;
        }
        foreach (var (spring, wasOn) in _boneDictionaries ?? [])
        {
            if (wasOn && spring.Exists())
                spring.Enabled = true;
        }
    }
}
