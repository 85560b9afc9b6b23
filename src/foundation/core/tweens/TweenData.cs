/// <summary>A tween that is configured once for many objects. Each object plays it through a <see cref="TweenTarget"/>.</summary>
public class TweenData : Asset
{
    public enum AnimationType
    {
        Move = 0, Scale = 1, Rotate = 2, Alpha_Auto = 3, Color_Auto = 4, MoveToTransform = 5, Alpha_Manual = 6, MoveAnchoredPosition = 7,
    }

    // The fields mean the same as those of PropertyTweenAnimator.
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

    /// <summary>Creates the tween for one object. Null if the object lacks the property to change.</summary>
    public Tween? CreateTween(TweenTarget target) => new PropertyTween(target.SceneObject, this)
    {
        Kind = (PropertyTweenAnimator.AnimationType)animationType,
        FadeTarget = TweenTarget.ToAnimatorTarget(target.fadeTarget),
        ColorTarget = TweenTarget.ToAnimatorTarget(target.colorTarget),
        Destination = target.moveToTarget,
        Id = target.ID,
    }.Create();
}
