using Kx.Waiters;

/// <summary>
/// Animates the changes of a layout. The source element has an ordinary layout, with an invisible twin for each child. The
/// target element contains the visible children. When the layout moves a twin, the visible child follows smoothly.
/// </summary>
public partial class KxSmoothLayout : BehaviourBase
{
    /// <summary>Smaller squared distances count as equal.</summary>
    private const float SameDistanceSquared = 1e-10f;
    private const float QuickSeconds = 0.5f;

    /// <summary>The target element with the visible children. It must not have a layout.</summary>
    [Authored] private Rect _targetParent;

    /// <summary>The source element with the twins and their layout.</summary>
    [Authored] private Rect _srcParent;

    /// <summary>Whether objects that content has put into the source element become the first children.</summary>
    [Authored] private bool _initFromExistingHeirarchy = true;

    /// <summary>Whether this object's own size changes smoothly as well.</summary>
    [Authored] private bool _animatedResizeSelf;
    [Authored] private ScrollView? _scrollRect;
    [Authored] private float _animationDuration = 0.25f;

    private readonly List<RectPair> _rectPairs = [];
    private bool _isSetup;
    private bool _isDirty;
    private Waiter? _markDirtyWaiter;
    private double _quickMoveRequestTime = double.NegativeInfinity;
    private Tween? _scrollTween;

    public ScrollView? ScrollRect => _scrollRect.OrNull();

    /// <summary>Whether animations run at double speed, because <see cref="RequestQuickTime"/> was called a moment ago.</summary>
    public bool DoQuickMove => Clock.RealTime - _quickMoveRequestTime < QuickSeconds;

    public float AnimationDuration => DoQuickMove ? _animationDuration / 2 : _animationDuration;

    public bool IsResizing => Differ(_srcParent.Size, _targetParent.Size);

    private static bool Differ(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) >= SameDistanceSquared;

    protected override void OnStart() => Setup();

    public void Setup()
    {
        if (_isSetup)
            return;
        _isSetup = true;
        if (_initFromExistingHeirarchy)
        {
            foreach (var child in _srcParent.SceneObject.Children.ToArray())
                AddChild((Rect)child.Transform);
        }
        else if (_srcParent.SceneObject.Children.Count > 0)
            Dbg.LogError("Smooth Layout Error: src parent has children but component is not expecting an existing heirarchy!!!", this);
        _srcParent.SceneObject.GetOrAdd<KxSmoothLayoutChangeDetector>().Setup(this);
    }

    protected override void OnDestroy()
    {
        _markDirtyWaiter?.Cancel();
        _scrollTween?.Kill();
    }

    /// <summary>Updates the children in the next frame. Several calls in one frame cause only one update.</summary>
    public void MarkAsDirty()
    {
        _markDirtyWaiter?.Cancel();
        _markDirtyWaiter = WaitController.DoAfterFrames(1, () => _isDirty = true);
    }

    /// <summary>Doubles the speed of animations for half a second. For many changes in quick succession.</summary>
    [NotYetUsed("For lists that change many times a second.")]
    public void RequestQuickTime() => _quickMoveRequestTime = Clock.RealTime;

    protected override void OnLateUpdate()
    {
        if (!_isDirty)
            return;
        _isDirty = false;
        foreach (var pair in _rectPairs)
        {
            if (pair.SrcRect.SceneObject.ActiveSelf)
                pair.Follow(AnimationDuration);
        }
        Tweens.Kill(_rectPairs);
        MoveSmoothly(_targetParent, _srcParent, AnimationDuration, _rectPairs);
        CopyAnchors(_srcParent, _targetParent);
        if (_animatedResizeSelf)
            Tweens.To(Rect, static r => r.Size, static (r, size) => r.Size = size, _srcParent.Size, AnimationDuration).WithId(_rectPairs);
        else
            Rect.Height = _srcParent.Height;
    }

    private static void MoveSmoothly(Rect rect, Rect to, float seconds, object id)
    {
        Tweens.To(rect, static r => r.AnchoredPosition, static (r, value) => r.AnchoredPosition = value, to.AnchoredPosition, seconds).WithId(id);
        Tweens.To(rect, static r => r.SizeOffset, static (r, value) => r.SizeOffset = value, to.SizeOffset, seconds).WithId(id);
    }

    private static void CopyAnchors(Rect from, Rect to)
    {
        to.AnchorMin = from.AnchorMin;
        to.AnchorMax = from.AnchorMax;
        to.Pivot = from.Pivot;
    }

    /// <summary>Scrolls so that a child, or an element inside a child, is at the top of the view.</summary>
    public void ScrollToItem(Rect inChild) => WaitController.DoAfterFrames(3, () =>
    {
        if (this.Exists() && inChild.Exists() && ScrollRect.OrNull() is { } view && view.Content.Exists())
            ScrollTo(inChild, view, view.Content);
    });

    private void ScrollTo(Rect child, ScrollView view, Rect content)
    {
        RectPair? pair = null;
        for (var at = child; at.Exists() && (pair = GetRectPair(at)) is null;)
            at = at.ParentRect!;
        if (pair is null)
            return;
        _scrollTween?.Kill();
        view.Velocity = Vector2.Zero;
        bool isWithin = child != pair.TargetRect && child != pair.SrcRect;
        float offset = isWithin ? pair.TargetRect.ToLocal(child.Position).Y : 0;
        float top = pair.SrcRect.LocalPosition.Y + pair.SrcRect.Area.Top;
        float y = Math.Clamp(-2.5f - (offset + top), 0, Math.Max(0, content.Height - view.Viewport.Height));
        _scrollTween = Tweens.To(
            content, static c => c.AnchoredPosition, static (c, place) => c.AnchoredPosition = place, new Vector2(0, y), AnimationDuration);
    }
}
