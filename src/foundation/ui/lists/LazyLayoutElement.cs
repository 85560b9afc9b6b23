/// <summary>
/// The layout of one entry in a long list. Only entries in view have an element of the interface (see
/// <see cref="rectTransform"/>). It follows smoothly when the entry moves.
/// </summary>
public class LazyLayoutElement
{
    private const float MoveSeconds = 0.25f;
    /// <summary>Smaller squared distances count as equal.</summary>
    private const float SameDistanceSquared = 1e-10f;

    public LazyLayoutInfo layoutInfo = new();

    /// <summary>The entry's index in the list; see <see cref="LazyLayoutGroup.ApplySiblingIndicies"/>.</summary>
    public int siblingIndex;

    /// <summary>If false, the entry jumps to its new place instead of moving there.</summary>
    public bool allowAnimation = true;

    // If true, the next change is not animated. For entries that have just appeared.
    public bool snapNextPos = true;
    public bool snapNextSize = true;

    /// <summary>The position, measured from the upper left corner of the group.</summary>
    public Vector2 targetPos;
    public Vector2 targetSize;

    /// <summary>Whether the entry is in view or close to it.</summary>
    public bool isVisible = true;

    private Vector2 _animatedCurrentPos;
    private Vector2 _animatedCurrentSize;
    private Tween? _posTween;
    private Tween? _sizeTween;

    /// <summary>Creates an entry that has no element yet.</summary>
    public LazyLayoutElement() { }

    /// <summary>Creates an entry for an existing element and takes over the element's sizes.</summary>
    public LazyLayoutElement(Rect inTransform)
    {
        rectTransform = inTransform;
        isActive = inTransform.SceneObject.ActiveSelf;
        layoutInfo.preferredWidth = inTransform.Width;
        layoutInfo.preferredHeight = inTransform.Height;
        if (inTransform.Get<LayoutItem>() is not { } item)
            return;
        layoutInfo.minWidth = Math.Max(item.MinWidth, -1);
        layoutInfo.minHeight = Math.Max(item.MinHeight, -1);
        if (item.PreferredWidth >= 0)
            layoutInfo.preferredWidth = item.PreferredWidth;
        if (item.PreferredHeight >= 0)
            layoutInfo.preferredHeight = item.PreferredHeight;
        layoutInfo.flexibleWidth = Math.Max(item.FlexibleWidth, 0);
        layoutInfo.flexibleHeight = Math.Max(item.FlexibleHeight, 0);
        layoutInfo.layoutPriority = item.LayoutPriority;
    }

    /// <summary>The element that shows the entry; null while it is out of view.</summary>
    public Rect? rectTransform { get; private set; }

    public Vector2 CurrentPos { get; private set; }
    public Vector2 CurrentSize { get; private set; }

    /// <summary>Whether the entry takes part in the layout.</summary>
    public bool isActive { get; internal set; } = true;

    public float GetPreferredSize(int inAxis) => LazyLayoutUtility.GetPreferredSize(this, inAxis);

    public void SetActive(bool inActive)
    {
        if (isActive == inActive)
            return;
        isActive = inActive;
        rectTransform.OrNull()?.SceneObject.SetActive(inActive);
        if (!inActive)
            return;
        snapNextPos = snapNextSize = true;
        UpdateElement();
        snapNextPos = snapNextSize = true;
    }

    /// <summary>
    /// Sets the element that shows the entry, and moves it to the entry's place. Null if the entry is out of view.
    /// </summary>
    public void SetTransform(Rect? inTransform)
    {
        rectTransform = inTransform;
        StopTweens();
        _animatedCurrentPos = CurrentPos;
        _animatedCurrentSize = CurrentSize;
        inTransform.OrNull()?.SceneObject.SetActive(isActive);
        OnTweenUpdate();
    }

    /// <summary>Moves the element to the place that the layout has calculated.</summary>
    public virtual void UpdateElement()
    {
        if (!isActive)
            return;
        bool moves = Vector2.DistanceSquared(targetPos, CurrentPos) >= SameDistanceSquared;
        bool grows = Vector2.DistanceSquared(targetSize, CurrentSize) >= SameDistanceSquared;
        if (moves)
        {
            _posTween?.Kill();
            _posTween = null;
            if (snapNextPos || !allowAnimation || !rectTransform.Exists())
                _animatedCurrentPos = targetPos;
            else
            {
                _posTween = Tweens.To(
                    this,
                    static e => e._animatedCurrentPos,
                    static (e, pos) => e.Animate(ref e._animatedCurrentPos, pos),
                    targetPos,
                    MoveSeconds);
            }
            snapNextPos = false;
            CurrentPos = targetPos;
        }
        if (grows)
        {
            _sizeTween?.Kill();
            _sizeTween = null;
            if (snapNextSize || !allowAnimation || !rectTransform.Exists())
                _animatedCurrentSize = targetSize;
            else
            {
                _sizeTween = Tweens.To(
                    this,
                    static e => e._animatedCurrentSize,
                    static (e, size) => e.Animate(ref e._animatedCurrentSize, size),
                    targetSize,
                    MoveSeconds);
            }
            snapNextSize = false;
            CurrentSize = targetSize;
        }
        if (moves || grows)
            OnTweenUpdate();
    }

    private void Animate(ref Vector2 field, Vector2 value)
    {
        field = value;
        OnTweenUpdate();
    }

    private void OnTweenUpdate()
    {
        if (!rectTransform.Exists())
            return;
        rectTransform.SetInset(Edge.Left, _animatedCurrentPos.X, _animatedCurrentSize.X);
        rectTransform.SetInset(Edge.Top, _animatedCurrentPos.Y, _animatedCurrentSize.Y);
    }

    private void StopTweens()
    {
        _posTween?.Kill();
        _sizeTween?.Kill();
        _posTween = _sizeTween = null;
    }
}
