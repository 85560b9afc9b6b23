/// <summary>Animates one property of its own object: authored in a scene, played by code or by wired events.</summary>
public class PropertyTweenAnimator : BehaviourBase
{
    public enum AnimationType
    {
        Move = 0, Scale = 1, Rotate = 2, Alpha_Auto = 3, Color_Auto = 4, MoveToTransform = 5, Alpha_Manual = 6, MoveAnchoredPosition = 7,
        SizeDelta = 8, TextureOffset = 9, Color_Manual = 10,
    }

    public enum ColorTarget { None = 0, LegacyUI = 1, Mesh = 2, Sprite = 3, UIImage = 4, UIText = 5, UIGroup = 6 }

    /// <summary>Plays as soon as it is made.</summary>
    public bool autoPlay;
    public AnimationType animationType;
    public float duration = 1;
    public float delay;
    public Ease easeType = Ease.InOutQuad;
    public Curve? customEaseCurve;

    /// <summary>-1 without end.</summary>
    public int loops;
    public LoopKind loopType;
    public bool ignoreTimeScale = true;

    /// <summary>Tweens of one id can be played together.</summary>
    public string? ID;

    /// <summary>The end value is a change of the current one.</summary>
    public bool relative;

    /// <summary>Leave it off for tweens that are played again.</summary>
    public bool autokill;

    /// <summary>Runs from the value to the current one.</summary>
    public bool from;

    public bool giveStartValue;

    /// <summary>With a start value: shows it already before the tween plays.</summary>
    public bool setToStartValueOnCreate = true;

    public Vector3 vec3Value;
    public Vector3 vec3ValueStart;
    public Transform? moveToTarget;
    public float floatValue;
    public float floatValueStart;
    public Color colorValue;
    public Color colorValueStart;

    /// <summary>What a fade works on.</summary>
    public ColorTarget fadeTarget;
    public ColorTarget colorTarget;

    /// <summary>Changes the material of everybody who uses it.</summary>
    public bool extraUseSharedMaterial = true;

    /// <summary>The colour of a material that the manual kinds change; the main one without a name.</summary>
    public string? extraPropertyName;

    public bool snapping;
    public Turning rotateMode;
    public bool local = true;

    public WiredEvent OnPlayCallback = new();
    public WiredEvent OnStartCallback = new();
    public WiredEvent OnUpdateCallback = new();
    public WiredEvent OnCompleteCallback = new();

    /// <summary>At the end of each loop.</summary>
    public WiredEvent OnStepCallback = new();

    private Tween? _tweener;

    /// <summary>Makes the tween anew, as the fields are now.</summary>
    public void CreateTween()
    {
        _tweener?.Kill();
        _tweener = Describe().Make()?
            .OnComplete(OnCompleteCallback.Invoke)
            .OnLoop(OnStepCallback.Invoke)
            .OnStart(OnStartCallback.Invoke)
            .OnPlay(OnPlayCallback.Invoke)
            .OnUpdate(OnUpdateCallback.Invoke);
    }

    private PropertyTween Describe() => new(SceneObject)
    {
        autoPlay = autoPlay, kind = animationType, duration = duration, delay = delay, ease = easeType, curve = customEaseCurve,
        loops = loops, loopType = loopType, ignoreTimeScale = ignoreTimeScale, id = ID, relative = relative, autokill = autokill, from = from,
        giveStartValue = giveStartValue, setToStartValueOnCreate = setToStartValueOnCreate,
        vector = vec3Value, vectorStart = vec3ValueStart, destination = moveToTarget,
        alpha = floatValue, alphaStart = floatValueStart, color = colorValue, colorStart = colorValueStart,
        fadeTarget = fadeTarget, colorTarget = colorTarget, sharedMaterial = extraUseSharedMaterial, colorProperty = extraPropertyName,
        snapping = snapping, rotateMode = rotateMode, local = local,
    };

    // --- Playing ------------------------------------------------------------------------------------------------

    /// <param name="restart">From the start, delay included, if it plays or has ended.</param>
    public void PlayTween(bool reversed, bool restart)
    {
        if (_tweener is not { IsActive: true })
            CreateTween();
        if (_tweener is null)
            return;
        if (restart && (_tweener.IsComplete || _tweener.IsPlaying))
            _tweener.Rewind();
        if (reversed)
            _tweener.PlayBackwards();
        else
            _tweener.PlayForward();
    }

    [Callable]
    public void PlayTweenForward() => PlayTween(false, true);

    [Callable]
    public void PlayTweenBackward() => PlayTween(true, true);

    [Callable]
    public void StopTween(bool rewind)
    {
        if (rewind)
            _tweener?.Rewind();
        else
            _tweener?.Pause();
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void OnEnable()
    {
        if (_tweener is not { IsActive: true })
            CreateTween();
    }

    protected override void OnDisable()
    {
        if (autokill)
            _tweener?.Kill();
    }

    protected override void OnDestroy()
    {
        if (!autokill)
            _tweener?.Kill();
    }
}
