/// <summary>Animates one property of its own scene object. Configured in scenes, played by code or by wired events.</summary>
public class PropertyTweenAnimator : BehaviourBase
{
    public enum AnimationType
    {
        Move = 0, Scale = 1, Rotate = 2, Alpha_Auto = 3, Color_Auto = 4, MoveToTransform = 5, Alpha_Manual = 6, MoveAnchoredPosition = 7,
        SizeDelta = 8, TextureOffset = 9, Color_Manual = 10,
    }

    public enum ColorTarget { None = 0, LegacyUI = 1, Mesh = 2, Sprite = 3, UIImage = 4, UIText = 5, UIGroup = 6 }

    /// <summary>Plays the tween as soon as it is created.</summary>
    public bool autoPlay;
    public AnimationType animationType;
    public float duration = 1;
    public float delay;
    public Ease easeType = Ease.InOutQuad;
    public Curve? customEaseCurve;

    /// <summary>How often the tween repeats; -1 for without end.</summary>
    public int loops;
    public LoopKind loopType;
    public bool ignoreTimeScale = true;

    /// <summary>Tweens with the same id can be played together.</summary>
    public string? ID;

    /// <summary>If true, the end value is added to the current value.</summary>
    public bool relative;

    /// <summary>If true, the tween is gone once it has ended. Leave this off for tweens that play more than once.</summary>
    public bool autokill;

    /// <summary>If true, the tween runs from the given value to the current one.</summary>
    public bool from;

    public bool giveStartValue;

    /// <summary>If true, the object shows the start value already before the tween plays.</summary>
    public bool setToStartValueOnCreate = true;

    public Vector3 vec3Value;
    public Vector3 vec3ValueStart;
    public Transform? moveToTarget;
    public float floatValue;
    public float floatValueStart;
    public Color colorValue;
    public Color colorValueStart;

    /// <summary>The kind of component that a fade changes.</summary>
    public ColorTarget fadeTarget;
    public ColorTarget colorTarget;

    /// <summary>If true, the change shows on every object that uses the material.</summary>
    public bool extraUseSharedMaterial = true;

    /// <summary>The colour property that the manual kinds change in a material. Without a name, its main colour.</summary>
    public string? extraPropertyName;

    public bool snapping;
    public Turning rotateMode;
    public bool local = true;

    public WiredEvent OnPlayCallback = new();
    public WiredEvent OnStartCallback = new();
    public WiredEvent OnUpdateCallback = new();
    public WiredEvent OnCompleteCallback = new();

    /// <summary>Called at the end of each loop.</summary>
    public WiredEvent OnStepCallback = new();

    /// <summary>The fields that this component and <see cref="TweenData"/> have under the same name.</summary>
    private static readonly List<(Field Own, Field Shared)> _sharedFields = FindSharedFields();

    private Tween? _tweener;

    private static List<(Field Own, Field Shared)> FindSharedFields()
    {
        var fields = new List<(Field Own, Field Shared)>();
        foreach (var shared in FieldTable.Of(typeof(TweenData)).Fields)
        {
            if (FieldTable.Of(typeof(PropertyTweenAnimator)).Find(shared.Name) is { } own && own.Type == shared.Type)
                fields.Add((own, shared));
        }
        return fields;
    }

    /// <summary>Creates the tween again from the current values of the fields.</summary>
    public void CreateTween()
    {
        _tweener?.Kill();
        _tweener = CreateFromFields()?
            .OnComplete(OnCompleteCallback.Invoke)
            .OnLoop(OnStepCallback.Invoke)
            .OnStart(OnStartCallback.Invoke)
            .OnPlay(OnPlayCallback.Invoke)
            .OnUpdate(OnUpdateCallback.Invoke);
    }

    private Tween? CreateFromFields()
    {
        var data = new TweenData();
        foreach (var (own, shared) in _sharedFields)
            shared.Set(data, own.Get(this));
        return new PropertyTween(SceneObject, data)
        {
            Kind = animationType,
            FadeTarget = fadeTarget,
            ColorTarget = colorTarget,
            Destination = moveToTarget,
            Id = ID,
        }.Create();
    }

    /// <param name="reversed">If true, the tween moves back from where it is.</param>
    /// <param name="restart">
    /// If true, a tween that plays forward or has ended starts over, including its delay. This holds for playing forward only.
    /// </param>
    public void PlayTween(bool reversed, bool restart) => Play(reversed, restart, duration);

    /// <summary>Plays the tween on from where it is, or back, this time as fast as if it took this many seconds.</summary>
    public void PlayTweenIn(float seconds, bool reversed) => Play(reversed, restart: false, seconds);

    private void Play(bool reversed, bool restart, float seconds)
    {
        if (_tweener is not { IsActive: true })
            CreateTween();
        if (_tweener is null)
            return;
        _tweener.Speed = seconds > 0 ? duration / seconds : 1;
        if (reversed)
        {
            _tweener.PlayBackwards();
            return;
        }
        // A lid that is just closing opens again from where it is.
        if (restart && (_tweener.IsComplete || _tweener is { IsPlaying: true, IsBackwards: false }))
            _tweener.Rewind();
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
