public partial class KxSmoothLayout
{
    /// <summary>A child and its twin.</summary>
    public class RectPair(Rect inTargetRect, Rect inSrcRect)
    {
        private int _framesToSnap = 2;
        private Vector2 _targetAnchoredPosition = new(float.PositiveInfinity);
        private Vector2 _targetSizeDelta = new(float.PositiveInfinity);

        public Rect TargetRect => inTargetRect;
        public Rect SrcRect => inSrcRect;

        /// <summary>So many times it jumps instead of gliding: it has just appeared.</summary>
        public int FramesToSnap { get => _framesToSnap; set => _framesToSnap = value; }

        /// <summary>Off, its height glides even when it jumps.</summary>
        public bool SnapHeight { get; set; } = true;

        internal void Follow(float seconds)
        {
            bool snaps = _framesToSnap > 0 || TargetRect.AnchoredPosition == Vector2.Zero && TargetRect.SizeOffset == Vector2.Zero;
            _framesToSnap = Math.Max(_framesToSnap - 1, 0);
            bool glides = Tweens.WithId(this).GetEnumerator().MoveNext();
            bool moves = Differ(TargetRect.AnchoredPosition, SrcRect.AnchoredPosition) && !(glides && !Differ(SrcRect.AnchoredPosition, _targetAnchoredPosition));
            bool grows = Differ(TargetRect.SizeOffset, SrcRect.SizeOffset) && !(glides && !Differ(SrcRect.SizeOffset, _targetSizeDelta));
            if (moves || grows)
            {
                Tweens.Kill(this);
                if (snaps)
                    Snap(seconds);
                else
                    Glide(TargetRect, SrcRect, seconds, this);
                (_targetAnchoredPosition, _targetSizeDelta) = (SrcRect.AnchoredPosition, SrcRect.SizeOffset);
            }
            CopyHold(SrcRect, TargetRect);
        }

        private void Snap(float seconds)
        {
            TargetRect.AnchoredPosition = SrcRect.AnchoredPosition;
            if (SnapHeight)
            {
                TargetRect.SizeOffset = SrcRect.SizeOffset;
                return;
            }
            TargetRect.SizeOffset = TargetRect.SizeOffset with { X = SrcRect.SizeOffset.X };
            Tweens.To(TargetRect, static r => r.SizeOffset, static (r, size) => r.SizeOffset = size, SrcRect.SizeOffset, seconds).WithId(this);
        }
    }

    public void AddChild(Rect inChild)
    {
        inChild.SceneObject.SetParent(_targetParent.SceneObject, keepWorld: false);
        var twin = new SceneObject($"smoothLayoutSrc({inChild.Name})", rect: true);
        var srcRect = (Rect)twin.Transform;
        srcRect.Place = inChild.Place;
        var pair = new RectPair(inChild, srcRect);
        if (inChild.Get<LayoutItem>() is { } item)
        {
            CopyItem(item, twin.Add<LayoutItem>());
            item.DestroyNow();
        }
        inChild.Get<KxSmoothLayoutSizeApplier>()?.Setup(twin.GetOrAdd<LayoutItem>(), this);
        if (inChild.Get<KxSmoothLayoutContentSizeReporter>() is { } reporter)
        {
            reporter.Setup(twin.GetOrAdd<LayoutItem>(), this);
            pair.SnapHeight = false;
        }
        twin.SetActive(inChild.SceneObject.ActiveSelf);
        twin.SetParent(_srcParent.SceneObject, keepWorld: false);
        _rectPairs.Add(pair);
        MarkAsDirty();
    }

    private static void CopyItem(LayoutItem from, LayoutItem to)
    {
        to.Ignore = from.Ignore;
        (to.MinWidth, to.MinHeight) = (from.MinWidth, from.MinHeight);
        (to.PreferredWidth, to.PreferredHeight) = (from.PreferredWidth, from.PreferredHeight);
        (to.FlexibleWidth, to.FlexibleHeight) = (from.FlexibleWidth, from.FlexibleHeight);
        to.LayoutPriority = from.LayoutPriority;
    }

    /// <summary>By the child or its twin.</summary>
    public RectPair? GetRectPair(Rect? inChild) => inChild.Exists() ? _rectPairs.Find(pair => pair.TargetRect == inChild || pair.SrcRect == inChild) : null;

    public RectPair? GetRectPair(int inChildIndex) => inChildIndex >= 0 && inChildIndex < _rectPairs.Count ? _rectPairs[inChildIndex] : null;

    public void RemoveChild(Rect inChild, bool inDestroy = true) => Remove(GetRectPair(inChild), inDestroy);
    public void RemoveChild(int inChildIndex, bool inDestroy = true) => Remove(GetRectPair(inChildIndex), inDestroy);
    public void RemoveFirstChild() => RemoveChild(0);
    public void RemoveLastChild() => RemoveChild(_rectPairs.Count - 1);

    private void Remove(RectPair? pair, bool destroy)
    {
        if (pair is null)
            return;
        _rectPairs.Remove(pair);
        if (destroy)
        {
            // Gone from the layout in this frame already.
            pair.TargetRect.SceneObject.SetActive(false);
            pair.SrcRect.SceneObject.SetActive(false);
            pair.TargetRect.SceneObject.Destroy();
            pair.SrcRect.SceneObject.Destroy();
        }
        MarkAsDirty();
    }

    /// <param name="inSnapPosition">It appears where it belongs instead of gliding there.</param>
    public void SetChildActive(Rect inChild, bool inActive, bool inSnapPosition) => Show(GetRectPair(inChild), inActive, inSnapPosition);

    public void SetChildActive(int inChildIndex, bool inActive) => Show(GetRectPair(inChildIndex), inActive, snaps: true);

    private void Show(RectPair? pair, bool active, bool snaps)
    {
        if (pair is null)
            return;
        if (active && snaps)
            pair.FramesToSnap = 1;
        else if (!active)
            pair.FramesToSnap = 0;
        pair.SrcRect.SceneObject.SetActive(active);
        if (active && !pair.TargetRect.SceneObject.Active)
            pair.TargetRect.AnchoredPosition = pair.SrcRect.AnchoredPosition;
        pair.TargetRect.SceneObject.SetActive(active);
        MarkAsDirty();
    }

    public void SetSiblingIndex(Rect inChild, int inChildIndex)
    {
        if (GetRectPair(inChild) is not { } pair)
            return;
        int from = _rectPairs.IndexOf(pair), to = Math.Clamp(inChildIndex, 0, _rectPairs.Count - 1);
        if (from == to)
            return;
        _rectPairs.MoveElement(from, to);
        pair.TargetRect.SceneObject.SiblingIndex = to;
        pair.SrcRect.SceneObject.SiblingIndex = to;
        MarkAsDirty();
    }

    public void SetAsLastSibling(Rect inChild) => SetSiblingIndex(inChild, _rectPairs.Count - 1);
}
