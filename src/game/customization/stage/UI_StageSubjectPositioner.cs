/// <summary>
/// The place on a window where a stage shows its subject. Dragging over it turns the subject, the wheel or two fingers bring
/// it nearer, the middle button moves it.
/// </summary>
public class UI_StageSubjectPositioner : BehaviourBase, IScroll, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IPointerDown, IPointerUp, IPointerExit
{
    private const float GlideSeconds = 0.25f;

    /// <summary>Where this element goes while the subject has the window for itself.</summary>
    [Authored] private Vector2 _centeredPosition;
    [Authored] private Vector2 _defaultRotation = new(0, 225);
    [Authored] private float _defaultZoom = 0.5f;

    /// <summary>On an object of its own: this one tells it of drags.</summary>
    [Authored] private UI_SpinWithMouse _spinWithMouse;
    [Authored] private float _panSensitivity = 20;
    [Authored] private float _scrollSpeed = 10;
    [Authored] private float _pinchSpeed = 1;

    /// <summary>How far the subject can be moved, by the camera's field of view.</summary>
    [Authored] private Curve? _panClampCurve;

    /// <summary>
    /// Filled only on mobile platforms, in the order in which the fingers began to drag.
    /// </summary>
    private readonly List<PointerEvent> _activeTouches = [];
    private Camera? _uiCamera;
    /// <summary>
    /// Added to the centre of this element, so it is in the units of the element's corners.
    /// UpdateVirtualCamera limits its length.
    /// </summary>
    private Vector2 _offset;
    private Vector2 _defaultPos;
    /// <summary>
    /// From 0, nearest, to 1, farthest; Zoom clamps it to this range.
    /// </summary>
    private float _normalizedZoom = 0.5f;
    private bool _zoomEnabled = true, _spinEnabled = true, _panEnabled = true;

    public UI_Stage? Stage { get; private set; }
    public bool IsMultitouching => _activeTouches.Count > 1;

    /// <summary>The pointer was pressed here and is still down.</summary>
    public bool ContainsPointer { get; private set; }

    public virtual void Setup(Camera? inUICamera, UI_Stage inStage)
    {
        // Set up once more, it may be on its way.
        if (!Stage.Exists())
            (_defaultPos, _normalizedZoom) = (Rect.AnchoredPosition, _defaultZoom);
        (_uiCamera, Stage) = (inUICamera, inStage);
        UpdateVirtualCamera();
        _spinWithMouse.target = inStage.SpinTarget;
        // Panning stays off after each Setup until SetPanEnabled(true) is called.
        _panEnabled = false;
    }

    protected override void OnUpdate()
    {
        // Both fingers are handled together once a frame, before the camera is updated, so their
        // movement shows in the same frame. Fingers after the first two are ignored.
        if (IsMultitouching)
            FollowFingers(_activeTouches[0], _activeTouches[1]);
        UpdateVirtualCamera();
    }

    /// <summary>Brings the subject to where this element is.</summary>
    public void UpdateVirtualCamera()
    {
        if (Stage.OrNull() is not { } stage)
            return;
        var setting = stage.ActiveCameraSetting;
        setting.VirtualCamera.ScreenPosition = GetComposerCoordinates();
        setting.UpdatZoomLevel(_normalizedZoom);
        // Read after the zoom was set, because the limit depends on the new field of view. Without
        // a curve the limit is 0 and the subject cannot be moved.
        float longest = _panClampCurve?.Evaluate(setting.VirtualCamera.FieldOfView) ?? 0;
        // Keeps the direction and shortens the length: with a limit of 2.5, the offset (3, 4) of
        // length 5 becomes (1.5, 2). Normalize never gets a zero vector here, as the offset is
        // longer than a positive limit.
        if (_offset.Length() > longest)
            _offset = longest > 0 ? Vector2.Normalize(_offset) * longest : Vector2.Zero;
    }

    /// <summary>Shares of the picture, from its upper left corner.</summary>
    public Vector2 GetComposerCoordinates()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Rect.GetCorners(corners);
        var center = (corners[0] + corners[2]) / 2 + new Vector3(_offset, 0);
        // Without a camera the corners are taken as screen pixels and divided by the screen's
        // size.
        var share = _uiCamera.Exists()
            ? new Vector2(_uiCamera.WorldToViewport(center).X, _uiCamera.WorldToViewport(center).Y)
            : new Vector2(center.X / Screen.Width, center.Y / Screen.Height);
        // The share counts upwards from the bottom, the result downwards from the top. On a screen
        // 1080 high, a centre at 270 is 0.25 from the bottom and gives 0.75.
        return share with { Y = 1 - share.Y };
    }

    // --- What the player may do ---------------------------------------------------------------------------------

    public void SetZoomEnabled(bool inEnabled)
    {
        _zoomEnabled = inEnabled;
        // The glide writes the field directly, so it still works while Zoom is already locked for
        // the player. Switching zoom on changes nothing else.
        if (!inEnabled)
            Tweens.Run(_normalizedZoom, _defaultZoom, GlideSeconds, zoom => _normalizedZoom = zoom, this);
    }

    public void SetSpinEnabled(bool inEnabled, bool setRotationToDefault = false)
    {
        // Switching off leaves the target set, since SetRotation needs it for the turn to the
        // default. setRotationToDefault has no effect when spinning is switched on.
        _spinEnabled = inEnabled;
        if (inEnabled)
            _spinWithMouse.target = Stage.OrNull()?.SpinTarget;
        else if (setRotationToDefault)
            _spinWithMouse.SetRotation(_defaultRotation, GlideSeconds);
    }

    /// <summary>As the subject stood at first.</summary>
    public void TurnToDefault() => Turn(_defaultRotation);

    protected void Turn(Vector2 inRotation) => _spinWithMouse.SetRotation(inRotation, GlideSeconds);

    public void SetPanEnabled(bool inEnabled)
    {
        _panEnabled = inEnabled;
        var from = _offset;
        // Moves the subject back to the middle both when panning is switched on and when it is
        // switched off. Each step scales the offset from the start, so a share of 0.5 gives half
        // of it; scaling the current offset would compound the steps.
        Tweens.Run(1, 0, GlideSeconds, share => _offset = from * share, this);
    }

    public void SetCentered(bool inCentered)
    {
        // Stops a glide that is still running, or two of them would pull this element to different
        // places.
        Tweens.Kill(Rect);
        Rect.TweenAnchoredPosition(inCentered ? _centeredPosition : _defaultPos, GlideSeconds);
    }

    // --- Pointer ------------------------------------------------------------------------------------------------

    public void OnScroll(PointerEvent pointer) => Zoom(pointer.Scroll.Y * _scrollSpeed);

    public void OnPinch(float inPinchDelta) => Zoom(inPinchDelta * _pinchSpeed);

    private void Zoom(float nearer)
    {
        // A positive value lowers the zoom towards 0, which is nearest. With a scroll of 1, the
        // speed 10 and a frame of 0.02 seconds, 0.5 becomes 0.3.
        if (_zoomEnabled)
            _normalizedZoom = Maths.Clamp01(_normalizedZoom - nearer * Clock.DeltaTime);
    }

    public void OnTwoFingerDrag(Vector2 inDragDelta)
    {
        // This lock covers two fingers and the middle button alike, since both end here.
        if (_panEnabled)
            _offset += inDragDelta * _panSensitivity;
    }

    private void FollowFingers(PointerEvent first, PointerEvent second)
    {
        var (a, b) = (first.Position, second.Position);
        // A position minus its delta is where the finger was before, so these are the old and new
        // vectors between the fingers. If their distance grows from 146 to 200 pixels on a screen
        // 1080 high, the pinch is 54 / 1080 = 0.05, which brings the subject nearer.
        var (before, after) = (a - first.Delta - (b - second.Delta), a - b);
        OnPinch((after.Length() - before.Length()) / Screen.Height);
        // The mean of both movements: fingers that move apart equally cancel out, so a pure pinch
        // does not pan.
        OnTwoFingerDrag((first.Delta + second.Delta) / 2 / Screen.Height);
    }

    /// <summary>
    /// The middle button is kept for panning. Other buttons pass, and _spinWithMouse then reacts
    /// only to its own inputButton.
    /// </summary>
    private bool Spins(PointerEvent pointer) => _spinEnabled && pointer.Button != PointerButton.Middle;

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (Spins(pointer))
            _spinWithMouse.OnInitializePotentialDrag(pointer);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (Spins(pointer))
            _spinWithMouse.OnBeginDrag(pointer);
        // A finger counts once its drag begins, so one that only rests on the screen does not make
        // this multitouch.
        if (CorePlatformManager.IsMobilePlatform())
            _activeTouches.AddIfAbsent(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        // With two fingers down, OnUpdate pans and zooms instead; without this return each finger
        // would also turn the subject.
        if (IsMultitouching)
            return;
        if (Spins(pointer))
            _spinWithMouse.OnDrag(pointer);
        else if (pointer.Button == PointerButton.Middle)
            OnTwoFingerDrag(pointer.Delta / Screen.Height);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (Spins(pointer))
            _spinWithMouse.OnEndDrag(pointer);
        // Done whatever the button or platform; removing an unknown pointer does nothing. When one
        // of two fingers lifts, the count falls to 1 and the other can spin again.
        _activeTouches.Remove(pointer);
    }

    public void OnPointerDown(PointerEvent pointer) => ContainsPointer = true;
    public void OnPointerUp(PointerEvent pointer) => ContainsPointer = false;
    /// <summary>
    /// Leaving ends the press for this flag even if the button is still held, and coming back does
    /// not restore it; only a new press does.
    /// </summary>
    public void OnPointerExit(PointerEvent pointer) => ContainsPointer = false;
}
