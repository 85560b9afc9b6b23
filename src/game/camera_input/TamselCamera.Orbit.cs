using Ardmoth;
using ControlSetting = GameSettingsManager.ControlSetting;

// Lets the player turn and move the camera.
public partial class TamselCamera
{
    private const float OrbitScale = 0.02f;
    private const float KeyboardTurnSpeed = 150;

    /// <summary>A stick that points less than this forward or back, compared with its way to the side, is meant to point to the side only.</summary>
    private const float LeastForward = 0.3f;

    /// <summary>For how many seconds the camera ignores the mouse after the cursor has been locked. Locking can move the cursor by itself.</summary>
    private const float IgnoredTime = 0.049f;

    /// <summary>
    /// Speeds of panning are for 60 frames a second. The way of the mouse already grows with the time of the frame.
    /// </summary>
    private const float PanScale = 1 / 60f;

    /// <summary>A fully pushed stick turns as far as this many mouse movements of 1 per second.</summary>
    private const float StickRate = 30;

    // The mouse axes when turning began. Each axis has no effect until its value changes.
    private static float _initialOrbitGetAxisMouseX, _initialOrbitGetAxisMouseY;
    private static bool _mouseOrbitingFirstInputX, _mouseOrbitingFirstInputY;
    private static float _mouseOrbitingSeconds;

    // The automatic parts of the pitch when turning began.
    private static float _zoomPitchBefore, _lookAheadPitchBefore;

    private static void BeginOrbit()
    {
        MouseOrbitingActive = true;
        _mouseOrbitingSeconds = 0;
        (_initialOrbitGetAxisMouseX, _initialOrbitGetAxisMouseY) = (Mouse.Axes.X, Mouse.Axes.Y);
        _mouseOrbitingFirstInputX = _mouseOrbitingFirstInputY = false;
        _mouseOrbitingDestX = _mouseOrbitingX + _zoomPitch + _lookAheadPitch;
        _mouseOrbitingDestY = _mouseOrbitingY;
        (_zoomPitchBefore, _lookAheadPitchBefore) = (_zoomPitch, _lookAheadPitch);
        _zoomPitch = _lookAheadPitch = 0;
    }

    /// <summary>
    /// Ends turning by mouse. The automatic parts of the pitch return as they were before, so that the view stays, and then follow the new
    /// ground ahead. The player's part has only changed by the player's own movement. Otherwise, turning near hills and stalls would tilt the
    /// camera more each time.
    /// </summary>
    private static void EndOrbit()
    {
        MouseOrbitingActive = false;
        (_zoomPitch, _lookAheadPitch) = (_zoomPitchBefore, _lookAheadPitchBefore);
        _mouseOrbitingX = _mouseOrbitingDestX = _mouseOrbitingX - _zoomPitch - _lookAheadPitch;
        _mouseOrbitingDestY = _mouseOrbitingY;
        Avatar_Local.instance.OrNull()?.MoverFinishMouseOrbit();
    }

    public void UpdateMouseOrbit(float deltaTime)
    {
        CameraClearance.Instance.OrNull()?.KeepSide();
        if (_stateSettings is not { } settings)
            return;
        var input = TamselInputManager.instance.OrNull();
        // In first person, the mouse turns the view without a button, even while a gamepad is plugged in.
        bool usesMouse = TurnsByMouse || MouseOrbitingActive && Mouse.Axes != Vector2.Zero;
        bool bySticks = input.Exists() && (CorePlatformManager.IsMobilePlatform() || input.IsUsingJoystick && !usesMouse);
        var axes = bySticks ? input!.GetRotationVector() * (StickRate * deltaTime) : Mouse.Axes;
        _mouseOrbitingFirstInputX |= axes.X != _initialOrbitGetAxisMouseX;
        _mouseOrbitingFirstInputY |= axes.Y != _initialOrbitGetAxisMouseY;
        bool isIgnored = _mouseOrbitingSeconds < IgnoredTime;
        _mouseOrbitingSeconds += deltaTime;
        if (isIgnored)
            return;
        var player = GameSettingsManager.instance.OrNull();
        var turn = axes * settings.MouseOrbitingSensitivity * ((player.OrNull()?.CameraSensitivity ?? 1) * OrbitScale);
        if (_mouseOrbitingFirstInputX)
            _mouseOrbitingDestY += turn.X;
        if (_mouseOrbitingFirstInputY)
            _mouseOrbitingDestX += player.OrNull()?.InvertCamera == true ? turn.Y : -turn.Y;
    }

    /// <summary>
    /// Removes what is left of forward and back when the player pushes a stick to the side. Nobody does that exactly, and with simplified
    /// controls the creature would run in circles instead of turning. Scripted walks stay as they are.
    /// </summary>
    internal static Vector2 Simplify(Vector2 steering) =>
        MathF.Abs(steering.Y) < LeastForward * MathF.Abs(steering.X) && TamselInputManager.instance.OrNull() is { MoveVectorOverride: null }
            ? steering with { Y = 0 } : steering;

    /// <summary>With simplified controls, the keys for left and right turn the camera.</summary>
    /// <returns>Whether one of these keys is held.</returns>
    public bool UpdateKeyboardOrbit(float deltaTime)
    {
        if (ControlMode != ControlSetting.Simplified)
            return false;
        var way = Simplify(TamselInputManager.instance.OrNull()?.GetMoveVector() ?? Vector2.Zero).Normalized();
        if (way.Y != 0)
            _mouseOrbitingDestX = 0;
        if (way.X == 0)
            return false;
        _mouseOrbitingDestY += (way.Y < 0 ? -way.X : way.X) * KeyboardTurnSpeed * deltaTime;
        return true;
    }

    public bool AllowPanning => _stateSettings is { AllowPanning: true };

    public bool UpdateMousePanning()
    {
        if (!GetMousePanningButton(true, true) && !GetMousePanningButton(false, false))
            return false;
        if (CameraSystem.Instance.OrNull()?.CurrentCamera.OrNull() is not { } camera || CameraSystem.Target.OrNull() is not { } target)
            return true;
        var by = Mouse.Axes * ((_stateSettings?.PanSpeed ?? 0) * PanScale * (GameSettingsManager.instance.OrNull()?.CameraSensitivity ?? 1));
        var shift = -camera.Transform.Right * by.X - camera.Transform.Up * by.Y;
        camera.Transform.Position += shift;
        target.Position += shift;
        return true;
    }

    /// <param name="inDown">True asks whether a button was pressed in this frame, false whether one is held.</param>
    /// <param name="inRejectOverUI">Whether to ignore the mouse over elements of the interface.</param>
    public static bool GetMouseOrbitingButton(bool inDown, bool inRejectOverUI) => !ForceCursorMode && IsOnDisplay
        && (Is(MouseButton.Left, inDown) && !(inRejectOverUI && IsOverUI)
            || Is(MouseButton.Right, inDown) && !(inRejectOverUI && IsOverUIWithoutNames));

    public static bool GetMousePanningButton(bool inDown, bool inRejectOverUI)
    {
        if (CorePlatformManager.IsMobilePlatform())
            return TamselInputManager.instance.OrNull() is { } input && (inDown ? input.GetPanButtonDown() : input.GetPanButton());
        if (ForceCursorMode)
            return false;
        bool withKey = inDown
            ? Mouse.WasPressed(MouseButton.Left) && Keyboard.IsHeld(Key.LeftCommand)
                || Mouse.IsHeld(MouseButton.Left) && Keyboard.WasPressed(Key.LeftCommand)
            : Mouse.IsHeld(MouseButton.Left) && Keyboard.IsHeld(Key.LeftCommand);
        return (withKey || Is(MouseButton.Middle, inDown)) && (!inDown || IsOnDisplay) && !(inRejectOverUI && IsOverUI);
    }

    private static bool Is(MouseButton button, bool down) => down ? Mouse.WasPressed(button) : Mouse.IsHeld(button);

    private static bool IsOnDisplay => Screen.Area.Contains(Mouse.Position);

    private static bool TurnsByMouse => _turnsUntilClick || Mouse.IsHeld(MouseButton.Left) || Mouse.IsHeld(MouseButton.Right);

    private static bool IsOverUI => Pointers.WasInterfacePressed || TamselInputManager.instance.OrNull() is { IsTouchingUI: true };

    /// <summary>
    /// Names over creatures and the prompt over things are ignored: they are often in the middle of the picture, and take left clicks only.
    /// </summary>
    private static bool IsOverUIWithoutNames =>
        TamselInputManager.instance.OrNull() is { } input && input.GetCurrentTouchedObjects().Exists(static it =>
            !it.GetInParents<UI_ScreenSpaceTransform>().Exists() && !it.GetInParents<UI_PressEvents>().Exists());
}
