/// <summary>
/// One entry of a long list, whether anything shows it or not. What shows it stands where the entry does and glides along
/// when that moves.
/// </summary>
public class LazyLayoutElement
{
    private const float GlideSeconds = 0.25f;
    private const float Same = 1e-10f;

    public LazyLayoutInfo layoutInfo = new();

    /// <summary>Its place among all entries; see <see cref="LazyLayoutGroup.ApplySiblingIndicies"/>.</summary>
    public int siblingIndex;

    /// <summary>Off, it jumps to its new place.</summary>
    public bool allowAnimation = true;

    // The next change jumps: it has just appeared.
    public bool snapNextPos = true;
    public bool snapNextSize = true;

    /// <summary>From the left and the top of the group.</summary>
    public Vector2 targetPos;
    public Vector2 targetSize;

    /// <summary>In or near the view.</summary>
    public bool isVisible = true;

    private Vector2 _animatedCurrentPos;
    private Vector2 _animatedCurrentSize;
    private Tween? _posTween;
    private Tween? _sizeTween;

    /// <summary>An entry that nothing shows yet.</summary>
    public LazyLayoutElement() { }

    /// <summary>An entry that an element of the interface shows; it asks for what that asks for.</summary>
    public LazyLayoutElement(Rect inTransform)
    {
        rectTransform = inTransform;
        isActive = inTransform.SceneObject.ActiveSelf;
        (layoutInfo.preferredWidth, layoutInfo.preferredHeight) = (inTransform.Width, inTransform.Height);
        if (inTransform.Get<LayoutItem>() is not { } item)
            return;
        layoutInfo.minWidth = Math.Max(item.MinWidth, -1);
        layoutInfo.minHeight = Math.Max(item.MinHeight, -1);
        if (item.PreferredWidth >= 0)
            layoutInfo.preferredWidth = item.PreferredWidth;
        if (item.PreferredHeight >= 0)
            layoutInfo.preferredHeight = item.PreferredHeight;
        (layoutInfo.flexibleWidth, layoutInfo.flexibleHeight) = (Math.Max(item.FlexibleWidth, 0), Math.Max(item.FlexibleHeight, 0));
        layoutInfo.layoutPriority = item.LayoutPriority;
    }

    public Rect? rectTransform { get; private set; }
    public Vector2 CurrentPos { get; private set; }
    public Vector2 CurrentSize { get; private set; }

    /// <summary>Takes part in the layout.</summary>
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

    /// <summary>This shows the entry from now on, at its place. None lets go of the last one.</summary>
    public void SetTransform(Rect? inTransform)
    {
        rectTransform = inTransform;
        StopGlides();
        (_animatedCurrentPos, _animatedCurrentSize) = (CurrentPos, CurrentSize);
        inTransform.OrNull()?.SceneObject.SetActive(isActive);
        OnTweenUpdate();
    }

    /// <summary>Goes where the layout wants it.</summary>
    public virtual void UpdateElement()
    {
        if (!isActive)
            return;
        bool moves = Vector2.DistanceSquared(targetPos, CurrentPos) >= Same;
        bool grows = Vector2.DistanceSquared(targetSize, CurrentSize) >= Same;
        if (moves)
        {
            _posTween?.Kill();
            _posTween = null;
            if (snapNextPos || !allowAnimation || !rectTransform.Exists())
                _animatedCurrentPos = targetPos;
            else
                _posTween = Tweens.To(this, static e => e._animatedCurrentPos, static (e, pos) => e.Glide(ref e._animatedCurrentPos, pos), targetPos, GlideSeconds);
            (snapNextPos, CurrentPos) = (false, targetPos);
        }
        if (grows)
        {
            _sizeTween?.Kill();
            _sizeTween = null;
            if (snapNextSize || !allowAnimation || !rectTransform.Exists())
                _animatedCurrentSize = targetSize;
            else
                _sizeTween = Tweens.To(this, static e => e._animatedCurrentSize, static (e, size) => e.Glide(ref e._animatedCurrentSize, size), targetSize, GlideSeconds);
            (snapNextSize, CurrentSize) = (false, targetSize);
        }
        if (moves || grows)
            OnTweenUpdate();
    }

    private void Glide(ref Vector2 field, Vector2 value)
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

    private void StopGlides()
    {
        _posTween?.Kill();
        _sizeTween?.Kill();
        _posTween = _sizeTween = null;
    }
}
