using ECursorMode = SanctuaryController.ECursorMode;

// Decorating with the mouse. The left button selects and moves objects, the right one turns them. Beside objects, the buttons move
// and turn the camera.
public partial class SanctuaryController
{
    /// <summary>Longer presses on an object move or turn it, shorter ones only select it.</summary>
    private const float HoldTime = 0.15f;

    /// <summary>How many frames a quickly dropped object moves. Where it doesn't fit, it needs some to get as near as possible.</summary>
    private const int QuickDropFrames = 5;

    // Presses count only if they begin outside of the interface.
    private bool _leftMouseButtonDown, _leftMouseButton, _leftMouseButtonUp, _LMBWasDown;
    private bool _rightMouseButtonDown, _rightMouseButton, _rightMouseButtonUp, _RMBWasDown;

    private Vector3 _leftMousePosition, _leftMouseDelta;
    private Vector3 _rightMousePosition, _rightMouseDelta;

    /// <summary>Whether the press was on an object.</summary>
    private bool _selectedObjectMove, _selectedObjectRotate;

    /// <summary>The last object that the player has dragged out of the list.</summary>
    private SanctuaryObjectBase? _draggedOut;

    /// <summary>For how many more frames a quickly dropped object moves to the place where the player dropped it.</summary>
    private int _quickDropFrames;

    /// <summary>Where the left button was first released after an object was dragged out of the list.</summary>
    private Vector2? _releasedAt;

    /// <summary>Where the player has dropped a new object that wasn't ready then. Set only while the object moves there.</summary>
    private Vector2? _droppedAt;

    private bool? _wasInterior;
    private SanctuaryCursors? _cursors;

    /// <summary>Seconds since the press on the selected object; -1 right after a press.</summary>
    [Runtime] public float leftMouseButtonHoldTimer = -1, rightMouseButtonHoldTimer = -1;

    /// <summary>Whether the selected object moves or turns in this frame.</summary>
    [Runtime] public bool moveObject, rotateObject;

    [Runtime] public bool wasMoveObject, wasRotateObject;

    public static float deltaTime { get; private set; }

    public float holdTime => HoldTime;

    private static Vector3 MousePoint => new(Mouse.Position, 0);

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!layoutData.Exists())
            return;
        deltaTime = Clock.DeltaTime;
        SampleButtons();
        UpdateParents();
        UpdateState();
        UI_ActorBubble.actorBubblesEnabled = currentState == EState.None;
        UpdateHighlight();
        ShowBuildGrounds(currentState == EState.Edit && !isInterior);
        CreateAudio();
        if (_wasInterior == isInterior)
            return;
        _wasInterior = isInterior;
        CoreMessageManager.SendMessage(new SanctuaryInteriorExteriorChange(isInterior));
    }

    public void AddCursors() => _cursors = new SanctuaryCursors(SceneObject);
    public void SetCursor(ECursorMode inMode) => _cursors?.Show(inMode);

    /// <summary>Reads the buttons so that never both count as held: a press of one ends that of the other.</summary>
    private void SampleButtons()
    {
        bool isTouchingUI = TamselInputManager.instance.OrFail().IsTouchingUI;
        bool rightWasPressed = _rightMouseButtonDown;
        if (Mouse.WasReleased(MouseButton.Left))
            _releasedAt ??= Mouse.Position;
        _leftMouseButtonDown = !isTouchingUI && !rightWasPressed && Mouse.WasPressed(MouseButton.Left);
        _leftMouseButtonUp = _LMBWasDown && (rightWasPressed || Mouse.WasReleased(MouseButton.Left));
        _leftMouseButton = _LMBWasDown && !rightWasPressed && Mouse.IsHeld(MouseButton.Left);
        _LMBWasDown = _leftMouseButtonDown || _LMBWasDown && !_leftMouseButtonUp;
        _rightMouseButtonDown = !_leftMouseButtonDown && !isTouchingUI && Mouse.WasPressed(MouseButton.Right);
        _rightMouseButtonUp = _RMBWasDown && (_leftMouseButtonDown || Mouse.WasReleased(MouseButton.Right));
        _rightMouseButton = _RMBWasDown && !_leftMouseButtonDown && Mouse.IsHeld(MouseButton.Right);
        _RMBWasDown = _rightMouseButtonDown || _RMBWasDown && !_rightMouseButtonUp;
    }

    public void UpdateActions()
    {
        if (_leftMouseButtonDown || _rightMouseButtonDown)
            leftMouseButtonHoldTimer = rightMouseButtonHoldTimer = -1;
        Follow(_leftMouseButtonDown, _leftMouseButton, _leftMouseButtonUp,
            ref _leftMousePosition, ref _leftMouseDelta, ref _selectedObjectMove, ref leftMouseButtonHoldTimer);
        Follow(_rightMouseButtonDown, _rightMouseButton, _rightMouseButtonUp,
            ref _rightMousePosition, ref _rightMouseDelta, ref _selectedObjectRotate, ref rightMouseButtonHoldTimer);
        bool isDragged = _selectedObjectMove && leftMouseButtonHoldTimer > HoldTime && Clock.Time >= _growsUntil;
        if (isDragged)
            _quickDropFrames = 0;
        moveObject = isDragged || FollowsQuickDrop();
        rotateObject = _selectedObjectRotate && rightMouseButtonHoldTimer > HoldTime;
        SetCursor(_leftMouseButton ? moveObject ? ECursorMode.OBJECTMOVE : ECursorMode.CAMERAMOVE
            : _rightMouseButton ? rotateObject ? ECursorMode.OBJECTROTATE : ECursorMode.CAMERAROTATE
            : ECursorMode.NONE);
        ChangeSelected();
        if (leftMouseButtonHoldTimer <= 0 && rightMouseButtonHoldTimer <= 0)
            MoveCamera();
    }

    private void Follow(bool isPressed, bool isHeld, bool isReleased, ref Vector3 position, ref Vector3 delta, ref bool isOnObject, ref float timer)
    {
        if (isPressed)
        {
            (delta, position) = (Vector3.Zero, MousePoint);
            isOnObject = currentSanctuaryObject.Exists();
        }
        else if (isHeld)
        {
            (delta, position) = (position - MousePoint, MousePoint);
            if (isOnObject)
                timer = MathF.Max(timer, 0) + deltaTime;
        }
        if (isReleased)
            (delta, isOnObject) = (Vector3.Zero, false);
    }

    private void ChangeSelected()
    {
        var selected = currentSanctuaryObject;
        if (moveObject)
        {
            var target = GetActiveHit();
            CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(selected, 0, target, lastSurface,
                inMove: true, inRotate: false, inActiveObject: true, inUpdateToLastGood: false));
            SlideTowards(target);
        }
        if (rotateObject)
        {
            CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(selected, _rightMouseDelta.X, null, selected.OrNull()?.onSurface,
                inMove: false, inRotate: true, inActiveObject: true, inUpdateToLastGood: false));
        }
        if (moveObject == wasMoveObject && rotateObject == wasRotateObject)
            return;
        if (wasMoveObject || wasRotateObject)
            Drop(selected);
        (wasMoveObject, wasRotateObject) = (moveObject, rotateObject);
    }

    /// <summary>Ends a move or turn.</summary>
    private void Drop(SanctuaryObjectBase? moved)
    {
        CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(moved, 0, null, null,
            inMove: false, inRotate: false, inActiveObject: true, inUpdateToLastGood: true));
        if (wasMoveObject)
            Settle(moved);
    }

    private void MoveCamera()
    {
        if (_leftMouseButtonDown)
            CoreMessageManager.SendMessage(new SanctuaryInitialPositionMessage(_leftMousePosition));
        if (_leftMouseButtonDown || _leftMouseButton || _leftMouseButtonUp)
            CoreMessageManager.SendMessage(new SanctuaryPositionMessage(_leftMousePosition, _leftMouseDelta));
        if (_rightMouseButtonDown)
            CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(_rightMousePosition));
        if (_rightMouseButtonDown || _rightMouseButton || _rightMouseButtonUp)
            CoreMessageManager.SendMessage(new SanctuaryRotationMessage(_rightMousePosition, _rightMouseDelta));
    }

    /// <summary>
    /// Players can drop a new object before its model has loaded and grown. Such an object goes to the place where they dropped it as soon as
    /// it can move.
    /// </summary>
    private bool FollowsQuickDrop()
    {
        _droppedAt = null;
        if (_quickDropFrames == 0 || Mouse.IsHeld(MouseButton.Left) || Clock.Time < _growsUntil)
            return false;
        // A thing that the player drops on the list, to the left of the view of the room, stays in the middle of the room.
        var place = _releasedAt ?? Mouse.Position;
        bool isInPicture = ReferenceEquals(_draggedOut, currentSanctuaryObject)
            && cachedCamera.OrNull()?.ScreenToViewport(new Vector3(place, 0)).X > 0;
        _quickDropFrames = isInPicture ? _quickDropFrames - 1 : 0;
        if (!isInPicture)
            return false;
        _droppedAt = place;
        UpdateSanctuarySurfaces();
        UpdateActiveSanctuaryObject();
        return true;
    }

    /// <summary>Lets the player go on dragging an object that was just dragged out of the list.</summary>
    private void TakeOverDrag()
    {
        (_draggedOut, _quickDropFrames) = (currentSanctuaryObject, QuickDropFrames);
        if (!Mouse.IsHeld(MouseButton.Left))
            return;
        (_LMBWasDown, _selectedObjectMove) = (true, true);
        leftMouseButtonHoldTimer = 0;
        _grabOffset = Vector2.Zero;
        _leftMousePosition = MousePoint;
    }

    public void Decorate(bool inDecorate) => SetState(inDecorate ? EState.Edit : EState.None);

    /// <summary>Ends decorating, and saves.</summary>
    public void OnCloseDecorateWindow()
    {
        SetState(EState.None);
        SetCursor(ECursorMode.NONE);
        UpdateState();
    }

    /// <summary>Creates the music of the garden and of the house.</summary>
    private void CreateAudio()
    {
        Create(layoutData!.exteriorAudio, _exteriorMusicObjects, plays: true);
        Create(layoutData!.interiorAudio, _interiorMusicObjects, plays: false);

        void Create(TamselAudioInfo[] music, List<SanctuaryAudio> into, bool plays)
        {
            if (into.Count > 0)
                return;
            foreach (var info in music)
            {
                if (SanctuaryAudio.Create(SceneObject, info, plays).OrNull() is { } made)
                    into.Add(made);
            }
        }
    }
}
