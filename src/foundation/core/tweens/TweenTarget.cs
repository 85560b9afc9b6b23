/// <summary>
/// Plays a tween from a <see cref="TweenData"/> asset on its own object. If only one object moves that way, take a
/// <see cref="PropertyTweenAnimator"/>.
/// </summary>
public class TweenTarget : BehaviourBase
{
    public enum ColorTarget { None = 0, Mesh = 1, Sprite = 2, UIImage = 3, UIText = 4, UIGroup = 5 }

    /// <summary>
    /// Shared with other objects, so a change to its fields affects the tweens they create later.
    /// </summary>
    [Authored] private TweenData? _tweenData;

    /// <summary>Tweens with the same id can be played together.</summary>
    public string? ID;
    public ColorTarget fadeTarget;
    public ColorTarget colorTarget;
    public Transform? moveToTarget;

    public WiredEvent OnPlayCallback = new();
    public WiredEvent OnStartCallback = new();
    public WiredEvent OnUpdateCallback = new();
    public WiredEvent OnCompleteCallback = new();

    /// <summary>Called at the end of each loop.</summary>
    public WiredEvent OnStepCallback = new();

    /// <summary>
    /// Null before the first CreateTween, and after one that found no asset or no property to
    /// change. It can also hold a killed tween, hence the tests of IsActive.
    /// </summary>
    public Tween? Tweener { get; private set; }

    /// <summary>
    /// Maps by name because the numbers differ: Mesh is 1 here but 2 there, so a cast would turn it
    /// into LegacyUI.
    /// </summary>
    internal static PropertyTweenAnimator.ColorTarget ToAnimatorTarget(ColorTarget target) => target switch
    {
        ColorTarget.Mesh => PropertyTweenAnimator.ColorTarget.Mesh,
        ColorTarget.Sprite => PropertyTweenAnimator.ColorTarget.Sprite,
        ColorTarget.UIImage => PropertyTweenAnimator.ColorTarget.UIImage,
        ColorTarget.UIText => PropertyTweenAnimator.ColorTarget.UIText,
        ColorTarget.UIGroup => PropertyTweenAnimator.ColorTarget.UIGroup,
        _ => PropertyTweenAnimator.ColorTarget.None,
    };

    public void CreateTween()
    {
        // Without this, the old tween could go on changing the same property beside the new one.
        Tweener?.Kill();
        Tweener = _tweenData.OrNull()?.CreateTween(this)?
            .OnComplete(OnCompleteCallback.Invoke)
            .OnLoop(OnStepCallback.Invoke)
            .OnStart(OnStartCallback.Invoke)
            .OnPlay(OnPlayCallback.Invoke)
            .OnUpdate(OnUpdateCallback.Invoke);
    }

    public void PlayTween(bool reversed)
    {
        if (Tweener is not { IsActive: true })
            CreateTween();
        if (Tweener is null)
            return;
        if (reversed)
        {
            Tweener.PlayBackwards();
            return;
        }
        // Starts over even if the tween is running backwards, unlike PropertyTweenAnimator, which
        // then turns round where it is. A tween paused midway plays on from there.
        if (Tweener.IsComplete || Tweener.IsPlaying)
            Tweener.Rewind();
        Tweener.PlayForward();
    }

    [Callable]
    public void PlayTweenForward() => PlayTween(false);

    [Callable]
    public void PlayTweenBackward() => PlayTween(true);

    protected override void OnEnable()
    {
        if (!_tweenData.Exists())
        {
            Dbg.LogError($"Missing Tween Data!!! {Name}", this);
            Enabled = false;
        }
        else if (Tweener is not { IsActive: true })
            CreateTween();
    }

    protected override void OnDisable()
    {
        // With autokill off, the tween outlives disabling, and OnEnable finds it still active and
        // keeps it. OnDestroy then kills it.
        if (_tweenData.Exists() && _tweenData.autokill)
            Tweener?.Kill();
    }

    protected override void OnDestroy()
    {
        if (_tweenData.Exists() && !_tweenData.autokill)
            Tweener?.Kill();
    }
}
