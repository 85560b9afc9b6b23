/// <summary>A window with the map of the whole level.</summary>
public class UI_Window_ExpandedMinimap : UI_Window, IBeginDrag, IDrag, IEndDrag, IScroll
{
    private const float ZoomPerNotch = 0.1f;

    [Authored] private Rect _mapPanel;
    [Authored] private Rect _mapContainer;
    [Authored] private Rect _elementContainer;
    [Authored] private KxTextLabel _levelName;
    [Authored] private KxTextLabel _time;

    /// <summary>The part that players can move and zoom.</summary>
    [Authored] private Rect _draggable;
    [Authored] private float _minZoom = 1;
    [Authored] private float _maxZoom = 10;
    [Authored] private float _currentZoom = 1;
    [Authored] private float _zoomSensitivity = 1;
    [Authored] private float _zoomDeacceleration = 1;
    [Authored] private float _pinchZoomSensitivity = 1;

    /// <summary>Notices two fingers that move apart on the map.</summary>
    [Authored] private UI_PinchPanel? _pinchPanel;

    /// <summary>How far players can move the map from the middle, before they zoom.</summary>
    [Authored] private float _panRange = 300;

    private readonly MapPictures _pictures = new();
    private GameSteps _steps;

    /// <summary>How much the map still zooms in each step.</summary>
    private float _velocity;

    /// <summary>The middle of the map's last zoom. It goes on for a moment after a pinch, when there may be no pointer.</summary>
    private Vector2 _zoomCentre;
    private bool _hadFocus;

    public static UI_Window_ExpandedMinimap? instance { get; private set; }

    public Rect MapPanel => _mapPanel;
    public Rect MapContainer => _mapContainer;
    public Rect ElementContainer => _elementContainer;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_ExpandedMinimap>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_ExpandedMinimap>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ExpandedMinimap>();

    protected override void MStart()
    {
        base.MStart();
        // A player whose mark is on the map can be written to. The chat would hide the map, or lie behind it if it was open already.
        this.Listen<WindowOpenedMessage>(_ => Close(), nameof(UI_Window_Chat));
        this.Listen<ConversationShownMessage>(_ => Close());
        _pinchPanel.OrNull()?.OnPinchPos += OnPinchPos;
    }

    public override void OnOpen()
    {
        // The marks move into this window when the message about its opening is sent.
        instance = this;
        base.OnOpen();
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(true, true));
        TamselInputManager.instance.OrFail().RegisterAction(InputMapConsts.CloseMap, BackButtonPressed);
        _pictures.Spawn(_mapContainer);
        OnLateUpdate();
    }

    /// <summary>
    /// Selects nothing at first, because the hint of a selected mark can hide the player's own mark. An arrow key then begins there.
    /// </summary>
    public override void OnReceiveFocus()
    {
        if (_hadFocus)
            base.OnReceiveFocus();
        _hadFocus = true;
        _selectOnFocus = _elementContainer.GetAllInChildren<UI_MinimapBlip>().Find(static mark => mark.IsPlayer).OrNull()?.SceneObject;
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(false, true));
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.CloseMap, BackButtonPressed);
    }

    /// <summary>Shows all lands instead. The player can travel from there.</summary>
    [Callable]
    public void BtnClicked_OpenQuickTravel()
    {
        CloseWindow();
        UI_Window_QuickTravel.OpenWindow();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected override void OnLateUpdate()
    {
        if (MinimapManager.instance.OrNull() is not { } maps)
            return;
        _levelName.Text = maps.sceneName;
        _time.Text = maps.currentTime;
        _pictures.ShowFloor();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // Steps make a turn of the wheel zoom as far on fast screens as on slow machines.
        _steps.AddFrame();
        while (_steps.Next())
        {
            _velocity = Maths.MoveTowards(_velocity, 0, _zoomDeacceleration * GameSteps.Seconds);
            Zoom(_velocity, _zoomCentre);
        }
    }

    /// <summary>Over the map, the wheel zooms the map. The camera ignores it there.</summary>
    public void OnScroll(PointerEvent pointer) => BeginZoom(pointer.Scroll.Y * ZoomPerNotch * _zoomSensitivity, pointer.Position);

    public void OnPinchPos(float inPinchDelta, Vector2 inScreenPosition)
    {
        if (inPinchDelta != 0)
            BeginZoom(_pinchZoomSensitivity * inPinchDelta, inScreenPosition);
    }

    private void BeginZoom(float velocity, Vector2 focus)
    {
        (_velocity, _zoomCentre) = (velocity, focus);
        Zoom(velocity, focus);
    }

    /// <summary>Zooms around a point on the screen.</summary>
    public void Zoom(float delta, Vector2 focus)
    {
        if (delta == 0)
            return;
        var camera = UI_CanvasRoot.instance.OrNull()?.UICamera;
        _currentZoom = Math.Clamp(_currentZoom + delta, _minZoom, _maxZoom);
        bool isOver = _draggable.PointAt(focus, camera, out var before);
        _draggable.LocalScale = new Vector3(_currentZoom);
        if (isOver && _draggable.PointAt(focus, camera, out var after))
            Shift((after - before) * _currentZoom);
        else
            Shift(default);
    }

    /// <summary>Zooming needs two fingers. Once one drags the map, this window gets its events, and passes them on to the panel that zooms.</summary>
    public void OnBeginDrag(PointerEvent pointer) => _pinchPanel.OrNull()?.OnPointerDown(pointer);

    public void OnEndDrag(PointerEvent pointer) => _pinchPanel.OrNull()?.OnPointerUp(pointer);

    /// <summary>Moves the map with the pointer.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        if (_pinchPanel.OrNull() is { IsMultitouching: true })
            return;
        var camera = UI_CanvasRoot.instance.OrNull()?.UICamera;
        if (!_mapPanel.PointAt(pointer.Position, camera, out var now) || !_mapPanel.PointAt(pointer.Position - pointer.Delta, camera, out var before))
            return;
        Shift(now - before);
    }

    /// <summary>Moves the map. A part of it always stays in sight.</summary>
    private void Shift(Vector2 by)
    {
        var place = _draggable.LocalPosition + new Vector3(by, 0);
        float most = _panRange * _currentZoom;
        _draggable.LocalPosition = new Vector3(Math.Clamp(place.X, -most, most), Math.Clamp(place.Y, -most, most), 0);
    }
}
