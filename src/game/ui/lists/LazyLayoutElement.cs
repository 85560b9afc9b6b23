/// <summary>The room that an entry of a long list asks for.</summary>
public class LazyLayoutInfo
{
    public bool ignoreLayout;
    public Vector2 minSize;
    public Vector2 preferredSize;

    public float GetPreferredSize(int axis) => Math.Max(minSize[axis], preferredSize[axis]);
}

/// <summary>
/// One entry of a long list, whether anything shows it or not. What shows it stands where the entry does and glides along
/// when that moves.
/// </summary>
public class LazyLayoutElement
{
    private const float GlideSeconds = 0.25f;

    public LazyLayoutInfo layoutInfo = new();

    /// <summary>Off, it jumps to its new place.</summary>
    public bool allowAnimation = true;

    /// <summary>The next change jumps: it has just appeared.</summary>
    public bool snapNext = true;

    /// <summary>From the left and the top of the group.</summary>
    public Vector2 targetPos;
    public Vector2 targetSize;

    /// <summary>In or near the view.</summary>
    public bool isVisible;

    private Vector2 _shownPos;
    private Vector2 _shownSize;

    public Rect? rectTransform { get; private set; }
    public Vector2 CurrentPos { get; private set; }
    public Vector2 CurrentSize { get; private set; }

    /// <summary>Takes part in the layout.</summary>
    public bool isActive { get; private set; } = true;

    public void SetActive(bool inActive)
    {
        if (isActive == inActive)
            return;
        isActive = inActive;
        snapNext = true;
        rectTransform.OrNull()?.SceneObject.SetActive(inActive);
    }

    /// <summary>Shows the entry from now on, at its place. None lets go of the last one.</summary>
    public void SetTransform(Rect? inTransform)
    {
        Tweens.Kill(this);
        rectTransform = inTransform;
        (_shownPos, _shownSize) = (CurrentPos, CurrentSize);
        if (!inTransform.Exists())
            return;
        inTransform.SceneObject.SetActive(isActive);
        Apply();
    }

    /// <summary>Goes where the layout wants it.</summary>
    public void UpdateElement()
    {
        if (!isActive || (targetPos, targetSize) == (CurrentPos, CurrentSize))
            return;
        (CurrentPos, CurrentSize) = (targetPos, targetSize);
        Tweens.Kill(this);
        if (snapNext || !allowAnimation || !rectTransform.Exists())
        {
            (_shownPos, _shownSize) = (targetPos, targetSize);
            Apply();
        }
        else
        {
            var (fromPos, fromSize) = (_shownPos, _shownSize);
            Tweens.Run(0, 1, GlideSeconds, share =>
            {
                _shownPos = Vector2.Lerp(fromPos, targetPos, share);
                _shownSize = Vector2.Lerp(fromSize, targetSize, share);
                Apply();
            }, this);
        }
        snapNext = false;
    }

    private void Apply()
    {
        if (!rectTransform.Exists())
            return;
        rectTransform.SetInset(Edge.Left, _shownPos.X, _shownSize.X);
        rectTransform.SetInset(Edge.Top, _shownPos.Y, _shownSize.Y);
    }
}
