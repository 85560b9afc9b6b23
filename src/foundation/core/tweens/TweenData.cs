/// <summary>A tween described once for many objects; see <see cref="TweenTarget"/>.</summary>
public class TweenData : Asset
{
    public enum AnimationType
    {
        Move = 0, Scale = 1, Rotate = 2, Alpha_Auto = 3, Color_Auto = 4, MoveToTransform = 5, Alpha_Manual = 6, MoveAnchoredPosition = 7,
    }

    // As on the PropertyTweenAnimator.
    public bool autoPlay;
    public AnimationType animationType;
    public float duration = 1;
    public float delay;
    public Ease easeType = Ease.InOutQuad;
    public Curve? customEaseCurve;
    public int loops;
    public LoopKind loopType;
    public bool ignoreTimeScale = true;
    public bool relative;
    public bool autokill;
    public bool from;
    public bool giveStartValue;
    public bool setToStartValueOnCreate = true;
    public Vector3 vec3Value;
    public Vector3 vec3ValueStart;
    public float floatValue;
    public float floatValueStart;
    public Color colorValue;
    public Color colorValueStart;
    public bool extraUseSharedMaterial = true;
    public string? extraPropertyName;
    public bool snapping;
    public Turning rotateMode;
    public bool local = true;

    /// <summary>The tween for one object; none if it lacks what would change.</summary>
    public Tween? CreateTween(TweenTarget target) => new PropertyTween(target.SceneObject)
    {
        autoPlay = autoPlay, kind = (PropertyTweenAnimator.AnimationType)animationType, duration = duration, delay = delay,
        ease = easeType, curve = customEaseCurve,
        loops = loops, loopType = loopType, ignoreTimeScale = ignoreTimeScale, id = target.ID, relative = relative, autokill = autokill, from = from,
        giveStartValue = giveStartValue, setToStartValueOnCreate = setToStartValueOnCreate,
        vector = vec3Value, vectorStart = vec3ValueStart, destination = target.moveToTarget,
        alpha = floatValue, alphaStart = floatValueStart, color = colorValue, colorStart = colorValueStart,
        fadeTarget = TweenTarget.Known(target.fadeTarget), colorTarget = TweenTarget.Known(target.colorTarget),
        sharedMaterial = extraUseSharedMaterial, colorProperty = extraPropertyName,
        snapping = snapping, rotateMode = rotateMode, local = local,
    }.Make();
}
