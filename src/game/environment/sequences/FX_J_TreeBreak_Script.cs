/// <summary>A tree that shakes and sheds leaves for two seconds.</summary>
public class FX_J_TreeBreak_Script : Behaviour
{
    private const int LeafFrames = 120, Idle = -1;
    private const float FrameSeconds = 1 / 60f;

    public Animator animator;
    public ParticleEffect breakFX;
    public ParticleEffect leafFX;

    /// <summary>How long leaves will still fall, in units of <see cref="FrameSeconds"/>. -1 if the tree isn't shaking.</summary>
    [Runtime] public int timer = Idle;

    private float _seconds;

    [Callable]
    public void Break()
    {
        animator.SetTrigger("Break");
        // The sound and the twigs start whenever this object is switched on.
        breakFX.SceneObject.SetActive(false);
        breakFX.SceneObject.SetActive(true);
        leafFX.SceneObject.SetActive(true);
        (timer, _seconds) = (LeafFrames, 0);
    }

    protected override void OnUpdate()
    {
        if (timer >= 1)
        {
            _seconds += Clock.DeltaTime;
            int passed = (int)(_seconds / FrameSeconds);
            _seconds -= passed * FrameSeconds;
            timer = Math.Max(timer - passed, 0);
        }
        else if (timer == 0)
        {
            leafFX.SceneObject.SetActive(false);
            timer = Idle;
        }
    }
}
