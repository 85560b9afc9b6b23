/// <summary>
/// The element of a window behind which a stage shows its subject. Players turn the subject by dragging over the element, zoom with
/// the wheel or two fingers, and move the view by dragging with the middle button.
/// </summary>
public class UI_StageSubjectPositioner : BehaviourBase, IScroll, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IPointerDown, IPointerUp, IPointerExit
{
    private const float GlideSeconds = 0.25f;

    /// <summary>The speeds of zooming are meant for frames of this length. Longer frames must not zoom further.</summary>
    private const float FrameSeconds = 1 / 60f;

    /// <summary>The element's position while the subject has the whole window.</summary>
    [Authored] private Vector2 _centeredPosition;
    [Authored] private Vector2 _defaultRotation = new(0, 225);
    [Authored] private float _defaultZoom = 0.5f;

    /// <summary>
    /// The width in points that the stage's picture needs. If the element is narrower, the camera shows more, so that nothing is cut off.
    /// Zero for stages that fit everywhere.
    /// </summary>
    [Authored] private float _fullWidth;

    /// <summary>Turns the subject. It stands on another object, and gets the drags from here.</summary>
    [Authored] private UI_SpinWithMouse _spinWithMouse;

    /// <summary>The distance in points that a drag over the whole height of the screen moves the subject.</summary>
    [Authored] private float _panSensitivity = 20;
    [Authored] private float _scrollSpeed = 10;
    [Authored] private float _pinchSpeed = 1;

    /// <summary>The longest way in points that the subject can be moved, for each field of view of the camera.</summary>
    [Authored] private Curve? _panClampCurve;

    private readonly List<PointerEvent> _activeTouches = [];
    private Camera? _uiCamera;
    private Vector2 _offset;
    private Vector2 _defaultPos;
    private float _normalizedZoom = 0.5f;
    private bool _zoomEnabled = true, _spinEnabled = true, _panEnabled = true;
    private bool _isPressed;
    private int _pressFrame = -1;

    public UI_Stage? Stage { get; private set; }
    public bool IsMultitouching => _activeTouches.Count > 1;

    /// <summary>Whether the pointer was pressed here and is still down.</summary>
    public bool ContainsPointer => _isPressed || _pressFrame == Clock.FrameCount;

    /// <summary>
    /// A new level ends all stages. The server can take players elsewhere at any time, for example when the home in which they are guests
    /// changes. The window closes while it can still save what they were doing. For new players, closing the window is what begins the level.
    /// </summary>
    protected override void OnStart() => this.Listen<Message>(CoreEventID.LevelLoading, _ =>
    {
        if (RoomManager.instance.OrNull() is not { IsFirstLevel: true })
            GetInParents<UI_Window>().OrNull()?.Close();
    });

    public virtual void Setup(Camera? inUICamera, UI_Stage inStage)
    {
        // When this is called again, the element may be moving between its positions.
        if (!Stage.Exists())
            (_defaultPos, _normalizedZoom) = (Rect.AnchoredPosition, _defaultZoom);
        (_uiCamera, Stage) = (inUICamera, inStage);
        UpdateVirtualCamera();
        _spinWithMouse.target = inStage.SpinTarget;
        _panEnabled = false;
    }

    protected override void OnUpdate()
    {
        if (IsMultitouching)
            ApplyTouches(_activeTouches[0], _activeTouches[1]);
        UpdateVirtualCamera();
    }

    /// <summary>Aims the stage's camera so that the subject appears at this element.</summary>
    public void UpdateVirtualCamera()
    {
        if (Stage.OrNull() is not { } stage)
            return;
        var setting = stage.ActiveCameraSetting;
        setting.VirtualCamera.ScreenPosition = GetComposerCoordinates();
        setting.UpdatZoomLevel(_normalizedZoom);
        FitWidth(setting.VirtualCamera);
        float longest = _panClampCurve?.Evaluate(setting.VirtualCamera.FieldOfView) ?? 0;
        if (_offset.Length() > longest)
            _offset = longest > 0 ? Vector2.Normalize(_offset) * longest : Vector2.Zero;
    }

    private void FitWidth(VirtualCamera camera)
    {
        float width = Rect.Size.X;
        if (width <= 0 || width >= _fullWidth)
            return;
        float height = MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)) * _fullWidth / width;
        camera.FieldOfView = float.RadiansToDegrees(MathF.Atan(height)) * 2;
    }

    /// <summary>The place of the subject on the screen, from (0, 0) at the upper left to (1, 1) at the lower right.</summary>
    public Vector2 GetComposerCoordinates()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Rect.GetCorners(corners);
        var center = (corners[0] + corners[2]) / 2 + new Vector3(_offset, 0);
        var share = _uiCamera.Exists()
            ? new Vector2(_uiCamera.WorldToViewport(center).X, _uiCamera.WorldToViewport(center).Y)
            : new Vector2(center.X / Screen.Width, center.Y / Screen.Height);
        return share with { Y = 1 - share.Y };
    }

    public void SetZoomEnabled(bool inEnabled)
    {
        _zoomEnabled = inEnabled;
        if (!inEnabled)
            Tweens.Run(_normalizedZoom, _defaultZoom, GlideSeconds, zoom => _normalizedZoom = zoom, this);
    }

    public void SetSpinEnabled(bool inEnabled, bool setRotationToDefault = false)
    {
        _spinEnabled = inEnabled;
        if (inEnabled)
            _spinWithMouse.target = Stage.OrNull()?.SpinTarget;
        else if (setRotationToDefault)
            _spinWithMouse.SetRotation(_defaultRotation, GlideSeconds);
    }

    /// <summary>Turns the subject back to its first position.</summary>
    public void TurnToDefault() => Turn(_defaultRotation);

    protected void Turn(Vector2 inRotation) => _spinWithMouse.SetRotation(inRotation, GlideSeconds);

    public void SetPanEnabled(bool inEnabled)
    {
        _panEnabled = inEnabled;
        var from = _offset;
        Tweens.Run(1, 0, GlideSeconds, share => _offset = from * share, this);
    }

    public void SetCentered(bool inCentered)
    {
        Tweens.Kill(Rect);
        Rect.TweenAnchoredPosition(inCentered ? _centeredPosition : _defaultPos, GlideSeconds);
    }

    public void OnScroll(PointerEvent pointer) => Zoom(pointer.Scroll.Y * _scrollSpeed);

    public void OnPinch(float inPinchDelta) => Zoom(inPinchDelta * _pinchSpeed);

    private void Zoom(float nearer)
    {
        if (_zoomEnabled)
            _normalizedZoom = Maths.Clamp01(_normalizedZoom - nearer * FrameSeconds);
    }

    public void OnTwoFingerDrag(Vector2 inDragDelta)
    {
        if (_panEnabled)
            _offset += inDragDelta * _panSensitivity;
    }

    private void ApplyTouches(PointerEvent first, PointerEvent second)
    {
        var (a, b) = (first.Position, second.Position);
        var (before, after) = (a - first.Delta - (b - second.Delta), a - b);
        OnPinch((after.Length() - before.Length()) / Screen.Height);
        OnTwoFingerDrag((first.Delta + second.Delta) / 2 / Screen.Height);
    }

    private bool CanSpinWith(PointerEvent pointer) => _spinEnabled && pointer.Button != PointerButton.Middle;

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (CanSpinWith(pointer))
            _spinWithMouse.OnInitializePotentialDrag(pointer);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (CanSpinWith(pointer))
            _spinWithMouse.OnBeginDrag(pointer);
        if (CorePlatformManager.IsMobilePlatform())
            _activeTouches.AddIfAbsent(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsMultitouching)
            return;
        if (CanSpinWith(pointer))
            _spinWithMouse.OnDrag(pointer);
        else if (pointer.Button == PointerButton.Middle)
            OnTwoFingerDrag(pointer.Delta / Screen.Height);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (CanSpinWith(pointer))
            _spinWithMouse.OnEndDrag(pointer);
        _activeTouches.Remove(pointer);
    }

    /// <summary>On slow machines, a click begins and ends within one frame.</summary>
    public void OnPointerDown(PointerEvent pointer) => (_isPressed, _pressFrame) = (true, Clock.FrameCount);

    public void OnPointerUp(PointerEvent pointer) => _isPressed = false;
    public void OnPointerExit(PointerEvent pointer) => _isPressed = false;
}
