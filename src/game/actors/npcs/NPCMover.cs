/// <summary>
/// Belongs above an <see cref="ActorNPCSpawner"/>. When the character is there, it becomes the parent of this object. So mover and
/// spawner go wherever the character goes.
/// </summary>
public class NPCMover : BehaviourBase
{
    public Animator? animator;
    public ActorBase? actorBase;

    protected override void OnCreate()
    {
        base.OnCreate();
        Set();
    }

    /// <summary>Waits for the character, then takes its place below it.</summary>
    [Callable]
    public void Set()
    {
        StopAllRoutines();
        if (SceneObject.GetInChildren<ActorNPCSpawner>().Exists())
            StartRoutine(Init());
    }

    private IEnumerator Init()
    {
        while (!animator.Exists())
        {
            animator = SceneObject.GetInChildren<Animator>();
            yield return null;
        }
        while (!actorBase.Exists())
        {
            actorBase = SceneObject.GetInChildren<ActorBase>();
            yield return null;
        }
        actorBase.SceneObject.SetParent(SceneObject.Parent);
        SceneObject.SetParent(actorBase.SceneObject);
    }

    /// <summary>Takes the place of the character, which is about to be destroyed, and waits for the next one.</summary>
    internal void LeaveActor()
    {
        if (actorBase.OrNull()?.SceneObject.OrNull() is not { } actor || !ReferenceEquals(SceneObject.Parent, actor))
            return;
        SceneObject.SetParent(actor.Parent);
        (animator, actorBase) = (null, null);
        Set();
    }
}
