/// <summary>
/// Lets a character do something all the time, such as sit or sleep. Belongs on or above an <see cref="ActorNPCSpawner"/>, whose event
/// OnLoaded calls <see cref="Init"/>.
/// </summary>
public class AnimatorSetter : ManagedBehaviour
{
    /// <summary>The values are those of <see cref="ActorActionType"/>.</summary>
    public enum EActions
    {
        None = 0, IdleBreak02 = 2, IdleBreak03 = 3, Jump = 10, Falling = 11, Dig = 20, Dive = 30, Sleep = 40, Tired = 41, Dizzy = 50,
        Sit = 60, Sit02 = 61, Sit03 = 62, Angry = 70, Excited = 80, Surprised = 90, Talk = 100, Agree = 110, Disagree = 120,
        GetAttention = 130, SendAway = 140, Laugh = 150, Dance = 160, Eat = 170, Sad = 180, Scared = 190, Strut = 200, Play = 210,
    }

    public enum ERotationOverrides
    {
        None = 0,

        /// <summary>The character doesn't turn to players.</summary>
        Disable = 1,

        /// <summary>Only the character's head turns to players.</summary>
        HeadOnly = 2,
    }

    private const string Action = "Action", ActionTrigger = "Action_Trigger";
    private const float SearchInterval = 0.5f;

    public EActions actionId;
    public ERotationOverrides rotationOverride;

    /// <summary>Lets the character stay where it is, for example on a bench, instead of on the ground below.</summary>
    public bool disableStickToGround;

    /// <summary>How long to wait for the character, in seconds.</summary>
    public float timeout = 5;

    [Callable]
    public void Init()
    {
        if (!SceneObject.Active || !Enabled)
            return;
        StartRoutine(SetAnimator());
        if (rotationOverride != ERotationOverrides.None)
            StartRoutine(SetFaceLocalPlayer());
        if (disableStickToGround)
            StartRoutine(SetStickToGroun());
    }

    public IEnumerator SetAnimator()
    {
        Animator? animator;
        while (!(animator = SceneObject.GetInChildren<Animator>()).Exists())
            yield return Wait.Seconds(SearchInterval);
        animator.SetInt(Action, (int)actionId);
        animator.SetTrigger(ActionTrigger);
    }

    public IEnumerator SetFaceLocalPlayer() => Find<FaceLocalPlayer>(found =>
    {
        if (rotationOverride == ERotationOverrides.Disable)
            found.Enabled = false;
        else
            found.UseHeadOnly = true;
    });

    public IEnumerator SetStickToGroun() => Find<NPCBase>(static found => found.SetStickToGround = false);

    private IEnumerator Find<T>(Action<T> use) where T : Component
    {
        double end = Clock.Time + timeout;
        while (true)
        {
            if (SceneObject.GetInChildren<T>().OrNull() is { } found)
            {
                use(found);
                yield break;
            }
            if (Clock.Time >= end)
                yield break;
            yield return null;
        }
    }
}
