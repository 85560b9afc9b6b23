/// <summary>The camera for decorating. It looks at the garden or at the current room, and the owner moves, turns and zooms it.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryCamera : ManagedBehaviour
{
    [Authored]
    public class CameraInfo
    {
        /// <summary>The position of the camera relative to the point at which it looks.</summary>
        public Vector3 place = new(0, 8, -12);

        // The field of view in degrees.
        public float minZoom = 5, maxZoom = 60, zoomAmount = 3;
        public bool allowCameraZ = true;
        public float minPositionX = -20, maxPositionX = 20, minPositionZ = -20, maxPositionZ = 20;
        public float moveSpeed = 25, rotationSpeed = 30, zoomSpeed = 5;
        public float mouseWheelMultiplier = 20, mousePositionMultiplier = 0.033f, mouseRotationMultiplier = 10;
        public float minPitch = -50, maxPitch = 10;
    }

    private const float DefaultZoom = 40;
    private const float SlowestPan = 0.25f;

    /// <summary>How far the grass can rise above the ground of the garden. Carpets aren't much higher.</summary>
    private const float Unevenness = 0.25f;

    /// <summary>
    /// Speeds of drags are for 60 frames a second. The way of the mouse already grows with the time of the frame.
    /// </summary>
    private const float DragScale = 1 / 60f;

    /// <summary>Moves over the ground when the owner moves the view.</summary>
    [Authored] private Transform _cameraLocator;

    /// <summary>Turns around the locator when the owner turns the view.</summary>
    [Authored] private Transform _cameraRotator;
    [Authored] private VirtualCamera _virtualCamera;
    [Authored] private CameraInfo _outdoorCamera = new(), _indoorCamera = new(), _greenhouseOutdoorCamera = new();

    private CameraInfo _currentCamera = new();
    private readonly RoomCutaway _cutaway = new();
    private float _desiredZoom = DefaultZoom;
    private Vector3 _desiredRotation, _desiredPosition, _initialRotationMessage;

    /// <summary>Drags in the lower half of the screen turn the camera the other way, as if one turned the room.</summary>
    private bool _flipRotation;

    public Vector3 DesiredRotation => _desiredRotation;
    public float zoomPercentage => (_desiredZoom - _currentCamera.minZoom) / (_currentCamera.maxZoom - _currentCamera.minZoom);

    private static bool IsIndoors => SanctuaryController.instance.OrNull() is { isInterior: true };

    protected override void MStart()
    {
        base.MStart();
        _currentCamera = _outdoorCamera;
        _desiredPosition = _cameraLocator.LocalPosition;
        _desiredRotation = _cameraRotator.LocalAngles;
        this.Listen<SanctuaryPositionMessage>(OnSanctuaryPositionMessage);
        this.Listen<SanctuaryInitialRotationMessage>(OnSanctuaryInitialRotationMessage);
        this.Listen<SanctuaryRotationMessage>(OnSanctuaryRotationMessage);
        // This also comes when the owner has undone all changes.
        this.Listen<SanctuaryIndoorRoomMessage>(_ => _cutaway.LookAgain());
        SanctuaryController.OnSanctuaryObjectAdded += OnObjectAdded;
        UseFor(PlayerCameraMode.SanctuaryEdit, _virtualCamera);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        SanctuaryController.OnSanctuaryObjectAdded -= OnObjectAdded;
        UseFor(PlayerCameraMode.SanctuaryEdit, null);
    }

    private void OnObjectAdded(SanctuaryObjectBase added) => _cutaway.LookAgain();

    private static void UseFor(PlayerCameraMode mode, VirtualCamera? camera)
    {
        int index = PlayerCamera.GetVirtualCameraIndex(mode);
        if (PlayerCamera.instance.OrNull()?.virtualCameras is { } cameras && index < cameras.Count)
            cameras[index] = camera;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (SanctuaryController.instance.OrNull() is not { } home)
            return;
        bool isEditing = _virtualCamera.IsOn && home.currentState == SanctuaryController.EState.Edit;
        _cutaway.Update(isEditing && IsIndoors ? home.currentRoom : null, _virtualCamera.Transform.Position);
        if (_virtualCamera.IsOn)
            _currentCamera = IsIndoors ? _indoorCamera : _outdoorCamera;
        if (!isEditing)
            return;
        _virtualCamera.Transform.LocalPosition = _currentCamera.place;
        _virtualCamera.Transform.LookAt(_cameraRotator.Position);
        Zoom();
        MoveAndRotate(home);
    }

    public void Zoom()
    {
        if (!TamselInputManager.instance.OrFail().IsTouchingUI)
            ZoomCamera(-Mouse.WheelAxis * _currentCamera.mouseWheelMultiplier);
    }

    public void ZoomCamera(float inZoomAmount)
    {
        _desiredZoom = Math.Clamp(_desiredZoom + inZoomAmount, _currentCamera.minZoom, _currentCamera.maxZoom);
        MoveTo(_desiredPosition);
    }

    public void ZoomIn() => ZoomCamera(-_currentCamera.zoomAmount);
    public void ZoomOut() => ZoomCamera(_currentCamera.zoomAmount);

    private void MoveAndRotate(SanctuaryController home)
    {
        float time = Clock.DeltaTime;
        // The more is in view, the slower the camera follows.
        float pace = Math.Clamp(1 - zoomPercentage, SlowestPan, 1);
        var anchor = home.currentRoom.OrNull()?.Transform.Position ?? Vector3.Zero;
        _cameraLocator.LocalPosition = Vector3.Lerp(_cameraLocator.LocalPosition, anchor + _desiredPosition,
            MathF.Min(pace * _currentCamera.moveSpeed * time, 1));
        _cameraRotator.LocalRotation = Quaternion.Slerp(_cameraRotator.LocalRotation, Rotations.FromAngles(_desiredRotation),
            MathF.Min(_currentCamera.rotationSpeed * time, 1));
        _virtualCamera.FieldOfView = float.Lerp(_virtualCamera.FieldOfView, _desiredZoom, MathF.Min(_currentCamera.zoomSpeed * time, 1));
    }

    public void ResetPosition() => _desiredPosition = Vector3.Zero;
    public void ResetRotation() => _desiredRotation = Vector3.Zero;

    /// <summary>Looks at the middle of the room in which the player is.</summary>
    public void FocusOnRoom(SanctuaryIndoorRoom? inRoom) => ResetPosition();

    public void GoToInterior()
    {
        ResetPosition();
        ResetRotation();
    }

    public void GoToExterior()
    {
        ResetPosition();
        ResetRotation();
        _cameraLocator.SetLocal(Vector3.Zero, Quaternion.Identity, _cameraLocator.LocalScale);
    }

    private void OnSanctuaryPositionMessage(SanctuaryPositionMessage message)
    {
        var drag = new Vector3(message.mouseDelta.X, 0, message.mouseDelta.Y) * _currentCamera.mousePositionMultiplier;
        MoveTo(_desiredPosition + _cameraRotator.DirectionToWorld(drag));
    }

    /// <summary>Moves the view to a place in the garden, or so far towards one in the room that most of the room stays in view.</summary>
    public void Show(Vector3 inPlace) =>
        MoveTo(SanctuaryController.instance.OrNull()?.currentRoom.OrNull() is { } room ? (inPlace - room.Transform.Position) / 2 : inPlace);

    /// <summary>Whether the house would still be in front of a place in the garden if the view moved there.</summary>
    public bool IsHiddenByHouse(Vector3 inPlace) =>
        IsHiddenByHouse(inPlace, inPlace + Vector3.Transform(_currentCamera.place, Rotations.FromAngles(_desiredRotation)));

    public static bool IsHiddenByHouse(Vector3 inPlace, Vector3 inEye) =>
        Physics.Line(inPlace + Vector3.UnitY * Unevenness, inEye, out _, 1 << SanctuaryController.playerAndCameraCollisionLayer, TriggerRule.Ignore);

    private void MoveTo(Vector3 place)
    {
        var info = _currentCamera;
        _desiredPosition.X = Math.Clamp(place.X, info.minPositionX, info.maxPositionX);
        _desiredPosition.Z = info.allowCameraZ ? Math.Clamp(place.Z, info.minPositionZ, info.maxPositionZ) : 0;
        if (SanctuaryController.instance.OrNull()?.currentRoom.OrNull()?.mainFloor.OrNull()?.Get<Visual>().OrNull() is not { } floor)
            return;
        // There is nothing beside a room. The more of it is in view, the less the view moves.
        float seen = info.place.Length() * MathF.Tan(_desiredZoom * Maths.ToRadians / 2);
        var farthest = Vector3.Max(floor.Bounds.Size / 2 - new Vector3(seen), Vector3.Zero);
        _desiredPosition = Vector3.Clamp(_desiredPosition, -farthest, farthest);
    }

    private void OnSanctuaryInitialRotationMessage(SanctuaryInitialRotationMessage message)
    {
        _initialRotationMessage = message.mousePosition;
        _flipRotation = message.mousePosition.Y < Screen.Height / 2;
    }

    private void OnSanctuaryRotationMessage(SanctuaryRotationMessage message)
    {
        var drag = (_initialRotationMessage - message.mousePosition) * _currentCamera.mouseRotationMultiplier * DragScale;
        _initialRotationMessage = message.mousePosition;
        _desiredRotation.X = Math.Clamp(_desiredRotation.X + drag.Y, _currentCamera.minPitch, _currentCamera.maxPitch);
        _desiredRotation.Y += _flipRotation ? -drag.X : drag.X;
        CoreMessageManager.SendMessage(new SanctuaryCameraRotateMessage(_desiredRotation));
    }
}
