public partial class KxSmoothLayout
{
    /// <summary>A visible child and its invisible twin in the source layout.</summary>
    public class RectPair(Rect inTargetRect, Rect inSrcRect)
    {
        /// <summary>
        /// Counts calls of Follow, which run only when the layout is dirty, so a new child jumps in
        /// its first two updates.
        /// </summary>
        private int _framesToSnap = 2;
        /// <summary>
        /// Infinity differs from each finite place, so the first comparison in Follow can't mistake
        /// a new place for one that is already the target.
        /// </summary>
        private Vector2 _targetAnchoredPosition = new(float.PositiveInfinity);
        private Vector2 _targetSizeDelta = new(float.PositiveInfinity);

        public Rect TargetRect => inTargetRect;
        public Rect SrcRect => inSrcRect;

        /// <summary>
        /// How many more times the child jumps to its place instead of moving there smoothly. For children that have just
        /// appeared.
        /// </summary>
        public int FramesToSnap { get => _framesToSnap; set => _framesToSnap = value; }

        /// <summary>If false, the height always changes smoothly, even when the child jumps.</summary>
        public bool SnapHeight { get; set; } = true;

        /// <summary>
        /// Called by the layout's late update, and only for pairs whose twin is active. A hidden
        /// child therefore keeps its remaining jumps.
        /// </summary>
        internal void Follow(float seconds)
        {
            // Besides the counted jumps, a child whose position and size offset are both exactly
            // zero jumps too.
            bool snaps = _framesToSnap > 0 || TargetRect.AnchoredPosition == Vector2.Zero && TargetRect.SizeOffset == Vector2.Zero;
            _framesToSnap = Math.Max(_framesToSnap - 1, 0);
            // Changes that a running animation already leads to need no new one.
            bool isAnimating = Tweens.WithId(this).GetEnumerator().MoveNext();
            // While an animation runs, the twin is compared with the animation's target, not just
            // with the child. If the child is at -40 on its way to -100 and the twin is still at
            // -100, the animation goes on; if the twin is now at -150, a new one starts.
            bool moves = Differ(TargetRect.AnchoredPosition, SrcRect.AnchoredPosition)
                && (!isAnimating || Differ(SrcRect.AnchoredPosition, _targetAnchoredPosition));
            bool grows = Differ(TargetRect.SizeOffset, SrcRect.SizeOffset)
                && (!isAnimating || Differ(SrcRect.SizeOffset, _targetSizeDelta));
            if (moves || grows)
            {
                // Position and size animations share the pair as their id, so this stops both.
                // That is why a change of only one of them sets or animates both again below.
                Tweens.Kill(this);
                if (snaps)
                    Snap(seconds);
                else
                    MoveSmoothly(TargetRect, SrcRect, seconds, this);
                // Remembered for the next call, which checks whether a running animation already
                // leads there.
                _targetAnchoredPosition = SrcRect.AnchoredPosition;
                _targetSizeDelta = SrcRect.SizeOffset;
            }
            // Anchored positions and size offsets are relative to anchors and pivot. The same
            // numbers mean the same place only if these match too, so they are copied even when
            // nothing moves.
            CopyAnchors(SrcRect, TargetRect);
        }

        private void Snap(float seconds)
        {
            TargetRect.AnchoredPosition = SrcRect.AnchoredPosition;
            if (SnapHeight)
            {
                TargetRect.SizeOffset = SrcRect.SizeOffset;
                return;
            }
            // The width jumps with the position, and only the height is animated. The pair is the
            // id, so the next Follow sees this animation as running.
            TargetRect.SizeOffset = TargetRect.SizeOffset with { X = SrcRect.SizeOffset.X };
            Tweens.To(TargetRect, static r => r.SizeOffset, static (r, size) => r.SizeOffset = size, SrcRect.SizeOffset, seconds).WithId(this);
        }
    }

    /// <summary>
    /// Moves a child into the target element and creates its twin in the source element. The order
    /// of the pairs is the order in which children were added, and the overloads with an index rely
    /// on it.
    /// </summary>
    public void AddChild(Rect inChild)
    {
        inChild.SceneObject.SetParent(_targetParent.SceneObject, keepWorld: false);
        var twin = new SceneObject($"smoothLayoutSrc({inChild.Name})", rect: true);
        var srcRect = (Rect)twin.Transform;
        srcRect.Place = inChild.Place;
        var pair = new RectPair(inChild, srcRect);
        // The layout arranges the twin, not the child, so the child's layout settings move to the
        // twin. This comes before the two components below ask for the twin's item, so that they
        // get the copied one.
        if (inChild.Get<LayoutItem>() is { } item)
        {
            CopyItem(item, twin.Add<LayoutItem>());
            item.DestroyNow();
        }
        // These components write the child's size into the twin's item. That is how the source
        // layout learns how much room the child needs.
        inChild.Get<KxSmoothLayoutSizeApplier>()?.Setup(twin.GetOrAdd<LayoutItem>(), this);
        if (inChild.Get<KxSmoothLayoutContentSizeReporter>() is { } reporter)
        {
            reporter.Setup(twin.GetOrAdd<LayoutItem>(), this);
            // The height of such a child comes from its contents, so it grows smoothly even while
            // the child jumps to its place.
            pair.SnapHeight = false;
        }
        // A hidden child gets a hidden twin before the twin joins the source layout, so it takes
        // up no room there.
        twin.SetActive(inChild.SceneObject.ActiveSelf);
        twin.SetParent(_srcParent.SceneObject, keepWorld: false);
        _rectPairs.Add(pair);
        MarkAsDirty();
    }

    /// <summary>
    /// Copies value by value. A setting that is missing here is lost, because AddChild destroys the
    /// child's own item afterwards.
    /// </summary>
    private static void CopyItem(LayoutItem from, LayoutItem to)
    {
        to.Ignore = from.Ignore;
        to.MinWidth = from.MinWidth;
        to.MinHeight = from.MinHeight;
        to.PreferredWidth = from.PreferredWidth;
        to.PreferredHeight = from.PreferredHeight;
        to.FlexibleWidth = from.FlexibleWidth;
        to.FlexibleHeight = from.FlexibleHeight;
        to.LayoutPriority = from.LayoutPriority;
    }

    /// <summary>Finds a pair by the visible child or by its twin.</summary>
    public RectPair? GetRectPair(Rect? inChild) =>
        inChild.Exists() ? _rectPairs.Find(pair => pair.TargetRect == inChild || pair.SrcRect == inChild) : null;

    [NotYetUsed("Use the overload with the child itself.")]
    public RectPair? GetRectPair(int inChildIndex) => inChildIndex >= 0 && inChildIndex < _rectPairs.Count ? _rectPairs[inChildIndex] : null;

    /// <summary>
    /// An unknown child gives no pair, and Remove then does nothing.
    /// </summary>
    public void RemoveChild(Rect inChild, bool inDestroy = true) => Remove(GetRectPair(inChild), inDestroy);

    [NotYetUsed("Use the overload with the child itself.")]
    public void RemoveChild(int inChildIndex, bool inDestroy = true) => Remove(GetRectPair(inChildIndex), inDestroy);

    [NotYetUsed("Use RemoveChild with the child itself.")]
    public void RemoveFirstChild() => RemoveChild(0);

    /// <summary>
    /// With no children the index is -1, which finds no pair, so nothing happens.
    /// </summary>
    [NotYetUsed("Use RemoveChild with the child itself.")]
    public void RemoveLastChild() => RemoveChild(_rectPairs.Count - 1);

    /// <summary>
    /// Drops the pair first, so later updates no longer follow it. Without destroying, both objects
    /// keep their parents and their active state.
    /// </summary>
    private void Remove(RectPair? pair, bool destroy)
    {
        if (pair is null)
            return;
        _rectPairs.Remove(pair);
        if (destroy)
        {
            // Destroying takes until the end of the frame. Inactive children leave the layout at once.
            pair.TargetRect.SceneObject.SetActive(false);
            pair.SrcRect.SceneObject.SetActive(false);
            pair.TargetRect.SceneObject.Destroy();
            pair.SrcRect.SceneObject.Destroy();
        }
        MarkAsDirty();
    }

    /// <summary>Shows or hides a child.</summary>
    /// <param name="inChild">The visible child or its twin.</param>
    /// <param name="inActive">True to show it.</param>
    /// <param name="inSnapPosition">It appears at its final place instead of moving there.</param>
    public void SetChildActive(Rect inChild, bool inActive, bool inSnapPosition) => Show(GetRectPair(inChild), inActive, inSnapPosition);

    [NotYetUsed("Use the overload with the child itself.")]
    public void SetChildActive(int inChildIndex, bool inActive) => Show(GetRectPair(inChildIndex), inActive, snaps: true);

    /// <summary>
    /// Hiding cancels the remaining jumps. Showing without a jump leaves the counter alone, so a
    /// child that was just added still jumps.
    /// </summary>
    private void Show(RectPair? pair, bool active, bool snaps)
    {
        if (pair is null)
            return;
        if (active && snaps)
            pair.FramesToSnap = 1;
        else if (!active)
            pair.FramesToSnap = 0;
        pair.SrcRect.SceneObject.SetActive(active);
        // A child that was hidden starts at its twin's current position instead of sliding in from
        // where it was last seen. This must come before the child is activated, because the check
        // asks whether it was hidden.
        if (active && !pair.TargetRect.SceneObject.Active)
            pair.TargetRect.AnchoredPosition = pair.SrcRect.AnchoredPosition;
        pair.TargetRect.SceneObject.SetActive(active);
        MarkAsDirty();
    }

    public void SetSiblingIndex(Rect inChild, int inChildIndex)
    {
        if (GetRectPair(inChild) is not { } pair)
            return;
        // The pair was found, so the list isn't empty and the upper limit is at least 0. With
        // three children, an index of 5 becomes 2.
        int from = _rectPairs.IndexOf(pair), to = Math.Clamp(inChildIndex, 0, _rectPairs.Count - 1);
        if (from == to)
            return;
        // The list, the visible children and the twins are all moved to the same index, so that
        // their orders keep matching.
        _rectPairs.MoveElement(from, to);
        pair.TargetRect.SceneObject.SiblingIndex = to;
        pair.SrcRect.SceneObject.SiblingIndex = to;
        MarkAsDirty();
    }

    [NotYetUsed("Use SetSiblingIndex.")]
    public void SetAsLastSibling(Rect inChild) => SetSiblingIndex(inChild, _rectPairs.Count - 1);
}
