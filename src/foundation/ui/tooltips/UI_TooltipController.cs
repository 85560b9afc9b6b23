/// <summary>Shows the tooltip that was requested last, next to its element and always within the screen.</summary>
[ManagedBehaviourManager("WindowManager")]
public class UI_TooltipController : SingletonManagedBehaviour<UI_TooltipController>
{
    public enum Side { Top = 0, Bottom = 5, Left = 10, Right = 15 }

    private const string BodyBundle = "UI/Prefabs/TooltipBody";
    private const string RecordingLayer = "RecordingCanvas";
    private const float ScaleSeconds = 0.15f;

    /// <summary>The area that the tooltip must not leave.</summary>
    [Authored] private Rect _tooltipBounds;
    /// <summary>
    /// The gap between element and tooltip. The element's AdditionalOffset is added to it.
    /// </summary>
    [Authored] private float _baseOffset = 10;

    /// <summary>
    /// The elements that want a tooltip, in the order of their requests. The last one is shown, and
    /// when it leaves, the one before it takes over.
    /// </summary>
    private readonly List<UI_Tooltip> _targetCandidates = [];
    /// <summary>
    /// Buffers that are filled again at each placement, so no arrays are made per frame. Index 0 is
    /// used as the low corner in x and y, index 2 as the high one.
    /// </summary>
    private readonly Vector3[] _targetCorners = new Vector3[4], _bodyCorners = new Vector3[4], _boundsCorners = new Vector3[4];
    /// <summary>
    /// Null until the bundle has loaded. Requests that come earlier are only collected in
    /// _targetCandidates.
    /// </summary>
    private UI_TooltipBody? _tooltipBody;
    private UI_Tooltip? _currentTarget;
    private Rect? _recordingCanvas;
    /// <summary>
    /// _isShown turns false as soon as hiding begins, while the body is still shrinking.
    /// </summary>
    private bool _isOnRecordingLayer, _isShown;

    protected override void MStart()
    {
        base.MStart();
        _recordingCanvas = Objects.Find(RecordingLayer, inactive: true).OrNull()?.Transform as Rect;
        Init();
    }

    public void Init() => SceneObject.LoadBundledAsset<SceneObject>(BodyBundle, loaded =>
    {
        // The callback can come late, when this controller may already be gone.
        if (!loaded.Exists() || !this.Exists())
            return;
        _tooltipBody = loaded.Copy(SceneObject, keepWorld: false).Get<UI_TooltipBody>();
        if (!_tooltipBody.Exists())
            return;
        var shown = _tooltipBody.canvasGroup;
        // The body appears and disappears by its scale, so alpha stays at 1 and the scale starts
        // at zero for the first opening.
        shown.Alpha = 1;
        shown.Transform.LocalScale = Vector3.Zero;
        shown.SceneObject.SetActive(false);
    });

    public void AddTooltipTarget(UI_Tooltip inTarget)
    {
        // Removing first moves a repeated request to the end and keeps the element from being
        // listed twice.
        _targetCandidates.Remove(inTarget);
        _targetCandidates.Add(inTarget);
        RefreshCurrentTarget();
    }

    public void RemoveTooltipTarget(UI_Tooltip inTarget)
    {
        _targetCandidates.Remove(inTarget);
        // If another element's tooltip is on the screen, it stays untouched.
        if (inTarget == _currentTarget)
            RefreshCurrentTarget();
    }

    public void NotifyTooltipTextChanged(UI_Tooltip inTarget)
    {
        // Other elements need no update, as their text is read when they become current.
        if (inTarget == _currentTarget && _tooltipBody.Exists())
            _tooltipBody.text.Text = inTarget.Text;
    }

    /// <summary>
    /// Decides from the candidates and the player's setting whether to open, change or close the
    /// tooltip. Whoever changes the candidates has to call it afterwards.
    /// </summary>
    public void RefreshCurrentTarget()
    {
        if (!_tooltipBody.Exists())
            return;
        var shown = _tooltipBody.canvasGroup;
        if (_targetCandidates.Count > 0 && LocalPlayer.Current.WantsTooltips)
        {
            // If a tooltip is already open, only its text and target change. The next MUpdate
            // moves it, without a second opening animation.
            bool isNew = !_isShown;
            _isShown = true;
            _currentTarget = _targetCandidates[^1];
            _tooltipBody.text.Text = _currentTarget.Text;
            if (isNew)
            {
                // Completing a closing animation runs its OnComplete, which deactivates the body.
                // That must happen before the body is activated below, or the new tooltip would
                // vanish.
                Tweens.Kill(this, complete: true);
                shown.SceneObject.SetActive(true);
                // Placed before it grows, so it doesn't open at the previous element.
                Place();
                shown.Transform.TweenScale(1, ScaleSeconds).Eased(Ease.OutBack).WithId(this);
            }
            _isOnRecordingLayer = RefreshTargetUILayer();
        }
        else if (_isShown)
        {
            _currentTarget = null;
            _isShown = false;
            Tweens.Kill(this, complete: true);
            // The body stays active until it has shrunk, otherwise the animation wouldn't be seen.
            shown.Transform.TweenScale(0, ScaleSeconds).WithId(this).OnComplete(() => shown.SceneObject.SetActive(false));
        }
    }

    /// <summary>Whether the current element is on the canvas for recordings.</summary>
    public bool RefreshTargetUILayer()
    {
        // Walks from the element up through its parents and compares names, so the canvas object
        // must keep exactly this name.
        for (var at = _currentTarget.OrNull()?.SceneObject; at.Exists(); at = at.Parent)
        {
            if (at.Name == RecordingLayer)
                return true;
        }
        return false;
    }

    private static void MoveArrow(SceneObject arrow, float x) =>
        arrow.Transform.LocalPosition = arrow.Transform.LocalPosition with { X = x };

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_isShown || !_tooltipBody.Exists())
            return;
        // An element can be destroyed or deactivated without having withdrawn its request.
        if (!_currentTarget.Exists() || !_currentTarget.SceneObject.Active)
        {
            Dbg.Log("Tooltip active for an invalid object :O");
            // The current element must leave the list, or RefreshCurrentTarget would choose it
            // again. The refresh then shows the next candidate or closes the tooltip.
            _targetCandidates.RemoveAll(target => !target.Exists() || target == _currentTarget);
            RefreshCurrentTarget();
            return;
        }
        // Repeated in each frame, so the tooltip follows an element that moves.
        Place();
    }

    /// <summary>
    /// Needs a current target and a loaded body. Both callers make sure of that.
    /// </summary>
    private void Place()
    {
        var target = _currentTarget!.Target;
        if (!target.Exists())
        {
            Dbg.Log("Target is NULL for currentTarget");
            return;
        }
        ReadCorners(target);
        var (low, high) = (_targetCorners[0], _targetCorners[2]);
        float offset = _baseOffset + _currentTarget.AdditionalOffset;
        // Chooses the middle of the element's edge, the tooltip's edge that goes there, and the
        // direction of the gap. For Top, with corners (100, 50) and (300, 90), the point is (200,
        // 90) and the pivot is the middle of the tooltip's lower edge.
        var (point, pivot, away) = _currentTarget.Side switch
        {
            Side.Top => (new Vector3((low.X + high.X) / 2, high.Y, 0), new Vector2(0.5f, 0), new Vector3(0, offset, 0)),
            Side.Bottom => (new Vector3((low.X + high.X) / 2, low.Y, 0), new Vector2(0.5f, 1), new Vector3(0, -offset, 0)),
            Side.Left => (new Vector3(low.X, (low.Y + high.Y) / 2, 0), new Vector2(1, 0.5f), new Vector3(-offset, 0, 0)),
            _ => (new Vector3(high.X, (low.Y + high.Y) / 2, 0), new Vector2(0, 0.5f), new Vector3(offset, 0, 0)),
        };
        _tooltipBody!.body.Pivot = pivot;
        // The gap is added after the conversion, so it is measured in the interface's local units
        // and not in world units.
        _tooltipBody.body.LocalPosition = (InverseTransformPoint(point) + away) with { Z = 0 };
        // An arrow points back at the element, so a tooltip below it shows the arrow that points
        // up.
        _tooltipBody.arrowUp.SetActive(_currentTarget.Side == Side.Bottom);
        _tooltipBody.arrowDown.SetActive(_currentTarget.Side == Side.Top);
        _tooltipBody.arrowLeft.SetActive(_currentTarget.Side == Side.Right);
        _tooltipBody.arrowRight.SetActive(_currentTarget.Side == Side.Left);
        ClampPosition();
    }

    /// <summary>
    /// Reads the corners of the element. If another camera draws it, they are converted for the interface's camera by way of
    /// their position on the screen.
    /// </summary>
    private void ReadCorners(Rect target)
    {
        target.GetCorners(_targetCorners);
        var camera = target.SceneObject.GetInParents<Canvas>().OrNull()?.Outermost.Camera;
        var own = UI_CanvasRoot.instance.OrNull()?.UICamera;
        // Without two different cameras there is nothing to convert, and the corners stay as they
        // were read.
        if (!camera.Exists() || !own.Exists() || camera == own)
            return;
        for (int i = 0; i < _targetCorners.Length; i++)
            _targetCorners[i] = own.ScreenToWorld(camera.WorldToScreen(_targetCorners[i]));
    }

    public Vector3 InverseTransformPoint(Vector3 worldPoint) =>
        (_isOnRecordingLayer && _recordingCanvas.Exists() ? _recordingCanvas : _tooltipBounds).ToLocal(worldPoint);

    /// <summary>Moves the tooltip back into the allowed area. The arrow keeps pointing at the element.</summary>
    public void ClampPosition()
    {
        var body = _tooltipBody!.body;
        body.GetCorners(_bodyCorners);
        _tooltipBounds.GetCorners(_boundsCorners);
        var shift = Vector3.Zero;
        // If the tooltip sticks out on both sides, the left edge is brought into the area and the
        // right one may stay outside. In the vertical check below, the top edge has this priority.
        if (_bodyCorners[0].X <= _boundsCorners[0].X)
            shift.X = _boundsCorners[0].X - _bodyCorners[0].X;
        else if (_bodyCorners[2].X >= _boundsCorners[2].X)
            shift.X = _boundsCorners[2].X - _bodyCorners[2].X;
        if (_bodyCorners[2].Y >= _boundsCorners[2].Y)
            shift.Y = _boundsCorners[2].Y - _bodyCorners[2].Y;
        else if (_bodyCorners[0].Y <= _boundsCorners[0].Y)
            shift.Y = _boundsCorners[0].Y - _bodyCorners[0].Y;
        float arrow = 0;
        if (shift != Vector3.Zero)
        {
            body.Position += shift;
            // Moves the arrow back by as much as the body was shifted. With an area from 0 to 1000
            // and a body from 950 to 1050, the shift is -50 and the arrow goes to 50 at a scale of
            // 1, or to 100 at 0.5. The lower limit prevents a division by zero.
            arrow = -shift.X / Math.Max(_tooltipBounds.WorldScale.X, 1e-4f);
        }
        // Also runs without a shift, because an arrow moved by an earlier placement has to return
        // to 0.
        MoveArrow(_tooltipBody.arrowUp, arrow);
        MoveArrow(_tooltipBody.arrowDown, arrow);
    }
}
