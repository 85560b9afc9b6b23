// The creatures of others are animated by turns, a few in each frame: each then plays as much faster as it waits.
public partial class ActorBase
{
    private static List<ActorBase> _animatorUpdateRegisteredActors = [];
    private static readonly List<ActorBase> _animatorUpdateCurrentActors = [];
    private static int _animatorUpdateIndex;
    private static QRoutine? _animatorUpdateQRoutine;

    private Dictionary<LegSolver, bool>? _bodyIKDictionaries;
    private Dictionary<SpringJoint, bool>? _boneDictionaries;

    public void RegisterForAnimationUpdate()
    {
        if (_animatorUpdateQRoutine is not { Running: true })
            _animatorUpdateQRoutine = QRoutineMaster.StandardGroup.StartQRoutine(UpdateAnimationQueue());
        _animatorUpdateRegisteredActors.AddIfAbsent(this);
    }

    public void UnregisterForAnimationUpdate() => _animatorUpdateRegisteredActors.Remove(this);

    private static void ClearAnimationQueue() => _animatorUpdateRegisteredActors = [];

    /// <summary>Below 1: all in each frame.</summary>
    private static int AnimationUpdatePerFrame =>
        PlatformManager.instance.OrNull()?.CurrentDeviceQualitySettings.AnimationUpdatePerFrame ?? -1;

    private static bool AllAtOnce => AnimationUpdatePerFrame < 1 || CinematicManager.instance.OrNull() is { IsCutsceneActive: true };

    /// <summary>Makes up for the frames in which others have their turns.</summary>
    private void CatchUp()
    {
        int turns = AnimationUpdatePerFrame, count = _animatorUpdateRegisteredActors.Count;
        float speed = AllAtOnce || count < turns ? 1 : (float)count / turns;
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
                    if (actor.Exists())
                        actor.TakeTurn();
                }
                yield return null;
                continue;
            }
            _animatorUpdateRegisteredActors.RemoveAll(static actor => !actor.Exists());
            ChooseNextActors(AnimationUpdatePerFrame);
            foreach (var actor in _animatorUpdateCurrentActors)
            {
                actor.SwitchSolvers(true);
                actor.TakeTurn();
            }
            yield return null;
            foreach (var actor in _animatorUpdateCurrentActors)
            {
                if (!actor.Exists())
                    continue;
                actor.SwitchSolvers(false);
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

    private void TakeTurn()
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

    // --- Legs and springs ---------------------------------------------------------------------------------------

    /// <summary>Notes which helpers of the skeleton are on: only those ever get a turn.</summary>
    private void NoteSolvers()
    {
        _bodyIKDictionaries = SceneObject.GetAllInChildren<LegSolver>().ToDictionary(static solver => solver, static solver => solver.Enabled);
        _boneDictionaries = SceneObject.GetAllInChildren<SpringJoint>().ToDictionary(static spring => spring, static spring => spring.Enabled);
    }

    private void SwitchSolvers(bool on)
    {
        if (_bodyIKDictionaries is null || _boneDictionaries is null)
            return;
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
}
