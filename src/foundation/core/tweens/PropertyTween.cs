/// <summary>
/// Creates the tween of one property of a scene object. Most settings come from <paramref name="data"/>, which several
/// objects can share; the properties here belong to the one object.
/// </summary>
internal sealed class PropertyTween(SceneObject target, TweenData data)
{
    /// <summary>
    /// Picks the branch in CreateForKind. TweenData casts its own enum to this one by number, so a
    /// kind must have the same number in both.
    /// </summary>
    internal PropertyTweenAnimator.AnimationType Kind { get; init; }
    /// <summary>
    /// MoveTexture reads this too and needs Mesh here, whatever ColorTarget says.
    /// </summary>
    internal PropertyTweenAnimator.ColorTarget FadeTarget { get; init; }
    internal PropertyTweenAnimator.ColorTarget ColorTarget { get; init; }
    /// <summary>
    /// Only MoveToTransform reads this. It may be null or vanish later, so MoveToDestination checks
    /// it when the tween is created and again when it plays.
    /// </summary>
    internal Transform? Destination { get; init; }
    internal string? Id { get; init; }

    /// <summary>Creates the tween. Null if the object lacks the property to change.</summary>
    internal Tween? Create() => CreateForKind()?
        .SetEase(data.easeType, data.customEaseCurve)
        .Pause(!data.autoPlay)
        .Looped(data.loops, data.loopType)
        .After(data.delay)
        .WithId(string.IsNullOrEmpty(Id) ? null : Id)
        // A move to another object never runs backwards: that object may move itself meanwhile.
        .SetFrom(data.from && Kind != PropertyTweenAnimator.AnimationType.MoveToTransform, data.relative)
        .Kept(!data.autokill)
        .On(data.ignoreTimeScale ? TweenTime.Unscaled : TweenTime.Scaled);

    /// <summary>
    /// Builds only the change of the value; Create then adds ease, loops, delay and the rest. A
    /// null from here skips that whole chain, so Create returns null as well.
    /// </summary>
    private Tween? CreateForKind()
    {
        var transform = target.Transform;
        // The automatic kinds pass null as the property name, which means the material's main
        // colour. Color_Auto also insists on the object's own material, while both alpha kinds
        // follow extraUseSharedMaterial. The anchored position and the size exist only on a Rect,
        // so a plain Transform gives null for them.
        return Kind switch
        {
            PropertyTweenAnimator.AnimationType.Move => data.local
                ? TweenVector(transform, static t => t.LocalPosition, static (t, value) => t.LocalPosition = value)
                : TweenVector(transform, static t => t.Position, static (t, value) => t.Position = value),
            PropertyTweenAnimator.AnimationType.Scale =>
                TweenVector(transform, static t => t.LocalScale, static (t, value) => t.LocalScale = value),
            PropertyTweenAnimator.AnimationType.Rotate => Rotate(transform),
            PropertyTweenAnimator.AnimationType.Alpha_Auto => Fade(null),
            PropertyTweenAnimator.AnimationType.Alpha_Manual => Fade(data.extraPropertyName),
            PropertyTweenAnimator.AnimationType.Color_Auto => ChangeColor(null, shared: false),
            PropertyTweenAnimator.AnimationType.Color_Manual => ChangeColor(data.extraPropertyName, data.extraUseSharedMaterial),
            PropertyTweenAnimator.AnimationType.MoveToTransform => MoveToDestination(transform),
            PropertyTweenAnimator.AnimationType.MoveAnchoredPosition => transform is Rect rect
                ? TweenVector(rect, static r => new Vector3(r.AnchoredPosition, r.LocalPosition.Z), SetAnchoredPosition)
                : null,
            PropertyTweenAnimator.AnimationType.SizeDelta => transform is Rect rect
                ? TweenVector2(rect, static r => r.SizeOffset, static (r, value) => r.SizeOffset = value)
                : null,
            PropertyTweenAnimator.AnimationType.TextureOffset => MoveTexture(),
            _ => null,
        };
    }

    private Tween<Vector3> TweenVector<TTarget>(TTarget on, Func<TTarget, Vector3> get, Action<TTarget, Vector3> set) where TTarget : class =>
        TweenValue(on, get, set, data.vec3Value, data.vec3ValueStart);

    /// <summary>
    /// Drops Z from the configured vectors: an end value of (3, 4, 5) becomes (3, 4).
    /// </summary>
    private Tween<Vector2> TweenVector2<TTarget>(TTarget on, Func<TTarget, Vector2> get, Action<TTarget, Vector2> set) where TTarget : class =>
        TweenValue(on, get, set, ToVector2(data.vec3Value), ToVector2(data.vec3ValueStart));

    /// <summary>
    /// The common way for all kinds but Rotate, so a new kind that goes through here gets duration,
    /// snapping and the optional start value without further code. The getter and setter must deal
    /// with the same property, because WithStartValue uses them to save and restore it.
    /// </summary>
    private Tween<T> TweenValue<TTarget, T>(TTarget on, Func<TTarget, T> get, Action<TTarget, T> set, T end, T start)
        where TTarget : class where T : struct =>
        WithStartValue(Tweens.To(on, get, set, end, data.duration).Snapped(data.snapping), on, get, set, start);

    /// <summary>
    /// Sets the configured start value, if there is one. Unless it shall show at once, the object keeps its current value
    /// until the tween plays.
    /// </summary>
    private Tween<T> WithStartValue<TTarget, T>(Tween<T> tween, TTarget on, Func<TTarget, T> get, Action<TTarget, T> set, T start)
        where T : struct
    {
        if (!data.giveStartValue)
            return tween;
        // Has to be read before From, which can already put the start value on the object. With
        // the object at 5 and a start of 0, 5 is kept here and written back below if
        // setToStartValueOnCreate is off; the tween still starts from 0.
        var current = get(on);
        tween.From(start);
        if (!data.setToStartValueOnCreate)
            set(on, current);
        return tween;
    }

    private static Vector2 ToVector2(Vector3 vector) => new(vector.X, vector.Y);

    /// <summary>
    /// Counterpart of the getter in CreateForKind, which packs the anchored X and Y together with
    /// the local Z into one vector. Both must use the same layout.
    /// </summary>
    private static void SetAnchoredPosition(Rect rect, Vector3 value)
    {
        rect.AnchoredPosition = ToVector2(value);
        // LocalPosition is read only after the anchored position is set, so the X and Y it has by
        // then are kept and just Z is replaced.
        rect.LocalPosition = rect.LocalPosition with { Z = value.Z };
    }

    /// <summary>
    /// Uses the special rotation tweens instead of TweenValue because they take rotateMode. Hence
    /// data.snapping has no effect on rotations. The start value is set as angles, local or global
    /// to match the tween.
    /// </summary>
    private Tween Rotate(Transform transform)
    {
        var (end, start) = (data.vec3Value, data.vec3ValueStart);
        return data.local
            ? WithStartValue(transform.TweenLocalRotation(end, data.duration, data.rotateMode),
                transform, static t => t.LocalAngles, static (t, value) => t.LocalAngles = value, start)
            : WithStartValue(transform.TweenRotation(end, data.duration, data.rotateMode),
                transform, static t => t.Angles, static (t, value) => t.Angles = value, start);
    }

    private Tween? MoveToDestination(Transform transform)
    {
        var destination = Destination;
        if (!destination.Exists())
            return null;
        // This end is provisional: it is where the destination stands at creation, and OnPlay
        // replaces it.
        var tween = TweenValue(transform, static t => t.Position, static (t, value) => t.Position = value,
            destination.Position, data.vec3ValueStart);
        // A tween can wait long before it plays. If the destination was at X 0 at creation and is
        // at X 10 when playing starts, the object heads for 10, from wherever it is then.
        return tween.OnPlay(() =>
        {
            // If the destination is gone by now, the tween keeps the end it had.
            if (destination.Exists())
                tween.To(destination.Position, fromCurrent: true);
        });
    }

    /// <summary>
    /// The property name matters only for Mesh. A missing component gives null, as do None and
    /// LegacyUI, which have no branch. The setters for colours read the present colour on each call
    /// and replace only its alpha, so red, green and blue may change meanwhile without being
    /// overwritten.
    /// </summary>
    private Tween? Fade(string? property) => FadeTarget switch
    {
        PropertyTweenAnimator.ColorTarget.Mesh => WithMaterial(data.extraUseSharedMaterial, material =>
            FadeValue(material, m => ColorOf(m, property).A, (m, alpha) => SetColor(m, property, ColorOf(m, property).WithAlpha(alpha)))),
        PropertyTweenAnimator.ColorTarget.Sprite => target.Get<SpriteVisual>() is { } sprite
            ? FadeValue(sprite, static s => s.Color.A, static (s, alpha) => s.Color = s.Color.WithAlpha(alpha))
            : null,
        PropertyTweenAnimator.ColorTarget.UIImage => target.Get<Graphic>() is { } image ? FadeGraphic(image, data.floatValueStart) : null,
        PropertyTweenAnimator.ColorTarget.UIText => target.Get<Label>() is { } text ? FadeGraphic(text, data.floatValueStart) : null,
        PropertyTweenAnimator.ColorTarget.UIGroup => target.Get<AlphaGroup>() is { } group
            ? FadeValue(group, static g => g.Alpha, static (g, alpha) => g.Alpha = alpha)
            : null,
        _ => null,
    };

    private Tween FadeValue<TTarget>(TTarget on, Func<TTarget, float> get, Action<TTarget, float> set) where TTarget : class =>
        TweenValue(on, get, set, data.floatValue, data.floatValueStart);

    /// <summary>
    /// The start is a parameter because the callers take it from different fields: Fade from
    /// floatValueStart, ChangeColor from the alpha of colorValueStart.
    /// </summary>
    private Tween FadeGraphic(Graphic graphic, float start) =>
        TweenValue(graphic, static g => g.Color.A, static (g, alpha) => g.Color = g.Color.WithAlpha(alpha), data.floatValue, start);

    /// <summary>
    /// Takes shared as a parameter instead of reading the data, since Color_Auto passes false
    /// regardless of the setting. UIGroup has no branch here and gives null: Fade is the way to
    /// change a group.
    /// </summary>
    private Tween? ChangeColor(string? property, bool shared) => ColorTarget switch
    {
        PropertyTweenAnimator.ColorTarget.Mesh => WithMaterial(shared, material =>
            ChangeColorOf(material, m => ColorOf(m, property), (m, color) => SetColor(m, property, color))),
        PropertyTweenAnimator.ColorTarget.Sprite => target.Get<SpriteVisual>() is { } sprite
            ? ChangeColorOf(sprite, static s => s.Color, static (s, color) => s.Color = color)
            : null,
        PropertyTweenAnimator.ColorTarget.UIImage => target.Get<Graphic>() is { } image
            ? ChangeColorOf(image, static g => g.Color, static (g, color) => g.Color = color)
            : null,
        // Texts keep their colour and only fade.
        PropertyTweenAnimator.ColorTarget.UIText => target.Get<Label>() is { } text ? FadeGraphic(text, data.colorValueStart.A) : null,
        _ => null,
    };

    /// <summary>
    /// Changes the whole colour including alpha, so a colorValue with alpha 0 also makes the target
    /// fade out.
    /// </summary>
    private Tween ChangeColorOf<TTarget>(TTarget on, Func<TTarget, Color> get, Action<TTarget, Color> set) where TTarget : class =>
        TweenValue(on, get, set, data.colorValue, data.colorValueStart);

    /// <summary>
    /// Only X and Y of the configured vectors count, as the offset has two parts.
    /// </summary>
    private Tween? MoveTexture() => FadeTarget != PropertyTweenAnimator.ColorTarget.Mesh
        ? null
        : WithMaterial(data.extraUseSharedMaterial, material => TweenVector2(material,
            static m => m.GetOffset(Material.MainTexture), static (m, value) => m.SetOffset(Material.MainTexture, value)));

    /// <summary>
    /// Finds the material and hands it to create, which is called only if the material exists.
    /// OwnMaterial is asked for only when shared is false; otherwise the change shows on other
    /// users of the material too.
    /// </summary>
    private Tween? WithMaterial(bool shared, Func<Material, Tween> create)
    {
        var mesh = target.Get<MeshVisual>();
        var material = !mesh.Exists() ? null : shared ? mesh.Material : mesh.OwnMaterial();
        return material.Exists() ? create(material) : null;
    }

    /// <summary>
    /// Must choose between main and named colour by the same test as SetColor, or a tween would
    /// read one colour and write another. An empty name counts like null, so a manual kind without
    /// a name changes the main colour.
    /// </summary>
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
