using Kx.Waiters;

/// <summary>
/// Makes a layout glide. What the player sees lies in one element; for each of its children an invisible twin lies in another,
/// where an ordinary layout works. Whenever that places the twins anew, the children follow them.
/// </summary>
public partial class KxSmoothLayout : BehaviourBase
{
    private const float Same = 1e-10f;
    private const float QuickSeconds = 0.5f;

    /// <summary>Holds what is seen. No layout works in it.</summary>
    [Authored] private Rect _targetParent;

    /// <summary>Holds the twins and their layout.</summary>
    [Authored] private Rect _srcParent;

    /// <summary>What lies with the twins at first is taken over.</summary>
    [Authored] private bool _initFromExistingHeirarchy = true;

    /// <summary>Its own height glides too.</summary>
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

    /// <summary>Somebody does much at once: glides take half their time for a moment.</summary>
    public bool DoQuickMove => Clock.RealTime - _quickMoveRequestTime < QuickSeconds;

    public float AnimationDuration => DoQuickMove ? _animationDuration / 2 : _animationDuration;

    public bool IsResizing => Differ(_srcParent.Size, _targetParent.Size);

    private static bool Differ(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) >= Same;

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

    /// <summary>Many changes of one frame cost one look at the layout.</summary>
    public void MarkAsDirty()
    {
        _markDirtyWaiter?.Cancel();
        _markDirtyWaiter = WaitController.DoAfterFrames(1, () => _isDirty = true);
    }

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
        Glide(_targetParent, _srcParent, AnimationDuration, _rectPairs);
        CopyHold(_srcParent, _targetParent);
        if (_animatedResizeSelf)
            Tweens.To(Rect, static r => r.Size, static (r, size) => r.Size = size, _srcParent.Size, AnimationDuration).WithId(_rectPairs);
        else
            Rect.Height = _srcParent.Height;
    }

    private static void Glide(Rect rect, Rect to, float seconds, object id)
    {
        Tweens.To(rect, static r => r.AnchoredPosition, static (r, value) => r.AnchoredPosition = value, to.AnchoredPosition, seconds).WithId(id);
        Tweens.To(rect, static r => r.SizeOffset, static (r, value) => r.SizeOffset = value, to.SizeOffset, seconds).WithId(id);
    }

    private static void CopyHold(Rect from, Rect to) => (to.AnchorMin, to.AnchorMax, to.Pivot) = (from.AnchorMin, from.AnchorMax, from.Pivot);

    /// <summary>Brings a child, or something within one, to the top of the view.</summary>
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
        _scrollTween = Tweens.To(content, static c => c.AnchoredPosition, static (c, place) => c.AnchoredPosition = place, new Vector2(0, y), AnimationDuration);
    }
}
