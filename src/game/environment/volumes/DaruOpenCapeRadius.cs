/// <summary>Lets a character open their cape while the player stands near them.</summary>
public class DaruOpenCapeRadius : BehaviourBase
{
    public Collider radius;
    public SceneObject npcSpawner;
    private Animator? animator;

    protected override void OnUpdate()
    {
        // The character appears some time after the level.
        if (!animator.Exists())
            animator = npcSpawner.GetInChildren<Animator>();
    }

    protected override void OnTriggerEnter(Collider other) => Open(other, true);

    protected override void OnTriggerExit(Collider other) => Open(other, false);

    private void Open(Collider other, bool isOpen)
    {
        if (other.SceneObject.Tag == "Player" && animator.Exists())
            animator.SetBool("OpenCape", isOpen);
    }
}
