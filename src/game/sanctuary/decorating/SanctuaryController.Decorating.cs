// Decorating with the mouse. The editor does the work, and knows nothing of the home. This is its public face.
public partial class SanctuaryController
{
    private const float RayLength = 50;

    private FurnitureEditor Editor => field ??= CreateEditor();

    public static float deltaTime { get; private set; }

    /// <summary>Longer presses on an object move or turn it, shorter ones only select it.</summary>
    public float holdTime => DecoratingButton.HoldTime;

    /// <summary>Seconds since the press on the selected object; -1 right after a press.</summary>
    public float leftMouseButtonHoldTimer => Editor.LeftHoldTimer;

    /// <inheritdoc cref="leftMouseButtonHoldTimer"/>
    public float rightMouseButtonHoldTimer => Editor.RightHoldTimer;

    /// <inheritdoc cref="FurnitureEditor.IsMoving"/>
    public bool moveObject => Editor.IsMoving;

    /// <inheritdoc cref="FurnitureEditor.IsTurning"/>
    public bool rotateObject => Editor.IsTurning;

    /// <inheritdoc cref="FurnitureEditor.WasMoving"/>
    public bool wasMoveObject => Editor.WasMoving;

    /// <inheritdoc cref="FurnitureEditor.WasTurning"/>
    public bool wasRotateObject => Editor.WasTurning;

    /// <inheritdoc cref="FurnitureEditor.WantedFit"/>
    public SanctuaryFit wantedFit => Editor.WantedFit;

    /// <inheritdoc cref="FurnitureEditor.Obstacle"/>
    public SanctuaryObjectBase? obstacle => Editor.Obstacle;

    /// <summary>The selected object.</summary>
    public SanctuaryObjectBase? currentSanctuaryObject
    {
        get => Editor.Selected;
        set => Editor.Selected = value;
    }

    /// <inheritdoc cref="FurnitureEditor.Pointed"/>
    public SanctuaryObjectBase? activeSanctuaryObject => Editor.Pointed;
    public CastHit? activeSanctuaryObjectRaycastHit => Editor.PointedHit;

    /// <inheritdoc cref="FurnitureEditor.Surface"/>
    public SanctuarySurface? activeSurface => Editor.Surface;

    /// <inheritdoc cref="FurnitureEditor.SurfaceHit"/>
    public CastHit? activeSurfaceRaycastHit => Editor.SurfaceHit;

    /// <inheritdoc cref="FurnitureEditor.LastSurface"/>
    public SanctuarySurface? lastSurface => Editor.LastSurface;

    /// <inheritdoc cref="FurnitureEditor.LastSurfaceHit"/>
    public CastHit? lastSurfaceRaycastHit => Editor.LastSurfaceHit;

    /// <inheritdoc cref="FurnitureFinder.Camera"/>
    public Camera? cachedCamera => Editor.Finder.Camera;

    private FurnitureEditor CreateEditor()
    {
        var made = new FurnitureEditor(this);
        made.DoesNotFit += (it, wanted) => Placer.Places.FindNear(it, wanted);
        return made;
    }

    public void Decorate(bool inDecorate) => SetState(inDecorate ? EState.Edit : EState.None);

    /// <summary>Ends decorating, and saves.</summary>
    public void OnCloseDecorateWindow()
    {
        SetState(EState.None);
        SetCursor(ECursorMode.NONE);
        UpdateState();
    }

    public void AddCursors() => Editor.AddCursors();
    public void SetCursor(ECursorMode inMode) => Editor.ShowCursor(inMode);

    [NotYetUsed("The editor takes all steps of a frame by itself.")]
    public void UpdateSanctuarySurfaces() => Editor.FindSurface();

    [NotYetUsed("The editor takes all steps of a frame by itself.")]
    public void UpdateCurrentSanctuaryObject() => Editor.SelectPressed();

    [NotYetUsed("The editor takes all steps of a frame by itself.")]
    public void UpdateActiveSanctuaryObject() => Editor.FindPointed();

    [NotYetUsed("The editor takes all steps of a frame by itself.")]
    public void UpdateActions() => Editor.Act();

    public void UpdateHighlight() => Editor.ShowMark();

    /// <param name="inValidPosition">Whether the selected object fits.</param>
    [NotYetUsed("The editor does this itself.")]
    public void UpdateHighlightColor(bool inValidPosition) => Editor.ShowFit(inValidPosition);

    /// <inheritdoc cref="FurnitureEditor.FindTarget"/>
    [NotYetUsed("The editor calls FindTarget.")]
    public CastHit? GetActiveHit() => Editor.FindTarget();

    [NotYetUsed("The editor does this itself.")]
    public void SetSanctuaryObjectActive(SanctuaryObjectBase? inObject, bool inActive) => FurnitureEditor.SetActive(inObject, inActive);

    [NotYetUsed("The editor asks GetSanctuaryObjectAtScreenPosition.")]
    public SanctuaryObjectBase? GetSanctuaryObjectAtMousePosition(out CastHit? outHit, bool inCheckCurrent) =>
        GetSanctuaryObjectAtScreenPosition(new(Mouse.Position, 0), out outHit, inCheckCurrent);

    /// <summary>Finds the nearest object that can be moved.</summary>
    /// <param name="inPosition">In points of the window.</param>
    /// <param name="outHit">Where the pointer meets it.</param>
    /// <param name="inCheckCurrent">Whether to ignore the selected object.</param>
    public SanctuaryObjectBase? GetSanctuaryObjectAtScreenPosition(Vector3 inPosition, out CastHit? outHit, bool inCheckCurrent) =>
        Editor.Finder.FindFurniture(new(inPosition.X, inPosition.Y), inCheckCurrent ? currentSanctuaryObject : null, out outHit);

    /// <summary>Moves an object below a finger.</summary>
    public void MoveObjectToScreenPosition(SanctuaryObjectBase? inObject, Vector2 inPosition)
    {
        if (inObject.Exists())
            Editor.MoveTo(inObject, inPosition);
    }

    /// <summary>Changes an object as the message asks, and puts it back if it doesn't fit.</summary>
    [NotYetUsed("Send the message: the editor hears it.")]
    public static void OnSanctuaryObjectUpdateMessage(SanctuaryObjectUpdateMessage inMessage) => instance.OrNull()?.Editor.Change(inMessage);

    /// <summary>Puts the selected object back where it last fitted.</summary>
    [NotYetUsed("Objects that don't fit return by themselves.")]
    public void SetLastGood()
    {
        if (currentSanctuaryObject.OrNull() is not { } it)
            return;
        it.MovePosition(it.lastGoodPosition);
        it.SetSanctuaryObjectParent(it.lastGoodSanctuaryObjectParent);
        it.MoveRotation(Rotations.FromAngles(it.lastGoodRotation));
    }

    /// <inheritdoc cref="FurnitureMover.SurfaceRotation"/>
    [NotYetUsed("The editor asks FurnitureMover.")]
    public static Quaternion GetSurfaceRotation(Transform inTransform, Vector3 inNormal) => FurnitureMover.SurfaceRotation(inTransform, inNormal);

    /// <summary>Looks for the first collider along a ray.</summary>
    /// <param name="inCallback">Gets the point; null if there is none.</param>
    [NotYetUsed("Use Physics.Cast.")]
    public static void Ray(Ray inRay, LayerMask inMask, Action<Vector3?>? inCallback) =>
        inCallback?.Invoke(Physics.Cast(inRay, out var hit, RayLength, inMask, TriggerRule.Ignore) ? hit.Point : null);
}
