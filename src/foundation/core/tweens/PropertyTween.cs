/// <summary>One change of one property of a scene object, as a component or an asset describes it.</summary>
internal sealed class PropertyTween(SceneObject on)
{
    internal PropertyTweenAnimator.AnimationType kind;
    internal PropertyTweenAnimator.ColorTarget fadeTarget, colorTarget;
    internal float duration, delay;
    internal Ease ease;
    internal Curve? curve;
    internal int loops;
    internal LoopKind loopType;
    internal Turning rotateMode;
    internal string? id;
    internal bool autoPlay, ignoreTimeScale, relative, autokill, from, snapping, local, sharedMaterial;
    internal bool giveStartValue, setToStartValueOnCreate;
    internal Vector3 vector, vectorStart;
    internal float alpha, alphaStart;
    internal Color color, colorStart;
    internal string? colorProperty;
    internal Transform? destination;

    /// <summary>The tween, set up as described; none if the object lacks what it would change.</summary>
    internal Tween? Make()
    {
        var tween = MakeBare();
        return tween?
            .SetEase(ease, curve)
            .Pause(!autoPlay)
            .Looped(loops, loopType)
            .After(delay)
            .WithId(string.IsNullOrEmpty(id) ? null : id)
            // One that ran from its destination would fight with the destination's own moves.
            .SetFrom(from && kind != PropertyTweenAnimator.AnimationType.MoveToTransform, relative)
            .Kept(!autokill)
            .On(ignoreTimeScale ? TweenTime.Unscaled : TweenTime.Scaled);
    }

    private Tween? MakeBare()
    {
        var transform = on.Transform;
        return kind switch
        {
            PropertyTweenAnimator.AnimationType.Move => local
                ? Make(transform, static t => t.LocalPosition, static (t, v) => t.LocalPosition = v, vector, vectorStart)
                : Make(transform, static t => t.Position, static (t, v) => t.Position = v, vector, vectorStart),
            PropertyTweenAnimator.AnimationType.Scale =>
                Make(transform, static t => t.LocalScale, static (t, v) => t.LocalScale = v, vector, vectorStart),
            PropertyTweenAnimator.AnimationType.Rotate => MakeRotation(transform),
            PropertyTweenAnimator.AnimationType.Alpha_Auto => MakeFade(null),
            PropertyTweenAnimator.AnimationType.Alpha_Manual => MakeFade(colorProperty),
            PropertyTweenAnimator.AnimationType.Color_Auto => MakeColor(null, shared: false),
            PropertyTweenAnimator.AnimationType.Color_Manual => MakeColor(colorProperty, sharedMaterial),
            PropertyTweenAnimator.AnimationType.MoveToTransform => MakeMoveToDestination(transform),
            PropertyTweenAnimator.AnimationType.MoveAnchoredPosition => transform is Rect rect
                ? Make(rect, static r => new Vector3(r.AnchoredPosition, r.LocalPosition.Z), SetAnchored, vector, vectorStart)
                : null,
            PropertyTweenAnimator.AnimationType.SizeDelta => transform is Rect rect
                ? Make(rect, static r => r.SizeOffset, static (r, v) => r.SizeOffset = v, Flat(vector), Flat(vectorStart))
                : null,
            PropertyTweenAnimator.AnimationType.TextureOffset => MakeTextureOffset(),
            _ => null,
        };
    }

    private static Vector2 Flat(Vector3 vector) => new(vector.X, vector.Y);

    private static void SetAnchored(Rect rect, Vector3 value)
    {
        rect.AnchoredPosition = Flat(value);
        rect.LocalPosition = rect.LocalPosition with { Z = value.Z };
    }

    private Tween<T> Make<TTarget, T>(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T to, T start)
        where TTarget : class where T : struct =>
        Begin(Tweens.To(target, get, set, to, duration).Snapped(snapping), target, get, set, start);

    /// <summary>Gives it the configured start value, if there is one; that may show only once it plays.</summary>
    private Tween<T> Begin<TTarget, T>(Tween<T> tween, TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T start) where T : struct
    {
        if (!giveStartValue)
            return tween;
        var before = get(target);
        tween.From(start);
        if (!setToStartValueOnCreate)
            set(target, before);
        return tween;
    }

    private Tween MakeRotation(Transform transform) => local
        ? Begin(transform.TweenLocalRotation(vector, duration, rotateMode), transform, static t => t.LocalAngles, static (t, v) => t.LocalAngles = v, vectorStart)
        : Begin(transform.TweenRotation(vector, duration, rotateMode), transform, static t => t.Angles, static (t, v) => t.Angles = v, vectorStart);

    private Tween? MakeMoveToDestination(Transform transform)
    {
        if (!destination.Exists())
            return null;
        var tween = Make(transform, static t => t.Position, static (t, v) => t.Position = v, destination.Position, vectorStart);
        return tween.OnPlay(() =>
        {
            if (destination.Exists())
                tween.To(destination.Position, fromCurrent: true);
        });
    }

    // --- Looks --------------------------------------------------------------------------------------------------

    private Tween? MakeFade(string? property) => fadeTarget switch
    {
        PropertyTweenAnimator.ColorTarget.Mesh => WithMaterial(sharedMaterial, material =>
            Make(material, m => ColorOf(m, property).A, (m, a) => SetColor(m, property, ColorOf(m, property).WithAlpha(a)), alpha, alphaStart)),
        PropertyTweenAnimator.ColorTarget.Sprite => on.Get<SpriteVisual>() is { } sprite
            ? Make(sprite, static s => s.Color.A, static (s, a) => s.Color = s.Color.WithAlpha(a), alpha, alphaStart)
            : null,
        PropertyTweenAnimator.ColorTarget.UIImage => on.Get<Graphic>() is { } image ? MakeFade(image, alphaStart) : null,
        PropertyTweenAnimator.ColorTarget.UIText => on.Get<Label>() is { } text ? MakeFade(text, alphaStart) : null,
        PropertyTweenAnimator.ColorTarget.UIGroup => on.Get<AlphaGroup>() is { } group
            ? Make(group, static g => g.Alpha, static (g, a) => g.Alpha = a, alpha, alphaStart)
            : null,
        _ => null,
    };

    private Tween MakeFade(Graphic graphic, float start) =>
        Make(graphic, static g => g.Color.A, static (g, a) => g.Color = g.Color.WithAlpha(a), alpha, start);

    private Tween? MakeColor(string? property, bool shared) => colorTarget switch
    {
        PropertyTweenAnimator.ColorTarget.Mesh => WithMaterial(shared, material =>
            Make(material, m => ColorOf(m, property), (m, c) => SetColor(m, property, c), color, colorStart)),
        PropertyTweenAnimator.ColorTarget.Sprite => on.Get<SpriteVisual>() is { } sprite
            ? Make(sprite, static s => s.Color, static (s, c) => s.Color = c, color, colorStart)
            : null,
        PropertyTweenAnimator.ColorTarget.UIImage => on.Get<Graphic>() is { } image
            ? Make(image, static g => g.Color, static (g, c) => g.Color = c, color, colorStart)
            : null,
        // Texts keep their colour and only fade.
        PropertyTweenAnimator.ColorTarget.UIText => on.Get<Label>() is { } text ? MakeFade(text, colorStart.A) : null,
        _ => null,
    };

    private Tween? MakeTextureOffset() => fadeTarget != PropertyTweenAnimator.ColorTarget.Mesh ? null : WithMaterial(sharedMaterial, material =>
        Make(material, static m => m.GetOffset(Material.MainTexture), static (m, v) => m.SetOffset(Material.MainTexture, v), Flat(vector), Flat(vectorStart)));

    private Tween? WithMaterial(bool shared, Func<Material, Tween> make)
    {
        var mesh = on.Get<MeshVisual>();
        var material = !mesh.Exists() ? null : shared ? mesh.Material : mesh.OwnMaterial();
        return material.Exists() ? make(material) : null;
    }

    private static Color ColorOf(Material material, string? property) =>
        string.IsNullOrEmpty(property) ? material.Color : material.GetColor(property);

    private static void SetColor(Material material, string? property, Color color)
    {
        if (string.IsNullOrEmpty(property))
            material.Color = color;
        else
            material.SetColor(property, color);
    }
}
