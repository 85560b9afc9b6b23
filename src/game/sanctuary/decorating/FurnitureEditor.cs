using ECursorMode = SanctuaryController.ECursorMode;

/// <summary>
/// Lets the owner decorate with the mouse: a press selects a piece of furniture, the left button moves it, and the right one turns it. Beside
/// furniture, the buttons move and turn the camera. All it needs of the home are surfaces and furniture that the camera can see.
/// </summary>
public sealed class FurnitureEditor
{
    private const float SettleSeconds = 0.2f;

    /// <summary>A piece that is being turned isn't heard again within this many seconds.</summary>
    private const double TurnSoundPause = 0.08;

    private readonly SceneObject _home;
    private readonly DecoratingButton _left = new(MouseButton.Left), _right = new(MouseButton.Right);
    private readonly FurnitureMover _mover = new();
    private readonly SelectionMark _mark;
    private SanctuaryCursors? _cursors;

    private SanctuaryObjectBase? _selected;
    private double _lastTurnSound = double.NegativeInfinity;

    /// <summary>From the mouse to the foot of the piece that it drags. Without it, furniture would jump when it is picked up.</summary>
    private Vector2 _grabOffset;

    /// <param name="owner">The marks and cursors belong to its object. The editor ends with it.</param>
    public FurnitureEditor(Component owner)
    {
        _home = owner.SceneObject;
        _mark = new SelectionMark(_home);
        owner.Listen<SanctuaryObjectUpdateMessage>(Change);
    }

    /// <summary>A piece was dropped where it doesn't fit. It has come as near as it could slide.</summary>
    public event Action<SanctuaryObjectBase, CastHit>? DoesNotFit;

    public FurnitureFinder Finder { get; } = new();

    /// <summary>The sounds, the mark and the reach of the pointer. Until they are known, nothing can be selected.</summary>
    public SanctuaryLayoutData? Layout
    {
        get => field.OrNull();
        set
        {
            field = value;
            Finder.Reach = value.OrNull()?.rayDistance ?? 0;
        }
    }

    public SanctuaryObjectBase? Selected
    {
        get => _selected.OrNull();
        set => Select(value.OrNull());
    }

    /// <summary>Whether the selected piece moves in this frame.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>Whether the selected piece turns in this frame.</summary>
    public bool IsTurning { get; private set; }

    /// <summary>Whether the piece moved or turned in the frame before.</summary>
    public bool WasMoving { get; private set; }

    /// <inheritdoc cref="WasMoving"/>
    public bool WasTurning { get; private set; }

    /// <inheritdoc cref="FurnitureMover.WantedFit"/>
    public SanctuaryFit WantedFit => _mover.WantedFit;

    /// <inheritdoc cref="FurnitureMover.Obstacle"/>
    public SanctuaryObjectBase? Obstacle => _mover.Obstacle;

    public float LeftHoldTimer => _left.HoldTimer;
    public float RightHoldTimer => _right.HoldTimer;

    /// <summary>The piece under the pointer, if it isn't the selected one.</summary>
    public SanctuaryObjectBase? Pointed { get; private set; }
    public CastHit? PointedHit { get; private set; }

    /// <summary>The surface under the pointer.</summary>
    public SanctuarySurface? Surface { get; private set; }

    /// <summary>Where the pointer meets that surface, or the land beside it. Null if it meets nothing.</summary>
    public CastHit? SurfaceHit { get; private set; }

    /// <summary>The last surface that was under the pointer.</summary>
    public SanctuarySurface? LastSurface { get; private set; }

    /// <summary>Where the pointer came onto that surface.</summary>
    public CastHit? LastSurfaceHit { get; private set; }

    /// <summary>The point of the window at which things are looked for.</summary>
    private Vector2 PointedAt => _left.Pressed.Exists() ? _left.Place + _grabOffset : Mouse.Position;

    /// <summary>Reads the mouse. Call this in each frame, before the other methods.</summary>
    public void ReadButtons()
    {
        // On slow frames, the mouse can leave the interface in the frame in which it presses something there.
        bool isTouchingUI = Pointers.WasInterfacePressed || TamselInputManager.instance.OrFail().IsTouchingUI;
        _left.Read(isTouchingUI, isInterrupted: _right.IsPressed);
        _right.Read(isTouchingUI, isInterrupted: _left.IsPressed);
    }

    /// <summary>Does what the mouse asks for. Call this in each frame while the owner decorates.</summary>
    public void Update()
    {
        FindSurface();
        SelectPressed();
        FindPointed();
        Act();
    }

    public void FindSurface()
    {
        Surface = Finder.FindSurface(PointedAt, forPicture: Selected.OrNull() is { isWallObject: true }, out var hit);
        SurfaceHit = hit;
        if (Surface.Exists() && !ReferenceEquals(Surface, LastSurface))
            (LastSurface, LastSurfaceHit) = (Surface, hit);
    }

    /// <summary>
    /// Selects the furniture that was pressed, or nothing. The selected piece may be small or have gaps, so it stays selected if only the floor or a
    /// carpet is behind the pointer.
    /// </summary>
    public void SelectPressed()
    {
        if (!_left.IsPressed && !_right.IsPressed)
            return;
        var place = _left.IsPressed ? _left.Place : _right.Place;
        var found = Finder.FindFurniture(place, null, out _).OrNull();
        if ((!found.Exists() || found.isCarpet) && Selected.OrNull() is { } old && Finder.IsAround(old, place))
            found = old;
        Selected = found;
        if (Selected.OrNull() is { } pressed && Finder.Camera.OrNull()?.WorldToScreen(pressed.Transform.Position) is { } foot)
            _grabOffset = new Vector2(foot.X, foot.Y) - place;
    }

    public void FindPointed()
    {
        Pointed = Finder.FindFurniture(PointedAt, Selected, out var hit);
        PointedHit = hit;
    }

    public void Act()
    {
        if (_left.IsPressed || _right.IsPressed)
        {
            _left.ResetTimer();
            _right.ResetTimer();
        }
        // On slow frames, the pointer moves far in the frame in which the owner lets go.
        if (IsMoving && _left.IsReleased && DragsInView)
            DropAt(PointedAt, Selected!);
        _left.Follow(Selected);
        _right.Follow(Selected);
        IsMoving = DragsInView;
        IsTurning = Drags(_right);
        ShowCursor(_left.IsHeld ? Drags(_left) ? ECursorMode.OBJECTMOVE : ECursorMode.CAMERAMOVE
            : _right.IsHeld ? IsTurning ? ECursorMode.OBJECTROTATE : ECursorMode.CAMERAROTATE
            : ECursorMode.NONE);
        ChangeSelected();
        if (_left.HoldTimer <= 0 && _right.HoldTimer <= 0)
            MoveCamera();
    }

    /// <summary>Whether a button holds the selected piece. Another one may have been selected since the press.</summary>
    private bool Drags(DecoratingButton button) => button.IsLong && button.Pressed.OrNull() is { } pressed && ReferenceEquals(pressed, Selected);

    /// <summary>What is dragged over the list or out of the window stays in the view.</summary>
    private bool DragsInView => Drags(_left) && IsInView(_left.Place);

    private bool IsInView(Vector2 point) =>
        Finder.Camera.OrNull()?.ScreenToViewport(new Vector3(point, 0)) is { X: > 0 and < 1, Y: > 0 and < 1 };

    private void ChangeSelected()
    {
        var selected = Selected;
        if (IsMoving)
            Move(selected);
        if (IsTurning)
        {
            CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(selected, _right.Delta.X, null, selected.OrNull()?.onSurface,
                inMove: false, inRotate: true, inActiveObject: true, inUpdateToLastGood: false));
        }
        if (IsMoving == WasMoving && IsTurning == WasTurning)
            return;
        if (WasMoving || WasTurning)
            PutDown(selected);
        (WasMoving, WasTurning) = (IsMoving, IsTurning);
    }

    private void Move(SanctuaryObjectBase? selected)
    {
        var target = FindTarget();
        CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(selected, 0, target, SurfaceOf(selected, LastSurface),
            inMove: true, inRotate: false, inActiveObject: true, inUpdateToLastGood: false));
        if (!selected.Exists() || target is not { } wanted)
            return;
        _mover.SlideTowards(selected, wanted);
        _mark.ShowFit(WantedFit == SanctuaryFit.Fits);
    }

    /// <summary>Ends a move or turn. After a move, a small bounce shows that the piece stands.</summary>
    private void PutDown(SanctuaryObjectBase? moved)
    {
        CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(moved, 0, null, null,
            inMove: false, inRotate: false, inActiveObject: true, inUpdateToLastGood: true));
        if (!WasMoving || moved.OrNull()?.model.OrNull() is not { Transform: var model })
        {
            moved.OrNull()?.Settle();
            return;
        }
        Tweens.Kill(model, complete: true);
        model.PunchScale(model.LocalScale * 0.05f, SettleSeconds, vibrato: 2).OnComplete(() => moved.OrNull()?.Settle());
    }

    private void MoveCamera()
    {
        if (_left.IsPressed)
            CoreMessageManager.SendMessage(new SanctuaryInitialPositionMessage(_left.Position));
        if (_left.IsPressed || _left.IsHeld || _left.IsReleased)
            CoreMessageManager.SendMessage(new SanctuaryPositionMessage(_left.Position, _left.Delta));
        if (_right.IsPressed)
            CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(_right.Position));
        if (_right.IsPressed || _right.IsHeld || _right.IsReleased)
            CoreMessageManager.SendMessage(new SanctuaryRotationMessage(_right.Position, _right.Delta));
    }

    /// <summary>Finds where the moved piece goes: onto the furniture under the pointer if it may stand there, else onto the surface.</summary>
    public CastHit? FindTarget() =>
        IsMoving && Selected.OrNull() is { } selected ? FindTarget(selected, Pointed, PointedHit, SurfaceHit) : SurfaceHit;

    /// <summary>Puts a piece onto another one, or takes it off. A piece can't stand on something that stands on it.</summary>
    private CastHit? FindTarget(SanctuaryObjectBase moved, SanctuaryObjectBase? pointed, CastHit? pointedHit, CastHit? surfaceHit)
    {
        var top = moved.data.canStack && pointed.OrNull() is { data.canStackOn: true } below && !below.SceneObject.IsBelowOrSame(moved.SceneObject)
            ? Finder.FindTop(below, moved, pointedHit!.Value) : null;
        moved.SetSanctuaryObjectParent(top is null ? null : pointed);
        return top ?? surfaceHit;
    }

    /// <summary>Moves a piece below a finger.</summary>
    /// <param name="moved">The piece.</param>
    /// <param name="point">Where its foot goes, in points of the window.</param>
    /// <returns>The surface or furniture at that point. Null if there is none.</returns>
    public CastHit? MoveTo(SanctuaryObjectBase moved, Vector2 point)
    {
        var surface = Finder.FindSurface(point, forPicture: moved.isWallObject, out var surfaceHit);
        var target = FindTarget(moved, Finder.FindFurniture(point, moved, out var pointedHit), pointedHit, surfaceHit);
        CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(moved, 0, target, SurfaceOf(moved, surface),
            inMove: true, inRotate: false, inActiveObject: true, inUpdateToLastGood: false));
        return target;
    }

    /// <summary>A piece on a table belongs to the table's floor, not to the wall behind it, which moves away when the room is enlarged.</summary>
    private static SanctuarySurface? SurfaceOf(SanctuaryObjectBase? moved, SanctuarySurface? pointed) =>
        (moved.OrNull()?.sanctuaryObjectParent.OrNull()?.onSurface).OrNull() ?? pointed;

    /// <summary>Changes a piece as the message asks, and puts it back if it doesn't fit.</summary>
    public void Change(SanctuaryObjectUpdateMessage message)
    {
        if (message.sanctuaryObject.OrNull() is not { } it)
            return;
        _mover.Change(it, message);
        if (message is { rotate: true, rotation: not (null or 0) } && Clock.Time - _lastTurnSound >= TurnSoundPause)
        {
            _lastTurnSound = Clock.Time;
            Layout.OrNull()?.audioRotateItem.Play(it.SceneObject);
        }
        if (message.activeObject)
            _mark.ShowFit(WantedFit == SanctuaryFit.Fits);
    }

    private void Select(SanctuaryObjectBase? value)
    {
        if (ReferenceEquals(value, _selected))
            return;
        var old = Selected;
        SetActive(old, false);
        // With touch, nothing else tells that a piece stays where it was moved. So it gets its shadow back here.
        old.OrNull()?.Settle();
        SetActive(value, true);
        if (value.Exists())
        {
            Layout.OrNull()?.audioSelectObject.Play(value.SceneObject);
            CoreMessageManager.SendMessage(new SanctuaryObjectDragStartMessage(value.SceneObject));
            CoreMessageManager.SendMessage(new SanctuaryObjectDraggingMessage(value.SceneObject));
        }
        else if (old.Exists())
            CoreMessageManager.SendMessage(new SanctuaryObjectDragEndMessage(old.SceneObject));
        _selected = value;
        if (!value.Exists())
            LastSurface = Surface = null;
        Pointed = value.Exists() ? Pointed : null;
        CoreMessageManager.SendMessage(new SanctuaryObjectSelectedMessage(value));
    }

    /// <summary>Tells a piece whether it is the selected one.</summary>
    public static void SetActive(SanctuaryObjectBase? it, bool isActive)
    {
        if (it.Exists())
        {
            CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(it, null, null, null,
                inMove: false, inRotate: false, inActiveObject: isActive, inUpdateToLastGood: false));
        }
    }

    /// <summary>Selects a new piece, unless the player is dragging another one.</summary>
    public void SelectNew(SanctuaryObjectBase made)
    {
        if (!Drags(_left) && !Drags(_right))
            Selected = made;
    }

    /// <summary>The player has dragged the selected piece out of the list, and goes on dragging it.</summary>
    public void TakeIntoHand(SanctuaryObjectBase made)
    {
        _left.TakeOver(made);
        _grabOffset = Vector2.Zero;
        IsMoving = WasMoving = true;
    }

    /// <summary>Moves a new piece to where the player has dropped it before it was there.</summary>
    public void Drop(SanctuaryObjectBase made, Vector2 point)
    {
        if (IsInView(point))
            DropAt(point, made);
        SetActive(made, ReferenceEquals(made, Selected));
    }

    private void DropAt(Vector2 point, SanctuaryObjectBase it)
    {
        if (MoveTo(it, point) is not { } wanted || WantedFit == SanctuaryFit.Fits)
            return;
        _mover.SlideTowards(it, wanted);
        if (WantedFit != SanctuaryFit.Fits)
            DoesNotFit?.Invoke(it, wanted);
    }

    /// <summary>A piece is taken out of the home.</summary>
    public void Forget(SanctuaryObjectBase it)
    {
        if (ReferenceEquals(_selected, it))
            Selected = null;
    }

    /// <summary>Another object takes the place of a piece. If the player holds that piece, they go on with the new object.</summary>
    public void Exchange(SanctuaryObjectBase old, SanctuaryObjectBase successor)
    {
        foreach (var button in new[] { _left, _right })
        {
            if (ReferenceEquals(button.Pressed, old))
                button.HoldInstead(successor);
        }
        if (ReferenceEquals(Selected, old))
            Selected = successor;
    }

    /// <summary>Lets go of everything. Call this when the owner no longer decorates.</summary>
    public void End()
    {
        LetGo();
        Selected = null;
    }

    /// <summary>Ends all presses, but keeps the selection. Call this instead of <see cref="Update"/> while the owner doesn't see the home.</summary>
    public void LetGo()
    {
        // A piece that doesn't fit at its new place returns to the old one.
        if (WasMoving || WasTurning)
            PutDown(Selected);
        _left.LetGo();
        _right.LetGo();
        IsMoving = IsTurning = WasMoving = WasTurning = false;
        ShowCursor(ECursorMode.NONE);
    }

    /// <summary>Shows the mark below the selected piece.</summary>
    public void ShowMark()
    {
        _mark.Create(Layout.OrNull()?.editHighlightTemplate);
        _mark.Update(Selected, showsLines: IsMoving || IsTurning);
    }

    /// <inheritdoc cref="SelectionMark.ShowFit"/>
    [NotYetUsed("Belongs to SanctuaryController.UpdateHighlightColor.")]
    public void ShowFit(bool fits) => _mark.ShowFit(fits);

    public void AddCursors() => _cursors = new SanctuaryCursors(_home);
    public void ShowCursor(ECursorMode mode) => _cursors?.Show(mode);
}
