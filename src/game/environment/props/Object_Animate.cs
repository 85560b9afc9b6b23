/// <summary>Plays the animations of a thing in random order, with its usual state between them.</summary>
public class Object_Animate : ManagedBehaviour
{
    [Authored]
    public class ObjectAnimItem
    {
        /// <summary>The state of the animator.</summary>
        public string animClipName = "";
        public TamselAudioInfo startSound = new();
        public float animDelayMin;
        public float animDelayMax;
    }

    public ObjectAnimItem defaultAnimation = new();
    public ObjectAnimItem[] animations = [];

    /// <summary>Where the sounds come from, if not from this object.</summary>
    public Transform? animSoundTransform;
    [Authored] private Animator? _animator;
    private Routine? _loop;

    /// <summary>Goes on when the object is shown again. Hiding it has ended the routine.</summary>
    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (managedStarted)
            Begin();
    }

    protected override void MStart()
    {
        base.MStart();
        if (!_animator.Exists())
            _animator = Get<Animator>();
        Begin();
    }

    private void Begin()
    {
        _loop?.Stop();
        _loop = StartRoutine(PlayLoopAnim());
    }

    public IEnumerator PlayLoopAnim()
    {
        if (!_animator.Exists())
            yield break;
        while (true)
        {
            if (animations.Length > 0 && animations[Rng.Range(0, animations.Length)] is { animClipName.Length: > 0 } chosen)
            {
                yield return PlayAnimation(chosen);
                yield return PlayAnimation(defaultAnimation);
            }
            yield return null;
        }
    }

    public IEnumerator PlayAnimation(ObjectAnimItem item)
    {
        if (!_animator.Exists())
            yield break;
        _animator.Play(item.animClipName);
        if (item.startSound.eventRef.Length > 0)
            item.startSound.Play(animSoundTransform.Exists() ? animSoundTransform.SceneObject : SceneObject);
        yield return Wait.Seconds(Rng.Range(item.animDelayMin, item.animDelayMax));
        yield return Wait.Seconds(_animator.CurrentState().Length);
    }
}
