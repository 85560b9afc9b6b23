/// <summary>A tree that shakes and sheds leaves for two seconds.</summary>
public class FX_J_TreeBreak_Script : Behaviour
{
    private const int LeafFrames = 120, Idle = -1;

    public Animator animator;
    public ParticleEffect breakFX;
    public ParticleEffect leafFX;

    /// <summary>Frames until the leaves stop. -1 while nothing happens.</summary>
    [Runtime] public int timer = Idle;

    [Callable]
    public void Break()
    {
        animator.SetTrigger("Break");
        breakFX.SceneObject.SetActive(true);
        leafFX.SceneObject.SetActive(true);
        timer = LeafFrames;
    }

    protected override void OnUpdate()
    {
        if (timer >= 1)
            timer--;
        else if (timer == 0)
        {
            leafFX.SceneObject.SetActive(false);
            timer = Idle;
        }
    }
}
